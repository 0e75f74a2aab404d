/*
 * Reads and writes a regular file through its descriptor and keeps no position of its own: the
 * kernel's file offset is the position. Texts, and values that are written, pass through the byte
 * calls, while reading a value maps the file and then moves the offset behind what was decoded. In
 * mode "write" the descriptor comes from a Replacement, and only close() puts the new content in
 * place, so a writer has to call it before the stream goes.
 */
#include "runtime/io/FileStream.h"

#include "runtime/io/Replacement.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Text.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace rt {

namespace {

constexpr std::uint64_t harmless = 1 << 20; // to take memory for; asking for the size would cost more than reading

// Mode "write" does not come here: the constructor has returned by then.
constexpr int flagsOf(FileStream::Mode mode)
{
    switch (mode) {
    case FileStream::Mode::update: return O_RDWR | O_CREAT;
    case FileStream::Mode::append: return O_RDWR | O_CREAT | O_APPEND;
    default: return O_RDONLY;
    }
}

struct Mapping
{
    // mmap() takes only offsets that are multiples of the page size, so the mapping starts at 0
    // and not at the stream's position.
    Mapping(int descriptor, std::uint64_t end) : length(end)
    {
        start = mmap(nullptr, length, PROT_READ, MAP_SHARED, descriptor, 0);
    }
    ~Mapping()
    {
        if (start != MAP_FAILED) munmap(start, length);
    }
    ByteView view() const { return {static_cast<const std::uint8_t*>(start), length}; }

    std::size_t length;
    void* start;
};

} // namespace

FileStream::FileStream(const File& file, Mode mode) : name_(file.name())
{
    if (!file) throw Error("there is no such place for a file");
    if (mode != Mode::read && !file.isWritable()) throw Error("\"" + name_ + "\" may not be written to");
    if (mode == Mode::write) {
        replacement_ = std::make_unique<Replacement>(file.path());
        descriptor_ = replacement_->descriptor();
        return;
    }
    if (mode != Mode::read) file.parent().makeFolders();
    descriptor_ = ::open(file.path().c_str(), flagsOf(mode) | O_CLOEXEC, 0666);
    if (descriptor_ < 0) throwSystemError("cannot open", name_);
    struct stat about;
    // open() succeeds for devices too, so the kind is asked for afterwards. The descriptor is
    // closed by hand, since no destructor runs when a constructor throws.
    if (fstat(descriptor_, &about) || !S_ISREG(about.st_mode)) {
        ::close(descriptor_);
        throw Error("\"" + name_ + "\" is no file");
    }
    // O_APPEND moves the offset only when something is written; until then position() would say 0.
    if (mode == Mode::append) setPosition(size());
}

FileStream::~FileStream()
{
    if (descriptor_ >= 0 && !replacement_) ::close(descriptor_);
}

std::uint64_t FileStream::position() const
{
    const auto position = ::lseek(descriptor_, 0, SEEK_CUR);
    if (position < 0) throwSystemError("cannot use", name_);
    return std::uint64_t(position);
}

void FileStream::setPosition(std::uint64_t position)
{
    if (::lseek(descriptor_, off_t(position), SEEK_SET) < 0) throwSystemError("cannot use", name_);
}

std::uint64_t FileStream::size() const
{
    struct stat about;
    if (fstat(descriptor_, &about)) throwSystemError("cannot use", name_);
    return std::uint64_t(about.st_size);
}

std::uint64_t FileStream::available() const
{
    const auto at = position(), end = size();
    // The position may lie beyond the end, where the unsigned difference would wrap.
    return at < end ? end - at : 0;
}

void FileStream::read(std::span<std::uint8_t> target)
{
    std::size_t done = 0;
    while (done < target.size()) {
        const auto got = ::read(descriptor_, target.data() + done, target.size() - done);
        if (got < 0 && errno == EINTR) continue;
        if (got <= 0) {
            // lseek() may change errno, so the reason is kept first. If 300 of 1000 bytes had
            // come, the offset goes back by 300 to where the call began.
            const int reason = errno;
            ::lseek(descriptor_, -off_t(done), SEEK_CUR);
            if (got == 0) throw Error("\"" + name_ + "\" ends too early");
            errno = reason;
            throwSystemError("cannot read", name_);
        }
        done += std::size_t(got);
    }
}

Bytes FileStream::readBytes(std::uint64_t length)
{
    // With 2 MiB left, a request for 5 MiB fails here, before memory is taken. One of up to 1 MiB
    // skips the question, and read() finds the end.
    if (length > harmless && length > available()) throw Error("\"" + name_ + "\" ends too early");
    Bytes bytes(length);
    read(bytes);
    return bytes;
}

Bytes FileStream::readBytesAt(std::uint64_t position, std::uint64_t length)
{
    // The length is compared first, so that the subtraction cannot wrap. For 2 MiB out of a file
    // of 5 MiB, positions up to 3 MiB pass.
    if (length > harmless && (length > size() || position > size() - length))
        throw Error("\"" + name_ + "\" ends too early");
    Bytes bytes(length);
    for (std::size_t done = 0; done < length;) {
        const auto got = ::pread(descriptor_, bytes.data() + done, length - done, off_t(position + done));
        if (got == 0) throw Error("\"" + name_ + "\" ends too early");
        if (got < 0 && errno != EINTR) throwSystemError("cannot read", name_);
        if (got > 0) done += std::size_t(got);
    }
    return bytes;
}

std::string FileStream::readText(std::uint64_t length) { return toUtf8(readBytes(length)); }

Value FileStream::readValue()
{
    std::size_t at = position();
    const auto end = size();
    // This also keeps an empty file away from mmap(), which refuses a length of 0.
    if (at >= end) throw Error("\"" + name_ + "\" ends too early");
    const Mapping mapping(descriptor_, end); // nobody knows its length, and copying all the rest would take too long
    if (mapping.start == MAP_FAILED) throwSystemError("cannot read", name_);
    const Value value = amf3::decode(mapping.view(), at);
    // Decoding has moved "at" past the value. If it throws, the position is still the old one.
    setPosition(at);
    return value;
}

void FileStream::writeBytes(ByteView bytes) { writeAll(descriptor_, bytes, name_); }

void FileStream::writeValue(const Value& value) { writeBytes(amf3::encode(value)); }

void FileStream::startSaving() const { ::sync_file_range(descriptor_, 0, 0, SYNC_FILE_RANGE_WRITE); }

void FileStream::close()
{
    // Taken out first, so that a second close() and the destructor find -1 and do nothing, even if
    // this one throws.
    const int descriptor = std::exchange(descriptor_, -1);
    if (descriptor < 0) return;
    if (const auto replacement = std::move(replacement_))
        replacement->put();
    else if (::close(descriptor))
        throwSystemError("cannot close", name_);
}

} // namespace rt
