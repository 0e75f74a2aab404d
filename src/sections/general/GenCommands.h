// Wine, pills and tasks for generals: what the client tests and offers before it asks the server. Nothing here waits
// for an answer.
//
//     GenCommands::startCommand(general, NetCCmdType::HAS_DRINK, isSuper, 1);
//     GenCommands::stopCommand(true);
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

struct GenCommands
{
    static constexpr auto NAME = "GeneralCommands";
    static constexpr int DELAY = 2000, INTERVAL = 1000; // ms
    using Generals = std::vector<rt::Ref<General>>;

    // --- Feeding. Unless a box tells why not, it is sent again and again until it is stopped.
    static int allPar(); // from this measure on he takes as much as he can, else one
    static void startCommand(const rt::Ref<General>& general, int command, bool isSuper, int par = 0);
    static void stopCommand(bool doOnece = false);
    static bool canGovPstLvUp(); // the general who was to be fed last

    // --- Tasks
    enum TaskRequest
    {
        SPEED_UP = 1,
        COMPLETE,
        GIVE_UP
    };
    static void taskStart(const rt::Ref<General>& general, int index) { multyTaskStart({general}, index); }
    static void multyTaskStart(const Generals& generals, int index);
    static void taskReqCommand(const rt::Ref<General>& general, int type, const rt::Value& price = {})
    {
        taskReqCommands({general}, type, price);
    }
    static void taskReqCommands(const Generals& generals, int type, const rt::Value& price = {});

    // --- Levels of wine and stages of pills
    static int getWineOrDrugType(const General& general, int command);
    static int getWineTlWithLv(int level);
    static int getWineLvWithPropId(const rt::Key& propId);
    static rt::Key getWinePropIdWithLv(int level);
    static rt::Key getWinePropIdWithLvSuper(int level);
    static rt::Key getDrugPropIdWithLv(int stage);
    static rt::Key getDrugPropIdWithLvSuper(int stage);
    static int getDrugLmtWithIndex(int stage);
    static int getDrugLmtOnlyIndex(int stage)
    {
        return getDrugLmtWithIndex(stage) - (stage ? getDrugLmtWithIndex(stage - 1) : 0);
    }
    static int getDrugNeedToIndex(const General& general, int stage)
    {
        return getDrugLmtWithIndex(stage) - general.hp();
    }
    static std::string getDrugNameWithLevel(int stage);
};

} // namespace game
