// The running client over its plain content and some files of a test's own, with its screens out of the way. Stills go
// into build/pictures/scenes/.
#pragma once

#include "basic/StartUp.h"
#include "content/make/Feature.h"
#include "runtime/app/Driver.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "tests/play/Play.h"
#include "utils/view/View.h"
#include "world/World.h"

struct ShowRoom : rt::Counted, Folders
{
    ShowRoom(int width, int height)
    {
        std::filesystem::copy(Play::content() / "plain", path / "app", std::filesystem::copy_options::recursive);
        rt::FontBook::instance().setTypeface(path / "app/fonts/LXGWWenKai-Regular.ttf");
        rt::Stage::instance().open({.width = width, .height = height, .hidden = true});
        rt::GpuStage::instance();
        game::StartUp::begin();
        EXPECT_TRUE(driver.stepUntil(&game::StartUp::isDone, 200));
        driver.step(15);
        for (const char* layer : {"bottomSprite", "topSprite"})
            game::View::setRenderState(layer, false);
        game::View::setRenderState("bottom3D", true);

        // From here on the reports come to the test; those about the servers that are not there do not count.
        rt::setReportSink([this](const rt::Report& report) { reports.emplace_back(report.text); });
        reports.clear();
    }
    ~ShowRoom() override { rt::setReportSink({}); }

    void add(const content::Files& files) const
    {
        for (const auto& [name, file] : files)
            put("app/res/public/" + name, rt::textIn(file.bytes));
    }

    void save(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/scenes");
        driver.savePicture("build/pictures/scenes/" + name + ".png");
    }

    rt::Driver driver;
    std::vector<std::string> reports;
};
