// What the client says, plays and asks for when the server's answers come.
#include "basic/GameShell.h"
#include "basic/shells/ArenaShell.h"
#include "basic/shells/ChatShell.h"
#include "basic/shells/FightShell.h"
#include "basic/shells/GeneralShell.h"
#include "basic/shells/IngotDrawShell.h"
#include "basic/shells/MapShell.h"
#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "manager/TalkingDataManager.h"
#include "tests/client/sound/Ear.h"
#include "tests/play/data/InGame.h"
#include "tests/runtime/app/ScriptedBinding.h"

using namespace game;
using rt::Key;
using rt::Value;
using rt::json::write;

namespace {

struct Case
{
    int number;
    const char *value, *then;
    const char* key = "";
};

struct Pushes : InGame
{

    // A general "hero" who is always the same, and an owner of every seam who notes what he is asked.
    Pushes()
    {
        push(124, R"({"id":"g1001","masterId":"@","cityId":"cC4_5","cmd":57,"frc":30,"hp":900,"govPst":2000,
                      "mainWpn":{"id":"prop20011","num":1,"data":{"lv":3}}})",
             "uR@.hero");
        noteAs("fly", GameShell::addFlyMsg);
        noteAs("open", GameShell::showSection);
        noteAs("icons", RewardShell::playSmallRwd);
        noteAs("later", FightShell::addBackMapDo);
        FightShell::whenFightIsLeft = own([](const rt::Function& work) { work({}); }); // there is none
        noteAs("analytics", GameShell::talkingDataUpdate);
        noteAs("redraw", MapShell::updateCitySpr);
        noteAs("camera", MapShell::setCameraMainCity);
        RewardShell::createParamForGeneral = own([](const Key& key) { return Value(key); });
        RewardShell::createParamForLevelUp =
            own([](const Key& film, const std::string& text) { return Value(film.text() + ":" + text); });
        RewardShell::createParamForUpGrade =
            own([](const Key& type, const Value& extra) { return rt::array({type, extra}); });
        GeneralShell::createGenMsgListParam =
            own([](const Value& all, int type) { return rt::array({all["msgArr"].size(), type}); });
        GeneralShell::getWineTl = own([] { return 4; });
        MapShell::showMiniMsg = own([this](const MapShell::MiniMsg& box) {
            note(rt::textOf("box ", box.text, " ", box.genId, " ", box.cityKey));
        });
    }

    template <class Function>
    rt::detail::BoundClosure<Function> own(Function function) const
    {
        return rt::handler(client.get(), function);
    }

    template <class... Args>
    void noteAs(const char* word, rt::Handler<void(Args...)>& seam)
    {
        seam = own([=, this](Args... args) { note(word + (std::string() + ... + (" " + write(Value(args))))); });
    }
    void hear(std::initializer_list<const char*> notices)
    {
        for (const char* notice : notices)
            Notice::addEventListener("Test", notice, own([this](const Key& name, const Value& data) {
                                         note(name.text() + (data.isNothing() ? "" : "!"));
                                     }));
    }

    void noteSounds()
    {
        for (const std::string& name : ear.take())
            client->note("sound " + name);
    }
    void note(const std::string& what)
    {
        noteSounds();
        client->note(what);
    }
    std::string seen()
    {
        noteSounds();
        return rt::replaceAll(rt::replaceAll(client->take(), "\"", ""), UserData::uid(), "@");
    }
    void expect(std::initializer_list<Case> cases)
    {
        for (const auto& [number, value, then, key] : cases) {
            push(number, value, key);
            client->driver.step(5);
            EXPECT_EQ(seen(), then) << number << " " << value;
        }
    }

    Ear ear;
};

} // namespace

