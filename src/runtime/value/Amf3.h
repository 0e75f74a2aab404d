// AMF3: the binary form in which trees are stored and sent. It keeps shared parts shared and allows cycles.
#pragma once

#include "runtime/value/ByteBuffer.h"

namespace rt::amf3 {

Bytes encode(const Value& value);
Value decode(ByteView bytes);     // one value at the start
Value decode(ByteBuffer& buffer); // one value at the position, which then stands right behind it
Value decode(ByteView bytes, std::size_t& position);
Value copy(const Value& value); // a copy that keeps shared parts and cycles, made by writing and reading

} // namespace rt::amf3
