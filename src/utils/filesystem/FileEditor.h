// All files of the client: whole ones in the four forms of DataType, and the packs in which most resources lie as
// slices.
//
// Packs stay open between reads. What fails is tried again, each time with one pack fewer open, since too many open
// files may be the reason. Nothing here throws.
#pragma once

#include "runtime/io/FileStream.h"
#include "utils/resource/ResourceData.h"
#include "utils/resource/ResourceEntry.h"

namespace game {

enum class ZipFileType
{
    saved,     // what was downloaded: one file in the storage directory that grows
    local,     // what is shipped: "res/pack0" and so on, laid end to end
    newPlayer, // further shipped packs, of which only the first one is read
};

class FileEditor
{
public:
    static FileEditor& instance() { return rt::singleton<FileEditor>(); }

    // --- Whole files. A read gives null when it fails; null, 0, false and "" are not written.
    rt::Value readData(const rt::File& file, DataType type, bool uncompress = false);
    bool writeData(const rt::File& file, DataType type, const rt::Value& data);
    // With the content as it is now. Without a file or a value nobody is called.
    void writeDataAsync(const rt::File& file, DataType type, const rt::Value& data,
                        const rt::Handler<void(bool written)>& handler = {});

    static rt::File getFileByPath(std::string_view path); // the stored one, or else where a shipped one would be
    static void dltFile(std::string_view path);           // a stored file or folder with all that is in it

    // --- Packs, as the shipped index names them: {packages: [{size}], newerZipNum}
    void init(const rt::Value& resList);
    void dispose();

    // One AMF3 value that is not compressed is read as long as it is, whatever the length says, unless it goes on in
    // the next pack.
    rt::Value readZipData(ZipFileType type, std::uint64_t position, std::uint64_t length, DataType dataType,
                          bool uncompress = false);
    static constexpr std::int64_t atEnd = -1;
    std::int64_t writeZipData(rt::ByteView data, std::int64_t position = atEnd); // where it is now, or -1
    std::uint64_t savedZipSize() const { return savedZipSize_; }                 // where the next one would be added

    std::function<void(const std::string&)> logHandler; // hears of every failure

private:
    friend FileEditor& rt::singleton<FileEditor>();
    FileEditor() = default;

    struct ZipFile
    {
        rt::File file;
        rt::FileStream::Mode mode;
        std::unique_ptr<rt::FileStream> stream; // while it is open
    };

    template <class Work>
    bool insist(std::string_view what, const Work& work);
    bool closeZipFile(const ZipFile* pack = nullptr);
    void log(const std::string& text) const;

    std::vector<PackSlice> slicesOf(ZipFileType type, std::uint64_t position, std::uint64_t length) const;
    rt::FileStream& use(ZipFileType type, std::size_t pack); // open

    std::map<ZipFileType, std::vector<ZipFile>> zipFileGroup_;
    std::vector<std::uint64_t> packageSizes_; // of the group "local"
    std::vector<ZipFile*> openZipFiles_;      // the last used first
    const ZipFile* inUse_ = nullptr;          // of the present attempt
    std::uint64_t savedZipSize_ = 0;
    std::string lastFailure_;
};

} // namespace game
