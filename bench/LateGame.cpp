#include "bench/LateGame.h"

#include "basic/usrdtsystem/UPropList.h"
#include "runtime/app/Facts.h"

#include <GLES3/gl3.h>
#include <sys/wait.h>

using namespace game;

namespace {

constexpr int width = 1280, height = 720, kindsOfEquipment = 25;

std::string control(const char* verb, const rt::Value& ask)
{
    ask.set("uid", "@");
    return "control " + rt::json::write(rt::record({{verb, ask}}));
}

int generalsOwned() { return UserData::getAreaData(UserData::pveKey(), "roles")["uR" + UserData::uid()].size(); }

// Pieces of equipment, since each has a place of its own in the bag.
rt::Value equipment(int count)
{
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
        _exit(0);
    }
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
    play("until screen Login");
}

void LateGame::play(std::string_view lines)
{
    for (const std::string& line : rt::split(lines, "\n"))
        try {
            PlayScript(driver).playLine(line);
        } catch (const std::exception& error) {
            throw rt::Error(line.substr(0, 80) + ": " + error.what());
        }
}

void LateGame::fillMailbox()
{
    play(control("mail", rt::record({{"title", "军报"}, {"text", "边境无事。"}, {"times", mails}})));
}

void LateGame::fillHoldings()
{
    play(control("muster", rt::record({{"num", generals - generalsOwned()}})));
    play(control("give", rt::record({{"rewards", equipment(items - UPropList::instance().getPropList().size())}})));
    play("home");
    if (generalsOwned() < generals || UPropList::instance().getPropList().size() < items)
        throw rt::Error("he does not get all that he should own");
}

void LateGame::endCampaign()
{
    play(control("conquer", rt::record({{"num", 99}})));
    play(control("chapters", rt::record({{"num", 99}})));
    play("home");
}

void LateGame::drawFrame()
{
    rt::GpuStage::instance().drawFrame();
    glFinish();
}
