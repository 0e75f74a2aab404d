#include "sections/fightResult/FightVerdict.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "sections/fightshowA/data/FightData.h"

namespace game {

namespace {

using rt::Value;
using Keys = std::vector<std::string>;

constexpr auto tooLittleHp = "xueliangtishi", tooLittlePower = "zhanlitishi";
constexpr std::pair<const char*, const char*> resisted[] = {
    {"Fire", "enemyKangHuo"}, {"Water", "enemyKangShui"}, {"Lightning", "enemyKangLei"}, {"Earth", "enemyKangTu"}};
constexpr const char* byAttackKind[] = {"enemyPuGong", "enemyGongNu"};
constexpr const char* byElement[] = {"enemyNoneSkill", "enemyHuoSkill", "enemyShuiSkill", "enemyLeiSkill",
                                     "enemyTuSkill"};

constexpr int byTurnLimit = 2, slowRounds = 3, citiesOfVeteran = 48;
constexpr double farBelow = -0.12;

Value teamOfPlayer(const Value& teams)
{
    for (const auto& team : teams.items())
        if (team["id"] == UserData::uid()) return team;
    return {};
}

bool isWon(const Value& fight) // for one who only watched: by the attacker
{
    const auto teams = fight["startTeam"];
    if (!teams.truthy()) return false;
    return teamOfPlayer(teams).truthy() ? teams[fight["winner"]]["id"] == UserData::uid()
                                        : fight["winner"] == fight["attacker"];
}

// By this advice and remarks are found. They are about his own world, and a shared one has cities with the same keys.
rt::Key cityOf(const Value& fight) { return FightData::isPvp() ? rt::Key() : keyOf(fight["cityId"]); }

bool wasSlowAgainstBandits(const Value& fight)
{
    return fight["fightType"] == "ShanZei" && isWon(fight) && rt::toInt(fight["gameTurn"]) >= slowRounds;
}

int indexOfLargest(const Value& numbers, int from) // -1 when none is above 0
{
    int found = -1;
    for (int i = from; i < numbers.size(); ++i)
        if (numbers[i].number() > (found < 0 ? 0 : numbers[found].number())) found = i;
    return found;
}

// He was strong enough, so it lay in what he met.
Keys causesInRecord(const Value& record)
{
    Keys keys;
    const auto resistances = rt::array();
    for (const auto& [element, key] : resisted)
        resistances.push(
            std::max(record[rt::textOf("ant", element)].number(), record[rt::textOf("stateImmune", element)].number()));
    if (const int element = indexOfLargest(resistances, 0); element >= 0) keys.push_back(resisted[element].second);
    if (!record["skill"].truthy()) return keys;

    const auto kind = std::size_t(std::max(indexOfLargest(record["skill"], 1), 0));
    const auto element = std::size_t(indexOfLargest(record["element"], 0));
    if (kind < std::size(byAttackKind))
        keys.push_back(byAttackKind[kind]);
    else if (element < std::size(byElement))
        keys.push_back(byElement[element]);
    return keys;
}

// By how much he was above what the picker had recommended, as a share of it. A fight of the story recommends what its
// own picker shows.
struct Margins
{
    double recommended, power, hp;
};

double sumOf(const Value& fight, int team, const rt::Key& field)
{
    double all = 0;
    for (const auto& role : fight["startTeam"][team]["member"].items())
        all += role[field].number();
    return all;
}

double forAllWaves(double recommended, const Value& fight, int team)
{
    std::vector<double> powers;
    for (const Value wave : fight["nowTeam"][team]["scene"].items()) {
        double power = 0;
        for (const Value index : wave.items())
            power += fight["startTeam"][team]["member"][index]["zhanli"].number();
        powers.push_back(power);
    }
    return rules::powerInWaves(recommended, powers);
}

Margins marginsOf(const Value& fight, int team)
{
    constexpr double unwounded = 0.9;
    const auto above = [](double had, double recommended) { return recommended > 0 ? had / recommended - 1 : 0; };
    const double matching = forAllWaves(rules::powerToMatch(fight["startTeam"][1 - team]["member"]), fight, team);
    const auto city = cityOf(fight);
    if (fight["fightType"] != "PVE" || !city) {
        const int members = fight["startTeam"][team]["member"].size();
        return {matching, above(sumOf(fight, team, "zhanli"), matching),
                above(sumOf(fight, team, "hp"), unwounded * members * rules::healthCap(clientTables(), 0))};
    }

    const auto& advice = CityPowRecommendManager::instance();
    const double power = advice.cityPowRecommend(city);
    const Value attackers = fight["startTeam"][fight["attacker"]];
    const int generals = attackers.truthy() ? attackers["member"].size() : 1;
    return {power > 0 ? power : matching, above(fight["attackFightTotoalPower"].number(), power),
            above(generals ? fight["attackFightTotoalHp"].number() / generals : 0,
                  advice.cityHpRecommend(city) / double(rules::seatsInTeam))};
}

Keys shortagesOf(const Margins& margins)
{
    const auto& [recommended, power, hp] = margins;
    if (power >= 0 && hp >= 0) return {};
    if (power < farBelow && hp < farBelow) return {tooLittlePower, tooLittleHp};
    return {hp < power ? tooLittleHp : tooLittlePower};
}

Keys causesOfDefeat(const Value& fight)
{
    const Keys shortages = shortagesOf(marginsOf(fight, rt::toInt(fight["attacker"])));
    return shortages.empty() ? causesInRecord(teamOfPlayer(fight["nowTeam"])["record"]) : shortages;
}

} // namespace

int FightVerdict::getWinType(const Value& fight, std::string_view type)
{
    if (type == LEVEL) return fight["win"].truthy() ? WON : LOST;
    if (type != FIGHT) return WON_0;
    if (isWon(fight)) return fight["winType"].orElse(-1) == -1 ? WON : WON_0 + rt::toInt(fight["winType"]);
    return fight["maxTurnType"] == 0 && fight["rememHP"] == 1 && fight["finishType"] == byTurnLimit ? OUT_OF_TURNS
                                                                                                    : LOST;
}

FightVerdict::Tips FightVerdict::tipsFor(const Value& fight, std::string_view type)
{
    const auto& settings = ConBasicPubBase::instance();
    if (type != FIGHT || fight.isNothing()) return {};
    if (fight["fightType"] == "PVE") {
        if (!isWon(fight))
            return {say("fighResult_failTip", defeatOf(fight, rt::toInt(fight["attacker"]))), causesOfDefeat(fight)};
        const auto city = cityOf(fight);
        const auto key = rt::textOf(ConBasicPubBase::WINPVE, city);
        return settings.hasWinPveCityTip(city.text()) ? Tips{settings.getWinPveCityWenJi(key), {key}} : Tips{};
    }
    if (wasSlowAgainstBandits(fight)) return {say("fighResult_shanzeTip"), {"shanzetishi"}};
    if (fight["fightType"] != "ShanZei" && !isWon(fight) && fight["finishType"] == byTurnLimit &&
        fight["maxTurn"].number() > 0)
        return {say("fighResult_huihedao"), {"huihedao"}};
    return {};
}

// The sentence agrees with the rows of the result. Whoever has called his men back may have been the stronger one.
Value FightVerdict::defeatOf(const Value& fight, int team)
{
    const Margins margins = marginsOf(fight, team);
    const Keys shortages = shortagesOf(margins);
    const bool hasRetreated = fight["finishType"] == int(rules::FightRules::BY_RETREAT);
    const char* cause = hasRetreated                       ? "fight_lost_retreat"
                        : shortages.empty()                ? "fight_lost_orders"
                        : shortages.front() == tooLittleHp ? "fight_lost_troops"
                        : margins.power < farBelow         ? "fight_lost_power"
                                                           : "fight_lost_narrowly";
    return rt::record({{"ownPower", sumOf(fight, team, "zhanli")},
                       {"enemyPower", sumOf(fight, 1 - team, "zhanli")},
                       {"advisedPower", margins.recommended},
                       {"heading", say(hasRetreated ? "fighResult_retreat" : "fighResult_causes")},
                       {"cause", say(cause)}});
}

bool FightVerdict::hasResultTip(const Value& fight, std::string_view type)
{
    if (type != FIGHT) return false;
    if (!isWon(fight)) return true;
    if (fight["fightType"] == "PVE") return ConBasicPubBase::instance().hasWinPveCityTip(cityOf(fight).text());
    return wasSlowAgainstBandits(fight) &&
           UCityList::instance().getCityNum(UserData::pveKey(), UserData::uid()) < citiesOfVeteran;
}

} // namespace game
