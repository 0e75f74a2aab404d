// What the server refuses of a client that asks without the screens' tests.
#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "tests/play/items/Keeper.h"

using namespace game;
using rt::Value;

namespace {

struct ItemRefusals : Keeper
{
    struct Case
    {
        int command;
        const char *ask, *why; // "$ID" stands for the key of that item; no reason: it is done
    };

    void expect(std::initializer_list<Case> cases)
    {
        for (const auto& [command, text, why] : cases) {
            std::string ask = rt::replaceAll(rt::replaceAll(text, "'", "\""), "@", UserData::pveKey().text());
            for (std::size_t at; (at = ask.find('$')) != ask.npos;) {
                const std::size_t length = ask.find('"', at) - at;
                ask.replace(at, length, item("prop" + ask.substr(at + 1, length - 1))->propKey().text());
            }
            if (command == 86) ask = R"({"name":"Hecheng","missId":"forge","data":)" + ask + "}";
            if (command == 86 && !*why) cool();
            const std::string before = holdings();
            NetworkBasic::putCommand(UserData::pveKey(), command, rt::json::parse(ask));
            await(
                [&, why = why] { return *why ? lastRefusal().find(why) != std::string::npos : holdings() != before; });
            EXPECT_EQ(holdings() == before, bool(*why));
            ASSERT_FALSE(HasFailure()) << text << ": " << lastRefusal();
        }
    }
    static std::string holdings() { return rt::json::write(rt::array({block(3), money()})); }
    std::string lastRefusal() const
    {
        std::string why;
        for (const Value entry : log().items())
            if (entry["what"] == "refusal") why = rt::toText(entry["why"]);
        return why;
    }
};

} // namespace

TEST_F(ItemRefusals, OfTheShopAndTheBag)
{
    give("g1001*10 g1006*9 g1004*10");
    expect({{40, "{'goodId':'s3001','times':11}", "s3001: -4"},
            {40, "{'goodId':'s3011','times':-5}", "no such count"},
            {40, "{'goodId':'s4006','times':1}", "s4006: -2"},
            {40, "{'goodId':'s7004','times':1}", "s7004: -10"},
            {40, "{'goodId':'s7005','times':1}", "s7005: -11"},
            {40, "{'goodId':'s7001','times':1}", "userMoney"},
            {40, "{'goodId':'s20111','times':1,'genArea':'@','genKey':'r1','cellKey':'mainWpn'}", "wears something"},
            {40, "{'goodId':'s20111','times':1,'genArea':'@','genKey':'r1','cellKey':'horse'}", "cannot wear"},
            {41, "{'propKey':'$1008','num':1}", "cannot sell"},
            {45, "{'propKey':'$4001','num':1}", "cannot use"},
            {41, "{'propKey':'$21011','num':2}", "cannot sell"},
            {203, "{'pieces':{'g1001':1}}", "too few cities"},
            {203, "{'pieces':{'g1004':1,'g1006':1}}", "prop1080"},
            {40, "{'goodId':'s3003','times':1}", ""},
            {45, "{'propKey':'$1041','num':1}", "nobody is tired"}});

    give(rt::textOf("gameMoney*", UCofferBarn::instance().getUsrCofferGameMoneyLmt()));
    expect({{40, "{'goodId':'s2001','times':1}", "no room"}});

    act(R"(control {"conquer": {"uid": "@", "num": 20}})"); // so that he may have somebody twice
    expect({{203, "{'pieces':{'g1004':2}}", "prop1080"}});
}

TEST_F(ItemRefusals, OfTheForge)
{
    act(rt::textOf(R"(control {"clock": "+)", 7 - GTimer::instance().getTmWeekDayIndex(GTimer::NOW),
                   R"(d"})")); // Monday
    give("prop20014 prop20011*3 prop20111 prop30112 prop4001*99 prop4002*40 prop4003*9 gameMoney*90000");
    act("home");
    expect(
        {{86, "{'hechengId':'fenjie','actType':2}", "no such recipe"},
         {86, "{'hechengId':'qinggang','actType':0,'hechengNum':11}", "no such count"},
         {86, "{'hechengId':'qinggang','actType':0,'hechengNum':1}", "not enough"},
         {86, "{'hechengId':'fenjie','actType':1,'propKeys':[{'key':'$20011'},{'key':'$20011'}]}", "there is no piece"},
         {86, "{'hechengId':'dazao','actType':3,'tuzhiId':'prop30112','propKeys':[{'key':'$20111'}]}", "not today's"},
         {86, "{'hechengId':'dazao','actType':3,'tuzhiId':'prop30012','propKeys':[{'key':'$20111'}]}", "does not fit"},
         {86, "{'hechengId':'tuzhi','actType':4,'tuzhiId':'prop30012','propKeys':[{'key':'$20011'}]}", "each slot"},
         {86, "{'hechengId':'houjia','actType':5,'propKey':'mainWpn'}", "there is no piece"},
         {86, "{'hechengId':'houjia','actType':5,'propKey':'$20011'}", "does not take"},
         {86, "{'hechengId':'jiefeng','actType':7,'propKey':'$20014'}", ""},
         {86, "{'hechengId':'guyuan','actType':0,'hechengNum':1,'genId':'$20014'}", "hecheng_notCooled"},
         {86, "{'hechengId':'guyuan','actType':0,'hechengNum':1,'genId':'$20014'}", ""}});
    cool();
    expect({{86, "{'hechengId':'guyuan','actType':0,'hechengNum':1,'genId':'$20014'}", "mark already"},
            {86, "{'hechengId':'jiefeng','actType':7,'propKey':'$20014'}", "hecheng_atItsLimit"}});

    constexpr auto refining = "{'hechengId':'tilian','actType':2,'outId':'prop4002','num':1}";
    for (int done = 2; done < 10; ++done)
        expect({{86, refining, ""}});
    cool();
    expect({{86, refining, "hecheng_doneForToday"}});
}
