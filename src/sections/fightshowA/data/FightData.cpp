#include "sections/fightshowA/data/FightData.h"

#include "basic/LocalResPath.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "basic/usrdtsystem/rules/fight/StoryFights.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "component/UiBaseConfig.h"
#include "runtime/value/Text.h"
#include "utils/resource/Resources.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr auto defaultScene = "cj_0", gateScene = "cj_1", reviewCity = "cC4_6";

Value shown = nullptr;
rt::Ref<UsrInfo> enemyInfo;

bool isOfType(std::initializer_list<std::string_view> types)
{
    return std::ranges::count(types, shown["fightType"].text());
}
bool isOverCity() { return isOfType({"PVE", "PVP", "newPVP"}); }
bool isDuel() { return isOfType({"YanWuTai", "FengHou"}); }

Value entryOf(const Value& fight)
{
    return fight["fightType"] == "Story" ? ConAtiveFightBase::instance().getOneFightCfg(rules::keyOf(fight["storyId"]))
                                         : Value();
}

bool anyTeamHas(const Key& field, const Value& uid)
{
    for (int team = 0; team < shown["startTeam"].size(); ++team)
        if (shown["nowTeam"][team][field] == uid) return true;
    return false;
}

std::string withName(const Key& text, const std::string& name) { return rt::replaceFirst(say(text), "[name]", name); }

// The fights of a mission with several difficulties are listed as "more:easy,hard".
std::string difficultyOf(const Mission& mission)
{
    if (shown["isWorldBoss"].truthy())
        return entryOf(shown)["worldBoss"]["type"] == 1 ? UGang::instance().getGangBossHard() : "";
    const auto parts = rt::split(mission.actionData(), ":");
    if (parts.size() < 2 || parts[0] != "more") return {};
    const auto ids = rt::split(parts[1], ",");
    const auto index = std::ranges::find(ids, FightData::storyId()) - ids.begin();
    if (index == std::ssize(ids)) return {};
    return rules::textOrEmpty(ConFightBase::instance().getFightChooseDetail(int(ids.size()))[index]);
}

std::string missionTitle()
{
    const auto mission = Mission::getObject(FightData::NAME);
    mission->resetMission(rules::keyOf(shown["missionId"]));
    const std::string label = difficultyOf(*mission);
    const std::string title = label.empty() ? mission->name() : rt::textOf(mission->name(), "（", label, "）");
    Mission::disObject(FightData::NAME, mission);
    return title;
}

std::string forThisStage(const std::string& sceneKey)
{
    return (UiBaseConfig::isHorVersionClient() ? "h_" : "") + sceneKey;
}

FightData::Station stationIn(const Value& fight)
{
    for (int team = 0; team < fight["startTeam"].size(); ++team)
        if (fight["startTeam"][team]["id"] == UserData::uid())
            return fight["attacker"] == team ? FightData::ATTACKER : FightData::DEFENDER;
    return FightData::WITNESS;
}

// The gate stands behind the enemy. Whoever defends has his own gate at his back, and looks out on the plain.
std::string asSeenIn(const Value& fight, const std::string& sceneKey)
{
    return sceneKey == gateScene && stationIn(fight) == FightData::DEFENDER ? defaultScene : sceneKey;
}

std::string sceneOfCity(const Key& area, const Key& cityKey)
{
    const auto city = UCityList::instance().getCity(area, cityKey);
    if (!city) return {};
    if (BanHaoVerifying::isDefultMap() && cityKey.text() != reviewCity) return city->type() ? defaultScene : gateScene;
    return city->fightSceneUrl();
}

} // namespace

void FightData::open(const Key& area, const Key& city, const Value& fight)
{
    nowArea_ = area;
    nowCity_ = city;
    state_ = IN;
    fightResult_ = nullptr;
    isGiveUpFlag_ = false;
    first_ = !(fight["inputTime"].number() > fight["startTime"].number());
    updata(fight);
}

void FightData::beginMove()
{
    state_ = STARTING;
    refreshTurn();
}

void FightData::updata(const Value& fight)
{
    shown = fight;
    id_ = rules::keyOf(fight["id"]);
    startTeamArr_ = fight["startTeam"];
    nowTeamArr_ = fight["nowTeam"];
    refreshTurn();

    const bool isWatching = selfStation() == WITNESS;
    for (int team = 0; team < nowTeamArr_.size(); ++team) {
        const bool isMine = isWatching ? fight["attacker"] == team : nowTeamArr_[team]["id"] == UserData::uid();
        (isMine ? myTeamObj_ : enemyTeamObj_) = nowTeamArr_[team];
        (isMine ? myTeamIndex_ : enemyTeamIndex_) = team;
    }
    if (!enemyInfo && isShowEnemyHead())
        enemyInfo = UsrInfoList::instance().getUsrInfo(NAME, rules::textOrEmpty(enemyTeamObj_["id"]));
    borrowGenerals();
}

