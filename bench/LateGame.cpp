/*
 * Puts the whole client into the state of a player late in the campaign, so that frames can then
 * be timed there. The state comes about through scripts given to act(): open() goes as far as the
 * login screen, and the filling methods need a player who has entered the game since. After
 * keepPace() the app's drawing goes through drawInTime(), which draws, adds up the time worked and
 * sleeps until the app's own clock is due.
 */
#include "bench/LateGame.h"

#include "basic/usrdtsystem/UPropList.h"
#include "runtime/app/Facts.h"
#include "tests/play/Wanderings.h"

#include <GLES3/gl3.h>
#include <sys/wait.h>
#include <thread>

using namespace game;
using wandering::control;

namespace {

constexpr int width = 1280, height = 720, kindsOfEquipment = 25;

int generalsOwned() { return UserData::getAreaData(UserData::pveKey(), "roles")["uR" + UserData::uid()].size(); }

// Pieces of equipment, since each has a place of its own in the bag.
rt::Value equipment(int count)
{
    // A count of zero or below gives an empty list, as when he owns enough already. Kind 7 becomes
    // prop20212: 7 % 5 is 2 and 11 + 7 / 5 is 12.
    const rt::Value pieces = rt::array();
    for (int i = 0; i < count; ++i) {
        const int kind = i % kindsOfEquipment;
        pieces.push(rt::record({{"type", 3}, {"id", rt::textOf("prop20", kind % 5, 11 + kind / 5)}, {"num", 1}}));
    }
    return pieces;
}

} // namespace

void LateGame::inAnEarlierRun(const std::function<void()>& playing)
{
    const pid_t child = fork();
    if (!child) {
        playing();
        rt::App::instance().exit();
        driver.step();
        std::filesystem::remove_all(path / "app"); // each start lays it out anew
        // Ends the copy without the destructors and exit handlers it has inherited, which belong
        // to the parent.
        _exit(0);
    }
    // Starts as a failure, so a wait that brings no status is not taken for success.
    int result = 1;
    waitpid(child, &result, 0);
    if (result != 0) throw rt::Error("the earlier run has failed");
}

void LateGame::open()
{
    auto& facts = rt::Facts::instance(); // the surface of a hidden window is as large as the screen
    facts.screenWidth = facts.usableWidth = width;
    facts.screenHeight = facts.usableHeight = height;
    driver.setDrawEvery(0);
    begin(width, height);
    act("until screen Login");
}

void LateGame::fillMailbox()
{
    act(control("mail", rt::textOf(R"("title": "军报", "text": "边境无事。", "times": )", mails)));
}

void LateGame::fillHoldings()
{
    const rt::Value missing = equipment(items - UPropList::instance().getPropList().size());
    act(control("muster", rt::textOf(R"("num": )", generals - generalsOwned())));
    act(control("give", R"("rewards": )" + rt::json::write(missing)));
    act("home");
    if (generalsOwned() < generals || UPropList::instance().getPropList().size() < items)
        throw rt::Error("he does not get all that he should own");
}

void LateGame::endCampaign() // and he has heard what is said then, which would come at the next login
{
    act(wandering::endOfCampaign() + "home\nframes 100\nhear\nrest\nframes 100\nfollow\nrest\nhome");
}

void LateGame::drawFrame()
{
    rt::GpuStage::instance().drawFrame();
    glFinish();
}

void LateGame::keepPace()
{
    real_.emplace();
    begun_ = rt::App::instance().now();
    lastFrame_ = 0;
    rt::App::instance().setDrawing(rt::handler(this, &LateGame::drawInTime));
    driver.setDrawEvery(1);
}

void LateGame::drawInTime()
{
    drawFrame();
    const double now = drawnAt_ = real_->ms(), worked = now - lastFrame_;
    atWork += worked;
    longestFrame = std::max(longestFrame, worked);
    // With 50 ms gone in the app and 42 on the real clock it sleeps 8. With 58 on the real clock
    // begun_ moves 8 back, and the delay is forgiven.
    const double ahead = double(rt::App::instance().now() - begun_) - now;
    if (ahead > 0)
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(ahead));
    else
        begun_ += std::int64_t(ahead); // nothing has to catch up
    // Read after the sleep, so that the wait is not counted as work of the next frame.
    lastFrame_ = real_->ms();
}
