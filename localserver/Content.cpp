#include "localserver/Content.h"

#include "localserver/JsonFile.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Merge.h"
#include "runtime/value/Text.h"

namespace server {

using rt::Key;
using rt::Value;

namespace {

const Key ver{"ver"};

// "1.3.4" by its numbers.
std::vector<int> numbersOf(std::string_view version)
{
    std::vector<int> numbers;
    for (const auto& part : rt::split(version, "."))
        numbers.push_back(rt::toInt(Value(part)));
    return numbers;
}

} // namespace

rt::File Content::find(std::string_view path, int edition) const
{
    const auto in = [&](int number) { return folder_.inside(rt::textOf("web/", number)).inside(path); };
    while (edition > 1 && !in(edition).exists())
        --edition;
    return in(edition);
}

Content::Content(rt::File folder) : folder_(std::move(folder)) { setEdition(1); }

void Content::setEdition(int edition)
{
    const auto web = folder_.inside(rt::textOf("web/", edition));
    if (!web.isFolder()) throw rt::Error("the content has no " + (web ? web.path() : "such edition"));
    edition_ = edition;
    inForce_.clear();
}

Value Content::tableIn(int edition, std::string_view name, std::string_view language) const
{
    const auto file = find(rt::textOf(language == "traditional" ? "cfgs/traditional/" : "cfgs/", name), edition);
    if (const auto held = tables_.find(file.path()); held != tables_.end()) return held->second;
    const auto bytes = file.read();
    return bytes ? tables_[file.path()] = rt::amf3::decode(*bytes) : Value();
}

// Some are put together from others, as the client does it.
Value Content::table(const Key& name) const
{
    if (const auto held = inForce_.find(name); held != inForce_.end()) return held->second;
    const Value parts = tableIn(edition_, "mergeConfig")[name]["mergeList"];
    const Value whole = parts.isArray() ? rt::record() : tableIn(edition_, name.text());
    for (const Value part : parts.items())
        for (const auto& [key, row] : tableIn(edition_, part.text()).entries())
            whole.set(key, row);
    return inForce_[name] = whole;
}

Value Content::tableFor(std::string_view language, std::string_view name) const
{
    return tableIn(edition_, name, language);
}

Value Content::changesSince(const Value& versions, std::string_view language) const
{
    const Value whole = rt::record(), changed = rt::record();
    for (const auto& [name, about] : table("allcfginfo").entries()) {
        const bool isPerServer = rt::toInt(about["cfgType"]) == 1; // clients do not report the version of these
        if (!about.isRecord() || (!isPerServer && rt::toInt(about["toLocal"]) != 1)) continue;
        const Value present = tableFor(language, name.text()), held = versions[name];
        if (!present.isRecord() || (!isPerServer && rt::looseEquals(held, present[ver]))) continue;

        const Value before = edition_ > 1 ? tableIn(edition_ - 1, name.text(), language) : Value();
        if (!isPerServer && before.isRecord() && rt::looseEquals(held, before[ver])) {
            const Value changes = rt::array({rt::difference(before, present)});
            changed.set(name, rt::record({{ver, present[ver]}, {"changeArr", changes}}));
        } else {
            whole.set(name, present);
        }
    }
    return rt::record({{"overrideCfgs", whole}, {"updateListCfgs", changed}});
}

std::optional<rt::Bytes> Content::download(std::string_view path) const { return find(path, edition_).read(); }

std::optional<rt::Bytes> Content::asset(std::string_view path) const
{
    return folder_.inside("plain/res/public").inside(path).read();
}

Value Content::update(std::string_view clientVersion) const
{
    const Value newest = readJson(folder_.inside("web/update.json"));
    return numbersOf(clientVersion) < numbersOf(newest[ver].text()) ? newest : rt::record();
}

namespace {

std::string keyIn(const rt::File& file)
{
    std::string key(rt::trim(rt::textIn(file.read().value_or(rt::Bytes()))));
    if (key.empty()) throw rt::Error("the " + file.name() + " key " + file.path() + " cannot be read");
    return key;
}

} // namespace

std::string Content::publicKey() const { return keyIn(folder_.inside("keys/public")); }

std::string Content::secretKey() const { return keyIn(folder_.inside("keys/secret")); }

} // namespace server
