#include "utils/data/SignedBody.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Text.h"
#include "utils/data/Base64.h"
#include "utils/data/CompactJson.h"

namespace game {

namespace {
constexpr std::size_t digestLength = 32;

std::string digestOf(std::string_view text, const Signing& signing)
{
    return rt::digest::md5(rt::bytesOf(std::string(text) + signing.suffix));
}
} // namespace

std::string writeSignedBody(const rt::Value& argument, const Signing& signing, JsonStyle style)
{
    const auto json = writeCompactRecord(argument, style);
    const auto text = Base64::encodeString(json, signing.alphabet);
    return digestOf(text, signing) + text;
}

rt::Value readSignedBody(std::string_view body, const Signing& signing)
{
    if (body.size() < digestLength) return {};
    const auto text = body.substr(digestLength);
    if (digestOf(text, signing) != body.substr(0, digestLength)) return {};
    const auto json = Base64::decodeString(text, signing.alphabet);
    return rt::attempt([&] { return readCompactJson(json, JsonStyle::web); }, rt::Value());
}

} // namespace game
