// Roots for files in a new folder, which is gone after the case.
#pragma once

#include "runtime/io/File.h"

#include <filesystem>
#include <fstream>

struct Folders
{
    Folders()
    {
        std::string name = std::filesystem::temp_directory_path() / "vermilion-XXXXXX";
        if (!mkdtemp(name.data())) throw rt::Error("no folder can be made like " + name);
        path = name;
        rt::File::setRoots(path / "app", path / "data");
    }
    ~Folders() { std::filesystem::remove_all(path); }

    // Past all rules, as another program would.
    void put(const std::string& name, std::string_view text) const
    {
        std::filesystem::create_directories((path / name).parent_path());
        std::ofstream(path / name, std::ios::binary) << text;
    }

    std::filesystem::path path;
};

inline std::string textIn(const rt::File& file)
{
    const auto bytes = file.read();
    return bytes ? std::string(rt::textIn(*bytes)) : "(nothing)";
}
