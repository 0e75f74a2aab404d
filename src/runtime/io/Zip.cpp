/*
 * Reads zip archives from memory or a file and builds new ones in memory, through libzip. Both
 * constructors make a source and give it to open(), and readEntries() then lists the entries and
 * holds their claimed sizes against the limit before anything is unpacked. read() unpacks one
 * entry by its place in that list and checks its real length. pack() writes to a source in memory
 * and reads the finished archive back from it.
 */
#include "runtime/io/Zip.h"

#include "runtime/value/Error.h"
#include "runtime/value/Text.h"

#include <sys/stat.h>
#include <zip.h>

namespace rt {

namespace {

// Ties libzip's error to a scope, so that its text is freed even when fail() throws.
struct ZipError : zip_error_t
{
    ZipError() { zip_error_init(this); }
    ~ZipError() { zip_error_fini(this); }
};

[[noreturn]] void fail(const char* what, const zip_error_t* error)
{
    ZipError copy; // libzip never frees the text of a source's own error
    zip_error_set(&copy, zip_error_code_zip(error), zip_error_code_system(error));
    throw Error(std::string("Zip: ") + what + ": " + zip_error_strerror(&copy));
}

struct CloseEntry
{
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
struct FreeSource
{
    void operator()(zip_source_t* source) const { zip_source_free(source); }
};
using Source = std::unique_ptr<zip_source_t, FreeSource>;

// The source only points at the bytes (the 0 leaves them to the caller), so they have to outlive
// it.
Source sourceOf(ByteView bytes)
{
    ZipError error;
    Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error));
    if (!source) fail("no memory", &error);
    return source;
}

} // namespace

// Discarding writes nothing back and, unlike zip_close(), cannot fail.
void Zip::Close::operator()(zip* archive) const { zip_discard(archive); }

// The source is made from bytes_, which stays with the object, and not from the parameter, which
// is empty after the move.
Zip::Zip(Bytes archive, std::uint64_t limit) : bytes_(std::move(archive)) { open(sourceOf(bytes_).release(), limit); }

Zip::Zip(const File& archive, std::uint64_t limit)
{
    ZipError error;
    zip_source_t* source = zip_source_file_create(archive.path().c_str(), 0, -1, &error);
    if (!source) fail("unreadable archive", &error);
    open(source, limit);
}

void Zip::open(zip_source_t* source, std::uint64_t limit)
{
    // libzip takes the source over only when opening succeeds; until then a throw has to free it.
    Source owned(source);
    ZipError error;
    zip_stat_t stat;
    if (zip_source_stat(source, &stat)) fail("unreadable archive", zip_source_error(source));
    if (stat.size == 0) throw Error("Zip: an empty archive"); // libzip would begin a new one
    archive_.reset(zip_open_from_source(source, ZIP_RDONLY, &error));
    if (!archive_) fail("unreadable archive", &error);
    owned.release(); // the archive has it now
    readEntries(limit);
}

void Zip::readEntries(std::uint64_t limit)
{
    const auto count = zip_uint64_t(zip_get_num_entries(archive_.get(), 0));
    std::uint64_t left = limit;
    for (zip_uint64_t i = 0; i < count; ++i) {
        zip_stat_t stat;
        if (zip_stat_index(archive_.get(), i, 0, &stat)) fail("unreadable entry", zip_get_error(archive_.get()));
        if (!(stat.valid & ZIP_STAT_NAME) || !(stat.valid & ZIP_STAT_SIZE)) throw Error("Zip: an entry has no size");
        // Comparing with what is left avoids a sum that could overflow. With a limit of 100 and
        // sizes of 60 and 50, 40 are left and the second entry is refused.
        if (stat.size > left) throw Error("Zip: the archive holds more than is allowed");
        left -= stat.size;
        zip_uint8_t system = 0;
        zip_uint32_t attributes = 0;
        zip_file_get_external_attributes(archive_.get(), i, 0, &system, &attributes);
        // Unix keeps the file's mode in the upper 16 bits. If the attributes cannot be read, both
        // values stay 0 and the entry is no link.
        const bool isLink = system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
        // Each entry is added in libzip's order, so a place in entries_ is also the index that
        // read() gives to libzip.
        entries_.push_back({toUtf8(std::string_view(stat.name)), stat.size, isLink});
    }
}

