// How many friends, blocked players and requests a player may have, and for how long.
#pragma once

#include "basic/usrdtsystem/gcondt/ConVipBase.h"

namespace game {

class ConSocialBase final : public ConTable<ConSocialBase>
{
    static constexpr ConPart lists{"basicPub", "social"}; // "friend", "black", "ask"

public:
    static constexpr ConAbout about{"ConSocialBase"};

    int getScKeyNumLmt(const rt::Key& list) const { return lists.integer(list, "numLmt"); } // 0: any number
    int getScKeyDur(const rt::Key& list) const { return lists.integer(list, "dur"); }       // seconds; 0: for ever
    int getVipExtFriendNumLmt(int vipLv) const
    {
        return rt::toInt(conVipBase->getKeyValDtIndexVal("friendsLimitAddNum", vipLv));
    }
};

} // namespace game
