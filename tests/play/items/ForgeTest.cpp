// The forge, played by taps.
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/good/Good.h"
#include "sections/hecheng/ui/HechengUI.h"
#include "sections/prop/CardShelf.h"
#include "tests/play/items/Keeper.h"

using namespace game;

namespace {

struct Forge : Keeper
{
    // On a Sunday, when every kind is on offer.
    void enterForge()
    {
        act(rt::textOf(R"(control {"clock": "+)", 13 - GTimer::instance().getTmWeekDayIndex(GTimer::NOW), R"(d"})"));
        give("gameMoney");
        act("home\ntap GBtnList_atvlist\ntap GBtnList_duanzaogongfang\ntap 开炉");
    }

    // "1,0" is the first recipe of the second tab. In the steps, "+" taps the add slot, "#2" the third large icon, "q1"
    // the second quality, "@ID" a card, "ok" the picker's button, "go" the bench's; all else is a line of a script.
    void work(std::string_view recipe, std::string_view steps)
    {
        cool();
        act(rt::textOf("tap TFTab::HechengUI_tab", recipe.substr(0, 1), "\ntap HechengUI::", recipe));
        bench = screen();
        goOn(steps);
    }
    void goOn(std::string_view steps)
    {
        for (const std::string& step : rt::split(steps, "; "))
            act(step == "+"      ? "tap RwdCmptAdd::addIcon"
                : step == "ok"   ? "tap 确定\nuntil screen " + bench
                : step == "go"   ? "frames 10\ntap " + bench + "_confirm"
                : step[0] == '#' ? "tap " + bench + "::hechengIcon" + step.substr(1)
                : step[0] == 'q' ? "tap OptionButton::qualitySet" + step.substr(1) + "_option"
                : step[0] == '@' ? "tap KivMltUiItem::icon_" + step.substr(1)
                                 : step);
    }
    static std::string keyOf(const rt::Key& propId) { return item(propId)->propKey().text(); }

    std::string bench;
};

} // namespace

TEST_F(Forge, EachRecipeOpensItsBenchAndSendsItsRecord)
{
    give("prop20014 prop20211 prop22012 prop4001*60 prop4002*40 prop4003*20 prop4011*30 prop4013*2 prop1063*9 "
         "prop1016*5 "
         "prop30212 gameMoney*90000");
    act(R"(control {"give": {"uid": "@", "rewards": [{"type": 301, "id": "g1115", "num": 1}]}})");
    enterForge();
    const std::string blade = keyOf("prop20014"), sword = keyOf("prop20211"), bow = keyOf("prop21011"),
                      armour = keyOf("prop22012");
    const std::string general =
        UGenList::instance()
            .getGenVecMatchTerm(
                "test", GenSltTerm{.area = UserData::pveKey(), .masterId = UserData::uid(), .genIdObj = {{"g1115"}}})
            .at(0)
            ->genKey()
            .text();
    struct Case
    {
        const char *recipe, *bench, *steps;
        std::string record;
    };
    const Case cases[]{
        {"0,0", "EquipFenjieMod", "#1; go; +; @prop21011; ok; go",
         "fenjie,propKeys:[{key:" + bow + ",num:1}],actType:1"},
        {"0,1", "MaterialUpMod", "+; @prop4001; ok; tap slide_add; go", "tilian,outId:prop4002,num:2,actType:2"},
        {"0,3", "EquipHechengMod", "#2; q0; go; +; @prop20211; ok; go",
         "dazao,propKeys:[{key:" + sword + ",num:1}],tuzhiId:prop30212,actType:3"},
        {"1,0", "HjCfMod", "+; @prop22012; ok; go; back", "houjia,propKey:" + armour + ",actType:5"},
        {"1,1", "HjCfMod", "+; @prop22012; ok; go; back", "cuifu,propKey:" + armour + ",actType:6"},
        {"1,2", "HjCfMod", "+; @prop20014; ok; go; back", "jiefeng,propKey:" + blade + ",jifengType:0,actType:7"},
        {"1,3", "EquipAndHechengPropMod", "+; @prop20014; ok; go", "guyuan,hechengNum:1,genId:" + blade + ",actType:0"},
        {"1,4", "EquipAndHechengPropMod", "+; @g9999; ok; until text 楚元; +; @g1115; ok; go",
         "tongxing,hechengNum:1,genId:" + general + ",actType:0"},
        {"2,0", "WupinHechengMod", "tap slide_add; tap RwdCmpt::icon0; ok; go", "qinggang,hechengNum:2,actType:0"},
        {"2,1", "WupinHechengMod", "tap slide_add; go", "jingge,hechengNum:1,actType:0"}};
    for (int done = 0; const auto& [recipe, expectedBench, steps, record] : cases) {
        work(recipe, steps);
        EXPECT_EQ(bench, expectedBench);
        EXPECT_EQ(asked(86), "{name:Hecheng,missId:forge,data:{hechengId:" + record + "}}");
        act(rt::textOf("until screen Hecheng\nuntil text 今日锻造：", ++done, "/10"));
    }
    EXPECT_TRUE(item("prop20014")->equGY().isEquipGY() && item("prop20014")->equStatus()->isExtStExist());
    act("expect qmPve@.roles.uR@." + general + ".isPvpTongXing 1");

    act("tap Hecheng_close\nuntil text 开炉\nframes 10\ntap Hecheng_close\nuntil closed Hecheng");
}

