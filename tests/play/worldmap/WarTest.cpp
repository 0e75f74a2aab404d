// What the server makes of attacks, marches and the war in the shared world.
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/FightCmd.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/net/command/Send.h"
#include "basic/shells/FightShell.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "sections/worldmap/MapWar.h"
#include "tests/localserver/TestClient.h"
#include "tests/play/data/InGame.h"

#include <set>

using namespace game;
using rt::Key;
using rt::Value;

namespace {

struct War : InGame
{
    static rules::War home() { return mapWar::in(UserData::pveKey()); }
    static rules::War shared() { return mapWar::in(UserData::pvpKey()); }
    static Value purse() { return UserData::getPersonalData("9"); }

    std::string refusal() // since it was asked for last
    {
        sync();
        const Value all = log("refusal");
        return all.size() == std::exchange(refusals, all.size()) ? "" : rt::json::write(all[all.size() - 1]);
    }
    std::string ask(const Key& area, std::string_view json)
    {
        FightCmd::goMapFight(area, rt::json::parse(json));
        return refusal();
    }

    void fightOut(const Key& area, const Key& cityKey)
    {
        const auto running = [&] { return mapWar::in(area).city(cityKey)["addObj"]["fightIds"]; };
        for (int turns = 0; running().size() && turns < 200; ++turns, sync())
            for (const auto& [id, entry] : running().entries()) {
                const bool isHis = UserData::allData()[area]["fightDataAll"][id]["turn"] == 0;
                sendTo(area, NetCCmdType::FIGHT_COMMAND, {{"id", id}, {"team", 0}, {"auto", int(isHis)}});
            }
        refusal();
    }

    // The first noon of the next season, when wars have to be declared.
    void beginSeason()
    {
        control(R"({"drill": {"uid": "@"}})");
        moveClock(rt::textOf("+", shared().season().end() + 12 * 3600 - now(), "s"));
        ASSERT_TRUE(client->until([] { return shared().season().state() == rules::Season::FIGHT; }));
    }

