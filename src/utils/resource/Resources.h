// Every asset of the game by its logical path: "textures/propIcon/p1001.atf".
//
// A path may have variants for an edition, a platform or a language; the most particular one counts. Its bytes lie in a
// file of their own or in a pack, as they were shipped or as they were downloaded since, whichever is newer. Which
// resources there are, and in which version, says the configuration "resList".
#pragma once

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Handler.h"
#include "utils/resource/ResourceData.h"
#include "utils/resource/ResourceEntry.h"

namespace game {

class Resources
{
public:
    static constexpr auto NAME = "Resources";

    // Builds of some channels have everything as plain files beside the program, and no lists. Set before init().
    static inline bool outList = false;
    // Empties the storage directory and ends the program. Done when a downloaded resource cannot be read.
    static inline rt::Handler<void()> wipeAndExit;

    static void init(); // once, after the configurations

    // --- Reading. Null when there is no such resource or it cannot be read. A path that begins with "/" or holds ":"
    // is a file below the program's own roots. The requester stands in reports.
    static rt::Value readData(const rt::Key& requester, std::string_view path, DataType type);
    // The same for what can run: only as the makers of the game delivered it, which the signed configuration
    // "resDigests" tells.
    static rt::Value readChecked(const rt::Key& requester, std::string_view path, DataType type);
    static bool hasData(std::string_view path);

    // --- Where it is. Places that are not known are "".
    static std::string getPathCRC32(std::string_view path, std::string_view pathBack = {}); // its key in all lists
    static std::vector<std::string> getPathCrcs(std::string_view path); // under every directory that may hold it
    static std::string getRealDir(std::string_view path);
    static std::string getRealPath(std::string_view path);
    static std::string getCRCPath(std::string_view path);
    static std::string getPackagePath(std::string_view path);            // for what the system itself opens
    static std::optional<LocalEntry> getPathInfo(std::string_view path); // of the copy that is read

    // --- Downloads
    static constexpr std::int64_t isCurrent = -1;
    // The bytes to fetch for a newer copy. What is to be fetched is added to the list: the path, or the archive that
    // holds it together with others, for which only its first resource counts.
    static std::int64_t isUpdate(std::string_view path, std::vector<std::string>& list, bool checkZip = false);
    static bool writeData(const std::string& key, const rt::Value& data, DataType type);
    static bool dltFile(const std::string& key); // the downloaded copy
};

} // namespace game
