/*
 * Signs a list of resource digests and checks received bytes against such a list. Both sides build
 * the signed text with signedText, so a change to its format makes lists signed earlier fail.
 */
#include "utils/resource/ResourceDigests.h"

#include "runtime/io/Digest.h"

namespace game {

namespace {

const rt::Key list{"list"}, signature{"sign"};

// The order in which a record holds its members may change on its way, so the signed text is sorted.
std::string signedText(const std::map<std::string, std::string>& digestOfKey)
{
    std::string text;
    for (const auto& [key, digest] : digestOfKey)
        text += key + " " + digest + "\n";
    return text;
}

} // namespace

rt::Value signedDigests(const std::map<std::string, std::string>& digestOfKey, std::string_view secretKey)
{
    const auto digests = rt::record();
    for (const auto& [key, digest] : digestOfKey)
        digests.set(key, digest);
    return rt::record(
        {{list, digests}, {signature, rt::digest::sign(rt::bytesOf(signedText(digestOfKey)), secretKey)}});
}

bool isDelivered(const rt::Value& resDigests, std::string_view key, rt::ByteView bytes, std::string_view publicKey)
{
    const auto listed = resDigests[list][key];
    // A key that is not listed gives no text and ends here, as do bytes with another digest,
    // before the signature is worked on.
    if (!listed.isText() || listed != rt::digest::sha256(bytes)) return false;

    std::map<std::string, std::string> digestOfKey;
    for (const auto& [name, digest] : resDigests[list].entries())
        digestOfKey.emplace(name.text(), digest.text());
    // The signature covers the whole list, so one altered entry makes the check fail for every
    // key.
    return rt::digest::isSigned(rt::bytesOf(signedText(digestOfKey)), resDigests[signature].text(), publicKey);
}

} // namespace game
