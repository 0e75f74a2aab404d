// The land and the shared world as the client's stores show them, while the server changes them.
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/shells/FightShell.h"
#include "basic/shells/MapShell.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "tests/play/data/InGame.h"

using namespace game;
using rt::Key;
using rt::Value;

namespace {

struct Cities : InGame
{
    static rt::Ref<City> own(const Key& key) { return UCityList::instance().getCity(UserData::pveKey(), key); }
    static rt::Ref<City> shared(const Key& key) { return UCityList::instance().getCity(UserData::pvpKey(), key); }

    void change(const char* city, const std::string& fields, const char* area = "qmPve@")
    {
        push(122, fields, city, area);
    }
    void listen(UDtBase& store, const char* note)
    {
        store.rgstUDtChangeEvt(rt::handler(client.get(), [=, this] { client->note(note); }));
    }

    UCityList& cities = UCityList::instance();
    UPvpArea& pvp = UPvpArea::instance();
};

std::string namesOf(const std::vector<rt::Ref<City>>& cities)
{
    std::string names;
    for (const auto& city : cities)
        names += city->name() + " ";
    return names;
}

} // namespace

TEST_F(Cities, ChangeHandsAndOnlyTheirOwnSubscribersHearIt)
{
    control(R"({"dice":1})"); // its clock stands still, so nothing changes by itself
    const auto first = own("cC4_6"), second = own("cC3_5");
    const auto realm = UKingdomList::instance().usrPveKingdom();
    push(2, R"({"mainCity":"cC4_5","flag":7})", "uU@");
    const int tax = realm->getKingdomTaxGameMoney();
    EXPECT_EQ(first->deatilName(), "樊 城");
    EXPECT_EQ(namesOf(first->cityPathTo().getPathToCityVec()), "新野 安众 襄阳 ");
    EXPECT_EQ(std::tuple(first->masterName(), first->flag(), first->getGenNum()), std::tuple("韩彻", 0, 2));
    EXPECT_EQ(std::pair(first->canBeFightByUser(), own("cC3_6")->canBeFightByUser()), std::pair(true, false));
    EXPECT_EQ(std::pair(own("cC4_5")->genNumLmt(), first->genNumLmt()), std::pair(0, 6));
    EXPECT_EQ(cities.getSureAttackCityId(), first->cityKey());
    EXPECT_EQ(cities.getCityKeyFromCityId(first->id()), first->cityKey());

    first->rgstUDtChangeEvt(rt::handler(client.get(), [&] { client->note(first->isUsrMaster() ? "mine" : "his"); }));
    listen(*second, "second");
    MapShell::cheakFight = rt::handler(client.get(), [&](const Value&, const Key& key) { client->note(key.text()); });
    control(R"({"conquer":{"uid":"@","num":1}})");
    EXPECT_TRUE(client->take().starts_with("mine; cC4_6; "));
    EXPECT_EQ(own("cC4_6"), first);
    EXPECT_EQ(std::tuple(first->flag(), first->getGenNum(), first->getGenList(1).size()), std::tuple(7, 0, 0u));
    EXPECT_FALSE(first->masterGen());
    EXPECT_EQ(UCityList::instance().getUsrCityNum(), 2);
    EXPECT_EQ(realm->getKingdomTaxGameMoney(), tax + 600);
    EXPECT_EQ(cities.getSureAttackCityId(), second->cityKey());

    FightShell::isFightShown = rt::handler(client.get(), [] { return true; });
    listen(cities, "store");
    push(1, "null", "cC3_5");
    EXPECT_EQ(client->take(), "store; ");
    EXPECT_FALSE(own("cC3_5"));
    EXPECT_EQ(second->name(), "邓县"); // for whoever still holds it

    const rt::Weak<City> home = own("cC4_5");
    const rt::Weak<General> lord = own("cC3_6")->masterGen();
    ASSERT_TRUE(lord.lock());
    UserData::cleanUser();
    EXPECT_FALSE(home.lock() || lord.lock() || own("cC4_5"));
}

