// What stands at the top of an area's tree.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct RootKey
{
    // --- Of the player's own world and of shared ones
    static inline const rt::Key BASIC{"basic"};               // size of the map, state of the season
    static inline const rt::Key CITYS{"citys"};               // by city key
    static inline const rt::Key ROLES{"roles"};               // generals, by "uR" + uid and then by their own key
    static inline const rt::Key USERS{"users"};               // by "uU" + uid
    static inline const rt::Key FIGHTDATAALL{"fightDataAll"}; // by fight id
    static inline const rt::Key ROOT_KEY_QM_SLG_FIGHTS{"qmSLGFights"};
    static inline const rt::Key MISSIONS_INDEX_DT_KEY{"missionsDtIndex"}; // the missions that all players there share

    // --- Of the server
    static inline const rt::Key GANG{"gang"}, RANK{"rank"}, CFG{"cfg"};

    // --- The player's own blocks
    static inline const rt::Key DATA_INDEX3{"3"}; // items and pieces of generals
    static inline const rt::Key PROPS_AND_GEN_PIECES = DATA_INDEX3;
    static inline const rt::Key DATA_INDEX4{"4"}; // days of play, and where he is among other players
    static inline const rt::Key AREA_DATA_PVP = DATA_INDEX4;
    static inline const rt::Key DATA_INDEX7{"7"}; // battles, biographies, handbook
    static inline const rt::Key DATA_INDEX9{"9"}; // name, money, missions, counters: the main one
    static inline const rt::Key MONEY = DATA_INDEX9;
    static inline const rt::Key DATA_INDEX11{"11"}; // times of truce

    // --- Made with an area, so that they can always be read
    static inline const std::vector<rt::Key> AREAROOTKEYS{BASIC, CITYS, ROLES, USERS, FIGHTDATAALL};
    static inline const std::vector<rt::Key> PERSONALROOTKEYS{"0", "1", "2", "3",  "4",  "5",  "6",
                                                              "7", "8", "9", "10", "11", "12", "13"};
    static inline const std::vector<rt::Key> SERVERROOTKEYS{GANG, RANK, CFG};

    // --- What the server is asked for: at the login, and of an area that others share
    static inline const std::vector<rt::Key> loginReqIndexDtKeyVec{DATA_INDEX3, DATA_INDEX4, DATA_INDEX7, DATA_INDEX9,
                                                                   DATA_INDEX11};
    static inline const std::vector<rt::Key> areaPubDtKeys{MISSIONS_INDEX_DT_KEY};
};

} // namespace game
