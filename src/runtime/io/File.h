// Files below the program's three roots, and nowhere else.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Handler.h"

namespace rt {

class File
{
public:
    File() = default; // no file: it does not exist, and nothing can be written to it

    // --- The roots, given once at the start. Before that there is no file anywhere. Storage and documents are made in
    // the data folder. Empty: "app" beside the program, and the player's own data folder of the game.
    static void setRoots(std::string application, std::string data);
    static File application(); // read only, also by our own refusal to write
    static File storage();
    static File documents();                   // a folder of the game's own, never the player's
    static File beside(std::string_view name); // settings, secrets and the lock: out of reach of a wipe

    // --- Two ways to a path, and no third
    File resolve(std::string_view path) const; // paths that the program makes; absolute ones must lie in a root
    File inside(std::string_view path) const;  // every name from data, the server or an archive: no file for "..", ":",
                                               // a backslash, control characters, an empty or an absolute path

    explicit operator bool() const { return !path_.empty(); }
    bool exists() const;
    bool isFolder() const;
    std::uint64_t size() const;
    std::string name() const;
    File parent() const;
    std::vector<File> children() const; // sorted by name
    const std::string& path() const;    // for native calls: whatever was to be written there is there
    std::string address() const;        // "file://" and the path as it is, which resolve() takes back
    bool operator==(const File&) const = default;

    bool makeFolders() const;
    bool remove() const;     // true when nothing is there any more; a folder must be empty
    bool removeTree() const; // never through a link

    // Whole files. A write makes missing folders and replaces the old content in one step, so that a crash or a full
    // disk leaves either the old or the new.
    enum class Safety
    {
        ordinary,
        durable
    }; // durable also waits for the disk and shuts out other users: settings and secrets only
    std::optional<Bytes> read() const;
    bool write(ByteView bytes, Safety safety = Safety::ordinary) const;

    // Written by a worker in the order of the calls, with the content as it is now. Whatever else is done with the same
    // file or its folder first waits for it.
    void writeLater(Bytes bytes, const Handler<void(bool written)>& done = {}) const;
    static void finishWrites();

private:
    friend class FileStream;
    explicit File(std::string path) : path_(std::move(path)) {}
    bool isWritable() const;

    std::string path_;
};

} // namespace rt
