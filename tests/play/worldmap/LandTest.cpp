// The map as a player handles it: what stands on it, the camera, taps, and the change of areas.
#include "basic/component/bar/QmFlyBar.h"
#include "basic/component/msg/GenWordCard.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "sections/mainWindow/otherclass/HalfWinMask.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MovingMsgBox.h"
#include "sections/worldmap/CityMiniDetail.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/road/RoadFun.h"
#include "sections/worldmap/slg/state/CityDetailState.h"
#include "tests/play/windows/Hall.h"
#include "tests/play/worldmap/OnTheMap.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/textures/TextureRestore.h"
#include "utils/view/View.h"

using namespace game;
using Land = OnTheMap;

namespace {

std::string modelOf(const rt::Key& key) { return rt::split(OnTheMap::city(key).clickObj()->url(), "/").back(); }

int labels()
{
    return int(std::ranges::count_if(OnTheMap::draw().getAllCitySpr(),
                                     [](const auto& one) { return one.second->showsDetail(); }));
}

double distance(const rt::Point& one, const rt::Point& other) { return std::hypot(one.x - other.x, one.y - other.y); }

} // namespace

TEST_F(Land, CitiesStandByKindOwnerAndLevelAndFollowTheirRecords)
{
    enter();
    const std::pair<const char*, const char*> models[] = {{"cC4_5", "city1"},     {"cC3_6", "enemyCity4"},
                                                          {"cC4_4", "shanzei"},   {"cC5_7", "shenxian"},
                                                          {"cC6_6", "yanwutai1"}, {"cC3_4", "hide"}};
    for (const auto& [key, model] : models)
        EXPECT_EQ(modelOf(key), model);
    EXPECT_FALSE(draw().getCitySpr("cC9_9"));
    EXPECT_FALSE(city("cC3_4").qizi());
    EXPECT_THROW(rt::make<CitySpr>("cC0_9", UserData::pveKey()), rt::Error);

    EXPECT_DOUBLE_EQ(city("cC4_5").clickObj()->scaleX(), CitySpr::cityScale * 1.5);
    EXPECT_FALSE(city("cC4_5").canTax());
    EXPECT_TRUE(city("cC4_4").isCanZiYuan());
    EXPECT_FALSE(city("cC5_7").isCanZiYuan());
    save("first");

    conquer(6);
    EXPECT_EQ(modelOf("cC3_6"), "city4");
    EXPECT_EQ(modelOf("cC3_4"), "enemyCity8"); // its neighbour has fallen
    EXPECT_TRUE(city("cC3_4").qizi());
    EXPECT_TRUE(city("cC5_7").isCanZiYuan());
    EXPECT_DOUBLE_EQ(city("cC4_5").clickObj()->scaleX(), CitySpr::cityScale);
    EXPECT_TRUE(city("cC4_5").canTax());

    conquer(34);
    for (const auto& [name, key, scale] :
         {std::tuple{"near", "cC2_3", 0.6}, {"far", "cC5_8", 1.8}, {"north", "cC7_1", 1.4}})
    {
        draw().setCameraCity(key, true);
        camera().refreshScaleCamera(scale);
        driver.step(40);
        save(name);
    }
}

TEST_F(Land, ATapCollectsTaxesAndTheNextOneOffersMore)
{
    enter(1);
    const int due = city("cC4_5").cityObj()->cityTax().getTaxFood() + city("cC4_6").cityObj()->cityTax().getTaxFood();
    act(rt::textOf("city cC4_6\nexpect personal@.9.food ", 20000 + due, "\nframes 2"));
    EXPECT_FALSE(city("cC4_5").canTax());

    act("city cC4_4\nuntil text 采掠\ncheck");
    EXPECT_TRUE(CityMiniDetail::instance().showing());
    save("ring");
    act("city cC3_4");
    expectText("map_hidden");
    EXPECT_FALSE(CityMiniDetail::instance().showing());
}

TEST_F(Land, TaxesThatFindNoRoomAreSpokenOf)
{
    enter(1);
    const int room = UCofferBarn::instance().getUsrCofferGameMoneyLmt() - rt::toInt(mainBlock()["gameMoney"]);
    act(rt::textOf(R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "num": 9000000, "id": "food"},)",
                   R"({"type": 9, "id": "gameMoney", "num": )", room - 10, "}]}}"));
    act("expect personal@.9.food 9020000\nframes 2\ncity cC4_6");
    expectText("tax_cofferFull"); // 10 of it have come
    expectText("tax_barnFull");
}

