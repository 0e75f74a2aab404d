// The list of a server with 200 guilds. Only scrolling includes the drawing.
#include "basic/net/command/DoGangAction.h"
#include "bench/Measure.h"
#include "bench/WidgetStage.h"
#include "core/Sections.h"
#include "sections/gang/GangListWindow.h"

using namespace widgetStage;
using namespace std::chrono_literals;

namespace {

GangListWindow& list() { return GangListWindow::instance(); }

void foundGuilds()
{
    recruits(0);
    const rt::Value all = rt::record();
    for (int i = 0; i < 200; ++i) {
        const rt::Value members = rt::record();
        for (int seat = 0; seat < 10; ++seat)
            members.set(rt::textOf("AA1f", 20'000'000 + 10 * i + seat), rt::record({{"type", std::min(seat, 2)}}));
        all.set(rt::textOf("gang", i), rt::record({{"gangName", rt::textOf("第", i, "营")},
                                                   {"icon", rt::textOf(i % 31, "_", i * 7 % 31)},
                                                   {"level", i % 10},
                                                   {"score", i * 7919 % 90'000},
                                                   {"timeStamp", 1},
                                                   {"memList", members}}));
    }
    DoGangAction::dataChange(rt::record({{"data", all}}));
    const auto layer = View::getContainByKey("topSprite");
    Sections::registerContains(SectionType::MDIFORM,
                               {View::getRenderByKey("bottom3D"), layer, View::getRenderByKey("top3D"), layer});
    Sections::regist(list());
    if (Gang::refGangDataVec().size() != 200) throw rt::Error("the guilds did not arrive");
}

void openList()
{
    if (!list().bottomSprite()) foundGuilds();
    list().stopSection(true);
    View::getContainByKey("topSprite")->removeAll();
    list().startSection(GangListWindow::createParam(), "bench");
}

void scroll()
{
    static int step = 0;
    setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
    if (!list().showing() || !list().bottomSprite()->parent()) openList();
    list().rows()->scrollTo(37 * std::abs(++step % 400 - 200));
    frame();
}

const Measure opening("open a list of 200 guilds", "the 100 ms it may cost", 1, openList, [] { spend(100ms); });
const Measure scrolling("scroll a list of 200 guilds", "the 16 ms it may cost", 1, scroll, [] { spend(16ms); });

} // namespace
