// The files of the tree as text, for the rules of the house.
#pragma once

#include <filesystem>
#include <fstream>

inline std::string textOfFile(const std::filesystem::path& path)
{
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

inline std::map<std::string, std::string> sourcesIn(const std::filesystem::path& folder) // by their paths from there
{
    std::map<std::string, std::string> all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (const auto ending = entry.path().extension(); ending == ".h" || ending == ".cpp" || ending == ".inc")
            all[entry.path().lexically_relative(folder)] = textOfFile(entry.path());
    return all;
}

// What stands between each such beginning and the next such end.
inline std::vector<std::string_view> allBetween(std::string_view text, std::string_view begin, char end)
{
    std::vector<std::string_view> all;
    for (auto at = text.find(begin); at != text.npos; at = text.find(begin, at)) {
        at += begin.size();
        all.push_back(text.substr(at, text.find(end, at) - at));
    }
    return all;
}
