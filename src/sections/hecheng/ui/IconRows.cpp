/*
 * Lays icons out in a grid from sheet.end downwards and moves end to the bottom of the last one,
 * so what follows comes below; with a count of 0 it stays.
 */
#include "sections/hecheng/ui/IconRows.h"

namespace game {

void IconRows::addTo(Sheet& sheet, const rt::Key& module) const
{
    const double side = UiBaseConfig::getIconWidth(), top = sheet.end;
    const int columns = std::max(perRow ? perRow : int(sheet.width() / (side + UiBaseConfig::leftGap3())), 1);
    // The rest of the width is shared by the gaps between and beside the columns: 640 with five
    // icons of 100 leaves 140 for six gaps, so 23 each. Three centred icons then start at 23 + 2 *
    // 123 / 2 = 146.
    const double gap = std::floor((sheet.width() - columns * side) / (columns + 1));
    const double rowGap = std::min(gap, UiBaseConfig::leftGap2());
    const double left = gap + (isCentred ? std::max(columns - count, 0) * (side + gap) / 2 : 0);
    for (int i = 0; i < count; ++i) {
        const auto icon = sheet.add(ObjIcon::borrow());
        icon->resetObjIcon();
        fill(*icon, i);
        icon->moveTo(left + i % columns * (side + gap), top + rowGap + i / columns * (side + rowGap));
        onTap(*icon, module, rt::textOf(key, i), [tapped = tapped, i] { tapped(i); });
        sheet.end = icon->y() + side;
    }
}

} // namespace game
