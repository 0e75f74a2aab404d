/*
 * Builds the drop-down on the first reset; later ones only resize the frame and hand the list new
 * data. The list calls fill for its cells, each of which holds a borrowed row, and clicks in a row
 * come back through onPick and onDelete to the owner's callbacks. disposeUI leaves frame_ null,
 * which makes the next reset build everything again.
 */
#include "basic/component/listbox/ListBox.h"

#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr std::uint32_t frameColor = 0x643D2E;
constexpr double border = 2;
constexpr int paper = 4;

struct Row
{
    explicit Row(rt::Sprite& cell) { cell.addChild(item.ref()); }
    rt::Borrowed<ListBoxItem> item = ListBoxItem::borrow();
};

} // namespace

void ListBox::reset(const rt::Value& dataArr, double width, double height)
{
    if (!frame_) build(width, height);
    frame_->resize(width, height);
    TouchObjects::setTouchSize(frame_.get(), {0, 0, width, height});
    list_->resetItemDtAndDyExtCallFun(dataArr, rt::handler(this, &ListBox::fill));
}

void ListBox::build(double width, double height)
{
    frame_ = rt::make<rt::Quad>(1, 1, frameColor);
    addChild(frame_);
    TouchObjects::add(frame_.get(), NAME, "_frame", {}, rt::handler(this, &ListBox::onTouchClose), {.negation = true});
    ground_ = BackGround::borrow();
    // The ground is inset by the border on all sides, so a box 300 wide gets a ground 296 wide and
    // the frame shows as an edge of 2.
    ground_->resetBackGround(paper, width - 2 * border, height - 2 * border);
    ground_->moveTo(border, border);
    addChild(ground_.ref());
    const double row = ListBoxItem::rowHeight();
    list_ = ScrollItemList::borrow();
    list_->setScrollListV(width, height, 1, border, border, width - 2 * border, row, 0, row);
    addChild(list_.ref());
}

void ListBox::fill(KivChildItem& cell)
{
    const auto& item = cell.extraUiObj<Row>().item;
    item->reset(rt::toText(cell.itemDt()), rt::handler(this, &ListBox::onPick), rt::handler(this, &ListBox::onDelete));
    // The shade follows the data index and not the cell, so a cell that is filled with another
    // entry takes that entry's shade: 0, 2, 4 the first, 1, 3, 5 the second.
    item->setColorType(cell.dataIndex() % 2);
    item->setWidth(cell.width());
}

void ListBox::disposeUI()
{
    callbackFun = {};
    list_.reset();
    ground_.reset();
    removeChild(std::exchange(frame_, nullptr));
}

void ListBox::sclear()
{
    disposeUI();
    Sprite::sclear();
}

// --- The owner's callbacks, which may give the box back

void ListBox::onPick(const std::string& value) { rt::Handler{callbackFun}(value); }

// A temporary copy of the handler is called, so it outlives the call even if the owner's code
// clears or replaces the member.
void ListBox::onDelete(const std::string& value) { rt::Handler{callbackCloseFun}(value); }

void ListBox::onTouchClose(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::CLICK) rt::Handler{closeListFun}();
}

} // namespace game
