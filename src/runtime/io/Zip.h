// Zip archives: reading what was downloaded, and making new ones. Where an entry may be written is for File::inside to
// decide, since names in archives may say anything.
#pragma once

#include "runtime/io/File.h"

struct zip;
struct zip_source;

namespace rt {

class Zip
{
public:
    static constexpr std::uint64_t usualLimit = std::uint64_t(2) << 30;

    // Throws when this is no archive, or when its entries together would be larger than the limit.
    explicit Zip(Bytes archive, std::uint64_t limit = usualLimit);
    explicit Zip(const File& archive, std::uint64_t limit = usualLimit); // read entry by entry, however large it is

    struct Entry
    {
        std::string name;
        std::uint64_t size = 0;
        bool isLink = false;
        bool isFolder() const { return name.ends_with('/'); }
    };
    const std::vector<Entry>& entries() const { return entries_; } // in the archive's own order
    Bytes read(std::size_t entry) const;                           // throws when the entry is damaged or locked

    struct Member
    {
        std::string name;
        Bytes bytes;
    };
    static Bytes pack(const std::vector<Member>& members); // the same members give the same bytes every time

private:
    void open(zip_source* source, std::uint64_t limit);
    void readEntries(std::uint64_t limit);

    struct Close
    {
        void operator()(zip* archive) const;
    };
    Bytes bytes_; // what the archive is read from, unless it is a file
    std::unique_ptr<zip, Close> archive_;
    std::vector<Entry> entries_;
};

} // namespace rt
