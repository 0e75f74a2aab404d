// The reward pop-up: its queue, its fly-in, its films, and the show of a new general.
#include "basic/component/card/ObjCard.h"
#include "basic/component/general/GenShow.h"
#include "basic/shells/RewardShell.h"
#include "sections/message/FlyBox.h"
#include "sections/message/Gains.h"
#include "sections/message/MsgParam.h"
#include "sections/rwdBox/RwdListBox.h"
#include "tests/play/Play.h"
#include "tests/play/gallery/Owner.h"
#include "tests/play/windows/Hall.h"
#include "world/World.h"
#include "world/object/DisplayObject.h"

using namespace game;
using namespace owner;

namespace {

struct Plain final : Section
{
    explicit Plain(const rt::Key& name) : Section(name) { Sections::regist(*this); }
};

struct RewardBox : testing::Test
{
    RewardBox()
    {
        logInAt(*hall);
        Sections::regist(box);
        Hall::open(*map);
        hall->driver.step(2);
    }

    static rt::Value food(int num) { return GRwdCost::addFoodToParam(num); }
    std::string shown() const { return textsIn(*box.topSprite()); }
    bool shows(std::string_view text) const { return shown().find(text) != std::string::npos; }
    RwdListBox::Closed noting(const char* word)
    {
        return rt::handler(hall.get(),
                           [this, word] { heard += Sections::getSectionFromSecList(box.name()) ? "early" : word; });
    }
    void startWorld() const { world::World::init(box.topView3D(), 720, 1280); }

    const rt::Ref<Hall> hall = rt::make<Hall>(1280, 720);
    const rt::Ref<Plain> map = rt::make<Plain>("worldMap"), message = rt::make<Plain>("MsgBox"),
                         shop = rt::make<Plain>("Shop");
    RwdListBox& box = RwdListBox::instance();
    std::string heard;
};

} // namespace

TEST_F(RewardBox, ShowsRequestsInTurnAndTellsEachOnceItHasClosed)
{
    Hall::open(box, RwdListBox::createParamForReward(food(11), "first", noting("a")));
    Hall::open(box, RwdListBox::createParamForReward(food(22), "", noting("b")));
    Hall::open(*shop);
    hall->driver.step(10);
    EXPECT_EQ(shown().substr(0, 9), "first|11|");

    EXPECT_TRUE(hall->tap("RewardListBox_btn_sure"));
    hall->driver.step(5);
    EXPECT_EQ(heard, "a");
    EXPECT_EQ(shown().substr(0, 3), "22|");

    Sections::tryDoBackSection();
    hall->driver.step(10);
    EXPECT_EQ(heard, "ab");
    EXPECT_EQ(Sections::nearActSection()->name(), shop->name());
    EXPECT_EQ(hall->reports, "");
}

TEST_F(RewardBox, FliesItsCardsInOnceHoweverOftenItIsCovered)
{
    Hall::open(box, RwdListBox::createParamForReward(food(5)));
    const auto card = Hall::find<ObjCard>(*box.topSprite());
    EXPECT_EQ(card->alpha(), 0);
    hall->driver.stepUntil([&] { return card->alpha() > 0; }, 5);
    EXPECT_NEAR(card->scaleX(), 5.0 / 3, 1e-9);
    hall->driver.step(5);
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(Hall::open(*message));
        hall->driver.step(20);
        Sections::backSection();
        hall->driver.step();
        EXPECT_EQ(Hall::find<ObjCard>(*box.topSprite()), card);
        EXPECT_EQ(card->alpha() * card->scaleX(), 1);
    }

    std::string asked;
    RewardShell::showObjDetail =
        rt::handler(hall.get(), [&](const rt::Value& record) { asked = rt::toText(record["id"]); });
    const auto place = TouchObjects::whereToTap("RwdCmptCards", "icon0");
    hall->driver.tap(place->x, place->y);
    hall->driver.step(2);
    EXPECT_EQ(asked, "food");

    Sections::tryDoBackSection(); // and one that is closed in mid-flight leaves nothing behind
    Hall::open(box, RwdListBox::createParamForReward(food(5)));
    Sections::tryDoBackSection();
    hall->driver.step(10);
    EXPECT_EQ(hall->reports, "");
}

TEST_F(RewardBox, NothingFliesAcrossAFilmAndNoPrizeAcrossATalk)
{
    std::string told;
    const auto gain = [&] {
        told += "gain";
        FlyBox::addFlyMsg("获得粮食", "Test");
    };
    const auto flying = [] {
        std::string texts;
        for (const auto& node : View::getContainByKey("topSprite")->children())
            if (const auto* bar = dynamic_cast<QmFlyBar*>(node.get())) texts += bar->text();
        return texts;
    };
    FlyBox::addFlyMsg("突阵练至四级", "Test");
    Gains::tell(rt::handler(hall.get(), gain));
    Hall::open(box, RwdListBox::createParamForLevelUp(RwdListBox::SKILL, "突阵练至四级"));
    hall->driver.step(10);
    EXPECT_EQ(flying() + told, "");

    Sections::tryDoBackSection();
    Hall::open(*message, rt::make<MsgParam>(Question{.text = "且慢"}));
    hall->driver.step(3);
    EXPECT_EQ(flying() + told, "突阵练至四级");
    Sections::backSection();
    hall->driver.step(3);
    EXPECT_EQ(told, "gain");
    EXPECT_EQ(hall->reports, "");
}