    // The second has all his men; the first is left to its people.
    void holdTwoCities()
    {
        control(R"({"drill": {"uid": "@"}})");
        beginSeason();
        const Key area = UserData::pvpKey();
        DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2"}));
        moveClock("+11m");
        ASSERT_EQ(ask(area, R"({"cityKey": "cC0_0", "roleArr": ["r1", "r2"]})"), "");
        fightOut(area, "cC0_0");
        ASSERT_EQ(ask(area, R"({"cityKey": "cC0_0", "gids": ["r1", "r2"]})"), "");
    }
    void garrisonWithWounded() // two of them
    {
        beginSeason();
        for (const char* id : {"g1115", "g1373"})
            control(rt::textOf(R"({"veteran": {"uid": "@", "id": ")", id,
                               R"(", "with": {"cmd": 50, "frc": 50, "iq": 50, "agi": 50, "hp": 10, "wound":
                                   {"full": 1000, "lost": 990, "since": )",
                               now(), "}}}}"));
        DoPvpAction::sendIn("cC1_0", rt::array({"r4", "r5"}));
        ASSERT_EQ(refusal(), "");
    }
    static Value sharedFights() { return UserData::allData()[UserData::pvpKey()]["fightDataAll"]; }
    void letTimeEndFor(const Key& city) // while nobody gives an order
    {
        for (int turns = 0; shared().isFoughtFor(city) && turns < 30; ++turns) {
            const Value before = rt::deepCopy(sharedFights());
            moveClock("+40s");
            client->until([&] { return rt::json::write(sharedFights()) != rt::json::write(before); });
        }
        ASSERT_FALSE(shared().isFoughtFor(city));
    }
    void loseTheFirst(const std::function<void()>& meanwhile)
    {
        control(R"({"dice": 1})"); // the clock stands still, or the fight could end before he sees it
        control(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
        EXPECT_EQ(sharedFights().size(), 2);
        meanwhile();
        letTimeEndFor("cC1_0");
        ASSERT_FALSE(shared().isOwn("cC1_0"));
    }

    int port() const { return rt::toInt(rt::json::parse(realm.ask("/serverList.php", ""))["servers"][0]["port"]); }
    static int timesIn(std::string_view text, std::string_view word) { return int(rt::split(text, word).size()) - 1; }
    static std::string chatOf(test::TestClient& one)
    {
        one.command(83, rt::record({{"type", 1}}));
        for (;;)
            if (const Value answer = one.awaitPush(83)["value"][0]; answer.has("lines"))
                return rt::json::write(answer["lines"]);
    }
    Value warLog() const
    {
        static Value log;
        log = {};
        Notice::addEventListener("Test", "PVPLOGsEVENT",
                                 rt::handler(+[](const Key&, const Value& entries) { log = entries; }));
        DoPvpAction::getPvpLogs();
        client->until([] { return log.isArray(); });
        return log;
    }
    static std::string mailTitles()
    {
        std::string all;
        for (const auto& mail : UMail::instance().normalMailVec())
            all += mail->title() + " ";
        return all;
    }

    int refusals = 0;
};

#define EXPECT_REFUSED(answer, why)                                                                                    \
    EXPECT_PRED2([](auto said, auto word) { return said.find(word) != said.npos; }, answer, why)

} // namespace

TEST_F(War, AnAttackIsCheckedPaidAndWon)
{
    const Key area = UserData::pveKey();
    const std::pair<const char*, const char*> wrong[] = {
        {R"({"cityKey": "cC3_6", "roleArr": ["r1"]})", "map_fight_noSource"},
        {R"({"cityKey": "cC3_4", "roleArr": ["r1"]})", "map_hidden"},
        {R"({"cityKey": "cC4_5", "roleArr": ["r1"]})", "map_fight_own"},
        {R"({"cityKey": "cC4_6", "roleArr": ["r1", "r1"]})", "map_fight_noGen"},
        {R"({"cityKey": "cC4_6", "roleArr": ["uG1001"]})", "map_fight_noGen"},
        {R"({"cityKey": "cC4_6", "gids": ["r1"]})", "map_fight_notOwn"},
        {R"({"cityKey": "cC4_5", "gids": ["r1"]})", "map_move_there"},
    };
    for (const auto& [command, why] : wrong)
        EXPECT_REFUSED(ask(area, command), why) << command;
    EXPECT_EQ(purse()["gameMoney"], 20000);

    control(R"({"drill": {"uid": "@"}})"); // or the dice may spare the third city
    for (const Key target : {"cC4_6", "cC3_5", "cC5_5"}) {
        const int points = rt::toInt(home().generals()["r1"]["tl"]), money = rt::toInt(purse()["gameMoney"]);
        const auto attack = rt::textOf(R"({"cityKey": ")", target, R"(", "roleArr": ["r1", "r2", "r3"]})");
        ASSERT_EQ(ask(area, attack), "");
        EXPECT_EQ(purse()["gameMoney"],
                  money - rules::attackMoney(clientTables(), 3, rt::toInt(home().city(target)["lv"])));
        EXPECT_EQ(home().generals()["r1"]["tl"], points - rules::attackPoints);
        EXPECT_REFUSED(ask(area, attack), "in a fight already");
        fightOut(area, target);
        ASSERT_TRUE(home().isOwn(target)) << target.text();
        EXPECT_EQ(home().generalsIn("cC4_5"), 1);
    }
}

TEST_F(War, AResourceCityPaysUntilItIsEmptyAndStaysNobodys)
{
    control(R"({"drill": {"uid": "@"}})");
    constexpr auto raid = R"({"cityKey": "cC4_4", "roleArr": ["r1", "r2", "r3"]})";
    Notice::addEventListener("Test", "Logic208EditorEvent",
                             rt::handler(client.get(), [this](const Key&, const Value& gain) {
                                 client->note(rt::textOf(gain["rwdArr"][0]["num"]));
                             }));
    for (const int spoils : {3000, 1500}) {
        ASSERT_EQ(ask(UserData::pveKey(), raid), "");
        const int money = rt::toInt(purse()["gameMoney"]);
        client->take();
        fightOut(UserData::pveKey(), "cC4_4");
        EXPECT_EQ(purse()["gameMoney"], money + spoils);
        EXPECT_EQ(client->take(), rt::textOf(spoils, "; ")) << "he is told";
    }
    EXPECT_REFUSED(ask(UserData::pveKey(), raid), "map_fight_empty");
    const auto wait = home().whyNotTarget("cC4_4").wait();
    EXPECT_TRUE(wait > 0 && home().calendar.secondOfDay(home().now + wait) < 60) << "it is full again the next day";
    EXPECT_EQ(home().ownerOf("cC4_4"), "");
}

TEST_F(War, InTheSharedWorldHeSettlesDeclaresTakesAndGoesHome)
{
    beginSeason();
    const Key area = UserData::pvpKey();
    const Value two = rt::array({"r1", "r2"});
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2", "r3"}));
    EXPECT_REFUSED(refusal(), "map_pvp_lastGen");
    DoPvpAction::sendIn("cC2_2", two);
    EXPECT_REFUSED(refusal(), "map_pvp_notFree");
    DoPvpAction::sendIn("cC1_0", two);
    ASSERT_EQ(refusal(), "");
    EXPECT_TRUE(UPvpArea::instance().isHasPvpNow());
    EXPECT_EQ(home().generals().size(), 1);
    const int souls = UPropList::instance().getPropNum("prop1000");
    int told = 0;
    FightShell::whenFightIsLeft = rt::handler(client.get(), [&](const rt::Function&) { ++told; });

    // The first holder has another city to flee to, the second has none.
    for (const auto& [target, isLast] : {std::pair<Key, bool>("cC1_1", false), {"cC1_2", true}}) {
        const auto attack = rt::textOf(R"({"cityKey": ")", target, R"(", "roleArr": ["r1", "r2"]})");
        if (!isLast) {
            EXPECT_REFUSED(ask(area, attack), "map_pvp_newcomer");
            moveClock("+11m");
        }
        EXPECT_REFUSED(ask(area, attack), "map_pvp_undeclared");
        const std::string holder = shared().ownerOf(target);
        ASSERT_EQ(UCityList::instance().getCityNum(area, holder) == 1, isLast);
        DoPvpAction::declareWar(target);
        ASSERT_EQ(ask(area, attack), "");
        fightOut(area, target);

        EXPECT_EQ(shared().isOwn(target), !isLast);
        EXPECT_EQ(shared().isUnderTruce(holder), isLast);
        EXPECT_EQ(shared().city(target)["plunderId"] == UserData::uid(), isLast);
    }
    const int tribute = rt::toInt(warLog()[0]["tribute"]);
    moveClock("+1s");
    EXPECT_GT(tribute, 0);
    EXPECT_EQ(UPropList::instance().getPropNum("prop1000") - souls, tribute) << "nobody plays the one who owes it";
    EXPECT_EQ(told, 2) << "that he will get a tribute, and that it has come";
    EXPECT_EQ(UPvpArea::instance().dayFightTimes(), 2);
    EXPECT_EQ(purse()["any"]["pveFightWin"], 2) << "edicts and wishes ask for victories";
    for (const auto& [hoursAgo, count] : {std::pair{0, 3}, {24, 0}}) {
        rules::War war = shared();
        war.standing = rt::record();
        war.standing.setAttacksOnEmpty({3, now() - hoursAgo * 3600});
        EXPECT_EQ(war.emptyCitiesToday(), count) << hoursAgo;
        EXPECT_EQ(war.whyNotTarget("cC0_0").text == "map_pvp_emptyCount", count == 3) << "there is no fourth one";
    }

    EXPECT_FALSE(shared().isLastToLeave({"r1"}));
    EXPECT_TRUE(shared().isLastToLeave({"r1", "r2"})) << "or he would not be asked";
    DoPvpAction::bringHome(two);
    ASSERT_EQ(refusal(), "");
    EXPECT_EQ(home().generalsIn("cC4_5"), 3);
    EXPECT_TRUE(shared().isNewcomer());
    std::string log;
    for (const Value entry : warLog().items())
        log += rt::textOf(entry["outcome"], entry["cityName"], " ");
    EXPECT_EQ(log, "4扶风 4北地 2散关 1扶风 5北地 ") << "settled, taken, made to pay, given up";
}

TEST_F(War, WhenTheLandIsFullANewcomerFightsHisWayInThroughAStartCity)
{
    beginSeason();
    const Key area = UserData::pvpKey();
    const auto attack = [&](const char* city) {
        return ask(area, rt::textOf(R"({"cityKey": ")", city, R"(", "roleArr": ["r1", "r2"]})"));
    };
    EXPECT_REFUSED(attack("cC0_0"), "map_pvp_settleFirst");
    for (const auto& [key, city] : rt::deepCopy(shared().area["citys"]).entries())
        if (shared().ownerOf(key).empty() && shared().typeOf(key) == rules::CITY_ORDINARY)
            control(rt::textOf(R"({"enfeoff": {"uid": "AA1f90000001", "cityKey": ")", key, "\"}}"));
    ASSERT_TRUE(UCityList::instance().pvpCanFightIn());

