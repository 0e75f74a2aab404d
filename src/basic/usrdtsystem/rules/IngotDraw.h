// The board of the gold-ingot draw: the rim of a square of six by six, clockwise from its upper left corner. Its 20
// cells are the 20 ways to draw three cards in four colours.
//
// Each side belongs to one colour. Its first corner has three of it, three of its cells have two, and one has none.
#pragma once

#include "basic/usrdtsystem/rules/Calendar.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

inline constexpr int ingotCells = 20, ingotSide = 5, cardColors = 4;
inline constexpr double ingotColumn = 102, ingotRow = 124, ingotMiddle = 50; // in the scene; its middle lies on z
inline constexpr auto ingotTicket = "prop1319", ingotPoints = "prop1320";

enum IngotRequest // the "type" of its command
{
    INGOT_STATE,
    INGOT_DRAW,
    INGOT_REFRESH,
    INGOT_HOLD // {index}; the card that is held already is let go
};
enum IngotStep // the "actType" of a step
{
    STEP_TAKE_ONE,
    STEP_REWARDS,
    STEP_REFILL_ONE,
    STEP_RUN,
    STEP_REFILL_RUN,
    STEP_CARDS,
    STEP_BUILD = 10,
    STEP_CONTROLS,
    STEP_REFRESH
};
enum Arrow
{
    ARROW_LEFT = 1,
    ARROW_RIGHT,
    ARROW_UP,
    ARROW_DOWN
};

using Cards = std::array<int, 3>; // colours from 1

constexpr int colorCode(const Cards& cards) { return cards[0] + 10 * cards[1] + 100 * cards[2]; }

struct IngotCell
{
    int row, col;
    Cards cards;
    Arrow arrow;
    int run; // how many further cells the horse takes; below 0 against the clock
};

constexpr IngotCell ingotCell(int index)
{
    const int side = index / ingotSide, along = index % ingotSide, back = ingotSide - along;
    const auto color = [side](int later) { return (side + later) % cardColors + 1; };
    const Cards cards[ingotSide]{{color(0), color(0), color(0)},
                                 {color(0), color(0), color(1)},
                                 {color(0), color(0), color(2)},
                                 {color(1), color(2), color(3)},
                                 {color(0), color(0), color(3)}};
    constexpr int runs[ingotSide]{ingotSide, 2, 2, 0, -2};
    constexpr Arrow clockwise[]{ARROW_RIGHT, ARROW_DOWN, ARROW_LEFT, ARROW_UP};
    const int rows[]{0, along, ingotSide, back}, cols[]{along, ingotSide, back, 0};
    return {rows[side], cols[side], cards[along], clockwise[(side + (runs[along] < 0 ? 2 : 0)) % 4], runs[along]};
}

constexpr double ingotX(int col) { return (col - ingotSide / 2.0) * ingotColumn; }
constexpr double ingotZ(int row) { return ingotMiddle - (row - ingotSide / 2.0) * ingotRow; }

// Of the record "ybcjData".
inline int ingotDrawsToday(const rt::Value& record, const Calendar& calendar, std::int64_t now)
{
    return calendar.isSameDay(rt::toInt64(record["luckDrawTimeTs"]), now) ? rt::toInt(record["luckDrawTimes"]) : 0;
}

// Lists of GRwdCost. A draw costs a ticket, or gold when he has none, and pays for the card that is held.
rt::Value ingotPrice(const Tables& tables, IngotRequest request, int tickets = 0, bool isCardHeld = false);

} // namespace game::rules
