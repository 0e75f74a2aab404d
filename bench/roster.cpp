// The roster and its picker with 500 generals. Their own work is measured; only scrolling includes the drawing.
#include "bench/Measure.h"
#include "bench/WidgetStage.h"
#include "core/Sections.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/general/slt/GeneralSltWindow.h"

using namespace widgetStage;
using namespace std::chrono_literals;

namespace {

DJTMainWindow& hall() { return DJTMainWindow::instance(); }
GeneralSltWindow& picker() { return GeneralSltWindow::instance(); }

const Generals& army()
{
    static const auto& all = *new auto([] {
        const Generals generals = recruits(500);
        const auto layer = View::getContainByKey("topSprite");
        Sections::registerContains(SectionType::MDIFORM,
                                   {View::getRenderByKey("bottom3D"), layer, View::getRenderByKey("top3D"), layer});
        Sections::regist(hall());
        Sections::regist(picker());
        return generals;
    }());
    return all;
}

void openHall()
{
    army();
    hall().stopSection();
    View::getContainByKey("topSprite")->removeAll();
    hall().startSection(DJTMainWindow::createNormalAreaGens(), "bench");
    if (!hall().getCurScrollItemList()) throw rt::Error("the roster shows nobody");
}

void needHall()
{
    if (!hall().showing() || !hall().bottomSprite()->parent()) openHall();
}

void rebuild()
{
    needHall();
    Notice::dispatchEvent(UGenList::GENERAL_CHANGE, rt::record());
    rt::App::instance().dispatchEvent(rt::App::frame);
}

void scroll()
{
    static int step = 0;
    setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
    needHall();
    hall().getCurScrollItemList()->setItemY(-37 * std::abs(++step % 400 - 200));
    frame();
}

void openPicker()
{
    const rt::Value param = GeneralSltWindow::createParam(
        {.genVec = army(), .maxSltNum = 500, .canSltAll = true, .extLmts = {GenExtLmt::getCityMinGenLmt()}});
    hall().stopSection();
    picker().stopSection();
    picker().startSection(param, "bench");
}

void selectAll()
{
    if (!picker().showing()) openPicker();
    picker().selectAll(true);
}

void budget() { spend(50ms); }

const Measure opening("open a roster of 500", "the 50 ms it may cost", 1, openHall, budget);
const Measure rebuilding("rebuild a roster of 500", "the 50 ms it may cost", 1, rebuild, budget);
const Measure scrolling("scroll a roster of 500", "the 33 ms it may cost", 1, scroll, [] { spend(33ms); });
const Measure picking("open a picker of 500", "the 50 ms it may cost", 1, openPicker, budget);
const Measure ticking("tick all 500", "the 50 ms it may cost", 1, selectAll, budget);

} // namespace
