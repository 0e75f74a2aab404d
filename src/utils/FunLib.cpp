#include "utils/FunLib.h"

#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/data/CompactJson.h"
#include "utils/data/MD5.h"
#include "utils/data/SignedBody.h"

namespace game {

using rt::Value;

namespace {

Value memberOf(const Value& tree, std::string_view step)
{
    return tree.isRecord() || tree.isArray() ? tree[step] : Value();
}

std::vector<std::string> stepsOf(std::string_view path)
{
    auto steps = rt::split(path, ".");
    if (steps.size() > 1 && steps.back().empty()) steps.pop_back();
    return steps;
}

// The tree in which the last step is a member; undefined when the way there breaks off.
Value holderOf(const Value& tree, const std::vector<std::string>& steps)
{
    Value node = tree;
    for (std::size_t i = 0; i + 1 < steps.size(); ++i)
        node = memberOf(node, steps[i]);
    return node;
}

void store(const Value& tree, const std::vector<std::string>& steps, const Value& value)
{
    Value node = tree;
    for (std::size_t i = 0; i + 1 < steps.size(); ++i) {
        Value next = memberOf(node, steps[i]);
        if (!next.isPlainRecord()) node.set(rt::Key(steps[i]), next = rt::record());
        node = next;
    }
    node.set(rt::Key(steps.back()), value);
}

void mergeMembers(const Value& target, const Value& value, const std::string& prefix, const Value& changed)
{
    for (const auto& [key, member] : value.entries()) {
        const Value old = target[key];
        if (old.isPlainRecord() && member.isPlainRecord()) {
            mergeMembers(old, member, prefix + key.text() + ".", changed);
        } else if (!(old == member)) {
            target.set(key, member);
            changed.push(prefix + key.text());
        }
    }
}

std::string prefixOf(std::string_view path) { return path.empty() ? "" : std::string(path) + "."; }

Value textForm(const Value& value) { return value.isNothing() ? Value(nullptr) : Value(rt::toText(value)); }

Value quietly(const std::function<Value()>& read)
{
    return rt::attempt([&] { return read().orElse(nullptr); }, nullptr);
}

} // namespace

// --- Reading

Value FunLib::GetValueFromObjByPath(const Value& obj, std::string_view path)
{
    if (!obj.truthy()) return nullptr;
    if (path.empty()) return obj;
    Value node = obj;
    for (std::size_t begin = 0; begin <= path.size();) {
        const std::size_t end = std::min(path.find('.', begin), path.size());
        if (end == begin) return nullptr;
        node = memberOf(node, path.substr(begin, end - begin));
        begin = end + 1;
    }
    return node.orElse(nullptr);
}

Value FunLib::GetValueFromObjByPathStr(const Value& obj, std::string_view path)
{
    return textForm(GetValueFromObjByPath(obj, path));
}

Value FunLib::GetValueFromObjByPath3(const Value& obj, std::string_view path0, std::string_view path1,
                                     std::string_view path2)
{
    const auto path = rt::textOf(path0, path1, path2);
    return path.empty() ? obj : GetValueFromObjByPath(obj, path);
}

Value FunLib::GetValueFromObjByPath3Str(const Value& obj, std::string_view path0, std::string_view path1,
                                        std::string_view path2)
{
    return textForm(GetValueFromObjByPath3(obj, path0, path1, path2));
}

// --- Changing

bool FunLib::DltNodeFromObjByPath(const Value& obj, std::string_view path)
{
    if (path.empty()) return false;
    const auto steps = stepsOf(path);
    const Value holder = holderOf(obj, steps), node = memberOf(holder, steps.back());
    if (node.isUndefined()) return false;
    DltObj(node);
    holder.erase(rt::Key(steps.back()));
    return true;
}

// The old value is not emptied as a deleted one is: the new one may be a part of it.
bool FunLib::ChangeValueFromObjByPath(const Value& obj, const Value& value, std::string_view path)
{
    if (!obj.truthy() || !value.truthy() || path.empty()) return false;
    return rt::attempt([&] { return store(obj, stepsOf(path), value), true; }, false);
}

void FunLib::DltObj(const Value& obj)
{
    if (!obj.isArray() && !obj.isPlainRecord()) return;
    std::vector<Value> members;
    for (const Value member : obj.items())
        members.push_back(member);
    obj.clear(); // first, so that a tree that holds itself comes to an end
    for (const Value& member : members)
        DltObj(member);
}

// --- Keeping two trees alike

Value FunLib::AddValueToObj(const Value& obj, const Value& value, std::string_view path, std::string_view headPath,
                            const Value& arr)
{
    if (!obj.truthy()) return nullptr;
    const Value changed = arr.isArray() ? arr : rt::array();
    const Value target = GetValueFromObjByPath(obj, path);
    if (target.isPlainRecord() && value.isPlainRecord()) {
        mergeMembers(target, value, prefixOf(path) + prefixOf(headPath), changed);
    } else if (!path.empty()) {
        store(obj, stepsOf(path), value);
        changed.push(path);
    }
    return changed;
}

Value FunLib::deleteDifferenceNoteFromAObjByBObj(const Value& aObj, const Value& bObj, std::string_view path)
{
    if (!aObj.truthy() || !bObj.truthy()) return nullptr;
    const Value removed = rt::array();
    for (const auto& [key, value] : aObj.entries()) {
        const auto place = prefixOf(path) + key.text();
        if (!bObj.has(key)) {
            aObj.erase(key);
            removed.push(place);
        } else if (value.isPlainRecord() && bObj[key].isPlainRecord()) {
            removed.append(deleteDifferenceNoteFromAObjByBObj(value, bObj[key], place));
        }
    }
    return removed;
}

Value FunLib::cloneObj(const Value& aObj, const Value& bObj)
{
    const Value removed = deleteDifferenceNoteFromAObjByBObj(aObj, bObj);
    return removed.isArray() ? AddValueToObj(aObj, bObj, {}, {}, removed) : removed;
}

Value FunLib::cloneObject(const Value& aObj) { return aObj.truthy() ? rt::amf3::copy(aObj) : Value(nullptr); }

// --- Texts and bytes

Value FunLib::JsonParse(std::string_view str)
{
    return quietly([&] { return parse(str); });
}

Value FunLib::parse(std::string_view str) { return readCompactJson(str, JsonStyle::local).orElse(nullptr); }

Value FunLib::JsonStringify(const Value& obj)
{
    return quietly([&]() -> Value {
        return obj.isArray() ? writeCompactJson(obj, JsonStyle::local) : writeCompactRecord(obj, JsonStyle::local);
    });
}

Value FunLib::PhpParse(const rt::Ref<rt::ByteBuffer>& byteArr)
{
    return quietly([&] {
        byteArr->inflate();
        return parse(rt::toUtf8(byteArr->takeBytes()));
    });
}

Value FunLib::stringBytesToObj(const rt::Ref<rt::ByteBuffer>& bytes)
{
    const Value value = quietly([&] { return parse(bytes->readShortText()); });
    if (bytes) bytes->clear();
    return value;
}

Value FunLib::bytesToObj(const rt::Ref<rt::ByteBuffer>& bytes)
{
    const Value value = quietly([&] { return bytes->readValue(); });
    if (bytes) bytes->clear();
    return value;
}

Value FunLib::Base64Encode(std::string_view data, std::string_view base64_chars)
{
    if (data.empty() || base64_chars.empty()) return nullptr;
    return Base64::encodeString(data, base64_chars);
}

Value FunLib::Base64Decode(std::string_view data, std::string_view base64_chars)
{
    if (data.empty() || base64_chars.empty()) return nullptr;
    return Base64::decodeString(data, base64_chars);
}

Value FunLib::MD5Encode(std::string_view data, std::string_view md5_chars)
{
    if (data.empty()) return nullptr;
    return MD5::hash(rt::textOf(data, md5_chars));
}

Value FunLib::PhpStringify(const Value& obj)
{
    using Configure = ApplicationConfigure;
    const Signing signing{Configure::BASE64_CHARS_Encode, Configure::MD5_CHARS_Encode};
    return quietly([&] { return writeSignedBody(obj, signing, JsonStyle::local); });
}

void FunLib::readObjFromLocalFile(std::string_view url, const rt::Handler<void(const Value&)>& handler)
{
    if (url.empty()) return;
    const Value value = quietly([&] { return getFileObject(rt::File::storage().resolve(url)); });
    rt::guarded("FunLib", [&] { handler(value); });
}

} // namespace game