    EXPECT_REFUSED(attack("cC2_2"), "map_pvp_noStart");
    const auto city = UCityList::instance().getCity(area, "cC0_0");
    while (!city->citySpy().isSpyEffectRemain()) { // some are caught
        sendTo(area, NetCCmdType::CITY_SPY, {{"cityKey", "cC0_0"}});
        ASSERT_EQ(refusal(), "") << "he may look before he attacks";
    }
    ASSERT_EQ(attack("cC0_0"), "");
    fightOut(area, "cC0_0");
    EXPECT_TRUE(shared().isOwn("cC0_0") && !city->citySpy().isSpyEffectRemain());
    EXPECT_EQ(shared().generalsIn("cC0_0"), 2);
    EXPECT_EQ(home().generalsIn("cC4_5"), 1);
    EXPECT_TRUE(UPvpArea::instance().isHasPvpNow());
}

TEST_F(War, TheLevelOfASharedCityStrengthensItsDefenders)
{
    beginSeason();
    control(R"({"enfeoff": {"uid": "@", "cityKey": "cC1_0", "with": {"lv": 5}}})");
    control(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    const Value fight = *UserData::allData()[UserData::pvpKey()]["fightDataAll"].items().begin();
    const Value defender = fight["startTeam"][1]["member"][0];
    const Value plain =
        rules::roleOfGeneral(clientTables(), shared().generals(), rules::keyOf(defender["gid"]), shared().now);
    EXPECT_NEAR(defender["dfs"].number() / plain["dfs"].number(), 1.15, 0.01);
}

TEST_F(War, HisSavedArrayDefendsAndACharmStrengthensIt)
{
    beginSeason();
    control(R"({"give": {"uid": "@", "rewards": {"type": 3, "id": "prop1033", "num": 1}}})");
    control(R"({"enfeoff": {"uid": "@", "cityKey": "cC1_0", "with": {"lv": 0,
                "sceneObj": {"rolesArr": ["r3p", "r1p"], "scene": [[-2, -1, -1, 1, -1, -2, 0, -1]]}}}})");
    control(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    const Value fight = *UserData::allData()[UserData::pvpKey()]["fightDataAll"].items().begin();
    const Value defenders = fight["startTeam"][1]["member"];
    ASSERT_EQ(defenders.size(), 2);
    EXPECT_EQ(defenders[0]["gid"], "r3p");
    EXPECT_EQ(fight["nowTeam"][1]["roles"][6], 0);
    const Value plain = rules::roleOfGeneral(clientTables(), shared().generals(), "r3p", shared().now);
    EXPECT_NEAR(defenders[0]["dfs"].number() / plain["dfs"].number(), 1.1, 0.01);
}

