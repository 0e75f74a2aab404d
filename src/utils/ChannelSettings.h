// What a deployment has agreed with the channels. The services file holds it as "channels", so none of it stands here.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct ChannelSettings
{
    // {passwordGroups: the numbers 0 to 9 in some order, femiAppId, talkingdata}; the ids count where the channel's
    // configuration names none.
    static inline rt::Value& agreed = *new rt::Value;
};

} // namespace game
