// Requests about cities, in the player's own world and in the shared one.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoCityAction
{
    enum Type
    {
        REMOVE_CITY_PLUNDER = 101,
        SET_CITY_FIGHT_SCENE = 102,
        CITY_PVP_CHANGE_NAME = 103,
        CITY_POW_RECOMMEND = 104,
        CITY_LV_CHECK = 200
    };

    static void removeCityPlunder(const rt::Key& cityArea, const rt::Key& cityKey); // ends its tribute
    static void setCityFightScene(const rt::Key& cityArea, const rt::Key& cityKey, const rt::Value& rolesArr,
                                  const rt::Value& scene,
                                  const std::string& masterId = {}); // who defends it, and where
    static void setPvpCityName(const rt::Key& cityArea, const rt::Key& cityKey, const std::string& name);
    static void getCityPowRecommend(); // of all cities of his world
    static void checkCityGenIllegal(const rt::Key& cityArea, const rt::Key& cityKey, const std::string& masterId);
    static void checkCityLv(const rt::Key& cityArea, const rt::Key& cityKey);
};

struct DoPvpAction
{
    enum Type
    {
        WAR_LOG,
        END_TRUCE,
        SET_MEDIC,
        SET_STAR,
        SET_ADVISER,
        SEND_IN,
        BRING_HOME,
        DECLARE_WAR
    };

    static void getPvpLogs();
    static void clearFightMZTs();  // ends his truce
    static int getMianZhanTimes(); // how many seconds a truce lasts

    static void sendIn(const rt::Key& cityKey, const rt::Value& genKeys); // from his own world
    static void bringHome(const rt::Value& genKeys);
    static void declareWar(const rt::Key& cityKey); // on its owner

    // Without a general the post is emptied.
    static void setMedicGen(const rt::Key& cityKey, const rt::Key& genKey = {});
    static void setStarGen(const rt::Key& cityKey, const rt::Key& genKey = {});
    static void setAdviserGen(const rt::Key& cityKey, const rt::Key& genKey = {});
};

} // namespace game
