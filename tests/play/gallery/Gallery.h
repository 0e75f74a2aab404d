// A window on which widgets are shown with the game's own content. What they look like is written into
// build/pictures/gallery/, to be looked at.
#pragma once

#include "ani2d/AniManager.h"
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "component/AutoTypeSet.h"
#include "runtime/app/Facts.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/media/Picture.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Notice.h"
#include "utils/configure/Configures.h"
#include "utils/events/TouchObjects.h"
#include "utils/font/Fonts.h"
#include "utils/resource/Resources.h"
#include "utils/styles/UIStyle.h"
#include "utils/textures/Textures.h"
#include "utils/view/View.h"

#include "runtime/app/Driver.h"

struct Gallery : rt::Counted, Folders
{
    // With a scale of 1 a design pixel is a stage pixel.
    Gallery(int width, int height, double scale = 1)
    {
        rt::Facts::instance().dpi = 155.5 * scale;
        using namespace game;
        const auto built = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path();
        const auto content = built / "release/data/app";
        rt::File::setRoots(content, path / "data");
        rt::setReportSink([this](const rt::Report& report) { reports += std::string(report.text) + "\n"; });
        ApplicationConfigure::PLANT_FORM = "windows";
        ApplicationConfigure::PLANT_TYPE = ApplicationConfigure::DESKTOP;
        rt::Stage::instance().open({.width = width, .height = height, .hidden = true});
        rt::FontBook::instance().setTypeface(content / "fonts/LXGWWenKai-Regular.ttf");
        Configures::doLoginPrepareConfig();
        Resources::init();
        View::init(rt::handler(this, [] {}), width, height);
        UIStyle::init(rt::handler(this, [] {}));
        driver.stepUntil([] { return UIStyle::stageWidth() > 0; }, 30);
        Textures::initDefaultTexture(rt::handler(this, [] {}));
        Fonts::prepareInitBitmapFonts(rt::handler(this, [this] { isReady = true; }));
        driver.stepUntil([this] { return isReady; }, 30);
        TouchObjects::init();
        TouchObjects::addRoot(View::getContainByKey("bottomSprite").get(), "Layers");
        TouchObjects::addRoot(stage().get(), "Layers", true);
        AniManager::init();
        GConDtSystem::instance().init();
        Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record()); // as after each login
    }
    ~Gallery() override { rt::setReportSink({}); }

    static rt::Ref<rt::Sprite> stage() { return game::View::getContainByKey("topSprite"); }

    void save(const std::string& name)
    {
        driver.step(5);
        const std::filesystem::path folder = "build/pictures/gallery";
        std::filesystem::create_directories(folder);
        const auto png = rt::encodePng(*rt::GpuStage::instance().capture());
        std::ofstream(folder / (name + ".png"), std::ios::binary) << rt::textIn(png);
        EXPECT_EQ(reports, "");
    }

    rt::Driver driver;
    std::string reports;
    bool isReady = false;
};
