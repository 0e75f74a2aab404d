// The dividers by name: lines, and titles between two ornaments.
#pragma once

#include "basic/component/text/QmTFStyle.h"

#include <numbers>

namespace game {

struct SplitStyle
{
    static constexpr auto TITLE1_STYLE0 = "singlehuawenStyle", TITLE1_STYLE = "huawenStyle",
                          TITLE2_STYLE = "huawenStyle1", TITLE3_STYLE = "huawenStyle2", TITLE4_STYLE = "huawenStyle3",
                          TITLE5_STYLE = "huawenStyle5", LOGIN_TITLE_STYLE = "loginTitleStyle", LINE_H1 = "Line_H1",
                          LINE_H2 = "Line_H2", LINE_H3 = "Line_H3", LINE_H4 = "Line_H4",
                          TOP_LIGHT_LINE = "TopLightLine", BOT_LIGHT_LINE = "BotLightLine";

    static const SplitStyle* getSplitObj(std::string_view name); // none for other names

    const char* name;
    struct Part
    {
        const char* picture = ""; // none
        double scaleX = 1, scaleY = 1, rotation = 0;
    };
    Part left = {}, middle = {}, right = {};
    const char* textStyle = ""; // without one it carries no title
    int textType = 0;
    double alpha = 1; // of the pictures
};

} // namespace game
