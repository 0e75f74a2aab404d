// What players do in fights: they give orders, change places, give up, watch, and take their side back.
#include "localserver/Fights.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "localserver/Feature.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Value;

Fight running(Player& player, const Value& ask)
{
    Fight fight(player.realm(), player.area, ask["id"]);
    if (fight.isOver()) refuse("the fight is over");
    return fight;
}

int ownTeam(const Player& player, const Fight& fight, const Value& ask)
{
    const int team = fight.teamOf(player.uid());
    if (team < 0 || !(ask["team"] == team)) refuse("not his side");
    return team;
}

int teamToMove(const Player& player, const Fight& fight, const Value& ask)
{
    const int team = ownTeam(player, fight, ask);
    if (team != fight.turn() || fight.controllerOf(team) != player.uid()) refuse("not his turn");
    return team;
}

std::vector<rules::Input> inputsOf(const Fight& fight, int team, const Value& acts)
{
    std::vector<rules::Input> inputs;
    for (const Value act : acts.items()) {
        if (!act["member"].isInt() || !act["jiPos"].isInt()) refuse("an order names a general and a skill");
        inputs.push_back({fight.get_role_pos(team, rt::toInt(act["member"])), rt::toInt(act["jiPos"])});
    }
    return inputs;
}

// {id, team, acts: [{member, jiPos}]}, or with "auto" the computer chooses for him. With neither he lets the computer's
// own side move, which therefore never does before he can see it. An order names the general, not his place: on a slow
// line the client does not know yet that he has changed it.
void command(Player& player, const Value& ask)
{
    Fight fight = running(player, ask);
    if (ask["auto"].truthy()) {
        if (!fight.allows("canAotu")) refuse("this fight is fought by hand");
        teamToMove(player, fight, ask);
        fight.playAlone();
    } else if (ask["acts"].size()) {
        fight.play(inputsOf(fight, teamToMove(player, fight, ask), ask["acts"]));
    } else {
        ownTeam(player, fight, ask);
        if (!fight.controllerOf(fight.turn()).empty()) refuse("not the computer's turn");
        fight.playAlone();
    }
}

// {id}: the team that it names is always the first, so it counts for nothing.
void giveUp(Player& player, const Value& ask)
{
    Fight fight = running(player, ask);
    const int team = fight.teamOf(player.uid());
    if (team < 0) refuse("not his fight");
    if (!fight.allows("canQuit")) refuse("there is no retreat from this fight");
    fight.giveUp(team);
}

void swapPlaces(Player& player, const Value& ask)
{
    Fight fight = running(player, ask);
    const int team = teamToMove(player, fight, ask), from = wholeNumber(ask["pos"]), to = wholeNumber(ask["destPos"]);
    if (!fight.allows("canSwitch")) refuse("nobody changes places in this fight");
    if (fight.nowTeam(team).hasChangedPlaces()) refuse("one change of places a turn");
    if (!fight.holds({team, from}) || !rules::areNeighbours(from, to)) refuse("no general with such a neighbour");
    fight.swapPositions(team, from, to);
    fight.nowTeam(team).setChangedPlaces(true);
}

// {id, team, pos, destPos}: answered either way, since the general hangs where he was dropped until then.
void changePos(Player& player, const Value& ask)
{
    const auto answer = [&player, ask](const Value& result) {
        player.signal(NetCCmdType::FIGHT_CHANGE_POS, rt::record({{"result", result},
                                                                 {"team", rt::toInt(ask["team"])},
                                                                 {"pos", rt::toInt(ask["pos"])},
                                                                 {"destPos", rt::toInt(ask["destPos"])}}));
    };
    try {
        swapPlaces(player, ask);
    } catch (const Refusal& refusal) {
        throw Refusal{refusal.why, [answer, why = refusal.why] { answer(why); }};
    }
    answer(player.texts("language")["FIGHT_MOVE_OK"]);
}

