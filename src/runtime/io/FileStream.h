// A file that is read or written piece by piece. Whatever fails is an error here, a short read included.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/Value.h"

namespace rt {

class Replacement;

class FileStream
{
public:
    enum class Mode
    {
        read,
        write,  // new content, put in place by close(); without it the old content stays
        update, // read and write in place; made if missing
        append
    };
    FileStream(const File& file, Mode mode);
    ~FileStream();
    FileStream(const FileStream&) = delete;
    FileStream& operator=(const FileStream&) = delete;

    std::uint64_t position() const;
    void setPosition(std::uint64_t position);
    std::uint64_t size() const;
    std::uint64_t available() const; // from the position to the end

    // Reading past the end throws and leaves the position.
    void read(std::span<std::uint8_t> target);
    Bytes readBytes(std::uint64_t length);
    Bytes readBytesAt(std::uint64_t position, std::uint64_t length); // the stream stays where it is
    std::string readText(std::uint64_t length);
    Value readValue(); // one AMF3 value, however long it is

    // Nothing is held back: whoever reads the same file sees it at once.
    void writeBytes(ByteView bytes);
    void writeText(std::string_view text) { writeBytes(bytesOf(text)); } // without a length
    void writeValue(const Value& value);
    void startSaving() const; // lets the disk begin now, not in half a minute, and does not wait for it

    void close();

private:
    std::string name_;
    std::unique_ptr<Replacement> replacement_; // in mode "write"
    int descriptor_ = -1;
};

} // namespace rt
