// The tour walks to every screen and photographs it, on a wide desktop and on a tall phone. Each family of screens has
// a file here, with one row for each screen:
//
//     const Tour shop("Shop", R"(control {"give": {"uid": "@", "rewards": ...}})", {
//         {.screen = "Shop", .way = "tap BottomBar_shop", .out = "tap Shop_close"},
//         {.screen = "Shop", .picture = "Shop-gems", .way = "tap BottomBar_shop\ntap 宝石"},
//     });
//
// `./test play/Tour.Shop` walks that family alone. Its pictures are in build/pictures/tour/Shop/, and all of them on
// one sheet in build/pictures/tour/Shop.png. At each stop the screen comes to rest, is photographed and checked, and
// has to close by its way out; the back key leads from there to the map.
//
// `./test play/FramesLong.Shop` walks it once more and looks at every frame on the way, since no flash and no blink is
// on a picture of what has come to rest. A few stops are in each `./test`.
#pragma once

#include "runtime/prelude.h"

struct Stop
{
    std::string screen;       // as it is registered
    std::string picture = {}; // for further stops on the same screen: a tab, a panel
    std::string way = {};     // the lines by which a player gets there from the map
    std::string out = "back"; // and by which he closes it; none for what is always there
    std::string why = {};     // no player can get there, so that the way says "open NAME"
    bool goesOn = false;      // the screen stays open, and the way of the next stop begins here
    bool isFleeting = false;  // it would be gone before it has come to rest
};

// The lines that move the clock to ten in the morning of that day of the next month.
std::string toNextMonth(int day);

class Tour
{
public:
    // The preparing lines are played on the map of a new player, before the first stop. With beforeTheMap in their
    // place, the first stop's way begins where the program starts.
    static constexpr auto beforeTheMap = "until screen Login";
    Tour(std::string family, std::string preparing, std::vector<Stop> stops);

    static std::vector<const Tour*>& all();
    void walk() const;
    void watch() const; // the same way, with an eye on each frame between a deed and the rest after it
    bool beginsOnTheMap() const { return preparing != beforeTheMap; }

    const std::string family, preparing;
    const std::vector<Stop> stops;
};
