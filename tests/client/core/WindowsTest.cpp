// Where screens stand on the stage, the steps of a window's life, and windows that follow the server's state machine.
#include "basic/usrdtsystem/base/UDtBase.h"
#include "core/DownPopWinMod.h"
#include "core/StateMod.h"
#include "runtime/display/Pools.h"
#include "runtime/value/Json.h"
#include "tests/client/core/Screens.h"
#include "utils/events/TouchObjects.h"

using namespace game;

namespace {

constexpr DeviceRow landscape{.width = 1280, .height = 720}, portrait{.width = 720, .height = 1280};

struct SideScreen final : Section
{
    SideScreen(ScreenType type, bool right) : Section(SectionRow{"Side", SectionType::MDIFORM, type, right})
    {
        Sections::regist(*this);
    }
    bool clipRectRightSide() const override { return true; }
};

struct Window final : ModWinBase
{
    explicit Window(const Screens& screens) : ModWinBase("Shop"), diary(screens.diary) { Sections::regist(*this); }

    void initFun() override { diary->write("init"); }
    void disposeFun() override
    {
        ModWinBase::disposeFun();
        diary->write("-init");
    }
    void initUiFun() override
    {
        diary->write("ui");
        for (const char* group : {"def", "def", "other"})
            keep(rt::Borrowed(rt::Pools::quads(), rt::Pools::quads().take(1, 1)), group);
        image = keep(rt::Borrowed(rt::Pools::sprites(), rt::Pools::sprites().take()));
        bottomSprite()->addChild(image);
        bottomSprite()->addChild(keep(rt::make<rt::Sprite>()));
        giveBack<rt::Quad>();
    }
    void disposeUiFun() override
    {
        diary->write("-ui");
        ModWinBase::disposeUiFun();
    }
    void initEvtFun() override
    {
        ModWinBase::initEvtFun();
        diary->write("evt");
        show(); // it is on the way already
    }
    void disposeEvtFun() override
    {
        diary->write("-evt");
        ModWinBase::disposeEvtFun();
    }
    void runCurModFun() override { diary->write("mod"); }
    void stopCurModFun() override { diary->write("-mod"); }
    using ModWinBase::setBottom, ModWinBase::setNullSign;

    const rt::Ref<Diary> diary;
    rt::Ref<rt::Sprite> image;
};

struct Draw final : StateMod
{
    explicit Draw(const Screens& screens) : StateMod("liubozhengxiong"), diary(screens.diary)
    {
        Sections::regist(*this);
    }
    std::span<const StateRow> STATES_CFG() const override
    {
        static constexpr StateRow rows[] = {
            {"state_null", "", true, false},
            {"state_mainMap", "", false, false},
            {"state_mainMap", "mine", {}, true},
            {"state_mainMap", "asked", true, {}},
        };
        return rows;
    }
    rt::Value modObj() const override { return record; }
    std::string getMainStateFromModObj() const override { return "state_mainMap"; }
    void clearMainState(const std::string& state) override { diary->write("-" + state); }
    void reStartMainState(const std::string& state) override
    {
        diary->write(state);
        extState = "asked";
    }
    void playStepAni(const rt::Value& step, const rt::Handler<void()>& complete) override
    {
        diary->write("step" + rt::toText(step));
        if (isQuick) complete();
    }
    void aniPlayCompleteCallBack() override
    {
        diary->write("played");
        extState = "mine";
    }
    bool isWaitingSrvCmd() const override { return extState == "asked"; }
    void stopWaitingSrvCmd() override { diary->write("gave up"); }

    const rt::Ref<Diary> diary;
    rt::Value record;
    bool isQuick = true;
};

} // namespace

