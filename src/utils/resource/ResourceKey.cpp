/*
 * Makes the keys under which resources are listed, the row of directories that are tried for them,
 * and the number that a version is compared by.
 */
#include "utils/resource/ResourceKey.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace game {

std::string resourceKey(std::string_view directory, std::string_view path)
{
    // The directory's checksum seeds that of the path, so both together give the checksum of the
    // joined text, wherever it is cut.
    return rt::toHex(rt::digest::crc32(rt::bytesOf(path), rt::digest::crc32(rt::bytesOf(directory))));
}

std::vector<std::string> lookupDirectories(std::string_view gameType, std::string_view platform,
                                           std::string_view language)
{
    const auto directory = [](const auto&... parts) { return rt::textOf("res/", parts..., "/"); };
    std::vector<std::string> all;
    if (gameType != "qmr") {
        all.push_back(directory(gameType, "_", platform, "_", language));
        all.push_back(directory(gameType, "_", platform));
        all.push_back(directory(gameType, "_", language));
        all.push_back(directory(gameType));
    }
    const bool ownTexts = language != "simplified";
    if (ownTexts) all.push_back(directory(platform, "_", language));
    all.push_back(directory(platform));
    if (ownTexts) all.push_back(directory(language));
    all.emplace_back(publicDirectory);
    return all;
}

int clientNumber(std::string_view version)
{
    int number = 0, weight = 100;
    for (const auto& part : rt::split(version, ".")) {
        number += weight * rt::toInt(rt::Value(part));
        weight /= 10;
    }
    return number;
}

} // namespace game
