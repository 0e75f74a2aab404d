/*
 * Runs one study slot. init builds it once and must come first, since it borrows the button and
 * makes the touch area that refresh uses. refresh works out the state from the player's record,
 * the VIP value and the clock, then sets card, countdown and button to match. The countdown is
 * given refresh as its handler, so a study that runs out moves on to COMPELTE. refreshGen also
 * serves the picker, whose choice is kept in chosenKey_ while the slot is free.
 */
#include "sections/femaleLearnSkill/FemaleLearnSkillItem.h"

#include "basic/component/button/QmButtonStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UVip.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/message/Sheet.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

void FemaleLearnSkillItem::init(double width, double height, int index, const Call& onButton, const Call& onCard)
{
    index_ = index;
    addChild(makeImage("km_board", NAME, {0, 0, width, height}));

    button_ = QmButton::borrow(QmButtonStyle::BtnE_V2, rt::textOf("nvguanxueyuan_slot", index));
    button_->setMouseEvtFun(rt::handler(this, [onButton, index] { onButton(index); }));
    button_->moveTo((width - button_->width()) / 2, height - button_->height() - Ui::verSpace2());
    // The band starts 70 pixels above the button and is 50 high, which leaves 20 between them.
    band_ = {Ui::leftGap4(), button_->y() - Ui::px(70), width - 2 * Ui::leftGap4(), Ui::px(50)};
    addChild(makeImage("@color@0x80000000", NAME, band_));

    card_->setNeedShowAni(false);
    // The card is reset before it is measured, as the scale below depends on its size.
    card_->resetCard();
    // The card is shrunk to fit above the band but never enlarged. If the width allows 0.8 and the
    // height 0.9, the scale is 0.8.
    const double scale = std::min(
        {1.0, (width - 2 * Ui::leftGap3()) / card_->width(), (band_.y - 2 * Ui::leftGap3()) / card_->height()});
    const rt::Point size{card_->width() * scale, card_->height() * scale};
    game::setScale(*card_, scale);
    card_->moveTo((width - size.x) / 2, (band_.y - size.y) / 2);
    for (const rt::Ref<rt::Node2D>& part :
         std::initializer_list<rt::Ref<rt::Node2D>>{card_.ref(), countdown_.ref(), button_.ref()})
        addChild(part);
    // A patch of the scaled card's size takes the taps, so refresh can switch them off without
    // changing the card.
    cardArea_ = touchPatch(*this, {card_->x(), card_->y(), size.x, size.y});
    onTap(*cardArea_, rt::textOf(NAME, index), "femaleSkillLearnAdd_genCard", [onCard, index] { onCard(index); });
    setTime(0);
}

void FemaleLearnSkillItem::refresh()
{
    const rt::Value study = mainBlock()["femaleSkillLearn"][rt::textOf("skill_", index_)];
    const auto left = std::max<std::int64_t>(rt::toInt64(study["endTs"]) - now(), 0);
    // Slots count from 0: with a skillStudyNum of 2, slots 0 and 1 are open and slot 2 is locked.
    const bool isLocked = index_ >= rt::toInt(UVip::instance().getUsrVipKeyIndexVal("skillStudyNum"));
    // The order matters: a lock outweighs a recorded study, and the time counts only if there is a
    // genKey. One second left is still USING, 0 is COMPELTE.
    state_ = isLocked ? LOCK : !study["genKey"].truthy() ? NO_USE : left > 0 ? USING : COMPELTE;

    const bool isTaken = state_ == USING || state_ == COMPELTE;
    // state_ must be set by now, since refreshGen reads it for the signs on the card. A free slot
    // passes its own chosenKey_ back in, so the choice survives a refresh; the other states clear
    // it.
    refreshGen(isTaken ? keyOf(study["genKey"]) : isLocked ? rt::Key() : chosenKey_, state_ == NO_USE);
    // The card of a locked slot can still be tapped; only a study that runs or awaits completion
    // blocks it.
    TouchObjects::setTouchable(cardArea_.get(), !isTaken);
    setTime(state_ == USING ? left : 0);
    countdown_->setVisible(!isLocked);
    button_->setText(say(state_ == COMPELTE ? "femaleLearnSkill_wancheng" : "femaleLearnSkill_xuexi"));
    button_->setClickEnabled(state_ == NO_USE || state_ == COMPELTE);
}

void FemaleLearnSkillItem::refreshGen(const rt::Key& genKey, bool isChosen)
{
    chosenKey_ = isChosen ? genKey : rt::Key();
    // An empty key leaves no general, and the card then shows the lock or edit sign that suits the
    // state.
    curGen_ = genKey ? UGenList::instance().getMyGeneral(NAME, genKey) : nullptr;
    card_->resetCard(curGen_);
    if (state_ == LOCK) card_->setIsLockSign();
    if (state_ == NO_USE && !curGen_) card_->setEditSign();
}

void FemaleLearnSkillItem::setTime(std::int64_t seconds)
{
    countdown_->resetCDTime(CDTimeTF::TYPE_YELLOW_TF0, "fullhh:mm:ss", double(seconds),
                            rt::handler(this, &FemaleLearnSkillItem::refresh));
    // The text is centred again because a new time can change its width.
    centreIn(*countdown_, band_);
}

} // namespace game
