// An action level at 1280 x 720, with its map and its controls.
#include "bench/Measure.h"
#include "tests/play/levels/InLevel.h"

#include <GLES3/gl3.h>

using namespace std::chrono_literals;
using namespace game::world;

namespace {

constexpr int frames = 30, crowd = 30;

InLevel& player()
{
    static const auto one = rt::make<InLevel>();
    return *one;
}

void giveUp()
{
    player().act("back\ntap 放弃");
    player().leave();
}

void enterAndLeave()
{
    if (InLevel::level()) giveUp();
    player().open(LevelStart::NIGHT_RAID);
    giveUp();
}

// In the burning village, with the crowd kept full.
void fight()
{
    auto& driver = player().driver;
    if (!InLevel::level()) {
        player().open(LevelStart::NIGHT_RAID);
        driver.stepUntil([] { return !InLevel::level()->isInScript; }, 300);
        driver.key('F');
        for (int steps = 0; steps < 5000 && InLevel::level()->GetFightResult()["killNum"].number() < 60; ++steps)
            driver.step();
    }
    const auto hero = InLevel::hero();
    driver.setDrawEvery(1);
    for (int frame = 0; frame < frames; ++frame) {
        hero->setLife(hero->maxLife());
        for (int count = int(InLevel::foes().size()); count < crowd; ++count)
            InLevel::level()->DoActionArr(rt::array({rt::record({{"type", "showObject"},
                                                                 {"id", "rebelSpear"},
                                                                 {"x", hero->x() + 20 * (count - crowd / 2)},
                                                                 {"z", -60}})}),
                                          rt::record());
        driver.step();
        glFinish();
    }
    driver.setDrawEvery(0);
}

const Measure fighting("30 frames of a level with 30 monsters among flames", "50 ms each", 1, &fight,
                       [] { spend(50ms * frames); });
const Measure entering("from the call for a level to its play, and out again", "3 s", 1, &enterAndLeave,
                       [] { spend(3s); });

} // namespace