TEST_F(War, TheStarOfACityLeadsItsDefendersAndStandsInNoTeam)
{
    beginSeason();
    constexpr auto drawnUp = R"({"rolesArr": ["r3p", "r1p", "r2p"], "scene": [[-2, -1, -1, 2, -1, 1, 0, -1]]})";
    for (const auto& [city, array, expected] :
         {std::tuple("cC1_0", "null", "r2p r3p "), {"cC2_2", drawnUp, "r3p r2p "}})
    {
        control(rt::textOf(R"({"enfeoff": {"uid": "@", "cityKey": ")", city,
                           R"(", "with": {"starGen": "r1p", "sceneObj": )", array, "}}}"));
        control(rt::textOf(R"({"besiege": {"uid": "@", "cityKey": ")", city, "\"}}"));
        for (const auto& [id, entry] : shared().city(city)["addObj"]["fightIds"].entries()) {
            const rules::SideRecord defenders = sharedFights()[id]["startTeam"][1];
            std::string members;
            for (const rules::FighterRecord one : defenders.members().items())
                members += one.general().text() + " ";
            EXPECT_EQ(members, expected);
            EXPECT_EQ(defenders["master"]["gid"], "r1p");
        }
        EXPECT_TRUE(shared().isFoughtFor(city));
    }
}

