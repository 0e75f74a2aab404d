// The stage behind the arena's entry: a frame with its four models and an effect, and coming back to it from a ladder.
#include "bench/Measure.h"
#include "core/Sections.h"
#include "sections/yanwutai/YanWuTaiRankFirstList.h"
#include "sections/yanwutai/view/YWTStage.h"
#include "tests/play/LiveGame.h"

#include <GLES3/gl3.h>

using namespace game;
using namespace std::chrono_literals;

namespace {

struct Arena : LiveGame
{
    Arena()
    {
        start();
        act("enter\ncity cC6_6\ntap 演武\nuntil screen YanWuTaiRankFirstList\nframes 40");
    }

    static Arena& instance()
    {
        static const auto one = rt::make<Arena>();
        return *one;
    }
};

void drawFrame() // over its whole loop, of which the effects fill a good part
{
    Arena::instance().driver.step(1);
    rt::GpuStage::instance().drawFrame();
    glFinish();
}

void comeBack()
{
    Arena::instance();
    YanWuTaiRankFirstList::instance().hide();
    YanWuTaiRankFirstList::instance().show();
    drawFrame();
}

const Measure frame("arena: a frame of the stage", "33 ms", 1, &drawFrame, [] { spend(33ms); });
const Measure shown("arena: the entry shows again", "150 ms", 1, &comeBack, [] { spend(150ms); });

} // namespace
