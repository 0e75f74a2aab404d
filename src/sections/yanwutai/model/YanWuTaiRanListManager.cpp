#include "sections/yanwutai/model/YanWuTaiRanListManager.h"

#include "basic/Logout.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UVip.h"
#include "sections/worldmap/GoFight.h"
#include "sections/yanwutai/GoFightArena.h"
#include "sections/yanwutai/YanWuTaiTeamBox.h"
#include "sections/yanwutai/model/YwtModelListManager.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Value;

constexpr auto ladderScreen = "YanWuTaiRankListBox";

// --- Requests

void YanWuTaiRanListManager::start()
{
    listData = season_ = {}; // of whoever played before
    hasGainedPlace_ = false;
    YwtModelListManager::instance().setup(); // or it would complain of every single ladder in the overview
    const auto hear = rt::handler(this, &YanWuTaiRanListManager::onAnswer);
    Notice::addEventListener(NAME, Logic75Editor::EVENT, hear);
    atNextLogout(rt::handler(this, [hear] { Notice::removeEventListener(NAME, Logic75Editor::EVENT, hear); }));
    netForRanAllList();
}

void YanWuTaiRanListManager::send(const char* type, const Value& fields)
{
    const Value command = rt::record({{"type", type}});
    for (const auto& [name, value] : fields.entries())
        command.set(name, value);
    NetworkBasic::putCommand(UserData::pveKey(), NetCCmdType::YAN_WU_TAI_ADD, command);
}

void YanWuTaiRanListManager::fight(const rules::Ladder& where, const std::string& city, const Value& fields)
{
    const auto onChosen = [=](const FtMembers& members) {
        GoFight::getGoFightPar(members, where.into(fields)).set("cityId", city);
        send("fight", fields);
    };
    GoFightYanWuTai::instance().chooseGeneralForFight(city, where, rt::handler(this, onChosen));
}

// --- Answers

void YanWuTaiRanListManager::onAnswer(const rt::Key&, const Value& answer)
{
    const std::string type = answer["type"].text();
    const Value value = answer["value"];
    if (type == "rankAllList") {
        YwtModelListManager::instance().refreshCreatedList(value);
        listeners_.call(ALL_LIST);
    } else if (type == "rankShiQi") {
        season_ = value;
        listeners_.call(SHIQI);
    } else if (type == "rankList" || type == "rankJFList") {
        listData = value;
        listeners_.call(type == "rankList" ? LIST : JF_LIST);
    } else if (type == "rankUseInfo" && value["name"] == defenceUid && Sections::getSectionFromSecList(ladderScreen)) {
        // He has neither tapped another row since nor left the ladder.
        Sections::show(
            YanWuTaiTeamBox::NAME, NAME,
            TeamBox::createParam(TeamBox::lineUpOf(value, YanWuTaiTeamBox::NAME), textOrEmpty(value["name"])));
    } else if (type == "placeGained") {
        hasGainedPlace_ = true;
    }
}

void YanWuTaiRanListManager::ringIfPlaceGained()
{
    if (std::exchange(hasGainedPlace_, false)) SoundManager::instance().PlaySound("ywt_gong");
}

void YanWuTaiRanListManager::refreshCurType(int ownPlace, int targetPlace, std::string targetUid, std::string city,
                                            rules::Ladder where)
{
    attackIndex = ownPlace < 0 ? rules::noPlace : ownPlace;
    defenceIndex = targetPlace;
    defenceUid = std::move(targetUid);
    cityId = std::move(city);
    ladder = std::move(where);
}

// --- The player's own counts

rules::ArenaRecord YanWuTaiRanListManager::record()
{
    return {clientTables(), mainBlock()["ywtList"], GTimer::instance().calendar(), now()};
}

Value YanWuTaiRanListManager::challenges()
{
    const int limit = record().challengeLimit(UVip::instance().getUsrVipLv());
    return rt::record({{"curTime", std::max(limit - record().challengesUsed(), 0)}, {"maxTime", limit}});
}

bool YanWuTaiRanListManager::isRewardWaiting()
{
    return !record().isRewardTaken() &&
           YwtModelListManager::instance().curState == YwtModelListManager::STATE_HAS_REWARD;
}

bool YanWuTaiRanListManager::isOpen() { return GModuleOpen::instance().isModuleOpened("yanwutaiKaiQi", true); }

} // namespace game