// clang-format off
TEST_F(Pushes, TellHowGeneralsGrow)
{
    hear({"Logic16Editor", "Logic17Editor", "Logic32Editor", "Logic33Editor", "Logic34Editor"});
    constexpr auto toast = R"({"gids":[{"type":0,"msg":"eatWine_hejiuchenggong2","gid":"hero","propId":"prop1011","num":3,"isNoTiLi":1,"rtnAddObj":{"cmd":2,"frc":1,"str":1}}]})";
    expect({
        {13, R"({"gids":["a","b"]})", "open RewardListBox a Logic13Editor; open RewardListBox b Logic13Editor; "},
        {16, toast, "sound drink; fly 周平举杯长啸，统率+2 武力+1 攻击+1 现为统率:57武力:30 Logic16Editor; Logic16Editor!; "},
        {16, R"({"gids":[{"type":0,"msg":"any","gid":"hero","num":2,"periodIndex":2},{"type":-1,"msg":""}]})",
         "sound drink; fly 这一席酒，用去体力8点 Logic16Editor; open RewardListBox gen_juexing_2:武将到了【萌动】 Logic16Editor; sound sou_forbidden; Logic16Editor!; "},
        {16, R"({"gids":[{"type":-1,"msg":"[genName][genName][genName][wineName][needTl][num]","gid":"hero","propId":"prop1008","periodIndex":4}]})",
         "sound sou_forbidden; fly 周平周平[genName]一品酒0[num] Logic16Editor; Logic16Editor!; "},
        {16, R"({"gids":[{"type":0,"msg":"any","gid":"stranger"}]})", "sound drink; Logic16Editor!; "},
        {16, "null", "Logic16Editor; "},
        {17, R"({"gids":[{"type":0,"msg":"[drugName][statusName][statusNum][statusCurTotalNum] [statusPrevTotalNum]","gid":"hero","propId":"prop1013","num":1,"isNoTiLi":1,"rtnAddObj":{"hp":50}},{"type":0,"msg":"any","gid":"hero","num":5}]})",
         "sound Eatmedicine; fly 二品丹兵力+50900 899 Logic17Editor; sound Eatmedicine; fly 每服一丸，用去体力1点 Logic17Editor; Logic17Editor!; "},
        {32, R"({"skillId":"sk11000","type":1})", "fly 豁然贯通，习得【突阵】！ Logic32Editor; Logic32Editor!; "},
        {32, R"({"skillId":"unknown"})", "Logic32Editor!; "},
        {32, "null", ""},
        {33, R"({"costType":0})", "fly 技能已重新参悟 Logic33Editor; Logic33Editor!; "},
        {33, R"({"costType":1,"count":10})", "fly 重金求教，技能已焕然一新 Logic33Editor; Logic33Editor!; "},
        {33, R"({"costType":1,"count":1,"ybCost":20,"vip":3})", "fly 贵宾3级，花费元宝20，技能已焕然一新 Logic33Editor; Logic33Editor!; "},
        {33, "null", "Logic33Editor; "},
        {34, R"({"skillId":"sk11000","skillLevel":4})", "fly 【突阵】练至4级 Logic34Editor; open RewardListBox upLevel_jineng:【突阵】练至4级 Logic34Editor; Logic34Editor!; "},
        {35, R"({"gid":"hero"})", R"(open RewardListBox gen_fengguan:周平受封军候\n可统兵<#0xea4c08>2200</#>\n现有兵力900 Logic35Editor; )"},
        {36, R"({"gid":"hero"})", "open RewardListBox [gen_grade_up_new,{gid:hero}] Logic36Editor; "},
        {36, "{}", ""},
        {37, R"({"genKey":"hero","cellKey":"mainWpn"})", "fly 粗铁刀更胜从前：武力+1 攻击+5 Logic37Editor; "},
        {37, R"({"genKey":"hero","cellKey":"horse"})", ""},
        {88, "null", "fly 本组技能作为出战技能 Logic88Editor; "},
        {210, R"({"msgArr":[{"msgl":"醉了"}]})", "fly 醉了 Logic210Editor; "},
        {210, R"({"msgArr":[{},{}]})", "open GenMsgListMod [2,1] Logic210Editor; "},
        {210, R"({"msgArr":[]})", ""},
    });

    control(R"({"give":{"uid":"@","rewards":[{"type":9,"id":"vipIntegral","num":9000000}]},"conquer":{"uid":"@","num":19}})");
    expect({{16, toast, "sound drink; fly 周平举杯长啸，统率+2 武力+1 攻击+1 省下体力6点 Logic16Editor; Logic16Editor!; "}});
    control(R"({"conquer":{"uid":"@","num":20}})"); // he knows by now what wine does
    expect({{16, toast, "sound drink; Logic16Editor!; "}});
}

