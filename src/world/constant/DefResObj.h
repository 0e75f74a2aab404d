// The times and sizes that all scenes count with. Data give their frames at 15 a second.
#pragma once

#include "runtime/value/Value.h"
#include "utils/styles/UIStyle.h"

namespace game::world {

class DefResObj
{
public:
    static DefResObj& instance() { return rt::singleton<DefResObj>(); }

    void Reset()
    {
        frameTime = standFrameRate;
        framePeriod = 66;
        frameRateScale = frameTime / standFrameRate;
        projectX = UIStyle::stageWidth() * 0.5;
        projectY = UIStyle::stageHeight() * 0.5;
    }

    // --- Time
    static constexpr int standFrameRate = 15, frameStateTime = 15;
    static constexpr double standPeriod = 1000.0 / standFrameRate;
    double frameTime = 0;      // scene frames a second
    double framePeriod = 0;    // whole milliseconds a frame: the lengths of actions and timers depend on the 66
    double frameRateScale = 0; // from the frames of data to those of the scene
    double realFrameRate() const { return standFrameRate / frameTime; } // at which models neither hurry nor lag

    // --- The screen
    static constexpr int STANDARDX = 1136, STANDARDY = 640, standDPI = 160;
    double projectX = 0, projectY = 0; // the middle of the stage, as it was at the last Reset
    double stageScale = 1, dpiScale = 1;

    // --- Levels
    static constexpr double maxStepY = 50;
    static constexpr int autoEmbed = 0;
    static constexpr std::string_view defaultFont = "";
    static constexpr std::uint32_t defaultTextColor = 0xFFFFFF;
    const rt::Value fontEmbed = rt::record(); // by the font's name

    using Atlas = std::array<std::string_view, 2>; // picture and description
    static constexpr Atlas iconPath{"ui/icon.png", "ui/icon.xml"}, imagePath{"ui/image.atf", "ui/image.xml"},
        warPath{"ui/war.png", "ui/war.xml"};

    double debugGameInitStartTime = 0;
    static inline bool isDebug = false;

private:
    friend DefResObj& rt::singleton<DefResObj>();
    DefResObj() { Reset(); }
};

} // namespace game::world
