// The two boards at 1280 x 720: the general's walk among all 24 boxes, and the horse's run along a side with its
// bursts.
#include "bench/Measure.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "sections/choujiang/Choujiang.h"
#include "sections/choujiang/Choujiang3D.h"
#include "sections/yuanbaoChouJiang/ani/YbcjSteps.h"
#include "tests/play/production/Producer.h"

#include <GLES3/gl3.h>

using namespace game;
using namespace std::chrono_literals;

namespace {

constexpr int hopFrames = 21, runFrames = 60; // until the last burst

struct Gambler final : Producer
{
    Gambler() { arrive(1280, 720); }
    // The measures drive the game themselves, so the test's body stays empty; it is defined only
    // so that an object can be made.
    void TestBody() override {}

    void sitAt(const char* board)
    {
        // The board is opened, with 60 frames to settle, only if another screen is showing.
        // Further rounds on the same board go straight to the move.
        if (screen() != board) act(rt::textOf("home\nopen ", board, " {}\nframes 60"));
        driver.setDrawEvery(1);
    }
    void watch(int frames)
    {
        for (int frame = 0; frame < frames; ++frame) {
            driver.step();
            // Waits for the GPU, so that the cost of a frame's pixels falls within the round that
            // drew them.
            glFinish();
        }
    }
};

Gambler& gambler()
{
    static const auto one = rt::make<Gambler>();
    return *one;
}

void walk()
{
    gambler().sitAt("Choujiang");
    // Set before each walk, so that every round starts from the same three steps.
    Gambler::own("choujiang").set("stepList", rt::array({0, 1, 2}));
    Choujiang::instance().board()->startWalk({});
    gambler().watch(hopFrames);
}

void run()
{
    gambler().sitAt("liubozhengxiong");
    const rt::Value step = rt::json::parse(
        R"({"actType": 3, "selectArrowType": 2, "selectArrowIndex": 0, "cellIndexArr": [1, 2, 3, 4, 5]})");
    const rt::Value refresh = rt::record({{"actType", 12}});
    // Comes before the two new players, so that those of an earlier round do not mix with them.
    BattlePlayer::clearPlayers("liubozhengxiong");
    BattlePlayer::getBattlePlayer(*ybcjStepList(refresh, {}), "liubozhengxiong");
    BattlePlayer::getBattlePlayer(*ybcjStepList(step, {}), "liubozhengxiong");
    gambler().watch(runFrames);
}

// The peer stands for the whole round: 21 frames of 33 ms are 693 ms, and the 60 of the run are
// 1980 ms.
const Measure walked("boards: a hop among 24 boxes", "33 ms a frame", 1, &walk, [] { spend(33ms * hopFrames); });
const Measure ridden("boards: the horse's run", "33 ms a frame", 1, &run, [] { spend(33ms * runFrames); });

} // namespace
