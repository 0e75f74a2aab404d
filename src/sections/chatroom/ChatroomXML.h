// The settings of the chat.
#pragma once

#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"

namespace game {

struct ChatroomXML
{
    // {iconLimit, iconFace: [{name, className, index}]}: an emoticon is typed as "/" and its name, and stands in the
    // strip className at the place index.
    static rt::Value chatroomConfig() { return ConBasicPubBase::instance().getBasicPubKeyVal("chatroom"); }
};

} // namespace game
