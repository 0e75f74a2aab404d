#include "sections/atvList/fight/CityFightBase.h"

#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "sections/atvList/AtvStoryPlayer.h"

namespace game {

using rt::Value;

// It comes again whenever the screen of a step has closed.
void CityFightBase::initComplete()
{
    if (mission) return;
    mission = Mission::ofId(rules::keyOf(sectionSwitch()["missId"]));
    refreshFightData();
    actionIndex_ = -1;
    startNextAction();
}

void CityFightBase::disposeFun()
{
    mission.reset();
    curFight = {};
    isCanEscClose = true;
    ModWinBase::disposeFun();
}

void CityFightBase::refreshFightData() { curFight = ConAtiveFightBase::instance().getOneFightCfg(getFightId()); }

void CityFightBase::startNextAction()
{
    static constexpr std::pair<const char*, void (CityFightBase::*)(const Value&)> steps[]{
        {TYPE_STORY, &CityFightBase::goStory},
        {TYPE_DETAIL, &CityFightBase::goDetail},
        {TYPE_CHOOSECITY, &CityFightBase::goChooseCity},
        {TYPE_CHOOSEGEN, &CityFightBase::goChooseGen},
        {TYPE_FIGHT, &CityFightBase::goFight}};
    const Value actionArr = curFight["action"];
    while (++actionIndex_ < actionArr.size())
        for (const auto& [aType, go] : steps)
            if (const Value action = actionArr[actionIndex_]; action["aType"] == aType)
                return (this->*go)(action["param"]);
    close();
}

void CityFightBase::goStory(const Value& param)
{
    const Value telling = AtvStoryPlayer::createParam(mission->id(), rules::keyOf(param["id"]),
                                                      rt::handler(this, &CityFightBase::startNextAction),
                                                      rt::handler(this, &CityFightBase::close));
    if (!Sections::actSection(AtvStoryPlayer::NAME, telling, name(), {.ifRefused = Opening::HAND_BACK})) return close();
    if (const auto story = AtvStoryPlayer::instance().story()) isCanEscClose = story->isClickOutCancelPlay();
}

} // namespace game
