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
#include "utils/resource/UpdateItem.h"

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

    // --- Whole modules, such as a screen: the configuration "modrescheck" lists the paths that each of them needs. The
    // module "Resources" stands for all that no other one lists. One request runs at a time.
    enum UpdateCode
    {
        CODE_SUCCESS,  // everything is there
        CODE_MIS_LIST, // some downloads failed
        CODE_MAX_ITEM, // refused: too many requests are waiting
        CODE_CANCLE
    };
    using UpdateHandler = rt::Handler<void(int code, const std::vector<std::string>& failed)>;
    using UpdateProgress = rt::Handler<void(const UpdateItem& request, const std::string& path)>;
    // The request's id, or 0 when there was nothing to do or it was refused. Then the handler has been called already,
    // which may also happen to a request with an id. Under the key the settings remember how much of an unfinished
    // request came.
    static std::uint32_t updateResource(const rt::Key& moduleName, const UpdateHandler& comHandler = {},
                                        const UpdateProgress& proHandler = {}, const std::string& key = {},
                                        bool autoStart = true);
    static void setUpdateResRequestPause(std::uint32_t id, bool pause = true); // one that runs goes on
    static void dltUpdateResRequest(std::uint32_t id);                         // the running one only
    static const UpdateItem* getItemByKey(std::uint32_t id);                   // none once it has ended

    static rt::Value GetModuleCheckResource(const rt::Key& moduleName); // null when nothing is listed
    static void SetModuleCheckResource(const rt::Key& moduleName, const rt::Value& resources); // for this run

    static void RefreshResourceServers(); // the servers of downloads follow the current game server
};

} // namespace game
