// Every screen of the game by its registry name: the layer on which it stands, how much it covers, whether it keeps to
// the right side of a wide stage, and who stays as he is beneath it. Screens find their row by name:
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

// Screens that make way for another, or let it wait, unless its row names them.
struct Beneath
{
    enum Kind : std::uint8_t
    {
        NOBODY = 0,
        PAGE = 1,  // of an event, with a button of its own to close it
        BOARD = 2, // in three dimensions, which would show through
        PRIZE = 4, // which has to be seen
        BOX = 8,
        ANYBODY = 15
    };
};

struct SectionRow
{
    std::string_view name;
    SectionType type = SectionType::MDIFORM;
    ScreenType screenType = ScreenType::FULL;
    bool rightSide = false;
    std::uint8_t leaves = Beneath::NOBODY; // as they are, when it opens above them
    bool isSingle = false; // asked for again it is only refreshed, and from the screen above it one goes back to it

    static std::span<const SectionRow> all();
    static const SectionRow* find(std::string_view name); // none when the game has no such screen
    static bool leavesAsIs(std::string_view upper, Beneath::Kind lower)
    {
        const auto* row = find(upper);
        return row && (row->leaves & lower);
    }
};

} // namespace game
