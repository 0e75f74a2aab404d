#include "sections/atvList/AtvRunning.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/verifying/Verifying.h"
#include "sections/atvList/AtvStoryPlayer.h"
#include "sections/atvList/fight/CityTrainFight.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

namespace {

constexpr auto NAME = AtvRunning::NAME;

bool tell(const Mission& mission)
{
    if (mission.storyId().empty()) return false;
    Sections::actSection(AtvStoryPlayer::NAME, AtvStoryPlayer::createParam(mission.id(), mission.storyId()), NAME,
                         {.ifRefused = Opening::HAND_BACK});
    return true;
}

// It begins on the map of its own area, from one of the cities there.
void fight(const Mission& mission)
{
    const rt::Key area = mission.areaKey(), shown = SLGMain::getInstance().nowArea;
    if (shown && shown != area)
        WorldMap::goArea(area, rt::array({rt::record({{"type", "mission"}, {"missId", mission.id()}})}));
    else
        Sections::show(CityTrainFight::NAME, NAME, CityTrainFight::createParam(mission.id()));
}

bool openScreen(const Mission& mission, const rt::Key& requester)
{
    if (!Verifying::isAtvMissEnable()) return false;
    const rt::Key screen = mission.actionData();
    if (screen == WorldMap::NAME) {
        WorldMap::goArea(UserData::pveKey(), {}); // it lies beneath the list, and has to know which land to show
        SLGDraw::getInstance().setCameraMainCity(SLGMain::getInstance().mainCity());
    } else if (Sections::getSection(screen)) {
        const bool isGeneral = ConGenBase::instance().isGenLegal(mission.genIcon());
        const rt::Value genId = isGeneral ? rt::Value(mission.genIcon()) : nullptr;
        Sections::actSection(screen, rt::record({{"genId", genId}, {"missId", mission.id()}}),
                             requester.text().empty() ? NAME : requester);
    } else {
        MsgBoxV1::showMsg(NAME, say("hasNoModulePleaseUpdateClient", rt::record({{"modName", screen}})));
    }
    return true;
}

} // namespace

bool AtvRunning::runUsrMission(const rt::Key& missId, const rt::Key& requester)
{
    if (!ConMissionBase::instance().isMissIdLegal(missId)) return false;
    const auto mission = Mission::ofId(missId);
    switch (mission->actionType()) {
    case ConMissionBase::ACTION_TYPE_TRAIN_FIGHT:
    case ConMissionBase::ACTION_TYPE_SURVIVAL_MODE:
    case ConMissionBase::ACTION_TYPE_WORLD_BOSS: fight(*mission); return true;
    case ConMissionBase::ACTION_TYPE_STORY: return tell(*mission);
    case ConMissionBase::ACTION_TYPE_RUN_MODULE: return openScreen(*mission, requester);
    case ConMissionBase::ACTION_TYPE_RUN_GUIDE: TouchGuideManager::show(mission->actionData()); return true;
    default: return false;
    }
}

} // namespace game
