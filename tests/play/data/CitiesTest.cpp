// The land and the shared world as the client's stores show them, while the server changes them.
#include "basic/ApplicationShell.h"
#include "basic/GameShell.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/GTimer.h"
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
    static std::int64_t now() { return GTimer::instance().getTimeStamp(); }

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
    GameShell::cheakFight = rt::handler(client.get(), [&](const Value&, const Key& key) { client->note(key.text()); });
    control(R"({"conquer":{"uid":"@","num":1}})");
    EXPECT_TRUE(client->take().starts_with("mine; cC4_6; "));
    EXPECT_EQ(own("cC4_6"), first);
    EXPECT_EQ(std::tuple(first->flag(), first->getGenNum(), first->getGenList(1).size()), std::tuple(7, 0, 0u));
    EXPECT_FALSE(first->masterGen());
    EXPECT_EQ(ApplicationShell::ownCityNum(), 2);
    EXPECT_EQ(realm->getKingdomTaxGameMoney(), tax + 600);
    EXPECT_EQ(cities.getSureAttackCityId(), second->cityKey());

    GameShell::isFightShown = rt::handler(client.get(), [] { return true; });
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
    EXPECT_EQ(UserData::pvpKey().text(), "pvpAllUser1"); // asking has not moved him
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
    UserData::getPersonalData("9")["mission"][id].set("running", 0);
    EXPECT_TRUE(here->cityMissList().getMissList().empty());
}