TEST_F(War, WhoIsOutOnAnAttackDefendsNothingAndWhoDefendsGoesNowhere)
{
    beginSeason();
    const Key area = UserData::pvpKey();
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2"}));
    moveClock("+11m");
    ASSERT_EQ(ask(area, R"({"cityKey": "cC0_0", "roleArr": ["r1"]})"), "");
    control(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    std::string defenders;
    for (const auto& [id, entry] : shared().city("cC1_0")["addObj"]["fightIds"].entries())
        for (const Value he : sharedFights()[id]["startTeam"][1]["member"].items())
            defenders += he["gid"].text();
    EXPECT_EQ(defenders, "r2");

    letTimeEndFor("cC0_0");
    letTimeEndFor("cC1_0");
    const auto march = [&] { return ask(area, R"({"cityKey": "cC0_0", "gids": ["r2"]})"); };
    control(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    EXPECT_REFUSED(march(), "map_gen_besieged");
    EXPECT_EQ(mapWar::freeGenerals(area, shared().ownCities()).size(), 1u) << "nor is he offered";
    letTimeEndFor("cC1_0");
    EXPECT_EQ(march(), "");
}

TEST_F(War, NobodyWaitsForADefenderWhoHasLostHisConnection)
{
    test::TestClient other(port());
    other.join("otherAccount");
    control(rt::textOf(R"({"fight": {"uid": "@", "turn": 1, "defender": ")", other.uid, "\"}}"));
    const auto fight = [] { return *sharedFights().items().begin(); };
    ASSERT_TRUE(client->until([&] { return fight()["turn"] == 1; }));
    other.command(NetCCmdType::FIGHT_CONTROL_MYSELF, rt::record({{"id", fight()["id"]}, {"team", 1}}),
                  UserData::pvpKey().text());
    other.awaitPush(NetCCmdType::FIGHT_COMMAND);
    moveClock("+5s");
    EXPECT_EQ(fight()["turn"], 1) << "he has his time";
    realm.ask("/control", rt::textOf(R"({"kick": {"uid": ")", other.uid, "\"}}"));
    moveClock("+1s");
    EXPECT_EQ(fight()["turn"], 0);
}

TEST_F(War, TheOtherLordsGoToWarByThemselvesWhileHeIsThere)
{
    beginSeason();
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2"}));
    ASSERT_EQ(refusal(), "");
    const auto fights = [] { return UserData::allData()[UserData::pvpKey()]["fightDataAll"].size(); };
    EXPECT_EQ(fights(), 0);
    moveClock("+21m");
    EXPECT_TRUE(client->until([&] { return fights() > 0; }));
}

TEST_F(War, WhoHasAPassMarchesInTheSharedWorldForNothing)
{
    beginSeason();
    control(R"({"veteran": {"uid": "@", "id": "g1115", "with": {"isPvpTongXing": 1}}})");
    for (const char* city : {"cC0_0", "cC1_0"})
        control(rt::textOf(R"({"enfeoff": {"uid": "@", "cityKey": ")", city, "\"}}"));
    const auto points = [](const Key& key) { return UGenList::instance().getMyGeneral("Test", key)->tl(); };
    const int before = points("r4p"), others = points("r1p");
    ASSERT_EQ(ask(UserData::pvpKey(), R"({"cityKey": "cC0_0", "gids": ["r4p", "r1p"]})"), "");
    EXPECT_EQ(points("r4p"), before);
    EXPECT_EQ(points("r1p"), others - rules::marchPoints(clientTables()));

    control(R"({"give": {"uid": "@", "rewards": [{"type": 3, "id": "prop1041", "num": 1}]}})");
    PropUsingCmd::dispatchUseCmd(UPropList::instance().getPropKeyFromId("prop1041"));
    sync();
    EXPECT_EQ(points("r1p"), others) << "a draught for all his generals serves these too";
}

