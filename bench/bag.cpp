// The bag with 1,000 pieces of equipment. Its own work is measured; only scrolling includes the drawing.
#include "basic/usrdtsystem/UPropList.h"
#include "bench/Measure.h"
#include "bench/WidgetStage.h"
#include "core/Sections.h"
#include "sections/prop/UPropStore.h"

using namespace widgetStage;
using namespace std::chrono_literals;

namespace {

UPropStore& bag() { return UPropStore::instance(); }

void start() { bag().startSection(UPropStore::createParam(0, Prop::MAIN_TYPE_EQUIP), "bench"); }

void needBag()
{
    [[maybe_unused]] static const bool isFilled = [] {
        recruits(0);
        for (int i = 0; i < 1000; ++i)
            UPropList::instance().addProp(rt::textOf("prop20", i % 5, 11 + i / 5 % 5), 1);
        const auto layer = View::getContainByKey("topSprite");
        Sections::registerContains(SectionType::MDIFORM,
                                   {View::getRenderByKey("bottom3D"), layer, View::getRenderByKey("top3D"), layer});
        return Sections::regist(bag());
    }();
    if (bag().showing() && bag().bottomSprite()->parent()) return;
    bag().stopSection();
    View::getContainByKey("topSprite")->removeAll();
    start();
    if (bag().cards()->childLen() < 1000) throw rt::Error("the bag does not show all");
}

// Another parameter makes it build all anew, as a push does; the cards in view follow with the next frame.
void rebuild()
{
    needBag();
    start();
    rt::App::instance().dispatchEvent(rt::App::frame);
}

void scroll()
{
    static int step = 0;
    setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
    needBag();
    bag().cards()->setItemY(-37 * std::abs(++step % 400 - 200));
    frame();
}

const Measure rebuilding("rebuild a bag of 1,000", "the 10 ms it may cost", 1, rebuild, [] { spend(10ms); });
const Measure scrolling("scroll a bag of 1,000", "the 16 ms it may cost", 1, scroll, [] { spend(16ms); });

} // namespace
