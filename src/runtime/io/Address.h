// Web addresses.
#pragma once

#include "runtime/prelude.h"

namespace rt {

std::string percentEncoded(std::string_view text); // so that it stays one value in a query
std::string percentDecoded(std::string_view text);
bool keepsSecrets(const std::string& address); // HTTPS, or plain HTTP to this machine

// What a page at the base means by a reference. "" unless that is an address of http or https.
std::string resolveAddress(std::string_view base, std::string_view reference);
bool isSameHost(std::string_view one, std::string_view other); // with scheme and port

} // namespace rt
