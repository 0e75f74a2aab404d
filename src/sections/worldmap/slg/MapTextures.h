// The pictures that the map puts on its models: flags, and the items over resource cities.
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "utils/textures/Textures.h"
#include "utils/user/UserData.h"

namespace game {

struct FlagTextureManager
{
    static constexpr auto NAME = "FlagTextureManager";

    // Rows {texture, color}: of a kingdom's flag, of an owner in the campaign, and of a city's in either area.
    static rt::Value rowOfFlag(int flagId) { return rows()[rt::textOf("flag", flagId)]; }
    static rt::Value rowOfOwner(const std::string& uid)
    {
        return rows()[uid].orElse(rows()[uid == UserData::uid() ? "uid" : "uG1013"]);
    }
    static std::uint32_t colorOf(const City& city) // 0 for a city that is nobody's
    {
        if (city.masterId().empty()) return 0;
        const rt::Value row = city.isPvpCity() ? rowOfFlag(city.flag()) : rowOfOwner(city.masterId());
        return std::uint32_t(rt::toInt(row["color"]));
    }

    static rt::Ref<rt::Texture> getFlagTexture(int flagId) // none for a flag that there is not
    {
        const rt::Value texture = rowOfFlag(flagId)["texture"];
        if (!texture.truthy()) return {};
        return Textures::getTextureByUrl(NAME, rt::textOf("fight/map/city/flag/", texture, ".atf"), false, false);
    }

private:
    static rt::Value rows() { return ConFightBase::instance().atStart().flagCfg; }
};

struct PropTextureManager
{
    static constexpr auto NAME = "PropTextureManager";

    static rt::Ref<rt::Texture> getPropTexture(const std::string& iconUrl)
    {
        return Textures::getTextureByUrl(NAME, iconUrl, false, false);
    }
};

} // namespace game
