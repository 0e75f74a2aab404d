// Rewards: the icons that fly to the top bar, the box that lists them, and the detail of one.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct RewardShell : AnyShell
{
    enum RwdMode
    {
        FROM_MIDDLE,
        FROM_CITY // that each reward names as its cityId
    };
    static inline Call<const rt::Value& /*rewards*/, int /*mode*/> playSmallRwd;

    // --- Parameters of "RewardListBox"
    static inline rt::Handler<rt::Value(const rt::Key& genKey)> createParamForGeneral;
    static inline rt::Handler<rt::Value(const rt::Key& film, const std::string& text)> createParamForLevelUp;
    static inline rt::Handler<rt::Value(const rt::Key& type, const rt::Value& extra)> createParamForUpGrade;

    static inline Call<const rt::Value& /*{type, id, num}*/, const rt::Key& /*requester*/> showObjDetail;
};

} // namespace game