TEST_F(Cities, AreChosenAndSortedByTerms)
{
    using Term = CitySltTerm;
    control(R"({"conquer":{"uid":"@","num":3}})");
    const auto sorting = Term::getSortTerm(Term::SORT_TYPE_NAME), mine = Term::getPveUsrKingdom();
    const auto found = [&](const auto&... terms) {
        return namesOf(cities.getCityVecMatchTerm(Term::getMultiTerm(terms...)));
    };
    EXPECT_EQ(found(mine, sorting), "新野 舞阴 樊城 邓县 ");
    EXPECT_EQ(found(sorting, mine), "新野 樊城 邓县 舞阴 ");
    EXPECT_EQ(found(Term::getGenKeyListTerm({"cC2_5", "cC5_6", "cC4_5"}), Term::getTermAreaKingdom(UserData::pveKey()),
                    sorting),
              "新野 上庸 安众 ");
    EXPECT_EQ(found(Term{.cityKey = "cC2_2"}), "长安 洛阳 "); // in both worlds
    EXPECT_EQ(found(Term{.area = ""}, mine, Term{.cityId = "c1046"}), "樊城 ");
    EXPECT_EQ(cities.getCityNum("pvpAllUser9"), 0);
    EXPECT_FALSE(cities.getCity("pvpAllUser9", "cC0_0"));
    EXPECT_EQ(UserData::pvpKey().text(), "pvpAllUser_1"); // asking has not moved him
}

TEST_F(Cities, HaveOfficialsSpiesFightsAndResources)
{
    const auto home = own("cC4_5"), target = own("cC4_6");
    const auto clerk = home->getGenList().front();
    const auto post = rt::textOf(R"({"bizSec":[")", clerk->genKey(), R"("],"medicGen":")", clerk->genKey(), "\"}");
    change("cC4_5", post);
    EXPECT_EQ(home->citySec().getBizSec(), clerk);
    EXPECT_TRUE(cities.getAgricSecGenKey(UserData::pveKey(), "cC4_5", clerk->genKey()));
    EXPECT_EQ(std::pair(home->cityTax().getTaxGameMoney(), home->cityTax().getTaxFood()),
              std::pair(int(400 * (1.2 + 0.02 * (clerk->lv() + 1))), 320));
    clerk->genObj().set("cityId", "cC5_5");
    EXPECT_FALSE(home->citySec().getBizSec() || home->citySec().getMedicGen());
    EXPECT_EQ(home->cityObj()["bizSec"].size(), 0);
    EXPECT_TRUE(home->cityObj().has("medicGen"));

    const CitySpy spy = target->citySpy();
    EXPECT_EQ(home->citySpy().getCanDoSpy(), CitySpy::CITY_SPY_CITY_IS_MINE);
    EXPECT_EQ(rt::json::write(spy.getSpyCost()),
              R"([{"type":9,"id":"gameMoney","num":400},{"type":9,"id":"food","num":200}])");
    change("cC4_6", rt::textOf(R"({"spyLastTime":)", now() - 3600, "}"));
    EXPECT_EQ(spy.getCanDoSpy(), CitySpy::CITY_SPY_SPY_EFFECT_REMAIN);
    EXPECT_NEAR(spy.getSpyEffectCdLeftTime(), 3600, 30);
    EXPECT_EQ(spy.getSpySuccessRate(), 0.6);
    control(R"({"give":{"uid":"@","rewards":[{"type":9,"id":"vipIntegral","num":9000000}]}})");
    EXPECT_EQ(spy.getSpySuccessRate(), 1);
    EXPECT_GT(spy.getUsrSpyEffectHours(), 2);

    const auto fight = [&](const char* id, const char* attacker, int silentFor, const char* type = "PVP") {
        push(120,
             rt::textOf(R"({"attacker":1,"startTeam":[{},{"id":")", attacker, R"("}],"fightType":")", type,
                        R"(","watchUids":["a","b"],"startTime":1,"inputTime":)", now() - silentFor, "}"),
             id);
    };
    fight("live", "other", 60), fight("mine", "@", 60), fight("silent", "other", 31 * 60), fight("over", "other", 60);
    change("cC4_6",
           R"({"addObj":{"fightIds":{"mine":{},"silent":{},"over":{"status":"over"},"unknown":{},"live":{}}}})");
    EXPECT_EQ(std::pair(target->cityFightList().fightList().size(), target->cityFightList().witnessNum()),
              std::pair(std::size_t(1), 2));
    fight("unknown", "hunter", 60, "Story");
    EXPECT_EQ(target->cityFightList().fightList().size(), 2);
    EXPECT_EQ(target->cityFightList().fightList().front()["fightType"], "PVP") << "its holder joins it here";
    const int asked = log("command").size();
    target->cityFightList().getFightListData();
    sync();
    EXPECT_EQ(rt::split(rt::json::write(log("command").slice(asked)), "fightId").size(), 1 + 4u);

    const auto mine = own("cC4_4");
    EXPECT_EQ(std::tuple(mine->isDropOutCity(), mine->iconId(), mine->dropOut().getRemainScale()),
              std::tuple(true, "t1", 1.0));
    EXPECT_GE(mine->dropOut().getRwdArr().size(), 2);
    EXPECT_TRUE(shared("cC4_0")->dropOut().getRwdArr().isNull()); // nobody has seen this period's
    change(
        "cC4_0",
        rt::textOf(R"({"addObj":{"lianjiObj":{"remainId":"pvpLianji1_0","remainScale":0,"remainTime":)", now(), "}}}"),
        "pvpAllUser_1");
    EXPECT_EQ(shared("cC4_0")->dropOut().getRwdArr().size(), 2);
    EXPECT_TRUE(own("cC9_9")->isHide());
}

