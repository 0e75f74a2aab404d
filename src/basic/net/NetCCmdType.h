// The numbers of commands and of pushes, which share one range. Client and server both take them from here.
//
// Many commands are answered by the push of the same number. What begins with DISPATCH or DIAPATCH the server sends
// unasked, or in answer to a command of another number.
#pragma once

namespace game {

struct NetCCmdType
{
    enum Number : int
    {
        AREA_CITYS = 1, // asks for cities, and brings them whole
        DISPATCH_AREA_USERS = 2,
        DISPATCH_AREA_BASIC = 3,
        AREA_GENERALS = 4,
        DISPATCH_GEN_MOVE = 11,
        MAP_FIGHT = 12, // an attack on a city, or a march
        DISPATCH_NEW_GENERALS = 13,
        GEN_DESTORY = 14, // dismisses generals
        HAS_DRINK = 16,   // wine for generals
        HAS_PILL = 17,    // pills for generals
        GEN_ASST_ACTION = 19,
        DISPATCH_TAX = 20,
        GEN_TASK = 22,
        DRUG_COMMAND = 23,
        WINE_COMMAND = 24,
        FIGHT_COMMAND = 25,
        FIGHT_GIVE_UP = 26,
        FIGHT_CHANGE_POS = 27,
        FIGHT_ENTER_WITNESS = 28,
        FIGHT_EXIT_WITNESS = 29,
        ZHAOXIAN_COMMAND = 30,   // recruiting
        JINENGLOCK_COMMAND = 31, // JINENG is a skill
        JINENG_ACTIVE_COMMAND = 32,
        JINENG_REFRESH_COMMAND = 33,
        JINENG_LEVEL_UP_COMMAND = 34,
        GEN_SET_GOV_PST = 35, // a post in the government
        GEN_GRADE_UP = 36,
        GEN_CELL_EQU_CMD = 37,
        GEN_ACTION = 38,
        FIGHT_CONTROL_MYSELF = 39,
        BUY = 40,
        SELL = 41,
        PROP_USE = 45,
        CITY_APPOINT_DISMISS = 50,
        CITY_LV_UP = 51,
        CITY_SPY = 52,
        CITY_LIANJI = 53, // an attack on a resource city
        CITY_REFRESHLJ = 54,
        MISSION_ACTION = 60,
        START_MISSION_KEY = 70, // the fight of a mission
        YAN_WU_TAI_ADD = 75,    // the arena
        GANG_ACTION = 80,
        MAIL_ACTION = 81,
        SOCIAL_ACTION = 82,
        CHATTING = 83,
        VIP = 84,
        USR_INFO = 85,
        DO_ATV_ACTION = 86, // activities, and the forge
        DO_USR_ACTION = 87,
        SKILL_LIST_SELECT = 88,
        DO_COFFER_BARN_ACTION = 89,
        DISPATCH_USR_DT_CHG = 90,
        REFRESH_LOCAL_TIME = 91,
        DO_CITY_ACTION = 92,
        CITY_GEN_CHECK = 93, // a general stands in another's city
        WORLDBOSS_INFO = 94,
        DO_GEN_JIANGXING_ACTION = 95, // the stars of a general
        GANGBOSS_INFO = 96,
        WORLD_NOTICE = 99,
        DEL_ERROR_PROP_KEY = 100,
        DISPATCH_UIDLIST_FROM_NICKNAME = 101,
        DISPATCH_USR_INFO_FROM_UID = 102,
        DISPATCH_GANG_ACTION = 103,
        DISPATCH_ATV_ACTION = 105,
        DISPATCH_ARPG_ACTION = 106,
        DISPATCH_MAIL_ACTION = 107,
        DISPATCH_ZAOFAN_ACTION = 109, // a rebellion begins or ends
        DO_PVP_ACTION = 110,
        DISPATCH_CLEAN_HORSERUNNING = 111,
        DO_MINI_BATTLE_ACTION = 112,
        DO_BIOGRAPHY_ACTION = 113,
        DISPATCH_FORCE_LOGOUT = 114,
        DISPATCH_CHECK_VER = 115,
        DO_LIMITDEC = 116, // the limited draw
        FIGHT_DATA = 117,
        DO_MINI_BATTLE_ACTION_V1 = 118,
        DO_BIOGRAPHY_ACTION_V1 = 119,
        DISPATCH_AREA_FIGHTDATA = 120,
        DISPATCH_AREA_FIGHTDATA_CHANGE = 121,
        DISPATCH_AREA_CITY_CHANGE = 122,
        DISPATCH_AREA_USER_CHANGE = 123,
        DISPATCH_AREA_GENERAL_CHANGE = 124,
        FENG_HOU_ACTION = 126,            // the ennoblement war
        YUAN_BAO_CHOU_JIANG_ACTION = 127, // the draw of gold ingots
        FEMALE_LEARN_SKILL_ACTION = 128,
        DO_SKIP_FIGHT = 129,
        DO_CHAPTER_MISS = 130,
        DO_PLAYER_CUSTOM = 131,
        DO_KUANGHUA_MOHUA_ACTION = 132, // transformations of generals
        DO_CHOUJIANG_ACTION = 200,      // the board game
        DO_HECHENG_ACTION = 201,
        DO_MANUAL_ACTION = 202, // the handbook
        DO_COMPOSE_ACTION = 203,
        DO_TONGJI_ACTION = 204, // shares and reminders
        DO_PLAYER_ACTION = 205,
        MISSLIST_ACTION = 206,
        DO_CREATE_CUST_GENERAL = 207,
        DO_GUIDE_MISS_ACTION = 208,
        DO_FIGHT_POW_RECMD_ACTION = 209,
        DO_DYQC_WINE = 210, // a feast for many generals
        DO_DYQC_DRUG = 211,
        DO_SRV_ANY_ACTION = 212,
        DO_STATE_MOD_ZL_YANSHI = 213,
        DO_QM_SLG_FIGHT = 214, // fights on a grid
        DISPATCH_AREA_SLG_FIGHT_CHANGE = 215,
        DISPATCH_AREA_SLG_FIGHT_DELETE = 216,
        DISPATCH_FORCE_REFRESH_LOCAL_SLG_FIGHTS = 217,
        GET_AREA_PUB_DTS = 218,
        DISPATCH_AREA_MISSION_INDEX_DT = 219,
        BA_TIAN_LE = 220,
        DRUG_MAKE = 223,
        WINE_MAKE = 224,
        ATV_MISS = 996,
        GET_USR_DATA = 1000,
        SHARE_REWARD = 1003,
        DISPATCH_FIGHT_RESULT = 1012,
        DISPATCH_CITY_GET = 1013,
        DIAPATCH_DT3_CHANGE = 10003, // changes of the personal blocks
        DIAPATCH_DT4_CHANGE = 10004,
        DIAPATCH_DT7_CHANGE = 10007,
        DIAPATCH_DT9_CHANGE = 10009,
        DIAPATCH_DT11_CHANGE = 10011,
    };
};

} // namespace game