TEST_F(Forge, SaysWhatIsMissingAndAsksBeforeItDestroysWhatIsPrecious)
{
    give("prop20015 prop4002*5 prop20011");
    enterForge();
    work("1,3", "go; until text 请先选一件装备; until screen Hecheng");
    work("1,3", "+; @prop20015; ok; go");
    await([] { return item("prop20015")->equGY().isEquipGY(); });
    asked(86);

    work("0,3", "go; until text 请先选择装备的种类; #0; go; until text 请先选择装备的品阶; q0; go; go; until text "
                "还缺一件作引子");
    goOn("+; @prop20011; ok; go; until text 还缺精铁刀图谱; tap 取消; until text 主公要打造的是：刀; tap 取消");
    work("0,3", R"(#2; q0; control {"clock": "+1d"}; go; until text 今日可打造; tap 取消)"); // another day, other kinds
    work("0,2", "until text 今日可打造：刀、戟; #0; until text 今日便可照它打造; #1; until text 须再等1日; tap 取消");
    work("0,2", "go; until text 请先选择品阶; q0; #0; go; until text 放入三口一品刀; #0; @prop20011; ok; #1");
    goOn("until text 须用一品刀，库中不够; go");
    goOn("until text 每一格都要放入装备; #0; until screen PropMiniDetail; back; back");
    work("0,0", "go; go; until text 请先放入; +; @prop20015; ok; tap PubWin; until text 想要哪一类材料; go; +; "
                "@prop20015; ok; go");
    goOn("until text 举世难寻; tap 确定; until text 固元过的装备; tap 取消; until screen EquipFenjieMod");
    EXPECT_EQ(asked(86), "");
    goOn("go; until text 举世难寻; tap 确定; until text 固元过的装备; tap 确定; until screen Hecheng");
    await([] { return held("prop20015") == 0; });
    EXPECT_EQ(held("prop4003"), 1);
}

// With nothing but what he has at the start.
TEST_F(Forge, ANewPlayerBuysTakesApartStudiesForgesAndArmsHisGeneral)
{
    const auto buy = [this](const char* good, const char* count) {
        const int before = money();
        const auto grid = rt::refCast<CardShelf>(Sections::nearActSection())->cards();
        for (int i = 0; i < grid->childLen(); ++i)
            if (grid->getIndexChild(i)->itemDt().as<Good>()->id().text() == good)
                grid->setItemY(-grid->getIndexChild(i)->y());
        tapCard(good);
        act(rt::textOf("tap OptionButton::singleSalesShare", count, "_option\ntap 购买"));
        await([&] { return money() < before; });
    };
    act("tap GBtnList_shop");
    buy("s3011", "1");
    buy("s3011", "1");
    buy("s20011", "1");
    buy("s20111", "1");
    enterForge();

    work("0,0", "#0; go; +; @prop20011; ok; go");
    await([] { return held("prop4001") == 32; });
    work("0,0", "go; +; @prop20011; ok; go");
    work("0,0", "go; +; @prop20011; ok; go");
    work("0,1", "+; @prop4001; ok; tap slide_add; frames 10; tap slide_add; frames 10; tap slide_add; go");
    await([] { return held("prop4002") == 4; });
    work("0,2", "#1; q0; go; #0; @prop20111; ok; #1; @prop20111; ok; #2; @prop20111; ok; go");
    await([] { return held("prop30112") == 1; });
    work("0,3", "#1; q0; go; +; @prop20111; ok; go");
    await([] { return held("prop20112") == 1; });
    work("1,0", "+; @prop20112; ok; until text 0/10");
    const std::string plain = EquStatus::getStatusTxt(*item("prop20112"));
    goOn("go");
    await([&] { return EquStatus::getStatusTxt(*item("prop20112")) != plain; });
    EXPECT_TRUE(reads("1/10") || reads("2/10"));

    const auto general = UGenList::instance().getGeneral("test", UserData::pveKey(), UserData::uid(), "r1");
    const int power = general->getFightPower();
    act("home\ntap KivBottomBar::back1\ntap KivMltUiItem::icon_g1001\ntap 培养\ntap GenEquipListView::mainWpn\ntap "
        "卸下");
    await([&] { return !general->genEquList().mainWpn(); });
    act("tap GenEquipListView::mainWpn\nuntil screen PropSltWindow\nrest\ntap 确定\nuntil text 请先点选一件");
    act("tap KivMltUiItem::icon_prop20112\nframes 8\ntap 确定");
    await([&] { return general->getFightPower() > power; });
    act("tap GenEquipListView::mainWpn\ntap 强化\nexpect qmPve@.roles.uR@.r1.mainWpn.data.lv 1\nuntil text 400");
}

TEST_F(Forge, WritesTheTimeToWaitAsAClock)
{
    for (const auto& [seconds, text] :
         {std::pair{0, "炉火正好"}, {59, "00:00:59"}, {3725, "01:02:05"}, {360000, "100:00:00"}})
        EXPECT_TRUE(HechengUI::coolText(seconds).ends_with(text)) << seconds;
}
