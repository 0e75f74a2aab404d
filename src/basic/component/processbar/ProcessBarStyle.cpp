/*
 * Holds the table of bar styles and finds one by name. styleObj returns a reference into the
 * constant table, so a caller may keep it.
 */
#include "basic/component/processbar/ProcessBarStyle.h"

#include "basic/component/text/QmTFStyle.h"

namespace game {

namespace {

using Style = ProcessBarStyle;
constexpr auto onBar = QmTFStyle::ExpBar_TF;

// Pay names no text styles, so its bar shows no numbers. Where barH is less than bkH, the rest
// becomes the margin around the fill.
constexpr Style styles[]{
    {Style::Pay, "Pay_processBk", "Pay_processBar", 420, 26, 18},
    {Style::Blood, "Blood_processBk", "Blood_processBar", 220, 28, 20, onBar, onBar},
    {Style::Blood_1, "Blood_processBk", "bar_wash_green", 220, 28, 20, onBar, onBar}, // whole
    {Style::GangExp, "GangExp_processBk", "GangExp_processBar", 320, 22, 14, onBar, onBar},
    {Style::wjcz, "bar_trough", "bar_wash_red", 260, 32, 24, onBar, onBar},
    {Style::winedurg, "bar_trough", "bar_wash_plum", 260, 32, 24, onBar, onBar},
    {Style::Haogan, "bar_trough", "bar_wash_red", 420, 28, 20, onBar, onBar},
    {Style::Exp, "Exp_Bk", "Exp_processBar", 320, 28, 20, onBar, onBar},
};

} // namespace

const ProcessBarStyle& ProcessBarStyle::styleObj(std::string_view name)
{
    // Compares the characters, not the pointers, and takes the first match, so a second row of the
    // same name would never be found.
    const auto* found = std::ranges::find(styles, name, &Style::name);
    if (found == std::end(styles)) throw rt::Error("no bar style is called " + std::string(name));
    return *found;
}

} // namespace game
