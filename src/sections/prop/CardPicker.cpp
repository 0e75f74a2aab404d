#include "sections/prop/CardPicker.h"

#include "core/Sections.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

// --- Life

bool CardPicker::reset(const rt::Value& actPar)
{
    if (!actPar.as<Param>()) return false;
    param_ = actPar.as<Param>();
    return ModWinBase::reset(actPar);
}

void CardPicker::hideFun()
{
    RunningWin::hideFun();
    selected_.clear();
}

void CardPicker::initUiFun()
{
    setBottom();
    const double width = modStageW(), top = Ui::topH1() + KivTopTextBar::getHeight();
    const auto& card = Ui::cardSize(cardSizeType_);
    grid_ = keep(ScrollItemList::borrow());
    grid_->setLayout({.view = {width, Ui::stageH() - Ui::confirmBoxH() - top},
                      .cell = {card.width, card.height},
                      .gap = {card.dis, card.dis},
                      .margin = {(width - card.col * (card.width + card.dis) + card.dis) / 2, Ui::verSpace1()},
                      .lanes = card.col});
    grid_->setY(top);
    bottomSprite()->addChild(grid_);

    titleLine_ = keep(KivTopTextBar::borrow());
    titleLine_->init("", width);
    titleLine_->setY(Ui::topH1());
    bottomSprite()->addChild(titleLine_);

    confirmBar_ = keep(DownConfirmBox::borrow());
    confirmBar_->extKey = name().text() + "down_confirmBox";
    confirmBar_->resetBtnListBox("", {}, rt::handler(this, &CardPicker::onButton), width);
    confirmBar_->setY(Ui::stageH() - confirmBar_->height());
    bottomSprite()->addChild(confirmBar_);
}

void CardPicker::disposeUiFun()
{
    ModWinBase::disposeUiFun();
    grid_ = nullptr;
    titleLine_ = nullptr;
    confirmBar_ = nullptr;
    param_ = nullptr;
}

void CardPicker::runCurModFun()
{
    selected_.clear();
    resetUpText(param_->upTitle);
    resetDownText(param_->downTitle);
    confirmBar_->forcePlayAni();
    grid_->resetItemDtAndDyExtCallFun(param_->items.orElse(rt::array()), rt::handler(this, &CardPicker::fillCell), {},
                                      rt::handler(this, &CardPicker::onCell));
    grid_->resetScrollExtSize(0, Ui::flyBoxH()); // the bar's text lies over its foot
    param_->items.isArray() ? unsetNullSign() : setNullSign();
}

// --- Texts

void CardPicker::resetUpText(const std::string& text)
{
    if (showing()) titleLine_->setText(param_->upTitle = text);
}

void CardPicker::resetDownText(const std::string& text)
{
    if (showing()) confirmBar_->setUpText(param_->downTitle = text);
}

// --- The selection

void CardPicker::onCell(const rt::Key& key, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK) return;
    if (key.text() == "addSign") return tell(param_->clickOtherFun);
    if (key.text().starts_with("icon") && toggle(param_->items.indexOf(cell.itemDt()))) tell(param_->sltChangeFun);
}

void CardPicker::preset(const rt::Value& item, bool selected)
{
    const int index = showing() && param_->items.isArray() ? param_->items.indexOf(item) : -1;
    if (index >= 0 && isSelected(item) != selected) toggle(index);
}

bool CardPicker::toggle(int index)
{
    if (!std::erase(selected_, index)) {
        if (!mayJoin(index) || !showing()) return false;
        selected_.push_back(index);
        while (std::ssize(selected_) > std::max(param_->maxSltNum, 0)) {
            const int oldest = selected_.front();
            selected_.erase(selected_.begin());
            grid_->doDtIndexItemRefresh(oldest);
        }
    }
    grid_->doDtIndexItemRefresh(index);
    return true;
}

bool CardPicker::mayJoin(int index) const
{
    const auto asked = param_;
    return !asked->isLegal || rt::guarded(name().text(), [&] { return asked->isLegal(asked->items[index]); });
}

void CardPicker::selectAll(bool isTicked)
{
    const auto asked = param_;
    const bool wasSilent = std::exchange(Sections::silent, true); // or each refusal would bring its message
    selected_.clear();
    for (int index = 0; showing() && index < asked->items.size(); ++index) {
        if (isTicked && mayJoin(index)) selected_.push_back(index);
        rt::guarded(name().text(), [&] { grid_->doDtIndexItemRefresh(index); });
    }
    tell(asked->sltChangeFun);
    Sections::silent = wasSilent;
}

void CardPicker::onButton(const std::string& tag) const
{
    tell(tag == DownConfirmBox::BTN_KEY_CANCEL ? param_->cancelClickFun : param_->sureClickFun);
}

} // namespace game