TEST_F(War, TheLordWithTheMostCitiesIsRewardedOnceForAPeriodAlsoWhenNobodyPlayedAtItsEnd)
{
    beginSeason();
    for (const char* city : {"cC0_0", "cC1_0", "cC2_0", "cC3_0", "cC1_1"})
        control(rt::textOf(R"({"enfeoff": {"uid": "@", "cityKey": ")", city, "\"}}"));
    moveClock("+1s");
    EXPECT_EQ(timesIn(mailTitles(), "争霸结算"), 0) << "it has only begun";
    const std::tuple<int, int, const char*> visits[] = {{7 * 24, 1, "on the next Monday"},
                                                        {24, 1, "a day later"},
                                                        {5 * 24 + 11, 2, "on Sunday night"},
                                                        {2, 2, "after midnight"},
                                                        {21 * 24, 3, "weeks later, and the others still wait"}};
    for (const auto& [hours, letters, when] : visits) {
        moveClock(rt::textOf(hours, "h"));
        EXPECT_EQ(timesIn(mailTitles(), "争霸结算"), letters) << when;
    }
}

TEST_F(War, ANeighbourTakesACityOfHisAndAllHearOfIt)
{
    test::TestClient other(port());
    other.join("otherAccount");
    holdTwoCities();
    EXPECT_EQ(UKingdomList::instance().getPvpUserKingdom()->flag(), 13) << "twelve lords have flags already";

    int toldLater = 0;
    FightShell::whenFightIsLeft = rt::handler(client.get(), [&](const rt::Function&) { ++toldLater; });
    loseTheFirst([&] {
        other.command(83, rt::record({{"channel", 0}, {"text", "谁在打北地？"}}));
        for (const auto& [id, fight] : sharedFights().entries())
            if (!rules::FightRecord(fight).isOver())
                FightCmd::enterWitness(UserData::pvpKey(), rt::record({{"id", id}}));
    });
    EXPECT_EQ(toldLater, 1) << "who watches would know the end before he sees it";
    EXPECT_EQ(UCityList::instance().getMainCityKey(UserData::pvpKey(), UserData::uid()), "cC0_0");
    moveClock("+40s");
    const std::string heard = chatOf(other);
    EXPECT_EQ(timesIn(heard, "我正在打北地"), 1) << "the one who is at it answers";
    EXPECT_NE(heard.find("夺下了"), heard.npos);
    EXPECT_GE(timesIn(heard, "北地"), 2) << "one of the two has something to say";
    EXPECT_EQ(timesIn(mailTitles(), "北地一战"), 1);

    EXPECT_TRUE(UPvpArea::instance().hasUnreadLog());
    const Value log = warLog();
    EXPECT_EQ(log[0]["defender"], UserData::uid());
    EXPECT_EQ(log[0]["cityName"], "北地");
    EXPECT_EQ(log[0]["why"], "pvpLog_why_empty");
    EXPECT_EQ(log[1]["defenderName"], "无主");
    sync();
    EXPECT_FALSE(UPvpArea::instance().hasUnreadLog());

    other.command(83, rt::record({{"channel", 0}, {"text", "谁打了北地？"}}));
    moveClock("+40s");
    EXPECT_EQ(timesIn(chatOf(other), "北地是我打下来的，今日"), 1);
    sendTo(UserData::pveKey(), NetCCmdType::CHATTING, {{"channel", 0}, {"text", "誰偷襲我"}});
    moveClock("+40s");
    EXPECT_EQ(timesIn(chatOf(other), "北地是我打下来的，今日"), 2) << "the loser asks, in traditional signs";
}

TEST_F(War, WhatBefellHimWhileHeWasAwayWaitsInALetter)
{
    test::TestClient other(port()); // for nothing happens where nobody is
    other.join("otherAccount");
    holdTwoCities();
    moveClock("+40s");
    DoPvpAction::declareWar("cC1_1");
    ASSERT_EQ(ask(UserData::pvpKey(), R"({"cityKey": "cC1_1", "roleArr": ["r1", "r2"]})"), "");
    const std::string uid = UserData::uid();
    UserData::cleanUser();
    for (const char* verb : {R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})", R"({"clock": "+5m"})"})
        realm.ask("/control", rt::replaceAll(verb, "@", uid));
    for (int turns = 0; turns < 20; ++turns)
        realm.ask("/control", R"({"clock": "+30s"})");
    enter();
    EXPECT_TRUE(client->until([&] { return timesIn(mailTitles(), "主公不在时的军情") == 1; }));
    std::string letter;
    for (const auto& mail : UMail::instance().normalMailVec())
        if (mail->title() == "主公不在时的军情") letter = mail->message();
    for (const char* event : {"夺走了北地", "我军攻下了"})
        EXPECT_EQ(timesIn(letter, event), 1) << letter;
    EXPECT_TRUE(UPvpArea::instance().hasUnreadLog());
}

