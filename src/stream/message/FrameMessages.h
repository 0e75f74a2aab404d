// The messages of the connection itself: the server hands out its keys, the client takes them and says that it lives.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

inline constexpr MessageType CGHeartBeat{1, "cgheartBeat"};
inline constexpr MessageType CGCryptKey{115, "cgCryptKey", {{"result", Field::int32}}};
inline constexpr MessageType GCCryptKey{
    116, "gcCryptKey", {{"algorithm", Field::int32}, {"encryptKey", Field::keyBytes}, {"decryptKey", Field::keyBytes}}};

} // namespace game
