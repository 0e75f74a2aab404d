// The world map at 1280 x 720: the whole campaign from afar, with its flags, 20 markers and 3 riders, while it is
// dragged; and the way back to it after a fight.
#include "sections/worldmap/WorldMap.h"
#include "bench/Measure.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "tests/play/worldmap/OnTheMap.h"

#include <GLES3/gl3.h>

using namespace game;
using namespace std::chrono_literals;

namespace {

constexpr int frames = 30;

struct Overlooked final : OnTheMap
{
    Overlooked()
    {
        enter(19);
        camera().refreshScaleCamera(SlgCamera::FARTHEST);
        driver.step(40);
    }
    void TestBody() override {}
};

Overlooked& map()
{
    static const auto one = rt::make<Overlooked>();
    return *one;
}

void drag(bool isDrawn)
{
    map().driver.setDrawEvery(isDrawn ? 1 : 1'000'000);
    for (const rt::Key to : {"cC3_6", "cC7_5", "cC5_3"})
        MissionRunManager::instance().showMissMove(to, "cC4_5", to);
    for (int frame = 0; frame < frames; ++frame) {
        map().camera().lookAt({1500 * std::sin(frame * 0.2), 0, 0});
        map().driver.step();
        glFinish();
    }
}

void enterAgain()
{
    map().driver.setDrawEvery(1);
    Sections::clearSectionList(true);
    WorldMap::backCurrentArea();
    map().driver.step(2);
    glFinish();
}

const Measure drawn("30 frames of the dragged map", "33 ms each", 1, [] { drag(true); }, [] { spend(33ms * frames); });
const Measure
    updated("30 frames of the map before drawing", "3 ms each", 1, [] { drag(false); }, [] { spend(3ms * frames); });
const Measure entered("entering the map again", "300 ms", 1, &enterAgain, [] { spend(300ms); });

} // namespace