TEST_F(Cities, GrowHarderAlongTheCampaign)
{
    DoCityAction::getCityPowRecommend();
    sync();
    const auto& advice = CityPowRecommendManager::instance();
    int starting = 0, first = 0, before = 0, garrisons = 0;
    constexpr int ofTheStory = 8; // whose last ones of a chapter stand out
    for (const auto& general : own("cC4_5")->getGenList())
        starting += general->getFightPower();
    for (const Value key : Configures::getConfigure("basicPub", "Test")["city"]["attackList"].items()) {
        const auto city = own(key.text());
        int power = 0;
        for (const auto& general : city->getGenList()) {
            power += general->getFightPower();
            for (const Key& cell : rules::equipmentCells)
                EXPECT_EQ(general->genObj().has(cell),
                          general->genObj().has(cell) && rules::fitsCell(clientTables(), general->genCfg(), cell,
                                                                         general->genObj()[cell]["id"].text()));
        }
        const int advised = advice.cityPowRecommend(city->cityKey());
        EXPECT_EQ(power > 0, !city->masterId().empty()) << city->name();
        EXPECT_TRUE(power ? advised >= power : advised > 0) << city->name() << " needs " << advised;
        if (!power) continue;
        EXPECT_GT(advice.cityHpRecommend(city->cityKey()), 0);
        if (garrisons++ > ofTheStory)
            EXPECT_TRUE(power > before * 0.9 && power <= before * 1.8) << city->name() << before << " to " << power;
        first = first ? first : power;
        before = power;
    }
    EXPECT_GT(starting, first * 1.2);
    EXPECT_NEAR(double(before) / first, 17, 3);
    EXPECT_GT(advice.cityFightSucPlayerNum("cC4_6"), advice.cityFightSucPlayerNum("cC2_2"));
    UserData::cleanUser();
    EXPECT_EQ(advice.cityPowRecommend("cC4_6"), 0);
}

