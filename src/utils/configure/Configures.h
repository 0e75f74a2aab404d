// The game's configurations: rules, texts and lists, each a tree with a version "ver", by name and language.
//
// Every one is shipped as a file; a newer copy lies in the storage directory. After each login the server sends what
// has changed since, and the notice CONFIG_REFRESH names it. The index "allcfginfo" tells of each whether it is the
// same on all servers and whether it is loaded at the start. Some are put together from others, as "mergeConfig" says.
//
// What getConfigure gives is shared: read it, do not change it.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

class Configures
{
public:
    static constexpr auto NAME = "Configures";
    static const rt::Key CONFIG_REFRESH; // its data is a record with the names of what changed

    static void doLoginPrepareConfig(); // at the start, before anybody asks for one

    static rt::Value getConfigure(const rt::Key& cfgName, const rt::Key& modKeyName); // null when there is none
    static void dltConfigure(const rt::Key& cfgName, const rt::Key& modKeyName); // from memory; it can be read again
    static bool isMergeCfgRelated(const rt::Key& mergeCfgName, const rt::Key& branchCfgName);

    // After the login. The game goes on in any case, so success is always true; one call at a time.
    using Refreshed = rt::Handler<void(bool success, const std::string& msg)>;
    static void refresh(const Refreshed& handler);

    static void forceWriteConfig(const rt::Key& cfgName, const rt::Value& cfgObj);            // in memory only
    static void forceResetAppDirConfig(const rt::Key& cfgName, bool writeToStoreDir = false); // to the shipped copy
};

} // namespace game
