// Which bytes the makers of the game delivered. The configuration "resDigests" lists the SHA-256 of every resource as
// it travels, signed; what was downloaded and can run is used only when it is listed there.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Value.h"

namespace game {

rt::Value signedDigests(const std::map<std::string, std::string>& digestOfKey, std::string_view secretKey);

// Whether the list is genuine and has these very bytes under the key. The public key is a setting.
bool isDelivered(const rt::Value& resDigests, std::string_view key, rt::ByteView bytes, std::string_view publicKey);

} // namespace game
