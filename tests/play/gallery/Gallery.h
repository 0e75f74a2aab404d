// A window on which widgets are shown with the game's own content. What they look like is written into
// build/pictures/gallery/, to be looked at.
#pragma once

#include "GameWindow.h"
#include "ani2d/AniManager.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "component/AutoTypeSet.h"
#include "runtime/display/GpuStage.h"
#include "runtime/media/Picture.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Notice.h"

struct Gallery : rt::Counted, Folders
{
    Gallery(int width, int height, double scale = 1)
    {
        using namespace game;
        rt::setReportSink([this](const rt::Report& report) { reports += std::string(report.text) + "\n"; });
        openGameWindow(driver, path / "data", width, height, scale);
        TouchObjects::setClickTolerance(10);
        AniManager::init();
        GConDtSystem::instance().init();
        Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record()); // as after each login
    }
    ~Gallery() override { rt::setReportSink({}); }

    static rt::Ref<rt::Sprite> stage() { return game::View::getContainByKey("topSprite"); }

    bool tap(const rt::Key& module, const rt::Key& key) // false when a player could not
    {
        const auto place = game::TouchObjects::whereToTap(module, key);
        if (place) driver.tap(place->x, place->y);
        driver.step(5);
        return bool(place);
    }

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
};
