// Every screen of the game by its registry name: the layer on which it stands, how much it covers, and whether it keeps
// to the right side of a wide stage. Screens find their row by name:
//
//     Shop::Shop() : ModWinBase("Shop") {}
#pragma once

#include "runtime/prelude.h"

namespace game {

enum class SectionType // the layers, from back to front
{
    MAP,             // the world map, and players that fill the stage
    MAP_BUTTON,      // the bottom bar
    MAP_SCREEN_MASK, // the frozen map behind half screens
    MDIFORM,         // ordinary screens
    SUBFORM,         // windows over a screen
    MDIBAR,          // the top bar
    POPUP,           // pop-ups and message boxes
    TOP,             // help, small settings, floating buttons, the progress bar
    TIP,             // notices, item tips, flying messages
};
constexpr std::size_t sectionTypes = 9;

enum class ScreenType // what is left of the world map beneath
{
    NONE, // it stays fully active
    HALF, // it stays visible
    FULL,
};

struct SectionRow
{
    std::string_view name;
    SectionType type = SectionType::MDIFORM;
    ScreenType screenType = ScreenType::FULL;
    bool rightSide = false;

    static std::span<const SectionRow> all();
    static const SectionRow* find(std::string_view name); // none when the game has no such screen
};

} // namespace game
