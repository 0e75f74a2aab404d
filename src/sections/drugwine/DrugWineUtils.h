// The rules of the furnace and the brewery, applied to the player. A type is 0 for the furnace and 1 for the brewery.
//
//     DrugWineUtils::getCurDanLuLevel().level + 1        as it is shown
#pragma once

#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/rules/Workshops.h"

namespace game {

struct DrugWineUtils
{
    static constexpr auto NAME = "DrugWineUtils";
    static constexpr auto DRUG = "drug", WINE = "wine"; // the two products, as the quiz names them
    using Level = rules::WorkshopLevel;
    using Table = const rt::Value&;

    // --- Levels, after so much more experience. Those with a 2 stay on a level whose experience is just reached.
    static Level getCurDanLuLevel(int addExp = 0) { return levelOf(rules::FURNACE, addExp); }
    static Level getCurDanLuLevel2(int addExp = 0) { return levelOf(rules::FURNACE, addExp, true); }
    static Level getCurJiuFangLevel(int addExp = 0) { return levelOf(rules::BREWERY, addExp); }
    static Level getCurJiuFangLevel2(int addExp = 0) { return levelOf(rules::BREWERY, addExp, true); }
    static Level levelOf(int type, int addExp = 0, bool staysWhenFull = false);

    // --- Grades and batches
    static bool isCanUseForJiuFangDanLv(int type, const Level& levelCfg, Table jfdlCof, int propLevel);
    static bool isCanUseForJiuFangDanLvNum(int type, const Level& levelCfg, Table jfdlCof, int propLevel,
                                           int propNumType, int vip, Table vipConfig);
    static std::vector<int> getDanJiuNumArr(int type, int vip, Table vipConfig, Table jfdlCof); // none for other types
    static std::string getDanName(int type); // of a grade; "" for what is none
    static std::string getJiuName(int type);

    // --- For the screens of the family
    static const rules::Workshop& workshop(int type) { return rules::workshops[type != rules::FURNACE]; }
    static rt::Value recordOf(int type) { return mainBlock()[workshop(type).record]; }
    static std::int64_t coolDownEnd(int type) { return rt::toInt64(recordOf(type)["cdEndNewTime"]); }
    static rules::DayMakes dayMakes(int type);
    static int accelerations(int type);
    static std::string timeLeftOf(const rt::Key& missId); // of a mission that runs
    static int typeOf(const rt::Value& product) { return product == WINE ? rules::BREWERY : rules::FURNACE; }
    static void send(int type, CommandMembers members)
    {
        sendHome(type == rules::BREWERY ? NetCCmdType::WINE_MAKE : NetCCmdType::DRUG_MAKE, members);
    }
};

} // namespace game
