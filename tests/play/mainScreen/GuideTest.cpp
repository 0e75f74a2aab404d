// The hand that leads a new player, and the way into the game as he sees it.
#include "basic/component/button/QmButton.h"
#include "component/Placing.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "tests/play/Play.h"
#include "tests/play/mainScreen/Home.h"
#include "utils/events/TouchGuideManager.h"

using namespace game;
using Guide = TouchGuideManager;

namespace {

// With two buttons, and a map on which only the left half is the city that the guide means.
struct Camp final : ModWinBase
{
    Camp() : ModWinBase(SectionRow{"Camp"}) { Sections::regist(*this); }
    void initUiFun() override
    {
        for (const char* name : {"drill", "feast"}) {
            const auto button = keep(QmButton::borrow(QmButtonStyle::BtnC_V2, name));
            button->setMouseEvtFun(rt::handler(this, [this, name] { heard += name + std::string(" "); }));
            button->moveTo(200 + 300 * topSprite()->childCount(), 200);
            topSprite()->addChild(button);
        }
        const auto land = keep(rt::make<rt::Quad>(400, 100));
        topSprite()->addChild(land);
        const auto onLand = [this](const rt::Key&, const rt::Key& type) {
            heard += type == TouchType::CLICK ? "land " : "";
        };
        TouchObjects::add(land.get(), "Camp", "land", {0, 400, 400, 100}, rt::handler(this, onLand));
    }
    std::optional<rt::Rect> getGuideRect(const rt::Value& step) override
    {
        return step["cityKey"].truthy() ? std::optional(rt::Rect{100, 450, 2, 2}) : std::nullopt;
    }
    bool isGuideTouch(int x, int, const rt::Value& step) override { return !step["cityKey"].truthy() || x < 200; }
    void resetGuideObj(const rt::Value& step) override { heard += rt::textOf("(", step["key"].text(), ") "); }

    std::string heard;
};

struct Pupil : Home
{
    Pupil()
    {
        Notice::addEventListener("Test", "hideTouchGuide", rt::handler(this, [this] { ++ends; }));
    }
    void start(std::string_view steps)
    {
        Guide::startGuideArr(owner::json(steps));
        driver.step(8);
    }
    void follow() { pressAt(Guide::pointsAt.value().x, Guide::pointsAt.value().y); }

    const rt::Ref<Camp> camp = rt::make<Camp>();
    int ends = 0;
};

} // namespace

TEST(TouchGuide, LetsOnlyTheExpectedTapsPassAndWaitsOutABox)
{
    const auto pupil = rt::make<Pupil>();
    const auto door = QmButton::borrow(QmButtonStyle::BtnC_V2, "door");
    door->setMouseEvtFun(rt::handler(pupil.get(), [&] { Hall::open(*pupil->camp); }));
    door->moveTo(300, 300);
    Sections::getSection("worldMap")->topSprite()->addChild(door.ref());
    pupil->start(R"([{"actMode": "worldMap", "module": "ButtonBase", "key": "door", "tongPei": 1, "force": 1},
                     {"actMode": "Camp", "module": "ButtonBase", "key": "feast_buttonBk", "force": 1},
                     {"actMode": "Camp", "module": "Camp", "key": "land", "cityKey": "cC4_5", "force": 1}])");
    pupil->pressAt(40, 40); // his head
    pupil->back();
    EXPECT_EQ(pupil->stack(), "worldMap");
    pupil->follow();
    pupil->press("drill");

    MsgBoxV1::showMsg("Camp", "且慢");
    pupil->driver.step(200);
    EXPECT_FALSE(Guide::pointsAt || Guide::isForce);
    EXPECT_TRUE(pupil->press("确定"));
    pupil->follow();
    pupil->pressAt(300, 450);
    EXPECT_EQ(pupil->ends, 0);
    pupil->follow();
    pupil->press("drill");
    EXPECT_EQ(pupil->camp->heard, "(feast_buttonBk) feast (land) land drill ");
    EXPECT_EQ(pupil->ends, 1);
    EXPECT_TRUE(!Guide::isGuide && Guide::recordParam.isNull());
    EXPECT_EQ(pupil->reports, "");
}

