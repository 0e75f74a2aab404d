// The four forms in which files and resources hold their content. The numbers travel through the whole client.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Value.h"

namespace game {

enum class DataType
{
    binary,       // bytes, as a ByteBuffer
    object,       // one AMF3 value
    string,       // UTF-8 text
    stringObject, // JSON
};

// Compressed content is a zlib stream around any of them. What does not decode throws.
rt::Value decodeData(DataType type, rt::ByteView content, bool compressed = false);
rt::Value decodeData(DataType type, rt::Bytes&& content, bool compressed = false); // keeps the bytes it can keep
rt::Bytes encodeData(DataType type, const rt::Value& value);

} // namespace game
