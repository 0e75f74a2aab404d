// The main screen with every small button shown: redrawing both bars, and the picture behind half-screen windows.
#include "ani2d/AniManager.h"
#include "basic/SectionRegister.h"
#include "bench/Measure.h"
#include "bench/WidgetStage.h"
#include "core/Sections.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/mainWindow/MainWindow.h"
#include "sections/mainWindow/otherclass/HalfWinMask.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

struct Unbuilt final : Section // a button shows only while its screen is there
{
    explicit Unbuilt(const rt::Key& name) : Section(name) { Sections::regist(*this); }
};

struct World : Folders
{
    World()
    {
        setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
        openGameWindow(driver, path / "data", 1280, 720, 96 / 155.5);
        AniManager::init();
        GConDtSystem::instance().init();
        Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record());
        Sections::init();
        const auto scene = rt::make<rt::scene::View>();
        for (std::size_t i = 0; i < sectionTypes; ++i) {
            const SecContain layer{scene, rt::make<rt::Sprite>(), scene, rt::make<rt::Sprite>()};
            View::getContainByKey("bottomSprite")->addChild(layer.bottomSprite);
            View::getContainByKey("topSprite")->addChild(layer.topSprite);
            Sections::registerContains(SectionType(i), layer);
        }
        enterScreens();
        SectionRegister::init();
        for (const auto& look : MainBtn::looks())
            if (!look.screen.empty() && !Sections::getSection(look.screen)) rt::make<Unbuilt>(rt::Key(look.screen));
        widgetStage::logIn();
        MainWindow::resetMainWindow();
        driver.step(10);
        if (!TouchObjects::whereToTap("ButtonBase", "GBtnList_mail_buttonBk")) throw rt::Error("no button is shown");
    }
    rt::Driver driver;
};

void onTheMap(void (*work)())
{
    static World world;
    work();
}

void redrawBars() { Notice::dispatchEvent(Sections::SECTIONS_CHANGED); }
void freeze()
{
    HalfWinMask::instance().capture();
    glFinish();
}

const Measure bars("main screen: both bars redrawn", "5 ms", 1, [] { onTheMap(&redrawBars); }, [] { spend(5ms); });
const Measure
    picture("main screen: frozen picture", "a frame at 60 a second", 1, [] { onTheMap(&freeze); }, [] { spend(16ms); });

} // namespace