TEST_F(Pushes, TellWhatHappensOnTheMap)
{
    hear({"Logic11Editor", "Logic208EditorEvent", "PVPLOGsEVENT"});
    expect({
        {11, R"({"msgArr":[{"gid":"hero","area":"qmPve@","beginCity":"cC4_5","endCity":"cC5_5","ok":true}]})", "Logic11Editor!; box 末将已到舞阴。 g1001 cC4_5; "},
        {11, R"({"msgArr":[{"gid":"gone","id":"g1003","area":"qmPve@","beginCity":"cC4_5"}]})", "Logic11Editor!; box 道路不通，末将仍在新野。 g1003 ; "},
        {11, R"({"msgArr":[{"gid":"gone","id":"unheard","area":"qmPve@","beginCity":"cC4_5"}]})", "Logic11Editor!; box 道路不通，末将仍在新野。 unheard ; "},
        {11, R"({"msgArr":[{"gid":"hero"},{"gid":"hero"}]})", "Logic11Editor!; open GenMsgListMod [2,0] Logic11Editor; "},
        {11, "null", "Logic11Editor; "},
        {20, R"({"citys":[{"cityId":"a","food":2.7,"gameMoney":3.2},{"cityId":"b","food":10}]})",
         "icons [{type:9,id:food,num:2,cityId:a},{type:9,id:gameMoney,num:3,cityId:a}] 1; fly 2座城纳赋：铜钱3，粮草12 Logic20Editor; sound food; sound sou_Copper; "},
        {20, R"({"citys":[{"cityId":"a","wuhun":5}]})", "icons [{type:3,id:prop1000,num:5,cityId:a}] 1; fly 1座城献上军魂5 Logic20Editor; sound food; sound sou_Copper; "},
        {110, R"({"type":0,"gidArr":["a","b"]})", "open RewardListBox gen_changearea:2员武将班师回朝 Logic110Editor; "},
        {110, R"({"type":1,"gidArr":["late"]})", "open RewardListBox gen_changearea:1员武将进驻[city] Logic110Editor; "},
        {110, R"({"type":6,"cityId":"cC0_0"})", "redraw; camera cC0_0; "},
        {110, R"({"type":5})", ""},
        {110, R"({"type":102,"msgArr":[]})", "PVPLOGsEVENT!; "},
        {208, R"({"objArr":[{"fly":1,"rwdArr":[]},{"fly":1,"rwdArr":[{"type":9,"id":"gameMoney","num":7}]}]})",
         "Logic208EditorEvent!; Logic208EditorEvent!; fly 获得：▽7 Logic208Editor; icons [{type:9,id:gameMoney,num:7}] 0; "},
        {208, R"({"objArr":[{"fly":1,"rwdArr":[{"type":300,"id":"g1001","num":5}]}]})",
         "Logic208EditorEvent!; fly 获得：周平碎片5 Logic208Editor; icons [{type:300,id:g1001,num:5}] 0; "},
        {1013, R"({"cityId":"cC2_2","tongyitianxia":1})", "later {str:攻下长安！,type:city_get,area:qmPve@,cityKey:cC2_2}; later {type:tianxia_get}; analytics; "},
        {1013, R"({"cityId":"cC2_2","area":"pvpAllUser_1","tongyitianxia":1})", "later {str:攻下洛阳！,type:city_get,area:pvpAllUser_1,cityKey:cC2_2}; "},
    });

    // The word of his arrival comes two frames before his record.
    StreamManager::instance().dispatchEvent("gcArea", rt::json::parse(R"({"dataType":110,"key":[""],"value":[{"type":1,"gidArr":["late"]}]})"));
    client->driver.step(2);
    UserData::update({UserData::pvpKey(), "roles", "uR" + UserData::uid(), "late", 124, rt::json::parse(R"({"id":"g1001","cityId":"cC0_0"})")});
    EXPECT_EQ(seen(), "");
    client->driver.step();
    EXPECT_EQ(seen(), "open RewardListBox gen_changearea:1员武将进驻安定 Logic110Editor; ");
}

