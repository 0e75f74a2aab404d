/*
 * Turns a list of cost records into a row or grid of pooled items with optional words before and
 * behind them. A reset rebuilds the items, or a single word when the list is not legal, and then
 * layOut places everything. The setters for words and stock end in the same layOut, because each
 * of them can change the widths that it shares out. Style, number visibility and room are only
 * stored, and the style and visibility reach the items in resetItems.
 */
#include "basic/component/cost/CostCmpt.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

rt::Borrowed<QmTextfield> words(const std::string& text)
{
    auto field = QmTextfield::borrow(QmTFStyle::Proper_TF2); // as the amounts beside them
    field->setText(text);
    return field;
}

double roomOf(const rt::Borrowed<QmTextfield>& text) { return text ? text->width() + Ui::standardGap0() : 0; }

} // namespace

CostCmpt::CostCmpt() : showWidth_(Ui::standardWidth1()) {}

// --- Items

void CostCmpt::resetItems(const rt::Value& records, bool showFullNum, bool showLeft)
{
    items_.clear();
    none_.reset();
    if (!GRwdCost::isListLegal(records)) {
        none_ = words(say("pinyin_wu"));
        return layOut();
    }
    for (const rules::ThingRecord record : records.items()) {
        const auto& item = items_.emplace_back(CostItem::borrow());
        // The style has to come before resetData, which borrows the number's text field in that
        // style. Visibility comes after it, because until then there is no field to hide.
        item->setShowStyle(showStyle_);
        item->setShowLeft(showLeft);
        item->resetData(record.type(), record.id(), record.num(), showFullNum);
        item->setShowNum(showNum_);
        addChild(item.ref());
    }
    layOut();
}

void CostCmpt::resetItemsById(const rt::Key& rwdId, bool showFullNum, bool showLeft)
{
    resetItems(ConRwdListBase::instance().getPreViewRwdList(rwdId), showFullNum, showLeft);
}

void CostCmpt::setShowLeft(bool isShown)
{
    for (const auto& item : items_)
        item->setShowLeft(isShown);
    layOut();
}

// --- Words

void CostCmpt::setShowTitle(bool isShown)
{
    title_.reset();
    if (isShown) title_ = words(titleText_ ? *titleText_ : say("pinyin_xiaohao"));
    layOut();
}

void CostCmpt::setCostTitle(const std::string& text)
{
    titleText_ = text;
    // Passing on whether a title is shown now rebuilds a visible one with the new text and leaves
    // a hidden one hidden.
    setShowTitle(bool(title_));
}

void CostCmpt::setTagType(int tagType, const rt::Value& param)
{
    // A call for the state that already holds changes nothing, so the present text stays when 1
    // follows 1.
    if ((tagType == 1) == bool(count_)) return;
    count_.reset();
    if (tagType == 1) count_ = words(rt::toText(param["countTxt"].orElse("")));
    layOut();
}

// --- Places. All items have slots as wide as the widest, spread evenly over the room.

void CostCmpt::layOut()
{
    const double left = roomOf(title_), room = showWidth_ - left - roomOf(count_);
    // Starting at 1 keeps the division below valid when there are no items or they have no width.
    double slot = 1;
    for (const auto& item : items_)
        slot = std::max(slot, item->width());
    perLine_ = std::max(int(room / slot), 1);
    // With a room of 200, slots of 60 and a least gap of 8, three fit: the spare 20 covers two
    // gaps, which become 10 each. With slots of 65 the spare 5 is less than 16, so two go on a
    // line with a gap of 70.
    if (perLine_ > 1 && room - slot * perLine_ < Ui::standardGap0() * (perLine_ - 1)) --perLine_; // they would touch
    const double gap = perLine_ > 1 ? std::trunc((room - slot * perLine_) / (perLine_ - 1)) : 0;
    for (int i = 0; const auto& item : items_) {
        item->moveTo(left + i % perLine_ * (slot + gap), i / perLine_ * item->height());
        ++i;
    }
    for (const auto* text : {&title_, &count_, &none_})
        if (*text) addChild(text->ref());
    if (none_) none_->setX(left);
    // This must follow the placing of the items, since width() and height() read their positions.
    // The count stands behind the first line but level with the bottom of the last one. Without
    // items width() is 0, so the room of the "none" word is used instead.
    if (count_)
        count_->moveTo(std::max(width(), left + roomOf(none_)) + Ui::standardGap0(), height() - count_->height());
}

double CostCmpt::width() const
{
    if (items_.empty()) return 0;
    const auto& last = items_[std::size_t(std::min(curItemCount(), perLine_) - 1)];
    return last->x() + last->width();
}

double CostCmpt::height() const
{
    if (!items_.empty()) return items_.back()->y() + items_.back()->height();
    return title_ ? title_->height() : none_ ? none_->height() : 0;
}

void CostCmpt::sclear()
{
    items_.clear();
    for (auto* text : {&title_, &count_, &none_})
        text->reset();
    Sprite::sclear();
}

} // namespace game
