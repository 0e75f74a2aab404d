/*
 * Turns records into message bodies and back, driven by the field table of a MessageType. Writing
 * composes the record if the type asks for it, then puts out each field in table order; neither
 * names nor the type number go into the body. Reading moves a Reader along the bytes, parses JSON
 * texts, and lets judge decide after each field whether to go on, stop or drop the message. Only a
 * message that is kept reaches the type's adapt function.
 */
#include "stream/message/MessageType.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "utils/data/CompactJson.h"

namespace game {

namespace {

using rt::Value;

// Unused places of the array have an empty name, and the first of them ends the table. A table
// that fills all 16, as wcHit does, has no such end and is taken whole.
std::span<const Field> fieldsOf(const MessageType& type)
{
    const auto end = std::ranges::find_if(type.fields, [](const Field& field) { return field.name.empty(); });
    return {std::begin(type.fields), end};
}

std::string textFor(const Field& field, const Value& value)
{
    if (value.isNothing()) return {};
    if (field.kind == Field::json) return rt::json::write(value);
    if (field.kind == Field::ownJson) return writeCompactRecord(value, JsonStyle::web);
    return rt::toText(value);
}

void writeText(rt::ByteBuffer& body, std::string text)
{
    std::erase(text, '\0'); // it would end the text, and the rest would be read as the fields that follow
    body.writeText(text);
    body.writeU8(0);
}

void write(rt::ByteBuffer& body, const Field& field, const Value& value)
{
    // Signed and unsigned numbers share one branch because the sign matters only in reading: the
    // bytes FF FF FF FF are -1 as int32 and 4294967295 as uint32.
    switch (field.kind) {
    case Field::int32:
    case Field::uint32: return body.writeU32(rt::toUint(value));
    case Field::float32: return body.writeFloat(value.isNothing() ? 0 : rt::toNumber(value));
    case Field::byte: return body.writeU8(rt::toUint(value));
    case Field::flag: return body.writeBool(value.truthy());
    case Field::keyBytes: {
        // A value that is no ByteBuffer is written as a count of 0 with no bytes after it.
        const auto bytes = value.as<rt::ByteBuffer>();
        const rt::ByteView view = bytes ? bytes->view() : rt::ByteView();
        body.writeU32(std::uint32_t(view.size()));
        return body.writeBytes(view);
    }
    default: writeText(body, textFor(field, value));
    }
}

// Reads the fields of one body; what is missing is undefined.
class Reader
{
public:
    // Keeps a view and no copy, so the body must outlive the reader.
    explicit Reader(rt::ByteView rest) : rest_(rest) {}

    std::size_t left() const { return rest_.size(); }

    Value read(Field::Kind kind)
    {
        switch (kind) {
        case Field::int32: return whole<std::int32_t>();
        case Field::uint32: return whole<std::uint32_t>();
        case Field::byte: return whole<std::int8_t>();
        case Field::flag: {
            const auto byte = take(1);
            return byte ? Value((*byte)[0] != 0) : Value();
        }
        case Field::float32: {
            // The four bytes are fetched as an integer and their bits reinterpreted, not converted
            // as a number.
            const Value bits = whole<std::uint32_t>();
            return bits.isUndefined() ? bits : Value(std::bit_cast<float>(rt::toUint(bits)));
        }
        case Field::keyBytes: {
            const Value count = whole<std::uint32_t>();
            // When too few bytes follow, the count is already used up, and the field is undefined.
            const auto bytes = count.isUndefined() ? std::nullopt : take(std::size_t(count.number()));
            return bytes ? Value(rt::make<rt::ByteBuffer>(rt::Bytes(bytes->begin(), bytes->end()))) : Value();
        }
        default: return text();
        }
    }

private:
    // All or nothing: if too few bytes remain, none are taken and the position stays.
    std::optional<rt::ByteView> take(std::size_t count)
    {
        if (rest_.size() < count) return {};
        const auto taken = rest_.first(count);
        rest_ = rest_.subspan(count);
        return taken;
    }

