// Whole files without any ado: nothing is tried twice, and what goes wrong is an error of the caller's. A missing file
// or a folder reads as null; without a file or a value nothing is written.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/ByteBuffer.h"

namespace game {

class FileEditorLite
{
public:
    static rt::Value readBinary(const rt::File& file);
    static rt::Value readObject(const rt::File& file);       // one AMF3 value
    static rt::Value readString(const rt::File& file);       // UTF-8
    static rt::Value readObjectString(const rt::File& file); // JSON; null when it is none

    static void writeBinary(const rt::File& file, const rt::Ref<rt::ByteBuffer>& data); // empties the buffer
    static void writeObject(const rt::File& file, const rt::Value& data);
    static void writeString(const rt::File& file, std::string_view data);
    static void writeObjectString(const rt::File& file, const rt::Value& data);
};

} // namespace game