TEST_F(Land, WithFullStoresATapOpensACityWhoseTaxIsDue)
{
    enter(1);
    for (const char* wealth : {"food", "gameMoney"})
        act(rt::textOf(R"(control {"give": {"uid": "@", "rewards": {"type": 9, "num": 9000000, "id": ")", wealth,
                       "\"}}}"));
    act("expect personal@.9.gameMoney 9020000\nframes 2");
    EXPECT_TRUE(city("cC4_6").canTax());
    act("city cC4_6");
    expectText("refusal_noRoom");
    act("until screen CityDetail\nhome\nguide toHome\nfollow\nfollow\nuntil text 下一级");
}

TEST_F(Land, ANewLordIsLedToHisMissionAndFirstToATaxThatIsDue)
{
    enter();
    const rt::Value guides = ConBasicPubBase::instance().getBasicPubKeyVal("guide");
    guides.set("worldMap", rt::record({{"missList", rt::array({"m1001"})}}));
    act("tap GBtnList_juQing\nuntil screen Chapter\nhome");
    EXPECT_TRUE(TouchGuideManager::isGuide);
    act("follow\nuntil screen Chapter\nhome");

    conquer(2);
    act("back\nuntil screen GameSetting\nhome");
    const int food = rt::toInt(mainBlock()["food"]);
    act("follow\nframes 30");
    EXPECT_GT(rt::toInt(mainBlock()["food"]), food);
    act("follow\nuntil screen Chapter\nhome\nguide toTax\nfollow\nuntil text 攻打"); // he has it already
}

TEST_F(Land, WhoLeavesOnTheWayToAMissionIsLedThereAgain)
{
    enter();
    EXPECT_FALSE(TouchGuideManager::isGuide);
    act("logout\nenter\nfollow\nuntil screen Chapter\nfollow\nfollow\nhear");
    EXPECT_TRUE(UMission::instance().isMissComplete("m1001"));
    for (int times = 0; times < 2; ++times) // he looks at his first fight, and thinks it over
        act("home\ntap GBtnList_juQing\ntap Chapter_go_m1006\nfollow\nhear\nfollow\nuntil screen GenReadyFightWindow");
}

TEST_F(Land, TheHandPointsAtNoCityThatATapThereWouldNotReach)
{
    enter();
    act("guide m1002\ntap GBtnList_pvpArea\nframes 200");
    EXPECT_FALSE(TouchGuideManager::pointsAt) << "a city of the shared world has the same key";
    act("tap GBtnList_pveArea\nframes 45\ndrag 300 200 300 520 8\nframes 30");
    EXPECT_FALSE(TouchGuideManager::pointsAt) << "it lies under the bar";
    act("drag 300 520 300 200 8\nfollow\nuntil screen CityDetail");
    act("home\nfollow\nuntil screen CityDetail"); // he has only looked at it

    act("home\ncity cC3_6\nframes 40\nhome\nframes 60\nguide m1004");
    int changes = 0;
    std::set<std::pair<double, double>> cardPlaces;
    for (int frame = 0; frame < 45; ++frame) {
        const bool pointed = TouchGuideManager::pointsAt.has_value();
        act("frames 1");
        changes += pointed != TouchGuideManager::pointsAt.has_value();
        if (const auto card = TouchObjects::getTouchRectObj("card", "GuidePointer"))
            cardPlaces.emplace(card->x, card->y);
    }
    EXPECT_EQ(changes, 1) << "it flickers while the map flies there";
    EXPECT_EQ(cardPlaces.size(), 1) << "the adviser's card leaps about";

    const auto card = [] { return TouchObjects::getTouchRectObj("card", "GuidePointer").has_value(); };
    driver.press(950, 250);
    int comings = 0;
    for (int frame = 0; frame < 360; ++frame) {
        const bool wasSeen = card();
        if (frame < 240) driver.moveTo(950 - frame / 8, 250); // slower than a hand can keep it from resting
        if (frame == 240) driver.release(920, 250);
        act("frames 1");
        comings += card() && !wasSeen;
    }
    EXPECT_EQ(comings, 1) << "it blinks while the map is moved";
}

