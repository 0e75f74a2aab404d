#include "content/make/Words.h"

#include "runtime/value/Text.h"

#include <fstream>

namespace content {

rt::Value readWords(const std::string& folder, std::string_view feature)
{
    const auto path = folder + "/" + std::string(feature) + ".txt";
    const auto words = rt::record();
    std::ifstream file(path);
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        if (rt::trim(line).empty() || line.starts_with('#')) continue;
        const auto equals = line.find('=');
        const auto key = rt::trim(std::string_view(line).substr(0, equals));
        if (equals == std::string::npos || key.empty() || words.has(key) || !rt::isUtf8(line))
            throw rt::Error(path + " line " + std::to_string(number) + " is no new \"key = text\"");
        words.set(key, rt::replaceAll(rt::trim(std::string_view(line).substr(equals + 1)), "\\n", "\n"));
    }
    return words;
}

} // namespace content