TEST_F(RewardBox, HasAFilmForEveryKindAndGoesOnWithoutOne)
{
    using Box = RwdListBox;
    for (const char* kind :
         {Box::VIP, Box::CITY, Box::DRUG, Box::SKILL, Box::WINE, Box::LIANG_CANG, Box::QIAN_KU, Box::LEVEL_UP,
          Box::EQUIP, Box::CITY_GET, Box::GEN_GRADE, Box::GEN_UP_PVT, Box::GEN_CHANGE_AREA, Box::GEN_JUEXING_1,
          Box::GEN_JUEXING_2, Box::GEN_JUEXING_3, Box::TUJIAN_ACTIVE, Box::BIOGRAPHY_COMPLETE, "lost"})
    {
        EXPECT_EQ(hall->reports, "");
        Hall::open(box, Box::createParamForLevelUp(kind, "well done"));
        EXPECT_TRUE(shows("well done")) << kind;
        hall->driver.step(2);
        EXPECT_TRUE(hall->tap("LevelUpGetMovieWindow_reward_get_SureBtn")) << kind;
    }
    EXPECT_NE(hall->reports.find("lost"), std::string::npos);
}

TEST_F(RewardBox, ShowsWhatRoseAndLeavesTheServersRecordAlone)
{
    const auto general = recruit("g1000", R"({"grade": 1})");
    const int limit = general->genStatus().getStRealLmt("cmd");
    const rt::Value rise = rt::record({{"gid", general->genKey().text()}, {"cmdChange", 15}});
    Hall::open(box, RwdListBox::createParamForUpGrade(RwdListBox::GEN_GRADE, rise));
    hall->driver.step(30);
    EXPECT_TRUE(shows(rt::textOf("105/", limit - 15, "|≯|120/", limit))) << shown();
    EXPECT_FALSE(rise.has("general"));
    EXPECT_EQ(general->genObj()["cmd"], 120);
    Sections::tryDoBackSection();

    Hall::open(box, RwdListBox::createParamForTujianGet(RwdListBox::TUJIAN_ACTIVE, "陆衡已入图鉴", general, 5));
    hall->driver.step(30);
    EXPECT_TRUE(shows("4 ≯ 5"));
    hall->save("reward-codex");
}

TEST_F(RewardBox, BringsANewGeneralAndHisButtonsInTheThirdFrame)
{
    startWorld();
    EXPECT_FALSE(Hall::open(box, RwdListBox::createParamForGeneral("nobody")));
    EXPECT_NE(std::exchange(hall->reports, ""), "");

    const auto scene = box.topView3D()->scene();
    const auto figures = [&, before = scene->children().size()] { return scene->children().size() - before; };
    ASSERT_TRUE(Hall::open(box, RwdListBox::createParamForGeneral({}, 1, "g1080")));
    EXPECT_EQ(box.screenType(), ScreenType::FULL);
    EXPECT_EQ(box.getTopBarValue() + box.getBottomBarValue(), 0U);
    hall->driver.step(2);
    EXPECT_FALSE(shows("闭") || figures() > 0);
    hall->driver.step();
    EXPECT_TRUE(shows("闭") && figures() > 0);
    EXPECT_TRUE(shows("技"));

    EXPECT_TRUE(hall->tap("GeneralComposeMovieWindow_reward_get_guanbi"));
    EXPECT_EQ(figures(), 0U);
    EXPECT_EQ(box.screenType(), ScreenType::HALF);
    EXPECT_EQ(hall->reports, "");
}

TEST_F(RewardBox, AFigureTurnsUnderTheFingerAndStrikesWhenItIsTapped)
{
    startWorld();
    const auto show = rt::make<GenShow>();
    show->init(box.topView3D(), hall->stage());
    show->setGen(General::ofId("g1000"));
    show->setRect({0, 0, 600, 600});
    show->show();
    const auto model = show->model();
    ASSERT_TRUE(hall->driver.stepUntil([&] { return !model->loading(); }, 30));
    EXPECT_EQ(model->carried.weaponList().size(), 1U);

    hall->driver.drag({100, 300}, {300, 300}, 4);
    hall->driver.step(2);
    EXPECT_LT(model->pointer()->parent()->rotationY(), -45);
    EXPECT_EQ(model->action(), "ready");
    hall->driver.tap(300, 300);
    hall->driver.step(2);
    EXPECT_EQ(model->action(), "atk");
    EXPECT_TRUE(hall->driver.stepUntil([&] { return model->action() == "ready"; }, 60));
}

TEST(Rewards, AListAFilmAndANewGeneralAreConfirmedOneAfterTheOther)
{
    const Play game;
    EXPECT_EQ(game.play(R"(enter
open RewardListBox {"showType": "reward_prop", "propArr": [{"type": 3, "id": "prop1008", "num": 2}]}
control {"push": {"uid": "@", "number": 35, "values": {"": {"gid": "r1"}}}}
control {"push": {"uid": "@", "number": 13, "values": {"": {"gids": ["r2"]}}}}
until text 一品酒
tap RewardListBox_btn_sure
until text 受封
tap LevelUpGetMovieWindow_reward_get_SureBtn
tap 生平
until screen MsgBox
back
tap 关闭
until closed RewardListBox
check)"),
              0)
        << game.output();
}