void FightData::refreshTurn()
{
    turn_ = rt::toInt(shown["turn"]);
    game_turn_ = rt::toInt(shown["gameTurn"]);
}

void FightData::clear()
{
    if (enemyInfo) UsrInfoList::instance().disposeUsrInfo(NAME, std::exchange(enemyInfo, nullptr));
    shown = fightResult_ = nullptr;
    nowCity_ = {};
    isGiveUpFlag_ = false;
    giveGeneralsBack();
}

const Value& FightData::fightData() { return shown; }

bool FightData::isOver() { return shown.isNothing() || rules::FightRecord(shown).isOver(); }

bool FightData::isPvp() { return nowArea_ && nowArea_ == UserData::pvpKey(); }

std::string FightData::storyId() { return rules::textOrEmpty(shown["storyId"]); }

std::string FightData::tongJiId() { return storyId().empty() ? nowCity_.text() : storyId(); }

// --- The player's part in it

bool FightData::witness() { return !(shown["startTeam"][shown["attacker"]]["id"] == UserData::uid()); }

FightData::Station FightData::selfStation() { return stationIn(shown); }

bool FightData::isMyControl() { return rules::FightRecord(shown).nowTeam(turn_).isSteeredBy(UserData::uid()); }

bool FightData::isMyBattle() { return anyTeamHas("id", UserData::uid()); }

bool FightData::isMyControlBattle() { return anyTeamHas("inputControl", UserData::uid()); }

int FightData::witnessNum()
{
    int count = 0;
    for (const Value uid : shown["watchUids"].items())
        count += !anyTeamHas("id", uid);
    return count;
}

// --- The sides

std::string FightData::getTeamId(int team) { return rules::textOrEmpty(startTeamArr_[team]["id"]); }

int FightData::getZhanliByTeam(int team)
{
    int sum = 0;
    for (const rules::FighterRecord role : rules::SideRecord(startTeamArr_[team]).members().items())
        sum += role.power();
    return sum;
}

Value FightData::storyRule(const Key& name, const Value& otherwise)
{
    return rules::storyRule(entryOf(shown), name, otherwise);
}

// --- How it is shown

std::string FightData::fightTopTip()
{
    if (!shown["fightTopTip"].isUndefined()) return rules::textOrEmpty(shown["fightTopTip"]);
    const auto city = [] { return UCityList::instance().getCityName(nowArea_, nowCity_); };
    if (isOverCity()) return withName(selfStation() == DEFENDER ? "fg_zhzgdn1" : "fg_zhzgdn", city());
    if (isOfType({"ShanZei"})) return withName("fg_zhzldn", city());
    if (isDuel() && enemyInfo && !enemyInfo->nickName().empty()) return withName("fg_zhztzn", enemyInfo->nickName());
    if (isOfType({"Story"}) && shown["missionId"].truthy()) return missionTitle();
    return say("fg_default");
}

bool FightData::isShowEnemyHead()
{
    if (shown.isNothing()) return false;
    return witness() || (isPvp() && !isOfType({"Story"})) || isDuel() || shown["showEnemyHead"].truthy();
}

bool FightData::noEnemyHead()
{
    if (shown.isNothing()) return true;
    const auto city = isOverCity() ? UCityList::instance().getCity(nowArea_, nowCity_) : nullptr;
    return city && city->type();
}

std::string FightData::sceneOf(const Value& fight)
{
    return rules::textOrEmpty(fight.has("fightCfgScene") ? fight["fightCfgScene"] : entryOf(fight)["fightScene"]);
}

std::string FightData::fightSceneUrl()
{
    const auto urlOf = [](const std::string& key) { return LocalResPath::getCityFightScenePath(forThisStage(key)); };
    for (const std::string& key : {sceneOf(shown), sceneOfCity(nowArea_, nowCity_)})
        if (!key.empty() && Resources::hasData(urlOf(asSeenIn(shown, key)))) return urlOf(asSeenIn(shown, key));
    return urlOf(defaultScene);
}

std::string FightData::wantedSceneKey(const Value& fight, const Key& area, const Key& city)
{
    const auto own = sceneOf(fight), key = own.empty() ? sceneOfCity(area, city) : own;
    return key.empty() ? key : forThisStage(asSeenIn(fight, key));
}

} // namespace game
