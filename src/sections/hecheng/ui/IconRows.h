// Large icons to choose from, in rows with even gaps: of recipes, of kinds of equipment, of slots.
#pragma once

#include "basic/component/icon/ObjIcon.h"
#include "sections/message/Sheet.h"

namespace game {

struct IconRows
{
    int count;
    std::function<void(ObjIcon& icon, int index)> fill; // it is empty until then
    std::function<void(int index)> tapped;
    std::string key = "hechengIcon"; // scripts tap "MODULE::" and this, with the index behind it
    int perRow = 0;                  // 0: as many as fit
    bool isCentred = true;           // when they are too few for one row

    void addTo(Sheet& sheet, const rt::Key& module) const;
};

} // namespace game
