#include "basic/shells/MissionShell.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/Screens.h"
#include "sections/atvList/AtvListWindow.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/mainWindow/MainBtn.h"

namespace game {

namespace {

void runUsrMission(const rt::Key& missId) { AtvRunning::runUsrMission(missId); }

// That of a boss in the shared world who still stands, or else that of his ranking.
rt::Key sharedBossMission()
{
    for (const auto& [id, record] : AreaMission::instance().getMissions(UserData::pvpKey()).entries()) {
        const bool isOfABoss =
            ConMissionBase::instance().getMissCfg(id)["actionType"] == int(ConMissionBase::ACTION_TYPE_WORLD_BOSS);
        if (isOfABoss && rules::MissionRecord(record).isRunning() &&
            AreaMissU::instance().canMissShow(UserData::pvpKey(), id))
            return id;
    }
    return {};
}

} // namespace

void fillActivitySeams()
{
    MissionShell::runUsrMission = rt::handler(&runUsrMission);
    MainBtn::add({.key = "newActList",
                  .param = [] { return AtvListWindow::createParam(); },
                  .redPoint = [] { return AtvListWindow::isAtvLingjiang() || AtvListWindow::isFuLiRwding(); }});
    MainBtn::add({.key = "zhugongboss",
                  .action = [](ButtonBase&) { runUsrMission(sharedBossMission()); },
                  .shown = [] { return bool(sharedBossMission()); }});
}

} // namespace game