TEST_F(War, HisWoundedHealWhileHeIsAway)
{
    test::TestClient other(port());
    other.join("otherAccount");
    garrisonWithWounded();
    const std::string uid = UserData::uid();
    UserData::cleanUser();
    realm.ask("/control", R"({"clock": "+2h"})");
    realm.ask("/control", rt::replaceAll(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})", "@", uid));
    for (int turns = 0; turns < 40; ++turns)
        realm.ask("/control", R"({"clock": "+30s"})");
    enter();
    const Value fight = warLog()[0];
    EXPECT_EQ(fight["defendTroops"], 2000);
    EXPECT_EQ(fight["lackingTroops"], 0);
    EXPECT_GT(fight["leftTroops"].number(), 0) << "the winner's";
}

TEST_F(War, AMedicHealsHisCityInHalfTheTime)
{
    garrisonWithWounded();
    control(R"({"enfeoff": {"uid": "@", "cityKey": "cC1_0", "with": {"medicGen": "r4"}}})");
    moveClock("+30m");
    EXPECT_EQ(shared().generals()["r5"]["hp"], 1000);
}

TEST_F(War, TheLogNamesTheTroopsThatWoundsHaveCost)
{
    garrisonWithWounded();
    control(R"({"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    for (int turns = 0; turns < 40 && !warLog()[0].has("defender"); ++turns) // he has only settled so far
        moveClock("+30s");
    const Value fight = warLog()[0];
    EXPECT_LT(fight["defendTroops"].number(), 100);
    EXPECT_EQ(fight["defendTroops"].number() + fight["lackingTroops"].number(), 2000);
}

TEST_F(War, AScratchHealsMinuteByMinuteAndAPillAddsItsMenAllTheSame)
{
    constexpr struct
    {
        const char *id, *key;
        int hp, full, pills, healed;
    } wounded[]{{"g1115", "r4", 980, 1000, 0, 1000},
                {"g1373", "r5", 980, 1000, 1, 1040},
                {"g1080", "r6", 1545, 1600, 1, 1600}}; // with all his men he would need a better pill
    control(R"({"give": {"uid": "@", "rewards": [{"type": 3, "id": "prop1012", "num": 2}]}})");
    for (const auto& he : wounded) {
        control(rt::textOf(R"({"veteran": {"uid": "@", "id": ")", he.id, R"(", "with": {"govPst": )",
                           2 * rules::postsPerLevel, R"(, "hp": )", he.hp, R"(, "wound": {"full": )", he.full,
                           R"(, "lost": )", he.full - he.hp, R"(, "since": )", now(), "}}}}"));
        const Value order = rt::record({{"gid", he.key}, {"num", he.pills}});
        if (he.pills) sendTo(UserData::pveKey(), NetCCmdType::HAS_PILL, {{"gids", rt::array({order})}});
    }
    for (int minutes = 0; minutes < 21; ++minutes)
        moveClock("+61s");
    for (const auto& he : wounded)
        EXPECT_EQ(home().generals()[he.key]["hp"], he.healed) << he.key;
}

// It buys a truce, and the page of the city shows it only as long as that lasts.
TEST_F(War, ATributeEndsWithItsTruce)
{
    beginSeason();
    control(R"({"enfeoff": {"uid": "@", "cityKey": "cC0_0", "with": {"plunderId": "AA1f90000001"}}})");
    const int all = rules::soulTaxOf(clientTables().settings("pvp"), rt::toInt(shared().city("cC0_0")["lv"]));
    for (const auto& [isTruce, share] : {std::pair(true, all - all / 2), {false, all}}) {
        moveClock("+5h");
        ASSERT_EQ(shared().isUnderTruce(UserData::uid()), isTruce);
        const int before = UPropList::instance().getPropNum("prop1000");
        sendTo(UserData::pvpKey(), NetCCmdType::DISPATCH_TAX, {});
        sync();
        EXPECT_EQ(UPropList::instance().getPropNum("prop1000") - before, share);
    }
    DoPvpAction::bringHome(rt::array({"r1p", "r2p", "r3p"}));
    ASSERT_EQ(refusal(), "");
    EXPECT_FALSE(shared().city("cC0_0")["plunderId"].truthy()) << "the next one does not pay for him";
}

// Not with a newcomer nor with one whom they cannot beat, and only one of them a day.
TEST_F(War, TheOtherLordsLookForAFairFight)
{
    beginSeason(); // his first three are drilled
    for (const char* id : {"g1115", "g1373", "g1080", "g1004"})
        control(
            rt::textOf(R"({"veteran": {"uid": "@", "with": {"cmd": 150, "frc": 150, "iq": 150, "agi": 150}, "id": ")",
                       id, "\"}}"));
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2", "r4", "r5", "r6", "r7"}));
    ASSERT_EQ(refusal(), "");
    const auto attacks = [&] {
        int count = 0;
        for (const Value fight : UserData::allData()[UserData::pvpKey()]["fightDataAll"].items())
            count += fight["startTeam"][1]["id"] == UserData::uid();
        return count;
    };
    const auto passWars = [&](int wars) {
        int seen = 0;
        for (; wars > 0 && !seen; --wars) {
            moveClock("+21m");
            seen = attacks();
        }
        return seen;
    };
    EXPECT_EQ(passWars(9), 0);
    moveClock("+2d");
    EXPECT_EQ(passWars(9), 0);
    DoPvpAction::bringHome(rt::array({"r1", "r2"}));
    ASSERT_EQ(refusal(), "");
    EXPECT_GT(passWars(9), 0);

    for (int wars = 0; wars < 3 * 24 * 3; ++wars)
        moveClock("+21m");
    std::int64_t later = 0; // the newest comes first
    int visits = 0;
    for (const Value entry : warLog().items()) {
        if (entry["defender"] != UserData::uid()) continue;
        const std::int64_t ts = rt::toInt64(entry["ts"]);
        if (visits++) EXPECT_GE(later - ts, rules::Calendar::day) << "one of them a day, whichever it is";
        later = ts;
    }
    EXPECT_GT(visits, 1);
}