TEST_F(Cities, TellUnaskedWhatPowerTheyTakeOfMoreGenerals)
{
    const auto advised = [] { return CityPowRecommendManager::instance().cityPowRecommend("cC7_5"); };
    DoCityAction::getCityPowRecommend();
    ASSERT_TRUE(client->until([&] { return advised() > 0; }));
    const int ofFour = advised();
    control(R"({"muster": {"uid": "@", "num": 12}})");
    EXPECT_TRUE(client->until([&] { return advised() > ofFour; }));

    control(R"({"veteran": {"uid": "@", "id": "g1014", "with": {"hp": 2000, "cmd": 1, "frc": 1, "iq": 1, "agi": 1}}})");
    DoCityAction::getCityPowRecommend();
    sync();
    EXPECT_EQ(CityPowRecommendManager::instance().cityHpRecommend("cC7_5"), 4 * 900) << "he stays at home";
}

TEST_F(Cities, OfTheSharedWorldAreMostlyHeldAndSomeFree)
{
    EXPECT_EQ(std::pair(pvp.getPvpAreaName(), pvp.pvpState()),
              std::pair(Key("pvpAllUser_1"), int(UPvpArea::PVPNOTENTER)));
    EXPECT_EQ(std::pair(cities.hasPvpKongCity(), cities.pvpCanFightIn()), std::pair(true, false));
    EXPECT_EQ(cities.getPvpCityKeyFromCityId("cC2_2"), Key("cC2_2"));
    EXPECT_EQ(UKingdomList::instance().getKingdomVecMatchTerm({UserData::pvpKey()}).size(), 12u);
    std::vector<Key> free;
    int seatsForNewcomers = 0;
    for (const auto& city : cities.getCityVecMatchTerm({.area = UserData::pvpKey()})) {
        if (city->masterId().empty() && !city->isDropOutCity()) free.push_back(city->cityKey());
        if (city->masterId().empty()) continue;
        EXPECT_TRUE(city->getGenNum() > 0 && city->flag() > 0 && city->canFight()) << city->name();
        seatsForNewcomers += city->isWarning();
    }
    EXPECT_EQ(seatsForNewcomers, 3) << "of lords who have another";
    ASSERT_TRUE(free.size() >= 6 && free.size() < 11) << free.size();

    // He marches in, declares a war and makes peace.
    const auto capital = shared("cC2_2");
    EXPECT_FALSE(pvp.canMoveGen());
    for (const Key& key : free)
        change(key.text().c_str(), R"({"masterId":"@"})", "pvpAllUser_1");
    EXPECT_TRUE(cities.pvpCanFightIn());
    const auto at = [](std::int64_t seconds) { return now() + seconds; };
    push(10004, rt::textOf(R"({"pvpData":{"pvpState":2,"genNum":1,"pvpStateTS":)", at(0),
                           R"(,"dayHelpTimes":4,"dayHelpTimeTs":)", at(-86400),
                           R"(,"fightTimes":{"fightTimes":2,"fightTimeTs":)", at(0),
                           R"(}},"pvpNewData":{"fightCityKTs":)", at(-60), "}}"));
    push(2,
         rt::textOf(R"({"fightMZTs":)", at(-3600), R"(,"spyCitys":{"cC2_2":)", at(600), R"(},"xzUsers":{"past":)",
                    at(-1), ",\"", capital->masterId(), "\":", at(600), "}}"),
         "uU@", "pvpAllUser_1");
    EXPECT_TRUE(pvp.isHasPvpNow() && pvp.isInPvpStateTs() && pvp.canMoveGen() && !cities.pvpCanFightIn());
    EXPECT_EQ(std::tuple(pvp.dayFightTimes(), pvp.dayHelpTimes(), pvp.getXuanZhanTimes()), std::tuple(2, 0, 1));
    EXPECT_NEAR(pvp.getFightKongCdTime(), 119 * 60, 30);
    EXPECT_TRUE(capital->declaredWar() && capital->citySpy().isSpyEffectRemain());
    EXPECT_NEAR(shared(free.back())->mianZhanTime(), 7 * 3600, 30);
    EXPECT_FALSE(shared(free.back())->canFight());
    push(10004, R"({"pvpData":{"genNum":0}})");
    EXPECT_EQ(pvp.pvpState(), UPvpArea::PVPOUT);

    push(1, R"({"id":"cC2_2"})", "cC7_7", "pvpAllUser2"); // he is moved to another
    EXPECT_EQ(cities.getPvpCityKeyFromCityId("cC2_2"), Key("cC7_7"));
    EXPECT_FALSE(cities.getCity("pvpAllUser_1", "cC2_2"));
}

