#include "basic/net/logic/Reactions.h"

#include "basic/GameShell.h"
#include "basic/language/Languages.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/shells/ArenaShell.h"
#include "basic/shells/GeneralShell.h"
#include "basic/shells/IngotDrawShell.h"
#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/EquipSound.h"
#include "basic/usrdtsystem/GSrvAny.h"
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"
#include "basic/usrdtsystem/rules/Workshops.h"
#include "manager/TalkingDataManager.h"
#include "runtime/value/Text.h"
#include "utils/Notice.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// --- Events whose pushes say by their key what they bring

struct WarRow
{
    std::string_view key;
    const AnyShell::Call<const Value&>& operation;
};
constexpr WarRow warRows[] = {
    {"allEnterUids", ArenaShell::refreshEnterList},  {"fenghouUserInfo", ArenaShell::refreshUserInfo},
    {"fenghoushiqi", ArenaShell::parseFengHouShiQi}, {"selectToAttackList", ArenaShell::refreshSelctToAttackList},
    {"fenghouJFList", ArenaShell::refreshFengHouJF}, {"startFHToFight", ArenaShell::startToFight},
};

// With the type of update that each is for the manager.
constexpr std::pair<std::string_view, const char*> transformationRows[] = {
    {"khmhInit", "InitGenIds"},           {"khmhRefresh", "RefreshGenIds"},
    {"khmhHechengIng", "khmhHechengIng"}, {"khmhStatusRefresh", "RefreshStatus"},
    {"khmhComplete", "KhmhComplete"},
};

} // namespace

// --- Telling the player

void Pushed::fly(const std::string& text) const { GameShell::addFlyMsg(text, requester); }

void Pushed::open(const Key& screen, const Value& parameter) const
{
    if (!parameter.isNothing()) GameShell::showSection(screen, parameter, requester);
}

void Pushed::showFilm(const Key& film, const std::string& text) const
{
    open("RewardListBox", RewardShell::createParamForLevelUp(film, text));
}

Wording::Wording(const Key& textKey) : text_(Languages::getLanguage(textKey)) {}

Wording& Wording::with(std::string_view name, const Value& value)
{
    text_ = rt::replaceFirst(text_, rt::textOf("[", name, "]"), rt::toText(value));
    return *this;
}

// --- Single answers

// {result, type, goodId}
void reactions::bought(const Pushed& push)
{
    constexpr int andPutOn = 1;
    if (!(rt::toNumber(push.value["result"]) >= 0)) return;
    Notice::dispatchEvent(Logic40Editor::GOOD_BUY_COMPLETE, push.value);
    if (push.value["type"] == andPutOn)
        EquipSound::playEquInstallSound(ConGoodBase::instance().getGoodObjectId(keyOf(push.value["goodId"])));
}

// {id, type}
void reactions::rebellion(const Pushed& push)
{
    if (!push.value["id"].truthy()) return;
    const std::string mission = rt::textOf("ZAOFAN_", push.value["id"]);
    if (push.value["type"] == "start") TalkingDataManager::instance().onMessionBegin(mission);
    if (push.value["type"] == "over") TalkingDataManager::instance().onMissionCompleted(mission);
}

void reactions::battleEntered(const Pushed& push)
{
    if (push.value["type"] == -1) Notice::dispatchEvent(Logic113Editor::ENTER_BATTLE_FAIL, push.value);
    if (push.value["type"] == 0) Notice::dispatchEvent(Logic113Editor::ENTER_BATTLE_SUCCESS, push.value);
}

// {msg}
void reactions::forcedOut(const Pushed& push)
{
    if (push.value.isNothing()) return;
    GameShell::addMsg(rt::toText(push.value["msg"].orElse("")), push.requester, rt::handler(&UserData::cleanUser));
}

// {type, anyType, missId, num}
void reactions::serverCount(const Pushed& push)
{
    const Value& count = push.value;
    const bool isOfMission = count["type"] == 0 && count["anyType"] == 0;
    if (isOfMission) GSrvAny::instance().resetMissCmpTimes(rt::toText(count["missId"]), rt::toInt64(count["num"]));
}

void reactions::gridFightMade(const Pushed& push)
{
    if (!(push.value["type"] == 0)) return;
    Notice::dispatchEvent(Logic214Editor::EVT_SLG_FIGHT_CREATE,
                          rt::record({{"area", push.value["area"]}, {"fightId", push.value["fightId"]}}));
}

// {act}, and after a quiz {wineDrugType, rightType, rewardType}
void reactions::workshop(const Pushed& push)
{
    if (push.value["act"] == rules::ACT_QUIZ_RESULT) push.open("DrugWineReward", push.value);
}

// --- Events

void reactions::ennoblementWar(const Pushed& push)
{
    for (const auto& [key, operation] : warRows)
        if (key == push.key.text()) operation(push.value);
}

void reactions::ingotDraw(const Pushed& push)
{
    const std::string& key = push.key.text();
    if (key == "ybcjInit") IngotDrawShell::ybcjInit();
    if (key == "ybcjLockRefresh") IngotDrawShell::ybcjLockRefresh();
    if (key == "ybcjRewardRefresh") IngotDrawShell::ybcjRewardRefresh(push.value);
}

void reactions::transformation(const Pushed& push)
{
    for (const auto& [key, updateType] : transformationRows)
        if (key == push.key.text()) GeneralShell::refreshTransformation(push.value, updateType);
    if (push.key.text() != "khmhComplete") return;
    push.open("GeneralKMRwdListBox", rt::record({{"kmType", rt::toInt(push.value["kmType"])},
                                                 {"genKey", rt::toText(push.value["genKey"].orElse(""))},
                                                 {"kmLevel", rt::toInt(push.value["kmLevel"].orElse(1))}}));
}

} // namespace game
