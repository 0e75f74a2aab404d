// What lies over the screens: the loading bar and the flying messages.
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "sections/message/FlyBox.h"
#include "sections/progressBar/ProgressBar.h"
#include "tests/client/component/WidgetWorld.h"

using namespace game;

namespace {

// Drives the progress bar and the flying messages frame by frame and reads back what stands on the
// screen. The helpers look through the children of the View container "topSprite", where the last
// child is the one in front, and pick out text fields and message bars by their type. Each test
// makes a world of its own and steps its driver before it reads, since bars, messages and fades
// move on with the frames.
struct Room : WidgetWorld
{
    Room() { start(); }
    void onHidden() { isHidden = true; }
    bool isHidden = false;

    static const std::vector<rt::Ref<rt::Node2D>>& shown() { return View::getContainByKey("topSprite")->children(); }
};

std::string percent() // as the player reads it
{
    for (const auto& part : dynamic_cast<rt::Sprite&>(*Room::shown().back()).children()) {
        const auto* text = dynamic_cast<QmTextfield*>(part.get());
        if (text && text->text().ends_with('%')) return text->text();
    }
    return "nothing";
}

std::vector<std::string> messages() // the one in front last
{
    std::vector<std::string> all;
    for (const auto& part : Room::shown())
        if (const auto* bar = dynamic_cast<QmFlyBar*>(part.get())) all.push_back(bar->text());
    return all;
}

void show(double percent, int frames)
{
    ProgressBar::showProgress("Test", percent, "loading", frames, ProgressBar::PROCESSBAR_NONE);
}

} // namespace

TEST(ProgressBar, RunsForwardsThenFadesAndGivesTheInputBack)
{
    const auto room = rt::make<Room>();
    const auto hidden = rt::handler(room.get(), &Room::onHidden);
    ProgressBar::hideProgress("Test", true, 5, hidden);
    room->driver.step(20);
    EXPECT_FALSE(room->isHidden) << "nothing was shown";

    std::string seen;
    const auto watch = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            room->driver.step();
            seen += percent() + ' ';
        }
    };
    show(50, 5);
    EXPECT_FALSE(Sections::canEsc);
    watch(6);
    show(30, 5); // never back
    watch(2);
    show(60, 0);
    ProgressBar::hideProgress("Test", true, 5, hidden);
    ProgressBar::hideProgress("Another");
    watch(5);
    // Five steps of 10% reach 50, the sixth reading stays there, and asking for 30 changes nothing
    // in the next two. The 60 is set at once but never read, as hiding goes on from it before the
    // next frame: the missing 40 are spread over five frames, 8% each, from 68 to 100.
    EXPECT_EQ(seen, "10% 20% 30% 40% 50% 50% 50% 50% 68% 76% 84% 92% 100% ");

    room->driver.step(4);
    // The fade takes five frames and costs 0.2 of the alpha in each, so four leave 0.2. Only the
    // fifth removes the bar, calls the handler and sets canEsc again.
    EXPECT_NEAR(Room::shown().back()->alpha(), 0.2, 1e-9);
    EXPECT_FALSE(room->isHidden);
    room->driver.step();
    EXPECT_TRUE(room->isHidden);
    EXPECT_TRUE(Sections::canEsc);
    EXPECT_TRUE(Room::shown().empty());
}

TEST(FlyBox, KeepsTheNewestMessagesAndForgetsThemAtALogout)
{
    const auto room = rt::make<Room>();
    const auto say = [](const std::string& text, int time = 0) { FlyBox::addFlyMsg(text, "Test", time); };
    Sections::silent = true;
    say("nobody hears it");
    Sections::silent = false;
    say("twice");
    say("twice");
    room->driver.step(2);
    EXPECT_EQ(messages(), std::vector<std::string>{"twice"});
    room->driver.step(100);
    EXPECT_EQ(messages(), std::vector<std::string>{});

    for (int i = 0; i < 15; ++i)
        say(rt::toText(i));
    room->driver.step(3);
    // One message joins per frame, behind those already up, so 5 stands in front. Numbers 0 to 4
    // have given way to newer ones.
    EXPECT_EQ(messages(), (std::vector<std::string>{"7", "6", "5"}));
    say("for the last account", 2);
    UserData::cleanUser();
    room->driver.step(3);
    EXPECT_EQ(messages(), std::vector<std::string>{});

    say("in two seconds", 3);
    room->driver.step(28);
    EXPECT_EQ(messages(), std::vector<std::string>{});
    room->driver.step(5);
    EXPECT_EQ(messages(), std::vector<std::string>{"in two seconds"});
}

TEST(FlyBox, ALineTakesAsLongToReadWhereMoreFramesAreDrawn)
{
    const auto room = rt::make<Room>();
    const auto secondsSeen = [&](double frameRate) {
        rt::App::instance().setFrameRate(frameRate);
        FlyBox::addFlyMsg("locked", "Test");
        int frames = 0;
        // The step comes before the question, since a message begins to fly in a frame, not when
        // it is added. The limit of 500 frames ends the loop even if a message never goes away.
        do
            room->driver.step();
        while (++frames < 500 && FlyBox::instance().isFlying());
        return frames / frameRate;
    };
    const double usual = secondsSeen(15);
    EXPECT_GT(usual, 0.5);
    for (const double rate : {30, 45, 60})
        EXPECT_NEAR(secondsSeen(rate), usual, 0.1) << rate;
}