TEST_F(Land, ATapOnTheScrollBesideACityCountsAsOneOnTheCity)
{
    enter();
    act("tap 544 240\nuntil screen CityDetail\nhome");
    conquer(2);
    EXPECT_EQ(draw().getTouchCityId(578, 284), "cC4_5"); // the city is no longer enlarged
    EXPECT_NE(draw().getTouchCityId(500, 230), "cC4_5");
}

TEST_F(Land, TheGroundStaysUnderTheFingerGlidesOnAndStopsAtTheEdge)
{
    enter(0, true);
    const auto held = camera().groundAt(300, 500);
    driver.touchBegin(1, 300, 500);
    for (int i = 1; i <= 5; ++i, driver.step(1))
        driver.touchMove(1, 300 + 20 * i, 500 + 30 * i);
    EXPECT_LT(distance(camera().project(held), {400, 650}), 2);
    driver.touchEnd(1, 400, 650);
    driver.step(150);
    EXPECT_GT(distance(camera().project(held), {400, 650}), 30);
    EXPECT_FALSE(camera().isMoving());
    EXPECT_EQ(screen(), "worldMap");

    for (int i = 0; i < 8; ++i)
        act("drag 200 600 600 600 3\nframes 40");
    EXPECT_NEAR(camera().nowCityVec.x, -3050, 3); // the city farthest west
    save("edge");

    driver.touchBegin(1, 330, 600);
    driver.touchBegin(2, 390, 600);
    driver.step(1);
    driver.touchMove(2, 460, 600);
    driver.step(1);
    EXPECT_LT(camera().realScale(), SlgCamera::MIDDLE - 0.1);
}

TEST_F(Land, LabelsFollowTheZoomUnlessAScreenAsksForOthers)
{
    enter();
    EXPECT_EQ(labels(), 1); // of the mine
    const auto held = camera().groundAt(900, 250);
    driver.moveTo(900, 250);
    for (int i = 0; i < 7; ++i)
        act("wheel 1\nframes 1");
    EXPECT_NEAR(camera().realScale(), 0.85, 1e-9);
    EXPECT_LT(distance(camera().project(held), {900, 250}), 1);
    EXPECT_EQ(labels(), std::ssize(draw().getAllCitySpr()));
    save("labels");

    const rt::Value popUp = rt::record({{"cityKey", "cC4_6"}, {"modKeyName", "CityDetail"}});
    Notice::dispatchEvent(CityDetailState::SHOWING, popUp);
    CityDetailState::instance().setCityDetailState("Training", CityDetailState::FOCUS_CLEAR, "cC5_5", {});
    EXPECT_EQ(labels(), 3); // his other cities
    EXPECT_FALSE(city("cC4_6").showsDetail());
    Notice::dispatchEvent(CityDetailState::HIDE, popUp);
    EXPECT_EQ(labels(), 1);
    EXPECT_TRUE(city("cC5_5").showsDetail());
}

TEST_F(Land, ScreensWaitForARiderButNotForAMission)
{
    enter(3);
    EXPECT_EQ(RoadFun::cityIsConnected(UserData::pveKey(), UserData::uid(), "cC3_5", "cC5_5")["path"].size(), 3);
    EXPECT_TRUE(RoadFun::cityIsConnected(UserData::pveKey(), UserData::uid(), "cC3_5", "cC5_6").isNull());
    EXPECT_FALSE(RoadFun::isNear("elsewhere", "cC4_5", "cC4_6"));

    WorldMap::instance().dispatchMissMove("m1001", "cC4_5", "cC4_6");
    EXPECT_TRUE(MissionRunManager::instance().isExist("m1001"));
    EXPECT_EQ(EffectState::state(), 0);

    draw().showHorseEffect("cC3_5", "cC5_5");
    act("frames 40\nback\nframes 2");
    save("riders");
    Sections::show("GameSetting", "Test");
    EXPECT_EQ(screen(), "worldMap");
    act("until screen GameSetting");
    EXPECT_EQ(EffectState::state(), 0);
    EXPECT_FALSE(MissionRunManager::instance().isExist("m1001"));
}

