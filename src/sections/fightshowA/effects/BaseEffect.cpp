#include "sections/fightshowA/effects/BaseEffect.h"

#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "world/lib/FightShowFrame.h"

namespace game {

void BaseEffect::init(const rt::Value& command, const rt::Ref<Fighter>& fighter)
{
    parram = command;
    disObj = fighter;
    if (begin() == ENDED) return dispose();
    SinglePlay::instance().addOneEffect(rt::Ref(this));
    world::FightShowFrame::instance().addFrameFun(rt::handler(this, &BaseEffect::onFrame));
}

void BaseEffect::onFrame()
{
    if (step() == ENDED) dispose();
}

void BaseEffect::dispose()
{
    const rt::Ref<BaseEffect> self(this);
    world::FightShowFrame::instance().remFrameFun(rt::handler(this, &BaseEffect::onFrame));
    SinglePlay::instance().remOneEffect(self);
    parram = {};
    disObj = nullptr;
}

rt::Ref<Fighter> BaseEffect::target() const
{
    if (parram["target_team"].isNothing()) return {};
    return FightShowUi::instance().getObjectByInt(number("target_role"), number("target_team"));
}

} // namespace game
