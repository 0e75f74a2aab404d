// A hidden window whose size has come to rest, on a device of one's choice, so that the UI's sizes can be read.
#pragma once

#include "basic/ApplicationConfigure.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "tests/runtime/io/Folders.h"
#include "utils/styles/UIStyle.h"

struct DeviceRow
{
    int width = 1280, height = 720;
    double dpi = 96;
    bool isPhone = false;
};

struct SettledStage : Folders // without any file: the defaults count
{
    explicit SettledStage(const DeviceRow& device = {})
    {
        using game::ApplicationConfigure;
        auto& facts = rt::Facts::instance();
        facts.dpi = device.dpi;
        facts.becomeLike(device.isPhone ? "ios" : "windows");
        if (device.isPhone) facts.screenWidth = device.width, facts.screenHeight = device.height;
        ApplicationConfigure::PLANT_FORM = device.isPhone ? "ios" : "windows";
        ApplicationConfigure::PLANT_TYPE =
            device.isPhone ? ApplicationConfigure::MOBILE : ApplicationConfigure::DESKTOP;
        rt::Stage::instance().open({.width = device.width, .height = device.height, .hidden = true});
        game::UIStyle::init(rt::handler(&rt::App::instance(), [] {}));
        driver.stepUntil([] { return game::UIStyle::stageWidth() > 0; }, 20);
    }

    rt::Driver driver;
};
