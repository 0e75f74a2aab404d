// The screens of generals: their pictures, their news, and their transformations.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct GeneralShell : AnyShell
{
    static inline rt::Handler<bool(const rt::Key& /*iconId*/)> hasAniKey; // he has an animated portrait
    static inline rt::Handler<rt::Value(const rt::Value& results, int listType)> createGenMsgListParam;
    static inline rt::Handler<int(const rt::Key& propId)> getWineTl; // the action points that one cup takes
    static inline Call<const rt::Value&, const rt::Key& /*update type*/> refreshTransformation;
};

} // namespace game