TEST_F(War, TheOtherLordsTakeNoCityInWhichNewcomersSettle)
{
    holdTwoCities(); // both are such
    moveClock("+2d");
    for (int wars = 0; wars < 3 * 24 * 3; ++wars)
        moveClock("+21m");
    EXPECT_EQ(shared().ownCities().size(), 2u);
}

// Two neighbours could take turns, each as soon as the truce after the other's visit ends.
TEST_F(War, HisLastCityPaysTributeOnceADay)
{
    beginSeason();
    for (const char* id : {"g1115", "g1373"})
        control(
            rt::textOf(R"({"veteran": {"uid": "@", "with": {"cmd": 400, "frc": 400, "iq": 400, "agi": 400}, "id": ")",
                       id, "\"}}"));
    DoPvpAction::sendIn("cC1_0", rt::array({"r4", "r5"}));
    ASSERT_EQ(refusal(), "");
    moveClock("+2d");
    for (int wars = 0; wars < 3 * 24 * 3; ++wars)
        moveClock("+21m");
    std::set<std::int64_t> days;
    for (const Value entry : warLog().items())
        EXPECT_TRUE(days.insert(shared().calendar.startOfDay(rt::toInt64(entry["ts"]))).second);
}

TEST_F(War, ARefusalThatWillPassSaysWhen)
{
    control(R"({"dice": 1})"); // its clock stands still, or a second could pass before he asks
    beginSeason();
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2"}));
    sync();
    EXPECT_EQ(shared().whyNotTarget("cC0_0").wait(), 600);
    moveClock("+13h"); // to one in the morning
    const rules::Why why = shared().whyNotTarget("cC0_0");
    EXPECT_EQ(why.text, "map_pvp_hours");
    EXPECT_NEAR(double(why.wait()), 7 * 3600, 120);
    EXPECT_FALSE(shared().whyNotTarget("cC1_0").willPass()) << "it stays his own";

    rules::War tired = shared();
    tired.area = rt::deepCopy(tired.area);
    tired.generals()["r2"].set("tl", 0);
    tired.generals()["r2"].set("tlLastTime", tired.now - 1);
    const rules::GenKeys team{"r1", "r2"};
    EXPECT_EQ(tired.whyNotTeam(team, {}, rules::attackPoints).wait(),
              rules::attackPoints * rules::StaminaRules(clientTables()).secondsPerPoint - 1);
}