TEST_F(Cities, OneSeasonFollowsTheOther)
{
    using Season = UPvpNewPeriodBase;
    const auto& season = Season::instance();
    const auto start = season.getPvpPeriodStartTs();
    constexpr std::int64_t day = 86400, hour = 3600;
    const auto stateAt = [&](std::int64_t since) {
        moveClock(rt::textOf(start + since - now()));
        return season.getNewPvpPeriodState();
    };
    EXPECT_NE(season.getNewPvpPeriodState(), Season::NPVP_STATE_OUT);
    EXPECT_EQ(stateAt(8 * day + 12 * hour), Season::NPVP_STATE_FIGHT);
    EXPECT_EQ(season.getPvpPeriodTip(), "第2轮 第2天（本季第9天）");
    EXPECT_TRUE(season.isCanNomalFight() && season.isCanXuanZhan() && !season.isPvpPushTime());
    const int fights = pvp.dayMaxFightTimes();
    EXPECT_EQ(stateAt(12 * day + hour), Season::NPVP_STATE_NO_LIMIT_FIGHT);
    EXPECT_TRUE(season.isPvpPushTime() && pvp.dayMaxFightTimes() > fights);
    EXPECT_EQ(stateAt(14 * day - hour), Season::NPVP_STATE_REWARD);
    EXPECT_EQ(stateAt(22 * day), Season::NPVP_STATE_NO_LIMIT_FIGHT);

    const auto roads = shared("cC2_1")->cityPathTo().getPathToCityVec().size();
    stateAt(28 * day + hour);
    ASSERT_TRUE(client->until([&] { return season.getIsNewPvp(); }));
    EXPECT_EQ(std::pair(season.getPvpPeriodStartTs(), season.getNewPvpPeriodState()),
              std::pair(start + 28 * day, Season::NPVP_STATE_FIGHT));
    EXPECT_EQ(shared("cC2_1")->cityPathTo().getPathToCityVec().size(), roads + 1); // a ford has opened
    EXPECT_EQ(std::pair(shared("cC1_0")->isWarning(), shared("cC0_1")->isWarning()), std::pair(false, true));
}

TEST_F(Cities, ShowOnlyTheMissionsThatRunThere)
{
    control(R"({"conquer":{"uid":"@","num":3}})");
    DoMissionAction::dispatchCityRfMissListCommand();
    sync();
    const auto all = cities.getCityVecMatchTerm({.area = UserData::pveKey()});
    const auto found =
        std::ranges::find_if(all, [](const auto& city) { return !city->cityMissList().getMissList().empty(); });
    ASSERT_NE(found, all.end());
    const auto here = *found, elsewhere = own("cC2_2");
    const std::string id = here->cityMissList().getMissList().front()->id().text();
    for (const auto& city : {here, elsewhere})
        city->cityObj().ensure("addObj").set("storyMissArr", rt::array({"unknown", id}));
    EXPECT_EQ(here->cityMissList().getMissList().size(), 1u);
    EXPECT_TRUE(elsewhere->cityMissList().isMissExist() && elsewhere->cityMissList().getMissList().empty());
    mainBlock()["mission"][id].set("running", 0);
    EXPECT_TRUE(here->cityMissList().getMissList().empty());
}