TEST_F(Land, TwentyChangesOfAreaLeaveNothingBehind)
{
    enter(2);
    const auto visit = [&] {
        act("tap GBtnList_pvpArea");
        ASSERT_TRUE(until([] { return SLGMain::getInstance().nowArea == UserData::pvpKey(); }));
        EXPECT_EQ(camera().nowCityPianPos.y, 6000);
        EXPECT_EQ(modelOf("cC2_0"), "enemyGuan2");
        act("frames 10\ntap GBtnList_pveArea\nframes 10");
    };
    const auto holdings = [] {
        return std::tuple(View::getRenderByKey("bottom3D")->scene()->childCount(), draw().container()->childCount(),
                          draw().layer()->childCount(), WorldMap::instance().topSprite()->childCount(),
                          Sections::curSecVec().size());
    };
    visit();
    const auto before = holdings();
    const rt::Weak<CitySpr> seat = draw().getCitySpr("cC4_5");
    for (int i = 0; i < 10; ++i)
        visit();
    EXPECT_EQ(holdings(), before);
    EXPECT_FALSE(seat.lock());
    act("check");
}

TEST_F(Land, TheSharedWorldCountsItsDaysOverAnOpenMap)
{
    enter();
    act("tap GBtnList_pvpArea\nuntil text 本季第1天\ncontrol {\"clock\": \"+1d\"}\nuntil text 本季第2天");
}

TEST_F(Land, AfterALossOfTheGpuThePictureBehindWindowsWaitsForTheMap)
{
    enter();
    act("city cC4_6\nuntil screen CityDetail\nlose gpu\nframes 1");
    EXPECT_TRUE(TextureRestore::isBusy());
    EXPECT_TRUE(until([] { return bool(HalfWinMask::instance().screenMaskImage()); }));
    EXPECT_FALSE(TextureRestore::isBusy());
}

TEST_F(Land, OnALongPhoneTheHeadHidesNothingOfTheBarBesideIt)
{
    rt::Facts::instance().becomeLike("android");
    begin(720, 1600);
    act("enter\nframes 10");
    const auto seen = play::lookClosely();
    const auto tally = std::ranges::find_if(seen, [](const auto& one) { return one.text.starts_with("城池"); });
    ASSERT_NE(tally, seen.end());
    EXPECT_TRUE(tally->hidden.empty());
}

TEST_F(Land, ALongMessageFliesWholeOverAPhone)
{
    enter(0, true);
    FlyBox::addFlyMsg("主公连干十四坛，醉里看剑，武力+24 智谋+48 敏捷+24 统率+16 正好正好！", "Test");
    driver.step(4);
    const auto bar = Hall::find<QmFlyBar>(*View::getContainByKey("topSprite"));
    ASSERT_TRUE(bar);
    const auto words = Hall::find<QmTextfield>(*bar);
    EXPECT_GT(words->localToStage(0, 0).x, 0);
    EXPECT_LT(words->localToStage(words->width(), 0).x, UiBaseConfig::stageW());
}

TEST_F(Land, AMovingBoxRidesWithTheHorseAndClosesWhenItHasArrived)
{
    enter();
    int closed = 0;
    const auto ride = [&](const MsgPm::MovePath& path) {
        const auto words = "军情紧急，快马加鞭！城外来了三路人马，都打着韩家的旗号，请主公早做打算！";
        MovingMsgBox::ask("Test", {.text = words,
                                   .speaker = MsgPm::getGen("g1080"),
                                   .answer = rt::handler(this, [&] { ++closed; }),
                                   .path = path});
        driver.step(4);
    };
    ride(MsgPm::getMovePath("cC4_5", "cC4_6"));
    act("back");
    ASSERT_EQ(screen(), "MovingMsgBox");
    const auto card = Hall::find<GenWordCard>(*MovingMsgBox::instance().topSprite());
    EXPECT_NEAR(card->localToStage(card->width() / 2, 0).x, draw().getCameraHorseV3d()->x, 10);
    EXPECT_TRUE(until([&] { return !HorseRunManager::instance().isRunning(); }));
    driver.step(4);
    EXPECT_EQ(closed, 0) << "nobody has read so much by then";
    EXPECT_TRUE(until([&] { return closed == 1 && screen() == "worldMap"; }));

    ride(MsgPm::getMovePath("cC4_6", "cC4_5"));
    Sections::backSection(true);
    driver.step(4);
    const int before = closed;
    ride(MsgPm::getMovePath("cC4_6", "cC4_5"));
    const auto first = HorseRunManager::instance().place();
    EXPECT_TRUE(first && until([&] { return closed > before; }));
    EXPECT_FALSE(HorseRunManager::instance().isRunning()) << "the end of the earlier ride has closed the box";

    closed = 0;
    ride({});
    ride(MsgPm::getMovePath("cC4_5", "cNowhere"));
    EXPECT_EQ(closed, 2);
}
