#include "utils/styles/UIStyle.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Stage.h"
#include "runtime/value/Convert.h"
#include "utils/Channel.h"

namespace game {

namespace {

constexpr double DELAY_TIME = 1000, CPI = 2.54, DESK_PLAT_MIN_DPI = 96;
constexpr double goldenRatio = 0.618;
constexpr int largePhone = 1242, largePhoneDesign = 1080; // pixels across, as the screen has and as sizes assume

class Measure : public rt::Counted
{
public:
    static Measure& instance() { return rt::singleton<Measure>(); }

    void start(const rt::Handler<void()>& settled)
    {
        if (!settled || timer_) return;
        settled_ = settled;
        rt::Stage::instance().addEventListener(rt::Stage::resize, rt::handler(this, &Measure::wait));
        wait();
    }

    double dpi = 0, scale = 0;
    int width = 0, height = 0;

private:
    void wait()
    {
        rt::App::instance().cancel(timer_);
        timer_ = rt::App::instance().after(DELAY_TIME, rt::handler(this, &Measure::settle));
    }

    void settle()
    {
        auto& stage = rt::Stage::instance();
        stage.removeEventListener(rt::Stage::resize, rt::handler(this, &Measure::wait));
        if (Channel::sourceObj()["maxDPI"].truthy()) fillScreen();
        stage.fix();
        width = stage.width();
        height = stage.height();
        const auto& facts = rt::Facts::instance();
        const bool isDesktop = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP;
        dpi = isDesktop ? std::max(facts.dpi, DESK_PLAT_MIN_DPI) : facts.dpi;
        const bool isLargePhone = facts.system.find("iPhone") != std::string::npos && facts.screenWidth >= largePhone;
        scale = isLargePhone ? double(width) / largePhoneDesign : 1;
        std::exchange(settled_, {})();
    }

    // As high as the screen allows, in the middle.
    static void fillScreen()
    {
        auto& stage = rt::Stage::instance();
        const auto& facts = rt::Facts::instance();
        const int height = facts.usableHeight;
        const int width = int(stage.width() > stage.height() ? height / goldenRatio : height * goldenRatio);
        stage.setWindow((facts.screenWidth - width) / 2, 0, width, height);
    }

    std::uint32_t timer_ = 0;
    rt::Handler<void()> settled_;
};

} // namespace

void UIStyle::init(const rt::Handler<void()>& settled) { Measure::instance().start(settled); }

int UIStyle::stageWidth() { return Measure::instance().width; }
int UIStyle::stageHeight() { return Measure::instance().height; }

double UIStyle::dpi() { return Measure::instance().dpi; }
double UIStyle::dpc() { return dpi() / CPI; }
int UIStyle::translateCmToPx(double cm) { return rt::toInt(cm * dpc() * Measure::instance().scale); }

} // namespace game
