// The world map.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct MapShell : AnyShell
{
    static inline Call<const rt::Value& /*record*/, const rt::Key& /*cityKey*/, const rt::Key& /*area*/> cheakFight;
    static inline rt::Handler<bool()> isNormalFightExist;
    static inline Call<> updateCitySpr;
    static inline Call<const rt::Key& /*cityKey*/> setCameraMainCity;
    static inline Call<> clearHorseRuns;

    struct MiniMsg // a small box in which a general speaks
    {
        std::string text;
        rt::Key genId;
        rt::Key area = {}, genKey = {}, cityKey = {}; // of one who is the player's: it stands at his city
    };
    static inline Call<const MiniMsg&> showMiniMsg;
};

} // namespace game
