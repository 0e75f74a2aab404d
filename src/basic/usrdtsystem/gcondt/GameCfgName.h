// The names of the main configurations.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct GameCfgName
{
    static inline const rt::Key BASIC_PUB{"basicPub"}; // general settings, one table a feature
    static inline const rt::Key LANUAGE{"language"};

    // --- Generals and their things
    static inline const rt::Key GEN_CON{"genCon"}, CREATEGEN{"createGen"}, BIOGRAPHY{"biography"};
    static inline const rt::Key FIGHT_SKILL{"fightSkill"}, JIANG_XING{"jiangXing"};
    static inline const rt::Key PROP_CON{"propCon"}, GOOD_CON{"goodCon"}, DES_EQU_INFO{"desEquInfo"};
    static inline const rt::Key HECHENGPATH{"synCfg"};

    // --- Cities; those of shared worlds differ from season to season
    static inline const rt::Key CITY_CON{"cityCon"}, CITYMASTERTALK{"cityMasterTalk"}, MISSCITYTAG{"missCityTag"};
    static inline const rt::Key PVP_CITY_CON{"pvpCityCon"}, PVP_CITY_CON_NEW{"pvpCityCon_new"};
    static inline const rt::Key PVP_CITY_DATA{"pvpCityData"}, PVP_CITY_DATA_NEW{"pvpCityData_new"};

    // --- What there is to do
    static inline const rt::Key TOTAL_MISSION_CON{"storyConfigMerge"}, TOTAL_STORY_CON{"storyListMerge"};
    static inline const rt::Key CHAPTERMISS{"chapterMiss"}, MODULE_OPENING{"moduleOpening"};
    static inline const rt::Key ACTIVEFIGHT{"activefight"};
    static inline const rt::Key YWT_LIST{"yanwutaiList"}, YWT_ADD_LIST{"yanwutaiAddList"};
};

} // namespace game
