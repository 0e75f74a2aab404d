#include "stream/message/MessageType.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "utils/data/CompactJson.h"

namespace game {

namespace {

using rt::Value;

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
    switch (field.kind) {
    case Field::int32:
    case Field::uint32: return body.writeU32(rt::toUint(value));
    case Field::float32: return body.writeFloat(value.isNothing() ? 0 : rt::toNumber(value));
    case Field::byte: return body.writeU8(rt::toUint(value));
    case Field::flag: return body.writeBool(value.truthy());
    case Field::keyBytes: {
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
    explicit Reader(rt::ByteView rest) : rest_(rest) {}

    bool atEnd() const { return rest_.empty(); }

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
            const Value bits = whole<std::uint32_t>();
            return bits.isUndefined() ? bits : Value(std::bit_cast<float>(rt::toUint(bits)));
        }
        case Field::keyBytes: {
            const Value count = whole<std::uint32_t>();
            const auto bytes = count.isUndefined() ? std::nullopt : take(std::size_t(count.number()));
            return bytes ? Value(rt::make<rt::ByteBuffer>(rt::Bytes(bytes->begin(), bytes->end()))) : Value();
        }
        default: return text();
        }
    }

private:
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
        std::uint32_t number = 0;
        for (const std::uint8_t byte : *bytes)
            number = number << 8 | byte;
        return T(number);
    }

    Value text()
    {
        const auto end = std::ranges::find(rest_, 0);
        if (end == rest_.end()) return {};
        const auto bytes = *take(std::size_t(end - rest_.begin()));
        take(1);
        return rt::toUtf8(bytes);
    }

    rt::ByteView rest_;
};

// What a text holds. Undefined: nothing, which the field's rule may refuse.
std::optional<Value> parse(const Field& field, const Value& text)
{
    if (field.kind == Field::ownJson)
        return rt::attempt([&] { return readCompactJson(text.text(), JsonStyle::web); }, Value());
    if (text == "") return field.rule == Field::present ? std::optional(Value()) : std::nullopt;
    const auto read = [&]() -> std::optional<Value> { return rt::json::parse(text.text()); };
    return rt::attempt(read, std::nullopt);
}

bool isRefused(const Field& field, const Value& value)
{
    if (value.isUndefined()) return true;
    return field.rule == Field::filled && value == "";
}

} // namespace

rt::Bytes writeBody(const MessageType& type, const Value& fields)
{
    const auto body = rt::make<rt::ByteBuffer>();
    for (const Field& field : fieldsOf(type))
        write(*body, field, fields[field.name]);
    return body->takeBytes();
}

std::optional<Value> readBody(const MessageType& type, rt::ByteView body)
{
    const Value message = rt::record();
    Reader reader(body);
    for (const Field& field : fieldsOf(type)) {
        if (field.trailing && reader.atEnd()) break;
        Value value = reader.read(field.kind);
        if (isRefused(field, value)) return {};
        if (field.kind == Field::json || field.kind == Field::ownJson) {
            const auto tree = parse(field, value);
            if (!tree || (field.rule == Field::array && !tree->isArray())) return {};
            value = *tree;
        }
        message.set(field.name, value);
    }
    return message;
}

} // namespace game
