/*
 * Turns stored bytes into runtime values and back, by one of four forms. Decoding can inflate the
 * content first; encoding does not compress.
 */
#include "utils/resource/ResourceData.h"

#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"

namespace game {

rt::Value decodeData(DataType type, rt::ByteView content, bool compressed)
{
    // The inner call has compressed false by default, so exactly one layer is taken off.
    if (compressed) return decodeData(type, rt::inflate(content));
    switch (type) {
    case DataType::binary: return rt::make<rt::ByteBuffer>(rt::Bytes(content.begin(), content.end()));
    case DataType::object: return rt::amf3::decode(content);
    case DataType::string: return rt::toUtf8(content);
    case DataType::stringObject: return rt::json::parse(rt::toUtf8(content));
    }
    // Reached when a number outside the four was cast to DataType.
    throw rt::Error("no such form of content");
}

rt::Value decodeData(DataType type, rt::Bytes&& content, bool compressed)
{
    // Only plain binary content can take over the buffer; the other forms are built anew from it.
    if (type == DataType::binary && !compressed) return rt::make<rt::ByteBuffer>(std::move(content));
    return decodeData(type, rt::ByteView(content), compressed);
}

rt::Bytes encodeData(DataType type, const rt::Value& value)
{
    const auto bytes = [](rt::ByteView view) { return rt::Bytes(view.begin(), view.end()); };
    switch (type) {
    // The value has to be a ByteBuffer here, while the text form converts what it gets.
    case DataType::binary: return bytes(value.as<rt::ByteBuffer>()->view());
    case DataType::object: return rt::amf3::encode(value);
    case DataType::string: return bytes(rt::bytesOf(rt::toText(value)));
    case DataType::stringObject: return bytes(rt::bytesOf(rt::json::write(value)));
    }
    throw rt::Error("no such form of content");
}

} // namespace game
