// A general's four attributes in two columns, as wide as the content of a window.
//
//     const auto list = keep(GenStatusList::borrow());
//     list->resetGenStatusList(general);        "统率  120/480", or only the limit for one who is nobody's yet
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "component/base/PooledDisplay.h"

namespace game {

class GenStatusList final : public PooledDisplay<GenStatusList>
{
public:
    static constexpr auto NAME = "GenStatusList";
    static constexpr int TYPE_LIMITS = 1; // shows only the limits, of anybody

    void setType(int type) { type_ = type; } // before the reset
    void resetGenStatusList(const rt::Ref<General>& general);

private:
    int type_ = 0;
};

} // namespace game
