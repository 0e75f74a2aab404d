// The messages of the connection itself: the server hands out its keys, the client takes them and says that it lives.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

constexpr MessageType CGHeartBeat{1, "CGHeartBeat", "cgheartBeat"};
constexpr MessageType CGCryptKey{115, "CGCryptKey", "cgCryptKey", {{"result", Field::int32}}};
constexpr MessageType GCCryptKey{
    116,
    "GCCryptKey",
    "gcCryptKey",
    {{"algorithm", Field::int32}, {"encryptKey", Field::keyBytes}, {"decryptKey", Field::keyBytes}}};

} // namespace game
