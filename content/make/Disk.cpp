#include "content/make/Disk.h"

#include "runtime/value/Error.h"

#include <fstream>

namespace content {

std::optional<std::string> readFile(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    std::string all(std::size_t(file.tellg()), '\0');
    if (!file.seekg(0).read(all.data(), std::streamsize(all.size()))) return {};
    return all;
}

void writeFile(const std::filesystem::path& path, rt::ByteView bytes)
{
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    file.close();
    if (!file) throw rt::Error("could not write " + path.string());
}

} // namespace content
