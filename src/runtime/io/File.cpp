/*
 * Maps names to paths below a few root folders and does whole-file work on them. setRoots() has to
 * run first; until then the roots are empty and the lookups give no file. resolve() and inside()
 * build paths, and isWritable() guards writing and removing. path() first waits for a deferred
 * write to that path, so operations that go through it come after that write, while path_ is the
 * bare text.
 */
#include "runtime/io/File.h"

#include "runtime/io/FileStream.h"
#include "runtime/io/FileWriter.h"
#include "runtime/io/Replacement.h"

#include <filesystem>

namespace rt {

namespace fs = std::filesystem;

namespace {

struct Roots
{
    std::string application, data, storage, documents;
};
// Never destroyed, so files can still be used while other statics are torn down at exit.
Roots& roots()
{
    static Roots& shared = *new Roots;
    return shared;
}

// Works on the text alone, and drops a closing slash so that equal folders compare equal:
// "/d/a/../b/" becomes "/d/b".
std::string normal(const fs::path& path)
{
    std::string text = path.lexically_normal().string();
    if (text.size() > 1 && text.ends_with('/')) text.pop_back();
    return text;
}

bool liesIn(std::string_view path, std::string_view root)
{
    // The next character must be a slash, or "/d/storage2" would count as lying in "/d/storage".
    return !root.empty() && path.starts_with(root) && (path.size() == root.size() || path[root.size()] == '/');
}

bool liesInRoots(std::string_view path)
{
    const auto& [application, data, storage, documents] = roots();
    return liesIn(path, application) || liesIn(path, storage) || liesIn(path, documents);
}

std::string environment(const char* name)
{
    const char* text = std::getenv(name);
    return text && *text == '/' ? text : "";
}

std::string usualData()
{
    if (const auto data = environment("XDG_DATA_HOME"); !data.empty()) return data + "/vermilion";
    const auto home = environment("HOME");
    return home.empty() ? "" : home + "/.local/share/vermilion";
}

std::string usualApplication()
{
    std::error_code error;
    const auto program = fs::read_symlink("/proc/self/exe", error);
    return error ? "" : (program.parent_path() / "app").string();
}

bool isPlainName(std::string_view path)
{
    const auto isBad = [](char sign) {
        // Unsigned, since a signed char would make the bytes of UTF-8 names negative and thus
        // below 0x20.
        const auto code = std::uint8_t(sign);
        return code < 0x20 || code == 0x7F || sign == ':' || sign == '\\';
    };
    if (path.empty() || path.front() == '/' || std::ranges::any_of(path, isBad)) return false;
    return std::ranges::none_of(fs::path(path), [](const fs::path& part) { return part == ".."; });
}

} // namespace

void File::setRoots(std::string application, std::string data)
{
    if (application.empty()) application = usualApplication();
    if (data.empty()) data = usualData();
    FileWriter::instance(); // made on this thread, whoever asks for a file first
    auto& all = roots();
    all = {};
    if (!application.empty()) all.application = normal(fs::absolute(application));
    // Storage and documents stay empty then, and liesIn() matches nothing against an empty root,
    // so nothing is writable.
    if (data.empty()) return;
    all.data = normal(fs::absolute(data));
    all.storage = all.data + "/storage";
    all.documents = all.data + "/documents";
    std::error_code ignored;                   // whoever writes there will know
    fs::create_directories(all.data, ignored); // the lock is opened by its native path, before anything is written
}

File File::application() { return File(roots().application); }
File File::storage() { return File(roots().storage); }
File File::documents() { return File(roots().documents); }
File File::beside(std::string_view name) { return File(roots().data).inside(name); }

File File::resolve(std::string_view path) const
{
    if (path.starts_with("file://")) path.remove_prefix(7);
    const bool isWhole = path.starts_with('/');
    if ((path_.empty() && !isWhole) || path.find('\0') != path.npos) return {};
    // Dots are worked out before the check: from "/d/storage", "a/../b" stays inside, but
    // "../../x" becomes "/x" and is no file unless a root holds it.
    std::string whole = normal(isWhole ? fs::path(path) : fs::path(path_) / path);
    return liesInRoots(whole) ? File(std::move(whole)) : File();
}

File File::inside(std::string_view path) const
{
    if (path_.empty() || !isPlainName(path)) return {};
    std::string whole = normal(fs::path(path_) / path);
    // A name like "." leads back to the folder itself, which is no file inside it.
    return whole == path_ ? File() : File(std::move(whole));
}

const std::string& File::path() const
{
    FileWriter::instance().waitFor(path_);
    return path_;
}

bool File::exists() const
{
    std::error_code error;
    return !path_.empty() && fs::exists(path(), error);
}

bool File::isFolder() const
{
    std::error_code error;
    return fs::is_directory(path(), error);
}

std::uint64_t File::size() const
{
    std::error_code error;
    const auto size = fs::file_size(path(), error);
    return error ? 0 : size;
}

std::string File::name() const { return path_.substr(path_.rfind('/') + 1); }

File File::parent() const
{
    // Without any slash rfind() gives npos, and npos + 1 is 0, so an empty path has an empty
    // parent.
    std::string folder = path_.substr(0, path_.rfind('/') + 1);
    if (!folder.empty()) folder.pop_back();
    return liesInRoots(folder) ? File(std::move(folder)) : File();
}

std::vector<File> File::children() const
{
    std::vector<File> found;
    std::error_code error;
    // An error, also for a missing folder, ends the loop, and what was found so far is returned.
    for (fs::directory_iterator entry(path(), error), end; !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        if (!Replacement::isLeftover(name)) found.push_back(File(path_ + '/' + name));
    }
    std::ranges::sort(found, {}, &File::path_);
    return found;
}

std::string File::address() const { return path_.empty() ? "" : "file://" + path(); }

// Beside the roots stand single files only.
bool File::isWritable() const
{
    const auto& [application, data, storage, documents] = roots();
    if (liesIn(path_, storage) || liesIn(path_, documents)) return true;
    // The last slash must stand right after the data folder: with "/d", "/d/lock" passes (position
    // 2, size 2) and "/d/x/lock" does not. The application folder is excluded even if it stands
    // there.
    return liesIn(path_, data) && path_.rfind('/') == data.size() && path_ != application;
}

bool File::makeFolders() const
{
    if (!isWritable()) return false;
    std::error_code error;
    fs::create_directories(path(), error);
    // The error decides, since the call itself also returns false when the folders were already
    // there.
    return !error;
}

bool File::remove() const
{
    if (!isWritable()) return false;
    std::error_code error;
    fs::remove(path(), error);
    return !error;
}

bool File::removeTree() const
{
    if (!isWritable()) return false;
    std::error_code error;
    fs::remove_all(path(), error); // a link in it is removed as the link that it is
    return !error;
}

std::optional<Bytes> File::read() const
{
    return attempt(
        [this]() -> std::optional<Bytes> {
            FileStream stream(*this, FileStream::Mode::read);
            return stream.readBytes(stream.size());
        },
        {});
}

bool File::write(ByteView bytes, Safety safety) const
{
    // path() lets an earlier deferred write end first, so that it cannot land on top of this newer
    // content.
    return isWritable() && Replacement::write(path(), bytes, safety);
}

void File::writeLater(Bytes bytes, const Handler<void(bool)>& done) const
{
    // Takes path_ and not path(), which would wait for the very queue this call is meant to join.
    FileWriter::instance().write(isWritable() ? path_ : "", std::move(bytes), done);
}

void File::finishWrites() { FileWriter::instance().finish(); }

} // namespace rt
