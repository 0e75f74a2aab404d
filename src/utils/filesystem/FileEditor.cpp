#include "utils/filesystem/FileEditor.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "utils/Log.h"

namespace game {

namespace {
constexpr std::size_t maxRetryTimes = 9;
constexpr std::string_view zipDir = "dats/", savedName = "saved", newerName = "newer", postfix = ".dat";
} // namespace

// Says whether it worked in the end.
template <class Work>
bool FileEditor::insist(std::string_view what, const Work& work)
{
    for (std::size_t retries = std::max(maxRetryTimes, openZipFiles_.size()) + 1; retries > 0; --retries) {
        inUse_ = nullptr;
        try {
            work();
            return true;
        } catch (const std::exception& error) {
            lastFailure_ = error.what();
            log(rt::textOf(what, ": ", lastFailure_));
        }
        closeZipFile(inUse_);
    }
    return false;
}

// --- Whole files

rt::Value FileEditor::readData(const rt::File& file, DataType type, bool uncompress)
{
    if (!file.exists()) {
        log("there is no file \"" + file.name() + "\"");
        return nullptr;
    }
    rt::Value content;
    insist("reading " + file.name(), [&] {
        auto bytes = file.read();
        if (!bytes) throw rt::Error("it cannot be opened");
        content = decodeData(type, std::move(*bytes), uncompress);
    });
    return content.orElse(nullptr);
}

bool FileEditor::writeData(const rt::File& file, DataType type, const rt::Value& data)
{
    if (!file || !data.truthy()) return false;
    return insist("writing " + file.name(), [&] {
        if (!file.write(encodeData(type, data))) throw rt::Error("the disk refused it");
    });
}

void FileEditor::writeDataAsync(const rt::File& file, DataType type, const rt::Value& data,
                                const rt::Handler<void(bool)>& handler)
{
    if (!file || !data.truthy()) return;
    auto bytes = rt::attempt([&] { return std::optional(encodeData(type, data)); }, {});
    if (!bytes) return handler(false);
    file.writeLater(std::move(*bytes), rt::handler(this, [this, file, type, data, handler](bool written) {
                        if (!written && closeZipFile())
                            writeDataAsync(file, type, data, handler);
                        else
                            handler(written);
                    }));
}

rt::File FileEditor::getFileByPath(std::string_view path)
{
    const auto stored = rt::File::storage().inside(path);
    return stored.exists() ? stored : rt::File::application().inside(path);
}

void FileEditor::dltFile(std::string_view path) { rt::File::storage().inside(path).removeTree(); }

// --- Packs

void FileEditor::init(const rt::Value& resList)
{
    if (!resList.truthy() || !zipFileGroup_.empty()) return;
    const auto storage = rt::File::storage(), application = rt::File::application();

    const auto saved = storage.inside(rt::textOf(zipDir, savedName, postfix));
    zipFileGroup_[ZipFileType::saved].push_back({saved, rt::FileStream::Mode::update, {}});
    savedZipSize_ = saved.size();

    auto& local = zipFileGroup_[ZipFileType::local];
    for (const rt::Value package : resList["packages"].items()) {
        const auto path = packPath(local.size());
        const auto shipped = application.inside(path);
        local.push_back({shipped.exists() ? shipped : storage.inside(path), rt::FileStream::Mode::read, {}});
        packageSizes_.push_back(std::uint64_t(std::max<std::int64_t>(rt::toInt64(package["size"]), 0)));
    }

    auto& newer = zipFileGroup_[ZipFileType::newPlayer];
    for (int i = 0; i < rt::toInt(resList["newerZipNum"]); ++i)
        newer.push_back(
            {application.inside(rt::textOf(zipDir, newerName, i, postfix)), rt::FileStream::Mode::read, {}});

    for (const auto type : {ZipFileType::saved, ZipFileType::newPlayer})
        for (std::size_t pack = 0; pack < zipFileGroup_[type].size(); ++pack)
            insist("opening a pack", [&] { use(type, pack); });
}

void FileEditor::dispose()
{
    openZipFiles_.clear();
    zipFileGroup_.clear();
    packageSizes_.clear();
    savedZipSize_ = 0;
}

rt::Value FileEditor::readZipData(ZipFileType type, std::uint64_t position, std::uint64_t length, DataType dataType,
                                  bool uncompress)
{
    if (!zipFileGroup_.contains(type)) return nullptr;
    constexpr std::string_view what = "reading from a pack";
    const bool isInOnePack = type != ZipFileType::local || packSlices(packageSizes_, position, length).size() < 2;
    if (dataType == DataType::object && !uncompress && isInOnePack) {
        rt::Value value;
        insist(what, [&] {
            const auto slice = slicesOf(type, position, 1).front();
            auto& stream = use(type, slice.pack);
            stream.setPosition(slice.offset);
            value = stream.readValue();
        });
        return value.orElse(nullptr);
    }

    rt::Bytes bytes;
    const bool isRead = insist(what, [&] {
        bytes.clear();
        for (const auto& slice : slicesOf(type, position, length)) {
            auto part = use(type, slice.pack).readBytesAt(slice.offset, slice.length);
            if (bytes.empty())
                bytes = std::move(part);
            else
                bytes.insert(bytes.end(), part.begin(), part.end());
        }
    });
    if (!isRead) return nullptr;
    try {
        return decodeData(dataType, std::move(bytes), uncompress).orElse(nullptr);
    } catch (const std::exception& error) {
        log(rt::textOf(what, ": ", error.what()));
        return nullptr;
    }
}

std::int64_t FileEditor::writeZipData(rt::ByteView data, std::int64_t position)
{
    if (zipFileGroup_.empty() || data.empty()) return -1;
    const auto place = position < 0 ? savedZipSize_ : std::uint64_t(position);
    const bool isWritten = insist("writing into the saved pack", [&] {
        auto& stream = use(ZipFileType::saved, 0);
        stream.setPosition(place);
        stream.writeBytes(data);
        savedZipSize_ = std::max(savedZipSize_, place + data.size());
    });
    if (isWritten) return std::int64_t(place);
    Log::pushLogToNet("[FileEditor] writeZipData 写文件失败" + lastFailure_);
    return -1;
}

std::vector<PackSlice> FileEditor::slicesOf(ZipFileType type, std::uint64_t position, std::uint64_t length) const
{
    if (type != ZipFileType::local) return {{0, position, length}};
    auto slices = packSlices(packageSizes_, position, length);
    if (slices.empty() && length) throw rt::Error("that lies behind the last pack");
    return slices;
}

rt::FileStream& FileEditor::use(ZipFileType type, std::size_t pack)
{
    ZipFile& file = zipFileGroup_.at(type).at(pack);
    inUse_ = &file;
    if (!file.stream) file.stream = std::make_unique<rt::FileStream>(file.file, file.mode);
    std::erase(openZipFiles_, &file);
    openZipFiles_.insert(openZipFiles_.begin(), &file);
    return *file.stream;
}

// The pack named, or else the one that was used the longest time ago. False when none is open.
bool FileEditor::closeZipFile(const ZipFile* pack)
{
    if (openZipFiles_.empty()) return false;
    auto place = std::ranges::find(openZipFiles_, pack);
    if (place == openZipFiles_.end()) --place;
    (*place)->stream.reset();
    openZipFiles_.erase(place);
    return true;
}

void FileEditor::log(const std::string& text) const
{
    if (logHandler) logHandler(text + "\n" + rt::Error(text).stack());
}

} // namespace game
