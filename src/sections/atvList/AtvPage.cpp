#include "sections/atvList/AtvPage.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/language/Say.h"
#include "sections/atvList/AtvIntro.h"

namespace game {

using Ui = UiBaseConfig;

rt::Rect shrunk(const rt::Rect& box, double margin)
{
    return {box.x + margin, box.y + margin, box.width - 2 * margin, box.height - 2 * margin};
}

// --- Life

void AtvPage::refresh()
{
    const double place = scroll_ ? scroll_->itemY() : 0;
    clear();
    compose();
    if (scroll_) scroll_->setItemY(place);
}

void AtvPage::clear()
{
    scroll_ = nullptr;
    parts_.giveBackAll();
}

void AtvPage::close()
{
    endSubscriptions();
    clear();
    removeFromParent();
}

// --- Places

rt::Rect AtvPage::foot() const
{
    return {0, room_.height - Ui::verSpace2() - Ui::ButtonB_H(), room_.width, Ui::ButtonB_H()};
}

rt::Rect AtvPage::bodyFrom(double top) const { return {0, top, room_.width, foot().y - Ui::standardGap1() - top}; }

rt::Rect AtvPage::restFrom(double top) const { return {0, top, room_.width, foot().bottom() - top}; }

rt::Rect AtvPage::cut(rt::Rect& column, double height)
{
    column.y += height;
    column.height -= height;
    return {column.x, column.y - height, column.width, height};
}

// --- Parts

rt::Ref<QmTextfield> AtvPage::putLine(const std::string& text, const rt::Rect& box, const Writing& how)
{
    const auto line = makeText(how.style, text, how.variant);
    shrinkTo(*line, box.width);
    return put(line, box.x + (box.width - line->width()) * int(how.side) / 2,
               box.y + (box.height - line->height()) / 2);
}

rt::Ref<rt::Node2D> AtvPage::putRewards(const rt::Value& list, const rt::Rect& box)
{
    auto row = RwdCmpt::borrow();
    row->resetRwdCmpt(RwdCmpt::LINE, list);
    return putInto(std::move(row), box);
}

rt::Ref<QmButton> AtvPage::putButton(const rt::Key& style, std::string_view key, const std::string& text,
                                     const rt::Rect& box, const Action& action)
{
    auto button = QmButton::borrow(style, key);
    if (!text.empty()) button->setText(text);
    button->setMouseEvtFun(rt::handler(this, [action](ButtonBase&) { Action{action}(); }));
    return putInto(std::move(button), box);
}

void AtvPage::addText(rt::Rect& column, const std::string& text, int variant, const char* style)
{
    const auto words = put(makeText(style, text, variant), column.x, column.y);
    words->setMultiLine(true);
    words->setWidth(column.width);
    cut(column, words->height() + Ui::verSpace1());
}

void AtvPage::addTitle(rt::Rect& column, const std::string& text, const char* style)
{
    auto title = SplitComponent::borrow(style);
    title->setText(text);
    putInto(std::move(title), cut(column, Ui::px(66)));
}

void AtvPage::addRewards(rt::Rect& column, const rt::Value& list)
{
    const auto row = putRewards(list, column);
    centreIn(*row, cut(column, row->height() + Ui::verSpace1()));
}

rt::Rect AtvPage::beginScroll(const rt::Rect& box)
{
    scroll_ = put(ScrollUiDisplay::borrow(), box.x, box.y);
    scroll_->setScrollBase(box.width, box.height);
    scroll_->setLockDirection(true);
    isInScroll_ = true;
    return {0, 0, box.width, box.height};
}

void AtvPage::endScroll(double height)
{
    isInScroll_ = false;
    scroll_->refreshItemSize(scroll_->scrollW(), height);
}

// --- The first page

std::string AtvStart::rules() const { return say(words_.rules); }

void AtvStart::compose()
{
    const rt::Rect place{0, foot().bottom() - Ui::ButtonA_H(), room().width, Ui::ButtonA_H()};
    put(rt::make<AtvIntro>(say(words_.title), rules(), rt::Rect{0, 0, room().width, place.y - Ui::standardGap1()}));
    putButton(QmButtonStyle::BtnA_V2, words_.buttonKey, say(words_.button), place, start_)
        ->setType(QmBtnPm::COLOR_YELLOW);
}

} // namespace game
