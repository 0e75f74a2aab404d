// One cell of the gold-ingot draw, as the server has described it.
#pragma once

#include "basic/usrdtsystem/rules/IngotDraw.h"

namespace game {

struct YBCJModel
{
    int index = 0, row = 0, col = 0;
    std::string rwdId;
    int color = 0, arrowType = 0;
    int useColor0 = 0, useColor1 = 0, useColor2 = 0; // the digits of the colour, the units first

    void parse(const rt::Value& cell)
    {
        index = rt::toInt(cell["index"]);
        row = rt::toInt(cell["row"]);
        col = rt::toInt(cell["col"]);
        rwdId = rules::textOrEmpty(cell["rwdId"]);
        color = rt::toInt(cell["color"]);
        arrowType = rt::toInt(cell["arrowType"]);
        useColor0 = color % 10;
        useColor1 = color / 10 % 10;
        useColor2 = color / 100;
    }
};

// Degrees from +x towards -z, as models face.
constexpr double angleOfArrow(int arrowType)
{
    return arrowType == rules::ARROW_DOWN   ? 90
           : arrowType == rules::ARROW_UP   ? -90
           : arrowType == rules::ARROW_LEFT ? 180
                                            : 0;
}

} // namespace game