// {id}: he gets its lists from now on, and no longer those of any other.
void watch(Player& player, const Value& ask)
{
    const Value watchers = running(player, ask).record()["watchUids"];
    if (watchers.indexOf(player.uid()) >= 0) return;
    leaveFights(player);
    watchers.push(player.uid());
}

void stopWatching(Player& player, const Value&) { leaveFights(player); }

// {id, team}: from the computer, which has moved for him.
void takeBack(Player& player, const Value& ask)
{
    Fight fight = running(player, ask);
    const int team = ownTeam(player, fight, ask);
    if (!fight.controllerOf(team).empty()) refuse("he leads it already");
    watch(player, ask); // so that he goes on seeing it, should he be late
    fight.setController(team, player.uid());
    fight.askForInput(player.uid());
}

// {fightId}: its record, whole.
void sendRecord(Player& player, const Value& ask)
{
    const Fight fight(player.realm(), player.area, ask["fightId"]);
    Push answer{.number = NetCCmdType::DISPATCH_AREA_FIGHTDATA, .area = player.area, .uid = player.uid()};
    answer.add(rt::toText(ask["fightId"]), fight.record());
    player.realm().add(std::move(answer));
}

void second(Player& player)
{
    for (const std::string& area : {player.worldKey(), player.pvpKey()})
        watchClock(player.realm(), area);
}

// {uid} attacks with as many of his generals as may, or with a "team": an entry of "activefight" ("fightId"), a group
// of fighters ("enemy"), another player ("defender", in the shared world), or else the garrison of "city". A "wall" is
// a strength. Also "fightType", "scene", "maxTurn", "fields", and "turn" for who begins.
void fightVerb(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    const auto armyOf = [](const Player& owner) {
        const Value keys = rt::array();
        for (const auto& [key, general] : owner.generals().entries())
            if (!general.has("cfg") && keys.size() < rules::seatsInTeam * rules::teamsInAttack)
                keys.push(key); // his king stays at home
        return rt::record({{"roleArr", keys}});
    };
    const Value team = ask["team"].orElse(armyOf(player));
    const Opening opening{.area = ask.has("defender") ? player.pvpKey() : player.worldKey(),
                          .city = rules::keyOf(ask["city"]),
                          .fightType = rt::toText(ask["fightType"].orElse(ask.has("defender") ? "PVP" : "PVE")),
                          .scene = rules::textOrEmpty(ask["scene"]),
                          .maxTurn = rt::toInt(ask["maxTurn"]),
                          .fields = ask["fields"]};
    const auto enemy = [&] {
        if (ask.has("enemy")) return sideOfFighters(realm, ask["enemy"]);
        if (!ask.has("defender")) return sideOfCity(realm, opening.area, opening.city);
        const Player other = realm.player(rt::toText(ask["defender"]));
        return sideOfGenerals(realm, other.worldKey(), other.uid(), armyOf(other));
    };
    Value fight;
    if (ask.has("fightId")) {
        fight = openStoryFight(player, rules::keyOf(ask["fightId"]), team, opening);
    } else {
        Side defender = enemy();
        if (ask.has("wall")) addWall(realm, defender, "wall", ask["wall"].number());
        fight = openFight(realm, opening, sideOfGenerals(realm, player.worldKey(), player.uid(), team), defender);
    }
    if (ask.has("turn")) fight.set("turn", ask["turn"].truthy() ? 1 : 0);
}

} // namespace

extern const Feature fights;
const Feature fights{.name = "fights",
                     .second = &second,
                     .commands = {{NetCCmdType::FIGHT_COMMAND, &command},
                                  {NetCCmdType::FIGHT_GIVE_UP, &giveUp},
                                  {NetCCmdType::FIGHT_CHANGE_POS, &changePos},
                                  {NetCCmdType::FIGHT_ENTER_WITNESS, &watch},
                                  {NetCCmdType::FIGHT_EXIT_WITNESS, &stopWatching},
                                  {NetCCmdType::FIGHT_CONTROL_MYSELF, &takeBack},
                                  {NetCCmdType::FIGHT_DATA, &sendRecord}},
                     .verbs = {{"fight", &fightVerb}}};

} // namespace server
