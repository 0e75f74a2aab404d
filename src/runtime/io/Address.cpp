/*
 * Parses, joins and compares web addresses through libcurl's URL functions. An Address takes its
 * text through follow(), and a second call applies a reference to what it already holds; the free
 * functions then read parts back. Failures come out as empty strings or false.
 */
#include "runtime/io/Address.h"

#include "runtime/io/Curl.h"

namespace rt {

namespace {

// Copies a string that libcurl allocated and releases it with libcurl's own free; null becomes an
// empty string.
std::string taken(char* text)
{
    const std::unique_ptr<char, void (*)(void*)> owned(text, curl().free);
    return text ? text : "";
}

class Address
{
public:
    explicit Address(std::string_view text) : isValid_(follow(text)) {}

    bool follow(std::string_view reference)
    {
        return curl().url_set(parts_.get(), CURLUPART_URL, std::string(reference).c_str(), 0) == CURLUE_OK;
    }
    std::string part(CURLUPart which, unsigned flags = 0) const
    {
        char* text = nullptr;
        curl().url_get(parts_.get(), which, &text, flags);
        return taken(text);
    }
    bool isWeb() const { return isValid_ && (part(CURLUPART_SCHEME) == "http" || part(CURLUPART_SCHEME) == "https"); }
    auto host() const
    {
        // A missing port counts as the scheme's default, so https with no port equals https with
        // 443.
        return std::tuple(part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PORT, CURLU_DEFAULT_PORT));
    }

private:
    // Must stay before isValid_, whose initialiser already calls follow() on it.
    std::unique_ptr<CURLU, void (*)(CURLU*)> parts_{curl().url(), curl().url_cleanup};
    bool isValid_;
};

} // namespace

std::string percentEncoded(std::string_view text)
{
    // Length 0 would make libcurl measure the text itself with strlen, and a view need not end in
    // a zero.
    return text.empty() ? "" : taken(curl().easy_escape(nullptr, text.data(), int(text.size())));
}

std::string percentDecoded(std::string_view text)
{
    int length = 0;
    const std::unique_ptr<char, void (*)(void*)> decoded(
        text.empty() ? nullptr : curl().easy_unescape(nullptr, text.data(), int(text.size()), &length), curl().free);
    return decoded ? std::string(decoded.get(), std::size_t(length)) : "";
}

std::string resolveAddress(std::string_view base, std::string_view reference)
{
    Address address(base.empty() ? reference : base);
    if (!base.empty() && !reference.empty() && !address.follow(reference)) return "";
    return address.isWeb() ? address.part(CURLUPART_URL) : "";
}

bool isSameHost(std::string_view one, std::string_view other)
{
    const Address first(one), second(other);
    return first.isWeb() && first.host() == second.host();
}

} // namespace rt
