/*
 * Draws a fighter's bar from two layers: the front one jumps to the new strength, and the one
 * behind follows after a pause. setHp starts this and drain, called by the shared frame loop,
 * carries it on until both are equal. Disposal must take drain out of that loop.
 */
#include "sections/fightshowA/ui/item/FighterBar.h"

#include "basic/component/text/QmTFStyle.h"
#include "component/Placing.h"
#include "world/lib/FightShowFrame.h"

namespace game {

namespace {

constexpr int framesBeforeDraining = 9;
constexpr double drainedEachFrame = 0.025; // of the whole bar

} // namespace

void FighterBar::init(rt::Sprite& layer, double maxHp, double hp, const std::string& name, int side)
{
    lost_ = rt::make<Blood>(Blood::BACK, "icon_battle_hpLost");
    life_ = rt::make<Blood>("iconbk_battle_hpRim", side == 0 ? Blood::FRIEND : Blood::FOE);
    for (const auto& bar : {lost_, life_}) {
        bar->moveTo(-bar->width() / 2, -bar->height());
        addChild(bar);
    }
    name_ = makeText(QmTFStyle::Fight_genName_TF, name, side == 0 ? 2 : 0);
    name_->moveTo(-name_->width() / 2, life_->y() - name_->height());
    addChild(name_);

    // Has to be set before setHp, which limits the strength to it.
    maxHp_ = maxHp;
    setHp(hp);
    remFrameFun();
    setShowState(PLAIN);
    layer.addChild(rt::Ref(this));
}

void FighterBar::dispose()
{
    remFrameFun();
    Sprite::dispose();
}

void FighterBar::setHp(double hp)
{
    hp_ = std::clamp(hp, 0.0, std::max(maxHp_, 0.0));
    life_->setPercent(hp_, maxHp_);
    // After healing beyond the rear layer nothing is left to drain, so both layers are set equal
    // at once.
    if (draining_ <= hp_) return remFrameFun();
    // A new hit starts the pause again, but draining_ stays where it is.
    pause_ = framesBeforeDraining;
    world::FightShowFrame::instance().addFrameFun(rt::handler(this, &FighterBar::drain));
}

void FighterBar::drain()
{
    if (pause_-- > 0) return;
    // With a maximum of 1000 this is 25 a frame: a loss of 200 waits nine frames and is gone eight
    // frames later.
    draining_ -= maxHp_ * drainedEachFrame;
    lost_->setPercent(draining_, maxHp_);
    if (draining_ <= hp_) remFrameFun();
}

void FighterBar::remFrameFun()
{
    world::FightShowFrame::instance().remFrameFun(rt::handler(this, &FighterBar::drain));
    draining_ = hp_;
    lost_->setPercent(draining_, maxHp_);
}

void FighterBar::setShowState(int state)
{
    state_ = state;
    name_->setVisible(state == NAMED);
    for (const auto& bar : {lost_, life_})
        bar->setVisible(state != HIDDEN);
}

} // namespace game