TEST_F(Pushes, ReachThoseWhoWaitForThem)
{
    moveClock("+1s"); // in its first second with him the server tells him what the cities take, which isn't meant here
    for (const auto& [number, notice] : {std::pair(25, "fightCommand"), {27, "fightChangePos"}, {52, "Logic52Editor"},
             {86, "Logic86EditorEvent"}, {87, "Logic87EditorEvent"}, {92, "Logic92Editor"}, {94, "Logic94EditorEvent"},
             {95, "Logic95EditorEvent"}, {96, "Logic96EditorEvent"}, {105, "atvlistdispatchevt"}, {106, "arpgdispatchect"},
             {107, "userMailDataRefreshed"}, {116, "Logic116EditorEvent"}, {220, "Logic220EditorEvent"},
             {223, "Logic223Editor"}, {224, "Logic224Editor"}, {1012, "fightResult"}}) {
        hear({notice});
        push(number, "null");
        push(number, "{}");
        EXPECT_EQ(seen(), rt::textOf(notice, "; ", notice, "!; "));
    }

    Configures::getConfigure("goodCon", "Test").set("sword", rt::json::parse(R"({"type":3,"goodId":"prop20211"})"));
    hear({"goodBuyComplete", "ENTER_BATTLE_FAIL", "ENTER_BATTLE_SUCCESS", "EVT_SLG_FIGHT_CREATE"});
    const auto analytics = ScriptedBinding::put(client->driver, TalkingDataManager::LIBRARY);
    TalkingDataManager::instance().start();
    analytics->take();
    ChatShell::setUpWorldMsg = own([this](const Value& line) {
        if (line["notice"].isNothing()) note("chat " + write(line)); // the server has its own to say on some days
    });
    noteAs("horses", MapShell::clearHorseRuns);
    noteAs("score", ArenaShell::refreshFengHouJF);
    noteAs("locks", IngotDrawShell::ybcjLockRefresh);
    noteAs("ingots", IngotDrawShell::ybcjRewardRefresh);
    noteAs("change", GeneralShell::refreshTransformation);
    expect({
        {40, R"({"result":0,"type":0,"goodId":"sword"})", "goodBuyComplete!; "},
        {40, R"({"result":0,"type":1,"goodId":"sword"})", "goodBuyComplete!; sound sou_equ0; "},
        {40, R"({"result":-1,"type":1,"goodId":"sword"})", ""},
        {83, R"({"text":"hi"})", "chat {text:hi}; "},
        {109, R"({"id":5,"type":"start"})", ""},
        {109, R"({"id":5,"type":"over"})", ""},
        {109, R"({"type":"start"})", ""},
        {111, "null", "horses; "},
        {113, R"({"type":-1})", "ENTER_BATTLE_FAIL!; "},
        {113, R"({"type":0})", "ENTER_BATTLE_SUCCESS!; "},
        {113, R"({"type":1})", ""},
        {126, "[1]", "score [1]; ", "fenghouJFList"},
        {126, "[1]", "", "fenghouJF"},
        {127, "[1]", "locks; ", "ybcjLockRefresh"},
        {127, "[1]", "ingots [1]; ", "ybcjRewardRefresh"},
        {132, "[1]", "change [1] RefreshStatus; ", "khmhStatusRefresh"},
        {132, R"({"genKey":1005})", "change {genKey:1005} KhmhComplete; open GeneralKMRwdListBox {kmType:0,genKey:1005,kmLevel:1} Logic132Editor; ", "khmhComplete"},
        {214, R"({"type":0,"area":"a","fightId":"f"})", "EVT_SLG_FIGHT_CREATE!; "},
        {214, R"({"type":1})", ""},
    });
    EXPECT_EQ(analytics->take(), R"(onMissionBegin("ZAOFAN_5") onMissionCompleted("ZAOFAN_5"))");
}

// A number without a handler, and a handler that trips over what it gets, both leave a report.
TEST_F(Pushes, OfEveryNumberAreTakenWhateverTheyBring)
{
    constexpr int numbers[] = {
        1, 2, 3, 6, 7, 11, 13, 16, 17, 20, 22, 23, 24, 25, 27, 30, 31, 32, 33, 34, 35, 36, 37, 40, 45, 51, 52, 75, 83,
        86, 87, 88, 91, 92, 94, 95, 96, 99, 101, 102, 103, 105, 106, 107, 109, 110, 111, 113, 114, 115, 116, 120, 121,
        122, 123, 124, 126, 127, 128, 132, 208, 209, 210, 212, 214, 215, 216, 217, 218, 219, 220, 223, 224, 996, 997,
        998, 999, 1000, 1012, 1013, 10003, 10004, 10007, 10009, 10011};
    static_assert(std::size(numbers) == 85);
    static std::string reports;
    rt::setReportSink([](const rt::Report& report) { reports += rt::textOf(report.module, ": ", report.text, "\n"); });
    for (const int number : numbers)
        StreamManager::instance().dispatchEvent("gcArea", rt::json::parse(rt::textOf(R"({"area":"lab","key":["qmSLGFights.a","qmSLGFights.b"],"value":[{},null],"dataType":)", number, "}")));
    EXPECT_EQ(reports, "");
}
// clang-format on
