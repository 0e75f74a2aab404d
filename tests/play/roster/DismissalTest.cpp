// What the server makes of a dismissal, and of generals who are said to stand in the wrong city.
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "tests/play/data/InGame.h"

using namespace game;

namespace {

struct Dismissal : InGame
{
    Dismissal() { control(R"({"muster": {"uid": "@", "num": 120}})"); }

    static std::vector<std::string> keysOf(const std::function<bool(const General&)>& test)
    {
        std::vector<std::string> keys;
        for (const auto& general : UGenList::instance().getGenVecMatchTerm("test", GenSltTerm::getPveUsrKingdom()))
            if (test(*general)) keys.push_back(general->genKey().text());
        return keys;
    }
    static bool isFree(const General& he) { return he.canQltDes() && he.canDes() && he.canFightMove(); }
    static std::size_t count()
    {
        return keysOf([](const General&) { return true; }).size();
    }
};

TEST_F(Dismissal, IsRefusedAsAWholeForOneWhoHasToStay)
{
    const std::string free = keysOf(&isFree).at(0);
    const auto modest = [](auto test) {
        return keysOf([=](const General& he) { return he.canQltDes() && test(he); }).at(0);
    };
    const std::string wife = UGenList::instance().getMyGeneral("test", "r6")->genAsstList().wife()->genKey().text();
    const std::pair<std::string, const char*> cases[]{
        {keysOf(std::not_fn(&General::canQltDes)).at(0), "too good"},
        {"r1", "equipment"},
        {modest([](const General& he) { return he.genAsstList().isAsstExist(); }), "assistant"},
        {modest([](const General& he) { return he.canDes() && he.isAgricSec(); }), "post"},
        {modest([](const General& he) { return he.canDes() && he.genTask().isExecuting(); }), "task"},
        {free, "not his"}, // twice
    };
    for (const auto& [key, why] : cases) {
        DoGenAction::doGensBatchDestory(UserData::pveKey(), {free, key});
        sync();
        const rt::Value refusals = log("refusal");
        EXPECT_NE(rt::json::write(refusals[refusals.size() - 1]).find(why), std::string::npos) << why;
    }
    control(R"({"conquer": {"uid": "@", "num": 4}})");
    const rt::Value city = ConBasicPubBase::instance().getBasicPubCfg()["city"]["attackList"][3];
    control(rt::textOf(R"({"muster": {"uid": "@", "num": 2, "city": ")", city, "\"}}"));
    DoGenAction::doGensBatchDestory(UserData::pveKey(),
                                    keysOf([&](const General& he) { return city == he.cityKey().text(); }));
    DoGenAction::doGensBatchDestory(UserData::pveKey(), {wife});
    DoGenAction::doGensBatchDestory(UserData::pvpKey(), {free});
    sync();
    EXPECT_EQ(count(), 125u);
}

TEST_F(Dismissal, IsKnownToMissionsForGoodAndForTheDay)
{
    const auto known = [](const std::string& id) {
        const auto& terms = MissCondition::instance();
        return rt::textOf(int(terms.genDestoryFun(id, 1)), int(terms.genDestoryTodayFun(id, 1)),
                          int(terms.genComposeFun(id, 1)));
    };
    const auto dismissOne = [&](const std::string& butNot) {
        const std::string key = keysOf([&](const General& he) { return isFree(he) && he.id().text() != butNot; }).at(0);
        const std::string id = UGenList::instance().getMyGeneral("test", key)->id().text();
        DoGenAction::doGensBatchDestory(UserData::pveKey(), {key});
        sync();
        return id;
    };
    const std::string first = dismissOne("");
    EXPECT_EQ(known(first), "110");
    moveClock("+1d");
    const std::string second = dismissOne(first);
    EXPECT_EQ(known(first) + " " + known(second), "100 110");
}

TEST_F(Dismissal, ChecksSendHomeOnlyWhoStandsInAForeignCity)
{
    const auto general = UGenList::instance().getMyGeneral("test", "r5");
    const rt::Key city = general->cityKey();
    DoGenAction::checkGenCityMasterErrOrNot(UserData::pveKey(), UserData::uid(), "r5");
    DoCityAction::checkCityGenIllegal(UserData::pveKey(), city, UserData::uid());
    sync();
    EXPECT_EQ(general->cityKey(), city);

    control(R"({"muster": {"uid": "@", "num": 1, "city": "cC7_7"}})");
    const auto strays = [] { return keysOf([](const General& he) { return !he.city()->isUsrMaster(); }); };
    ASSERT_EQ(strays().size(), 1u);
    DoCityAction::checkCityGenIllegal(UserData::pveKey(), "cC7_7", UserData::uid());
    sync();
    ASSERT_EQ(strays().size(), 1u) << "only the owner of a city has it checked";
    DoGenAction::checkGenCityMasterErrOrNot(UserData::pveKey(), UserData::uid(), strays()[0]);
    sync();
    EXPECT_EQ(strays().size(), 0u);
    EXPECT_EQ(count(), 124u);
}

} // namespace
