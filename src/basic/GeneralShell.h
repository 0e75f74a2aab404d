// What the screens of one general ask of other features. Each owner enters itself in its Seams.cpp.
#pragma once

#include "runtime/common.h"

namespace game {

struct GeneralShell
{
    template <class... Args>
    using Call = rt::Handler<void(Args...)>;

    // --- Growth: the skill of a transformed general. The kind is 1 for berserk, 0 for demon.
    static inline rt::Handler<rt::Key(const rt::Key& genId)> getskillIdWithGid;
    static inline Call<const rt::Key& /*genKey*/, int /*kind*/> onKMSkillLvUp;
};

} // namespace game
