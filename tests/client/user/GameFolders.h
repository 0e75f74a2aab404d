// Folders with the few tables that a login needs.
#pragma once

#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"

struct GameFolders : Folders
{
    GameFolders()
    {
        ship("allcfginfo", R"({"ver":1,"allcfginfo":{"cfgType":0,"toLocal":1},"cityData":{"cfgType":0,"toLocal":1},
            "genData":{"cfgType":0,"toLocal":1},"language":{"cfgType":0},"propCon":{"cfgType":0},"srvdiff":{"cfgType":1}})");
        // cC4_5 belongs to user0, whose place the player takes when his world is filled. cC4_6
        // belongs to uG1001, who also owns g1 in genData, so that world has a foreign lord with a
        // general.
        ship("cityData", R"({"ver":1,"cC4_5":{"masterId":"user0"},"cC4_6":{"masterId":"uG1001","lv":2}})");
        ship("language", R"({"ver":1,"app_resourceRefresh":"resources "})");
        ship("genData", R"({"ver":1,"g1":{"masterId":"uG1001","lv":5}})");
    }

    // Stores the JSON as AMF3 under the table's name.
    void ship(const std::string& table, std::string_view json) const
    {
        put("app/cfgs/simplified/allSrv/" + table, rt::textIn(rt::amf3::encode(rt::json::parse(json))));
    }
};