TEST(Section, StandsWhereTheStageHasRoom)
{
    struct Row
    {
        DeviceRow device;
        ScreenType type;
        bool right, isNarrow, isMasked;
    };
    for (const Row& row :
         {Row{landscape, ScreenType::FULL, true, true, true}, Row{landscape, ScreenType::FULL, false, false, false},
          Row{landscape, ScreenType::HALF, false, false, true}, Row{landscape, ScreenType::NONE, true, true, false},
          Row{portrait, ScreenType::FULL, true, false, false}})
    {
        // The stage is settled once a run, so each row has a process of its own.
        EXPECT_EXIT(
            {
                {
                    Screens s(row.device);
                    const auto screen = rt::make<SideScreen>(row.type, row.right);
                    const double width = row.isNarrow ? UiBaseConfig::bottomBarWid() : row.device.width;
                    EXPECT_EQ(screen->modStageW(), width);
                    screen->bottomSprite()->setX(5);
                    EXPECT_EQ(screen->bottomSprite()->x(), row.device.width - width);
                    EXPECT_EQ(screen->bottomGap(), int(width - UiBaseConfig::bottomBarWid()) / 2);
                    EXPECT_EQ(screen->screenMaskEnable(), row.isMasked);
                    EXPECT_EQ(screen->topSprite()->clipRect().has_value(), row.right);
                }
                std::exit(testing::Test::HasFailure());
            },
            testing::ExitedWithCode(0), "");
    }
}

TEST(ModWinBase, TakesEachStepOnce)
{
    Screens s(portrait);
    const auto window = rt::make<Window>(s);
    window->hide();
    window->release();
    EXPECT_EQ(s.take(), "");
    const auto open = [&] { Sections::actSection("Shop", {}, "Test"); };
    open();
    EXPECT_EQ(s.take(), "init ui evt");
    open(); // while it is shown
    EXPECT_EQ(s.take(), "mod");
    open();
    EXPECT_EQ(s.take(), "-mod mod");
    window->stopSection();
    window->show();
    EXPECT_EQ(s.take(), "-evt evt"); // what was built stays
}

TEST(ModWinBase, KeepsItsTouchesAndGivesBackWhatItBorrowed)
{
    Screens s(portrait);
    TouchObjects::init();
    TouchObjects::addRoot(s.bottomLayer.get(), "Test");
    const auto beneath = rt::make<rt::Quad>(400, 400);
    Sections::getSecContian(SectionType::MAP).bottomSprite->addChild(beneath);
    TouchObjects::add(beneath.get(), "Test", "map", {0, 0, 720, 1280},
                      rt::handler(s.diary.get(), [&](const rt::Key&, const rt::Key& type) {
                          if (type == TouchType::CLICK) s.diary->write("map");
                      }));
    const auto tap = [&] {
        s.driver.step(20); // or it would be a double click
        s.driver.tap(700, 300);
        s.driver.step(2);
        return s.take();
    };
    const auto window = rt::make<Window>(s);
    window->setNullSign(); // not while it is hidden
    EXPECT_EQ(tap(), "map");
    window->startSection({}, "Test");
    window->setBottom();
    s.take();
    EXPECT_EQ(tap(), "");
    window->setNullSign(0, {10, 20, 0, 100});
    const auto sign = window->bottomSprite()->children().back();
    EXPECT_EQ(sign->x(), 10 + window->modStageW() / 2);
    EXPECT_EQ(sign->y(), 70);

    const int children = window->bottomSprite()->childCount();
    window->stopSection();
    s.take();
    EXPECT_EQ(tap(), "map");
    EXPECT_EQ(window->bottomSprite()->childCount(), children);
    EXPECT_FALSE(rt::Pools::sprites().isGivenBack(window->image));
    window->stopSection(true);
    EXPECT_EQ(s.take(), "-ui -init");
    EXPECT_EQ(window->bottomSprite()->childCount(), 0);
    EXPECT_TRUE(rt::Pools::sprites().isGivenBack(window->image));
}