Bytes Zip::read(std::size_t entry) const
{
    if (entry >= entries_.size()) throw Error("Zip: no such entry");
    const std::unique_ptr<zip_file_t, CloseEntry> file(zip_fopen_index(archive_.get(), entry, 0));
    if (!file) fail("unreadable entry", zip_get_error(archive_.get()));

    const std::size_t size = entries_[entry].size;
    Bytes bytes;
    std::size_t filled = 0;
    while (true) { // memory grows with what is really there, whatever size the archive claims
        // Starts with 1 MiB at most and doubles up to the claimed size: an entry of 3 MiB gets 1,
        // 2 and then 3.
        if (filled == bytes.size()) bytes.resize(std::min(size, std::max<std::size_t>(2 * filled, 1 << 20)));
        std::uint8_t beyond;
        // With all claimed bytes read, one more is asked for, to find out whether the entry really
        // ends there.
        const bool isFull = filled == size;
        const auto got = isFull ? zip_fread(file.get(), &beyond, 1)
                                : zip_fread(file.get(), bytes.data() + filled, bytes.size() - filled);
        if (got < 0) fail("damaged entry", zip_file_get_error(file.get()));
        // Before the claimed size is reached, 0 bytes mean that the entry is too short; after it,
        // a byte means that it is too long.
        if (isFull != (got == 0)) throw Error("Zip: an entry is not as long as the archive says");
        if (isFull) return bytes;
        filled += std::size_t(got);
    }
}

Bytes Zip::pack(const std::vector<Member>& members)
{
    constexpr zip_uint16_t firstDay = 1 << 5 | 1; // 1 January 1980, as all times of the archive: they mean nothing here
    if (members.empty()) throw Error("Zip: an archive needs a member");

    const Source target = sourceOf({});
    ZipError error;
    std::unique_ptr<zip, Close> archive(zip_open_from_source(target.get(), ZIP_TRUNCATE, &error));
    if (!archive) fail("no new archive", &error);
    // Closing the archive gives up its hold on the source. This second one keeps the result
    // readable afterwards.
    zip_source_keep(target.get());

    for (const auto& [name, bytes] : members) {
        // libzip reads the member's bytes only in zip_close(), so they must stay in place until
        // then.
        Source source = sourceOf(bytes);
        const auto index = zip_file_add(archive.get(), name.c_str(), source.get(), ZIP_FL_ENC_UTF_8);
        if (index < 0) fail("a member cannot be added", zip_get_error(archive.get()));
        // The archive owns the source only after a successful add; before that, a throw still
        // frees it here.
        source.release();
        zip_file_set_dostime(archive.get(), zip_uint64_t(index), 0, firstDay, 0);
    }
    if (zip_close(archive.get())) fail("the archive cannot be written", zip_get_error(archive.get()));
    // A successful zip_close() has freed the archive, so it must not be discarded as well. After a
    // failure it is still there, and Close discards it.
    archive.release();

    zip_stat_t stat;
    // The source now holds the finished archive, and its size tells how much to read.
    if (zip_source_stat(target.get(), &stat) || zip_source_open(target.get()))
        fail("the archive cannot be read back", zip_source_error(target.get()));
    Bytes packed(stat.size);
    const auto got = zip_source_read(target.get(), packed.data(), packed.size());
    zip_source_close(target.get());
    if (got != zip_int64_t(packed.size())) throw Error("Zip: the archive cannot be read back");
    return packed;
}

} // namespace rt
