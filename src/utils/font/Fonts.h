// The game's bitmap fonts: ornate numbers, and the icons that stand in texts. Each row of ApplicationConfigure::FONTS
// is read and drawn when it is wanted; its name then stands in its slot of UiBaseConfig, where text styles find it.
//
// A font that cannot be had is reported, and its texts are drawn with the program's own typeface.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Key.h"

namespace game {

class Fonts
{
public:
    static constexpr auto NAME = "Fonts";

    // All that the start needs. Calls once, when each of them is there or has failed; that may be at once.
    static void prepareInitBitmapFonts(const rt::Handler<void()>& complete);

    // The font of one slot. Calls with the slot when it is there, at once if it is already; one that failed before is
    // tried again. Never calls for a slot that no font has.
    using Ready = rt::Handler<void(const rt::Key& slot)>;
    static void prepareBitmapFont(const rt::Key& slot, const Ready& ready);

    static void unregisterBitmapFont(std::string_view name); // its picture goes with the last font on it
};

} // namespace game
