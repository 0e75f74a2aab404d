// Opens a hidden window for widgets with the game's own content. With a scale of 1 a design pixel is a stage pixel.
#pragma once

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/display/FontBook.h"
#include "runtime/io/File.h"
#include "utils/configure/Configures.h"
#include "utils/events/TouchObjects.h"
#include "utils/font/Fonts.h"
#include "utils/resource/Resources.h"
#include "utils/styles/UIStyle.h"
#include "utils/textures/Textures.h"
#include "utils/view/View.h"

#include <filesystem>

inline std::filesystem::path builtContent()
{
    return std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "release/data";
}

inline void openGameWindow(rt::Driver& driver, const std::filesystem::path& storage, int width, int height,
                           double scale = 1, const std::filesystem::path& content = builtContent() / "app")
{
    using namespace game;
    rt::Facts::instance().dpi = 155.5 * scale;
    rt::File::setRoots(content, storage);
    ApplicationConfigure::PLANT_FORM = "windows";
    ApplicationConfigure::PLANT_TYPE = ApplicationConfigure::DESKTOP;
    rt::Stage::instance().open({.width = width, .height = height, .hidden = true});
    rt::FontBook::instance().setTypeface(content / "fonts/LXGWWenKai-Regular.ttf");
    Configures::doLoginPrepareConfig();
    Resources::init();

    bool isReady = false;
    const auto opener = rt::make<rt::Counted>();
    View::init(rt::handler(opener.get(), [] {}), width, height);
    UIStyle::init(rt::handler(opener.get(), [] {}));
    driver.stepUntil([] { return UIStyle::stageWidth() > 0; }, 30);
    Textures::initDefaultTexture(rt::handler(opener.get(), [] {}));
    Fonts::prepareInitBitmapFonts(rt::handler(opener.get(), [&] { isReady = true; }));
    driver.stepUntil([&] { return isReady; }, 30);
    TouchObjects::init();
    TouchObjects::addRoot(View::getContainByKey("bottomSprite").get(), "Layers");
    TouchObjects::addRoot(View::getContainByKey("topSprite").get(), "Layers", true);
}
