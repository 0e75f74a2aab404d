#include "basic/component/splitComponent/SplitStyle.h"

namespace game {

namespace {

using Part = SplitStyle::Part;

constexpr double upright = 1.5 * std::numbers::pi; // the picture is: it lies down in the line
constexpr Part none, pattern{"title_LR_pattern"}, mirroredPattern{"title_LR_pattern", -1};

constexpr SplitStyle styles[]{
    {SplitStyle::TITLE1_STYLE0, mirroredPattern},
    {SplitStyle::TITLE1_STYLE, mirroredPattern, none, pattern, QmTFStyle::Title_TF2, 2},
    {SplitStyle::TITLE2_STYLE, mirroredPattern, none, pattern, QmTFStyle::Title_TF2, 3},
    {SplitStyle::TITLE3_STYLE, mirroredPattern, none, pattern, QmTFStyle::Title_TF5},
    {SplitStyle::TITLE4_STYLE, mirroredPattern, none, pattern, QmTFStyle::Task_Section_TF, 5, 0.3},
    {SplitStyle::TITLE5_STYLE, {"tck_fgx2", -1}, none, {"tck_fgx2"}, QmTFStyle::Title_TF2, 4},
    {SplitStyle::LOGIN_TITLE_STYLE,
     {"Login_LR_title"},
     {"Login_titleM"},
     {"Login_LR_title", -1},
     QmTFStyle::Title_TF1,
     2},
    {SplitStyle::LINE_H1, none, {"Line_H1", 1, 1, upright}},
    {SplitStyle::LINE_H2, none, {"Line_H2"}},
    {SplitStyle::LINE_H3, none, {"Line_H3", 1, 1, upright}},
    {SplitStyle::LINE_H4, none, {"cz_fengexian"}},
    {SplitStyle::TOP_LIGHT_LINE, none, {"LightLine_LR"}},
    {SplitStyle::BOT_LIGHT_LINE, none, {"LightLine_LR", 1, -1}},
};

} // namespace

const SplitStyle* SplitStyle::getSplitObj(std::string_view name)
{
    const auto* found = std::ranges::find(styles, name, &SplitStyle::name);
    return found == std::end(styles) ? nullptr : found;
}

} // namespace game
