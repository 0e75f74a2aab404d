// Files that a worker writes in the order of the calls, while the game goes on.
#pragma once

#include "runtime/app/Worker.h"
#include "runtime/io/File.h"

namespace rt {

class FileWriter
{
public:
    static FileWriter& instance();

    using Done = Handler<void(bool written)>;
    // An empty path is a file that may not be written.
    void write(const std::string& path, Bytes bytes, const Done& done, File::Safety safety = File::Safety::ordinary);

    void waitFor(std::string_view path); // until nothing is left to write there, nor below it if it is a folder
    void finish();

private:
    friend FileWriter& singleton<FileWriter>();
    FileWriter() = default;

    struct Write
    {
        std::string path;
        Done done;
    };
    std::map<std::uint32_t, Write> writes_; // by number; the worker knows nothing else of them
    std::uint32_t lastNumber_ = 0;
    Worker worker_;
};

} // namespace rt
