/*
 * Draws a text on a coloured strip with a cross at its right end, and turns clicks on either into
 * calls of the handlers given to reset. The height is the same for all rows, while the width comes
 * from setWidth. Both reset and setWidth end in layOut, which places the parts and registers the
 * touch areas.
 */
#include "basic/component/listbox/ListBoxItem.h"

#include "component/UiBaseConfig.h"
#include "runtime/display/TextMarkup.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr std::uint32_t shades[]{0xF3E7CF, 0xE2CFA8};

} // namespace

double ListBoxItem::rowHeight()
{
    // Measured once with a sample text and then kept, so a row's own text has no say in its
    // height.
    static const double height = [] {
        const auto probe = QmTextfield::borrow(QmTFStyle::Atv_Intro);
        probe->setText("测试高度");
        return probe->height() + 2 * UiBaseConfig::verSpace0();
    }();
    return height;
}

ListBoxItem::ListBoxItem()
    : shade_(rt::make<rt::Quad>(0, rowHeight(), shades[0])),
      window_(rt::make<rt::Sprite>()),
      text_(QmTextfield::borrow(QmTFStyle::Atv_Intro)),
      cross_(QmImage::borrow("list_cross", NAME))
{
    addChild(shade_);
    window_->addChild(text_.ref());
    addChild(window_);
    addChild(cross_.ref());
}

void ListBoxItem::reset(const std::string& value, const Choice& pick, const Choice& remove)
{
    value_ = value;
    pick_ = pick;
    remove_ = remove;
    // Only the shown text goes through plainText; value_ keeps the original, which is what the
    // handlers receive.
    text_->setText(rt::plainText(value));
    layOut();
}

// Every type but 0 gives the second shade, so the index stays inside the array.
void ListBoxItem::setColorType(int type) { shade_->setColor(shades[type != 0]); }

void ListBoxItem::setWidth(double width)
{
    shade_->resize(width, rowHeight());
    layOut();
}

// The cross has the square at the right end to itself.
void ListBoxItem::layOut()
{
    const double side = rowHeight();
    // The text gets what the square leaves: a row 300 wide and 40 high gives it 260. The clamp
    // covers a new row, whose strip is still 0 wide.
    const rt::Rect words{0, 0, std::max(shade_->width() - side, 0.0), side};
    text_->moveTo(UiBaseConfig::leftGap3(), (side - text_->height()) / 2);
    window_->setClipRect(words);
    cross_->moveTo(words.right() + (side - cross_->width()) / 2, (side - cross_->height()) / 2);
    // The names hold value_ and the rectangles depend on the width, so both areas are registered
    // at each layout.
    TouchObjects::add(shade_.get(), NAME, "pick_" + value_, words,
                      rt::handler(this, [this](const rt::Key&, const rt::Key& type) { tell(pick_, type); }));
    TouchObjects::add(cross_.ref().get(), NAME, "delete_" + value_, {words.right(), 0, side, side},
                      rt::handler(this, [this](const rt::Key&, const rt::Key& type) { tell(remove_, type); }));
}

// With copies, since the list may be filled anew from within the call.
void ListBoxItem::tell(const Choice& choice, const rt::Key& type) const
{
    if (type == TouchType::CLICK) Choice{choice}(std::string(value_));
}

} // namespace game
