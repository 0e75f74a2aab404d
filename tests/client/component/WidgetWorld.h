// Widgets on a small stage whose sizes are settled, with pictures of one's own.
#pragma once

#include "component/UiBaseConfig.h"
#include "runtime/app/Facts.h"
#include "runtime/display/Quad.h"
#include "tests/client/textures/PictureWorld.h"
#include "tests/runtime/display/StoredPicture.h"
#include "utils/events/TouchObjects.h"
#include "utils/styles/UIStyle.h"

// The base of the widget tests. A test stores its files first, then calls start(), and then puts
// widgets on the stage and steps the driver.
struct WidgetWorld : PictureWorld
{
    // Design pixels are stage pixels, or a multiple of them.
    explicit WidgetWorld(int width = 400, int height = 240, double scale = 1) : PictureWorld(width, height)
    {
        rt::Facts::instance().dpi = 155.5 * scale;
    }
    void start()
    {
        PictureWorld::start();
        // The handler is empty because the next line waits for the stage width itself to become
        // known.
        game::UIStyle::init(rt::handler(this, [] {}));
        driver.stepUntil([] { return game::UIStyle::stageWidth() > 0; }, 20);
        game::TouchObjects::init();
        game::TouchObjects::setClickTolerance(5);
        game::TouchObjects::addRoot(game::View::getContainByKey("topSprite").get(), "Layers", true);
    }
    // Runs five passes whether or not a place was found, so a failed tap takes the same time.
    bool tap(const rt::Key& module, const rt::Key& key) // false when a player could not
    {
        const auto place = game::TouchObjects::whereToTap(module, key);
        if (place) driver.tap(place->x, place->y);
        driver.step(5);
        return bool(place);
    }

    // Returns the reference it was given. When that is a temporary, the caller has to copy it, as
    // with const auto, and not bind to it.
    template <class T>
    static const rt::Ref<T>& put(const rt::Ref<T>& widget, double x = 0, double y = 0)
    {
        widget->moveTo(x, y);
        game::View::getContainByKey("topSprite")->addChild(widget);
        return widget;
    }
    void compare(const char* picture) const
    {
        // The path is relative, so the tests have to run from the folder that holds "tests".
        const std::filesystem::path folder = "tests/client/component/pictures";
        rt::expectPicture(*rt::GpuStage::instance().capture(), folder / (std::string(picture) + ".png"));
    }
};