    template <std::integral T>
    Value whole()
    {
        const auto bytes = take(sizeof(T));
        if (!bytes) return {};
        // The highest byte comes first: 00 00 01 02 gives 1 * 256 + 2 = 258. The cast at the end
        // restores the sign, so a single FF read as int8 is -1.
        std::uint32_t number = 0;
        for (const std::uint8_t byte : *bytes)
            number = number << 8 | byte;
        return T(number);
    }

    Value text()
    {
        const auto end = std::ranges::find(rest_, 0);
        // Nothing is taken here, which is what lets an untested text be skipped over.
        if (end == rest_.end()) return {};
        const auto bytes = *take(std::size_t(end - rest_.begin()));
        // Steps over the zero byte, or the next field would start on it.
        take(1);
        return rt::toUtf8(bytes);
    }

    rt::ByteView rest_;
};

bool isJson(const Field& field) { return field.kind == Field::json || field.kind == Field::ownJson; }

// Undefined when there is none.
Value parse(const Field& field, std::string_view text)
{
    if (field.kind == Field::ownJson) return parseCompactJson(text);
    return rt::attempt([&] { return rt::json::parse(text); }, {});
}

// How reading goes on after a field: keep moves to the next one, drop gives up the whole message,
// and end leaves the later fields unset but still delivers it.
enum class Verdict
{
    keep,
    drop,
    end
};

// read is the raw field and value the parsed one; for kinds other than JSON they are the same.
// Rules on presence look at read, rules on structure at value.
Verdict judge(const Field& field, const Value& read, const Value& value)
{
    const auto keepIf = [](bool isRight) { return isRight ? Verdict::keep : Verdict::drop; };
    const bool isMissing = read.isUndefined(), isEmpty = isMissing || read == "";
    switch (field.rule) {
    case Field::present: return keepIf(!isMissing);
    case Field::filled: return keepIf(!isEmpty);
    case Field::untested: return Verdict::keep;
    case Field::tree: return keepIf(!value.isUndefined());
    case Field::emptyTree: return keepIf(read == "" || !value.isUndefined());
    case Field::record: return keepIf(value.isRecord());
    case Field::array: return keepIf(value.isArray());
    default: return isEmpty ? Verdict::end : Verdict::keep;
    }
}

// A field placed as always counts as there even with no bytes left, so that its rule can judge it
// missing.
bool isThere(const Field& field, std::size_t left)
{
    return field.place == Field::always || (field.place == Field::ifFour ? left == 4 : left > 0);
}

bool isWhole(const Field& field) { return field.kind == Field::int32 || field.kind == Field::uint32; }

} // namespace

// The compose function may change the sender's record, as composeHit does.
rt::Bytes writeBody(const MessageType& type, const Value& fields)
{
    const Value all = type.compose ? type.compose(fields) : fields;
    const auto body = rt::make<rt::ByteBuffer>();
    for (const Field& field : fieldsOf(type))
        write(*body, field, all[field.name]);
    return body->takeBytes();
}

std::optional<Value> readBody(const MessageType& type, rt::ByteView body)
{
    const Value message = rt::record();
    Reader reader(body);
    for (const Field& field : fieldsOf(type)) {
        if (!isThere(field, reader.left())) {
            // Other kinds stay absent from the message, so a listener can tell that they were not
            // sent.
            if (isWhole(field)) message.set(field.name, field.otherwise);
            continue;
        }
        const Value read = reader.read(field.kind), value = isJson(field) ? parse(field, read.text()) : read;
        const Verdict verdict = judge(field, read, value);
        if (verdict == Verdict::drop) return {};
        // Set before the check for end, so the field that ended the message is present too, though
        // it may be undefined.
        message.set(field.name, value);
        if (verdict == Verdict::end) break;
    }
    if (type.adapt) type.adapt(message);
    return message;
}

} // namespace game