TEST(ModWinBase, WhatItListensToEndsWithItsEvents)
{
    struct Store final : UDtBase
    {
        void announce() { dispatchDtChangedEvt({}); }
    };
    struct Listener final : ModWinBase
    {
        Listener(const Screens& screens, Store& store) : ModWinBase("Shop"), diary(screens.diary), store(store) {}
        void initEvtFun() override
        {
            listen("news", rt::handler(diary.get(), &Diary::onNotice));
            watch(store, rt::handler(this, [this] { diary->write("store"); }));
            refreshOn(store, rt::handler(this, &Listener::refresh));
            refreshOn("news", rt::handler(this, &Listener::refresh));
            for (int twice = 0; twice < 2; ++twice)
                eachFrame(rt::handler(this, &Listener::onFrame));
            eachSecond(rt::handler(this, [this] { ++seconds; }));
        }
        void onFrame()
        {
            if (++frames == 20) endEach(rt::handler(this, &Listener::onFrame));
        }
        void refresh()
        {
            diary->write("refresh");
            if (std::exchange(asksAgain, false)) refreshSoon(rt::handler(this, &Listener::refresh));
        }
        const rt::Ref<Diary> diary;
        Store& store;
        int frames = 0, seconds = 0;
        bool asksAgain = true;
    };
    Screens s;
    const auto store = rt::make<Store>();
    store->init();
    const auto window = rt::make<Listener>(s, *store);
    const auto tell = [&] {
        Notice::dispatchEvent("news");
        store->announce();
    };
    const auto after = [&](int frames) { return s.driver.step(frames), s.take(); };
    window->show();
    EXPECT_EQ(after(2), "");
    EXPECT_EQ(window->frames, 2);
    tell();
    tell();
    EXPECT_EQ(after(1), "news store news store refresh");
    EXPECT_EQ(after(1), "refresh");
    EXPECT_EQ(after(20), "");
    EXPECT_EQ(window->frames, 20);
    EXPECT_EQ(window->seconds, 2);

    tell();
    window->hide(); // the refresh that is due goes, too
    tell();
    EXPECT_EQ(after(30), "news store");
    EXPECT_EQ(window->seconds, 2);
    window->show();
    tell();
    EXPECT_EQ(after(1), "news store refresh");
}

TEST(StateMod, PlaysTheActsThatFollowAndBuildsAnythingElseAnew)
{
    Screens s;
    const auto draw = rt::make<Draw>(s);
    Sections::actSection("liubozhengxiong", {}, "Test");
    const auto afterFrames = [&](int frames, const char* record) {
        if (*record) draw->record = rt::json::parse(record);
        s.driver.step(frames);
        return s.take();
    };
    EXPECT_EQ(afterFrames(1, ""), ""); // no data yet
    EXPECT_EQ(afterFrames(2, "{}"), "-state_null state_mainMap");
    EXPECT_EQ(draw->record["timeStamp"], 0);
    EXPECT_FALSE(draw->isUsrActionEnable());
    EXPECT_EQ(afterFrames(1, R"({"timeStamp":5,"lastTimeStamp":0})"), "");

    // Only the latest act; its steps in order, one a frame at most, whatever the server writes meanwhile.
    constexpr auto acts = R"({"timeStamp":6,"lastTimeStamp":5,"acts":{"actNum":2,"act0":{"stepNum":1,"step0":9},
        "act1":{"stepNum":6,"step0":0,"step2":2,"step5":5}}})";
    EXPECT_EQ(afterFrames(1, acts), "step0");
    EXPECT_FALSE(draw->isDataUpdateEnable());
    EXPECT_EQ(afterFrames(1, R"({"timeStamp":8,"lastTimeStamp":7})"), "step2");
    EXPECT_EQ(afterFrames(3, ""), "step5 played");
    EXPECT_TRUE(draw->isUsrActionEnable());

    // A version was missed.
    draw->extState = "asked";
    EXPECT_EQ(afterFrames(1, ""), "-state_mainMap state_mainMap");
    EXPECT_EQ(afterFrames(118, ""), "");
    EXPECT_EQ(afterFrames(1, ""), "gave up");

    // What is shown outlives hiding, but not the release.
    draw->hide();
    draw->show();
    EXPECT_EQ(afterFrames(1, ""), "");
    draw->release();
    EXPECT_EQ(draw->mainState, "state_null");
    EXPECT_EQ(afterFrames(1, ""), "");
    draw->show();
    EXPECT_EQ(afterFrames(1, ""), "-state_null state_mainMap");
}

TEST(DownPopWinMod, LeavesBothBars)
{
    struct PopUp final : DownPopWinMod
    {
        PopUp() : DownPopWinMod("GameSetting") {}
    };
    const auto window = rt::make<PopUp>();
    EXPECT_EQ(window->getTopBarValue(), 0x40000000U);
    EXPECT_EQ(window->getBottomBarValue(), 0x40000000U);
    EXPECT_EQ(window->type(), SectionType::POPUP);
}
