/*
 * Puts new bytes into a temporary file in the target's own folder and renames it over the target.
 * The constructor reserves a number and opens the file, writeAll() fills its descriptor, put()
 * renames it, and the destructor removes what was not renamed. Replacement::write() runs these
 * steps in that order. The reserved numbers are shared by the whole process, under a lock, so two
 * writes at a time never use the same temporary name.
 */
#include "runtime/io/Replacement.h"

#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <set>
#include <unistd.h>

namespace rt {

namespace {

// The lowest number that no other write of this program has, so that leftovers are used again and never pile up.
class Numbers
{
public:
    int take()
    {
        const std::lock_guard held(lock_);
        int number = 0;
        // insert() refuses a number that is in the set: with 0 and 2 taken, the loop ends at 1.
        while (!taken_.insert(number).second)
            ++number;
        return number;
    }
    void giveBack(int number)
    {
        const std::lock_guard held(lock_);
        taken_.erase(number);
    }

private:
    std::mutex lock_;
    std::set<int> taken_;
};

Numbers& numbers()
{
    static Numbers& shared = *new Numbers; // workers may still write while the program ends
    return shared;
}

// Without a slash, npos + 1 wraps to 0 and the whole path is the name.
std::string_view nameIn(std::string_view path) { return path.substr(path.rfind('/') + 1); }

} // namespace

void throwSystemError(std::string_view what, std::string_view fileName)
{
    const std::string reason = std::generic_category().message(errno);
    throw Error(std::string(what) + " \"" + std::string(fileName) + "\": " + reason);
}

void writeAll(int descriptor, ByteView bytes, std::string_view fileName)
{
    while (!bytes.empty()) {
        const auto written = ::write(descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) throwSystemError("cannot write", fileName);
        // The system may take only a part: of 10 bytes with 4 written, the other 6 go round again.
        bytes = bytes.subspan(std::size_t(written));
    }
}

Replacement::Replacement(std::string path, File::Safety safety)
    : path_(std::move(path)),
      folder_(path_.substr(0, path_.rfind('/') + 1)),
      isDurable_(safety == File::Safety::durable),
      number_(numbers().take())
{
    std::error_code ignored; // opening tells
    std::filesystem::create_directories(folder_, ignored);
    temporary_ = folder_ + std::string(prefix) + std::to_string(number_);
    ::unlink(temporary_.c_str());
    // O_EXCL refuses a name that exists, so a leftover with this number has to be unlinked first.
    descriptor_ = ::open(temporary_.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, isDurable_ ? 0600 : 0666);
    if (descriptor_ >= 0) return;
    // A constructor that throws gets no destructor call, so the number goes back here.
    numbers().giveBack(number_);
    throwSystemError("cannot create", nameIn(path_));
}

Replacement::~Replacement()
{
    if (descriptor_ >= 0) {
        ::close(descriptor_);
        ::unlink(temporary_.c_str());
    }
    // Last, when the temporary name is free again; sooner, another write could take the number and
    // lose its file to the unlink above.
    numbers().giveBack(number_);
}

void Replacement::put()
{
    const bool waits = isDurable_ && waitsForDisk;
    // The content has to reach the disk before the rename, or a power cut could leave the name on
    // an incomplete file.
    if (waits && ::fsync(descriptor_)) throwSystemError("cannot save", nameIn(path_));
    // If this throws, the descriptor is still set and the destructor cleans up. After success it
    // becomes -1, as there is nothing left to unlink.
    if (::rename(temporary_.c_str(), path_.c_str())) throwSystemError("cannot replace", nameIn(path_));
    ::close(std::exchange(descriptor_, -1));
    if (!waits) return;
    const int folder = ::open(folder_.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    ::fsync(folder); // the content is safe; this makes its name so
    ::close(folder);
}

bool Replacement::write(const std::string& path, ByteView bytes, File::Safety safety)
{
    return attempt(
        [&] {
            Replacement replacement(path, safety);
            writeAll(replacement.descriptor(), bytes, nameIn(path));
            replacement.put();
            return true;
        },
        false);
}

} // namespace rt
