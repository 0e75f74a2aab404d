// The words of the post, which client and server share.
#pragma once

#include "runtime/value/Value.h"

namespace game::rules {

struct Mails
{
    enum Type
    {
        TYPE_NORMAL,
        TYPE_RWD,
        TYPE_GANG_INVITE,
        TYPE_SPECIAL_GUIDE_MISS_MAIL
    };
    enum News // what a push brings
    {
        REFRESH_TOTAL_MAIL_GROUP = 10,
        MAIL_RECORD_CHANGED, // only which ones are read
        WEB_MAIL_CHANGED     // nothing: ask again
    };
    enum ButtonAction // all but the first and the web are carried out by the server
    {
        BTN_ACT_TYPE_BACK = -1,
        BTN_ACT_TYPE_CLAIM,
        BTN_ACT_TYPE_GOTO_WEB = 5,
        BTN_ACT_TYPE_ACCEPT_BATCH_JOIN_GANG,
        BTN_ACT_TYPE_CLIENT_VER
    };

    // The buttons with which every mail of a type begins.
    static constexpr int CLAIM_INDEX = 1;
    static rt::Value usualButtons(int type)
    {
        const rt::Value all = rt::array({rt::record({{"actType", BTN_ACT_TYPE_BACK}, {"name", "mail_btnBack"}})});
        if (type == TYPE_RWD) all.push(rt::record({{"actType", BTN_ACT_TYPE_CLAIM}, {"name", "mail_btnClaim"}}));
        return all;
    }
};

} // namespace game::rules
