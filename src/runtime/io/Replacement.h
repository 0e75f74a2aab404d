// New content for a file, written beside it and put in its place in one step: whatever happens on the way, the file has
// either its old content or the new.
#pragma once

#include "runtime/io/File.h"

namespace rt {

class Replacement
{
public:
    explicit Replacement(std::string path, File::Safety safety = File::Safety::ordinary); // throws; makes folders
    ~Replacement();                                                                       // drops what was not put
    Replacement(const Replacement&) = delete;
    Replacement& operator=(const Replacement&) = delete;

    int descriptor() const { return descriptor_; }
    void put(); // throws, and the old content stays

    static inline bool waitsForDisk = true; // false where nothing has to outlive a power cut, as in a play script

    static bool write(const std::string& path, ByteView bytes,
                      File::Safety safety); // all of it; says whether it worked

    // What a killed program left behind; the next write takes it over.
    static bool isLeftover(std::string_view fileName) { return fileName.starts_with(prefix); }

private:
    static constexpr std::string_view prefix = ".new-";

    std::string path_, folder_, temporary_;
    bool isDurable_;
    int number_, descriptor_ = -1;
};

void writeAll(int descriptor, ByteView bytes, std::string_view fileName);
[[noreturn]] void throwSystemError(std::string_view what, std::string_view fileName); // with the reason in errno

} // namespace rt
