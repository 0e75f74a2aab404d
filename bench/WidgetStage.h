// The one stage on which widgets and screens are measured, and a player without a server.
#pragma once

#include "basic/usrdtsystem/GConDtSystem.h"
#include "runtime/display/GpuStage.h"
#include "tests/play/gallery/GameWindow.h"
#include "tests/play/gallery/Owner.h"
#include "tests/runtime/io/Folders.h"

#include <GLES3/gl3.h>

namespace widgetStage {

using namespace game;

constexpr int stageWidth = 1080, stageHeight = 1920;

struct World : Folders
{
    World() { openGameWindow(driver, path / "data", stageWidth, stageHeight); }
    rt::Driver driver;
};

inline void needWorld() { static const World world; }

inline void showOnly(const rt::Ref<rt::Node2D>& node) // the measures take turns on one stage
{
    const auto stage = View::getContainByKey("topSprite");
    if (node->parent() && stage->childCount() == 1) return;
    stage->removeAll();
    stage->addChild(node);
}

inline void frame()
{
    rt::App::instance().dispatchEvent(rt::App::frame);
    rt::GpuStage::instance().drawFrame();
    glFinish(); // in threads of its own, whose time does not count
}

// There is no server, which the client would note.
inline void logIn()
{
    const auto noted = rt::setReportSink([](const rt::Report&) {});
    owner::logIn();
    owner::describeServer();
    rt::setReportSink(noted);
}

inline std::vector<rt::Ref<General>> recruits(int count)
{
    static const bool isLoggedIn = [] {
        needWorld();
        GConDtSystem::instance().init();
        Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record());
        logIn();
        return true;
    }();
    std::vector<rt::Ref<General>> generals;
    for (int i = 0; isLoggedIn && i < count; ++i)
        generals.push_back(owner::recruit(rt::textOf("g", 1001 + i % 9).c_str()));
    return generals;
}

} // namespace widgetStage
