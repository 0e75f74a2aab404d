#include "world/object/fighter/Tally.h"

#include "world/lib/DelayExec.h"
#include "world/object/SceneObject.h"

namespace game::world {

NamedFields<Tally> Tally::named()
{
    static constexpr NamedField<Tally> fields[] = {{"score", &Tally::score_},
                                                   {"attackTime", &Tally::attackTime_},
                                                   {"attackInfo", &Tally::attackInfo_},
                                                   {"hitedTimes", &Tally::hitedTimes_}};
    return fields;
}

void Tally::Release() { DelayExec::DeleteDelayAction(std::exchange(comboHitDelayID_, 0)); }

void Tally::setPropScore(int value)
{
    const int difference = rt::toInt(value - std::exchange(score_, value));
    fighter_.dispatchEvent(WorldEvent::PROP_SCORE, difference);
}

void Tally::setComboHit(int count)
{
    comboHit_ = count;
    DelayExec::DeleteDelayAction(comboHitDelayID_);
    comboHitDelayID_ = DelayExec::DelayCall(clearComboHitTime, rt::handler(&fighter_, [this] { clearComboHit(); }));
    fighter_.dispatchEvent(WorldEvent::COMBOHIT, count);
}

void Tally::clearComboHit()
{
    comboHitDelayID_ = comboHit_ = 0;
    if (fighter_.valid()) fighter_.dispatchEvent(WorldEvent::COMBOHIT, 0);
}

} // namespace game::world
