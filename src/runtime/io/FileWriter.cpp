/*
 * Gives file writes to a worker and keeps their handlers in writes_ under a number, which a job
 * posted back to the App uses to take the entry out and tell the result.
 */
#include "runtime/io/FileWriter.h"

#include "runtime/app/App.h"
#include "runtime/io/Replacement.h"

namespace rt {

FileWriter& FileWriter::instance() { return singleton<FileWriter>(); }

void FileWriter::write(const std::string& path, Bytes bytes, const Done& done, File::Safety safety)
{
    const std::uint32_t number = ++lastNumber_;
    writes_.emplace(number, Write{path, done});
    worker_.add([this, number, path, bytes = std::move(bytes), safety] {
        const bool written = !path.empty() && Replacement::write(path, bytes, safety);
        App::instance().post([this, number, written] {
            // Out of the map before done() runs, so a waitFor() in there does not meet it.
            const auto write = writes_.extract(number);
            write.mapped().done(written);
        });
    });
}

void FileWriter::waitFor(std::string_view path)
{
    // For "a/b" this finds "a/b" and "a/b/c", but not "a/bc".
    const auto isThere = [path](const auto& entry) {
        const std::string& written = entry.second.path;
        return written.starts_with(path) && (written.size() == path.size() || written[path.size()] == '/');
    };
    if (!writes_.empty() && !path.empty() && std::ranges::any_of(writes_, isThere)) finish();
}

void FileWriter::finish() { worker_.finish(); }

} // namespace rt
