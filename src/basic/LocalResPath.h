// Where the pictures, models, animations and scripts of single things lie, by the thing's id. Resources finds them.
#pragma once

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace game {

// Joins a folder constant, an id and an ending into the path of a resource; nothing is looked up
// on disk and no state is kept. Pictures go through picture(), which sets the folder before the id
// and ".atf" behind it. Ids that are filed under another prefix pass through with() first. Models,
// fight scenes, animations and scripts join their parts directly. Ids come in as views and a path
// goes out as a string of its own, so it stays valid after the id is gone.
class LocalResPath
{
    using Id = std::string_view;

public:
    // Folders end in a slash, because the methods below put the id straight behind them. Some are
    // shared on purpose of the layout: user icons lie among the props, and both kinds of activity
    // pictures in one folder.
    static constexpr Id USER_ICON_PATH = "textures/propIcon/", PROP_ICON_PATH = "textures/propIcon/",
                        GEN_MODULE_PATH = "fight/class/", GEN_ICON_PATH = "textures/genIcon/",
                        GEN_NAME_PATH = "textures/genNames/", GEN_HALF_BODY_PATH = "textures/genHalfBody/",
                        SK_ICON_PATH = "textures/skIcon/", MONEY_ICON_PATH = "textures/moneyIcon/",
                        CITY_FIGHTSCENE_PATH = "fight/scene/", CITY_ICON_PATH = "textures/cityIcon/",
                        CITY_NAME_PATH = "textures/cityNames/", CITY_PVP_NAME_PATH = "textures/pvpcityNames/",
                        CITY_PVP_MAP_PATH = "fight/map/pvpmap/iteamtexture/",
                        CITY_PVP_MAP_PATH_NEW = "fight/map/pvpmap/iteamtexture_new/",
                        GOOD_ICON_PATH = "textures/goodIcon/", PAY_ICON_PATH = "textures/payIcon/",
                        TEQUAN_ICON_PATH = "textures/tequanIcon/", ANI_OBJ_PATH = "ani/data/",
                        ATV_IMG_PATH = "textures/atvList/", ATV_TAGIMG_PATH = "textures/atvList/",
                        USER_HEADICON_PATH = "textures/userIcon/", DY_SCRIPT_PATH = "scripts/";

    // --- Generals. Names and half bodies have ids of their own, made from the icon's: "gh1001" is "g1001" and
    // "ghb1001".
    static std::string getGenIconPath(Id id) { return picture(GEN_ICON_PATH, id); }
    static std::string getGenHalfBodyPath(Id id) { return picture(GEN_HALF_BODY_PATH, with(id, "gh", "ghb")); }
    static std::string getGenNamePath(Id id) { return picture(GEN_NAME_PATH, with(id, "gh", "g")); }
    // A path without an ending: the id directly follows the folder.
    static std::string getGenModelPath(Id id) { return rt::textOf(GEN_MODULE_PATH, id); }
    static std::string getSkillIconPath(Id id) { return picture(SK_ICON_PATH, id); }

    // --- Things and money
    static std::string getPropIconPath(Id id) { return picture(PROP_ICON_PATH, id); }
    static std::string getGoodIconPath(Id id) { return picture(GOOD_ICON_PATH, id); }
    static std::string getMoneyIconPath(Id id) { return picture(MONEY_ICON_PATH, id); }
    static std::string getPayIconPath(Id id)
    {
        // "pay" may stand anywhere in the id. "pay6" gives "textures/payIcon/pay6.atf", while
        // "1001" falls back to "textures/propIcon/1001.atf".
        return id.find("pay") == Id::npos ? getPropIconPath(id) : picture(PAY_ICON_PATH, id);
    }
    static std::string getTequanIconPath(Id id) { return picture(TEQUAN_ICON_PATH, id); }

    // --- Players
    static std::string getUserIconPath(Id id) { return picture(USER_ICON_PATH, rt::textOf("p100", id)); }
    static std::string getUserHeadIconPath(Id name) { return picture(USER_HEADICON_PATH, name); }
    static std::string getAnonIconPath(int type = 0)
    {
        return getUserHeadIconPath(type ? "chat_sysHead_ano_cir" : "chat_sysHead_ano");
    }

    // --- Cities
    static std::string getCityIconPath(Id id) { return picture(CITY_ICON_PATH, id); }
    // "c12" is looked for as "cn12": the icon keeps the plain id, the name picture takes the
    // longer prefix.
    static std::string getCityNamePath(Id id) { return picture(CITY_NAME_PATH, with(id, "c", "cn")); }
    static std::string getPvpCityNamePath(Id id) { return picture(CITY_PVP_NAME_PATH, with(id, "c", "cn")); }
    // The scene is a folder of its own: "s1" gives "fight/scene/s1/data".
    static std::string getCityFightScenePath(Id scene) { return rt::textOf(CITY_FIGHTSCENE_PATH, scene, "/data"); }
    // Indices count from 0 but the pictures from 1, so index 0 gives "1.atf". The new maps below
    // count alike.
    static std::string getCityPvpMapPath(int index) { return picture(CITY_PVP_MAP_PATH, rt::toText(index + 1)); }
    static std::string getNewCityPvpMapPath(int index) { return picture(CITY_PVP_MAP_PATH_NEW, rt::toText(index + 1)); }

    // --- Activities: "yidaizhao_2" has the picture of "yidaizhao"
    static std::string getAtvImgPath(Id id)
    {
        const auto line = id.find('_');
        // Without a "_" find gives npos and substr keeps the whole id; a "_" in first place also
        // keeps it whole, so the name is not cut to nothing.
        return picture(ATV_IMG_PATH, line ? id.substr(0, line) : id);
    }
    // Takes the name as it stands; a "_2" at its end is not cut off here.
    static std::string getAtvTagImgPath(Id name) { return picture(ATV_TAGIMG_PATH, name); }

    // --- Animations and scripts
    static std::string getAniPath(Id id) { return rt::textOf(ANI_OBJ_PATH, id, ".aniObj"); }
    static std::string getDyUrl(Id name) { return rt::textOf(DY_SCRIPT_PATH, name, ".as"); }

private:
    static std::string picture(Id folder, Id name) { return rt::textOf(folder, name, ".atf"); }
    static std::string with(Id id, Id part, Id other) { return rt::replaceFirst(id, part, other); }
};

} // namespace game