TEST(TouchGuide, NeverTrapsAnybody)
{
    const auto pupil = rt::make<Pupil>();
    pupil->show(*pupil->camp);
    Guide::show("nothing of the kind");
    Guide::show("progressBarNum");
    Guide::nextStep();
    EXPECT_FALSE(Guide::isGuide);

    pupil->start(R"([{"actMode": "Camp", "module": "Camp", "key": "gone", "force": 1}, {"actMode": "Camp"}])");
    pupil->press("drill");
    pupil->driver.step(130);
    EXPECT_EQ(pupil->ends, 0);
    pupil->driver.step(20);
    EXPECT_EQ(pupil->ends, 1);

    pupil->start(R"([{"actMode": "Camp", "key": "swap", "special": 1}])");
    pupil->press("feast");
    Guide::nextStep();
    EXPECT_EQ(pupil->camp->heard, "(gone) drill (swap) ");
    EXPECT_EQ(pupil->ends, 2);

    pupil->start(R"([{"actMode": "Camp", "module": "ButtonBase", "key": "feast_buttonBk"}, {"actMode": "Camp"}])");
    for (const int ends : {2, 2, 2, 3}) { // he has a plan of his own
        pupil->press("drill");
        pupil->driver.step(10);
        EXPECT_EQ(pupil->ends, ends);
    }

    pupil->start(R"([{"actMode": "worldMap", "key": "elsewhere"}])");
    pupil->driver.step(150);
    EXPECT_EQ(pupil->ends, 4);
    MsgBoxV1::showMsg("Camp", "且慢");
    pupil->driver.step(20);
    pupil->press("确定");
    EXPECT_FALSE(Guide::isGuide) << "he is still elsewhere";

    pupil->back();
    pupil->start(R"([{"actMode": "worldMap", "module": "ButtonBase", "key": "GBtnList_juQing_buttonBk"}])");
    for (const int ends : {4, 4, 4, 5}) { // he leaves by another way
        EXPECT_TRUE(pupil->press("GBtnList_shop"));
        EXPECT_EQ(pupil->ends, ends);
        pupil->back();
    }

    pupil->show(*pupil->camp);
    pupil->start(R"([{"actMode": "Camp", "module": "ButtonBase", "key": "feast_buttonBk"}, {"actMode": "Camp"}])");
    EXPECT_TRUE(Guide::pointsAt);
    pupil->back();
    EXPECT_EQ(pupil->ends, 6) << "the next camp may be another";

    Guide::show("clickZhangjie");
    EXPECT_TRUE(Guide::isGuide);
    UserData::cleanUser();
    EXPECT_FALSE(Guide::isGuide);
}

TEST(TouchGuide, SpeaksWhenOthersAreSilentAndWhereNoWordsStand)
{
    const auto pupil = rt::make<Pupil>();
    const auto card = [] { return TouchObjects::getTouchRectObj("card", "GuidePointer"); };
    pupil->show(*pupil->camp);
    std::vector<rt::Rect> words;
    for (const double y : {40, 330}) { // above and below what he points at
        const auto line = makeText(QmTFStyle::GenFight_TipTF, "营中新到粮草三百车，兵士欢呼");
        line->moveTo(150, y);
        pupil->camp->topSprite()->addChild(line);
        words.push_back(boxOf(*line));
    }
    FlyBox::addFlyMsg("钱粮入库", "Test");
    pupil->start(R"([{"actMode": "Camp", "module": "ButtonBase", "key": "drill_buttonBk", "text": "guide_here"}])");
    EXPECT_FALSE(Guide::pointsAt);
    pupil->driver.step(45);
    ASSERT_TRUE(Guide::pointsAt && card());
    for (const rt::Rect& line : words)
        EXPECT_TRUE(card()->bottom() <= line.y || card()->y >= line.bottom() || card()->x >= line.right());

    FlyBox::addFlyMsg("又有一车", "Test");
    pupil->driver.step(2);
    EXPECT_TRUE(Guide::pointsAt && !card());
    pupil->driver.step(45);
    EXPECT_TRUE(card());

    MsgBoxV1::showMsg("Camp", "且慢");
    pupil->driver.step(20);
    FlyBox::addFlyMsg("还有一车", "Test");
    EXPECT_TRUE(pupil->press("确定"));
    EXPECT_FALSE(Guide::pointsAt) << "who comes back sees first what that has brought";
    pupil->driver.step(45);
    EXPECT_TRUE(Guide::pointsAt);
}

TEST(MainScreen, APlayerEntersSeesHisMoneyReadsTheNewsAndFollowsTheHand)
{
    const Play game;
    EXPECT_EQ(game.play(R"(enter
until screen TopBar
until screen BottomBar
control {"give": {"uid": "@", "rewards": {"type": 9, "id": "gameMoney", "num": 777}}}
until text 20777
control {"push": {"uid": "@", "number": 99, "values": {"": {"msg": "洛阳易主"}}}}
until text 洛阳易主
guide [{"actMode": "worldMap", "module": "CirIconBase", "key": "", "tongPei": 1, "force": 1, "text": "guide_clickZhangjie"}]
until text 霸业
follow
frames 5
print stack
home
check)"),
              0)
        << game.output();
    EXPECT_NE(game.told("stack").at(0), "stack worldMap");
}
