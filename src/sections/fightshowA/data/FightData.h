// The fight that is being shown, and all that the show asks about it. The record is the live one of the player's data:
// pushes change it in place, and it runs ahead of the replay.
#pragma once

#include "basic/usrdtsystem/rules/fight/FightRecord.h"

namespace game {

class FightData
{
public:
    static constexpr auto NAME = "FightData";
    enum State
    {
        IN = -2, // it loads, and what comes before the first turn runs
        STARTING,
        WAITC, // for the player
        WAITS, // for the server
        PLAY,
        OVER,
        WAITC1 // for the other side
    };
    enum Station
    {
        ATTACKER,
        DEFENDER,
        WITNESS
    };
    static constexpr auto ZHENGXING = rules::openPositions;

    // --- From one turn to the next. Whoever brings the fight on says so here, and the others ask for the state.
    static void open(const rt::Key& area, const rt::Key& city, const rt::Value& fight);
    static void updata(const rt::Value& fight);
    static void refreshTurn(); // takes "turn" and "game_turn" anew, when the replay has caught up with the record
    static void beginMove();
    static void waitForMove() { state_ = isMyControl() ? WAITC : WAITC1; }
    static void waitForServer() { state_ = WAITS; }
    static void takeMoveBack() { state_ = WAITC; } // the server has not answered
    static void play() { state_ = PLAY; }
    static void end() { state_ = OVER; }
    static void clear();
    static State state() { return state_; }

    static void setGivingUp(bool givesUp) { isGiveUpFlag_ = givesUp; }
    static bool isGiveUpFlag() { return isGiveUpFlag_; }
    static void takeResult(const rt::Value& result) { fightResult_ = result; }
    static const rt::Value& fightResult() { return fightResult_; }

    // --- Which fight it is
    static const rt::Key& nowArea() { return nowArea_; }
    static const rt::Key& nowCity() { return nowCity_; }
    static const rt::Key& id() { return id_; }
    static bool first() { return first_; } // nobody had moved yet when it was opened
    static int turn() { return turn_; }
    static int game_turn() { return game_turn_; }
    static const rt::Value& startTeamArr() { return startTeamArr_; }
    static const rt::Value& nowTeamArr() { return nowTeamArr_; }

    static const rt::Value& fightData(); // null without a fight
    static bool isOver();
    static bool isWin() { return rt::toInt(fightData()["winner"]) == myTeamIndex_; }
    static bool isAI() { return !fightData()["type"].truthy(); }
    static bool isPvp();
    static int maxTurn() { return rt::toInt(fightData()["maxTurn"]); }
    static std::string storyId(); // "" without one
    static std::string tongJiId();

    // --- The player's part in it. Who only watches has the attacker's side as his own.
    static bool witness(); // he is not the attacker
    static Station selfStation();
    static bool isMyControl(); // of the side that is to move
    static bool isMyBattle();
    static bool isMyControlBattle();
    static bool isMyTurn() { return (turn_ == myTeamIndex_) != isOver(); }
    static int witnessNum();

    // --- The sides
    static const rules::SideRecord& myTeamObj() { return myTeamObj_; }
    static const rules::SideRecord& enemyTeamObj() { return enemyTeamObj_; }
    static int myTeamIndex() { return myTeamIndex_; }
    static int enemyTeamIndex() { return enemyTeamIndex_; }
    static bool isMyTeam(int team) { return team == myTeamIndex_; }
    static std::string getTeamId(int team);
    static int getZhanliByTeam(int team);
    static int roleMove() { return myTeamObj_.hasChangedPlaces(); }
    static int myDot() { return myTeamObj_.points(); }
    static int myMaxDot() { return myTeamObj_.mostPoints(); }
    static int enemyDot() { return enemyTeamObj_.points(); }
    static int enemyMaxDot() { return enemyTeamObj_.mostPoints(); }
    static int curEnemySceneNum() { return enemyTeamObj_.wave() + 1; }
    static int maxEnemySceneNum() { return enemyTeamObj_.waves(); }

    // --- What a story fight lays down
    static bool canAotu() { return storyRule("canAotu", true).truthy(); }
    static bool canQuit() { return storyRule("canQuit", true).truthy(); }
    static bool canClose() { return storyRule("canClose", true).truthy(); }
    static bool canSwitch() { return storyRule("canSwitch", true).truthy(); }
    static bool chooseAotu() { return storyRule("chooseAotu", false).truthy(); }
    static rt::Value guideData() { return storyRule("guide", nullptr).orFalsy(nullptr); }
    static rt::Value perLoadPar() { return storyRule("perLoadPar", nullptr).orFalsy(nullptr); }

    // --- How it is shown
    static std::string fightTopTip();
    static bool isShowEnemyHead();
    static bool noEnemyHead();
    static std::string fightScene() { return sceneOf(fightData()); } // "" when the fight names none
    static std::string fightSceneUrl();
    // The key, with its prefix for wide screens, of the scene that any fight asks for, downloaded or not; "" for none.
    static std::string wantedSceneKey(const rt::Value& fight, const rt::Key& area, const rt::Key& city);

    // --- Advice for a young lord (FightAdvice.cpp)
    static rt::Value showGenMissTip(const rt::Key& genKey); // {tip, self}, or null
    static std::string showStoryId();                       // to be played on the map afterwards; "" for none

private:
    static inline rt::Key nowArea_, nowCity_, id_;
    static inline State state_ = IN;
    static inline bool first_ = false, isGiveUpFlag_ = false;
    static inline int turn_ = 0, game_turn_ = 0, myTeamIndex_ = 0, enemyTeamIndex_ = 1;
    static inline rt::Value fightResult_ = nullptr, startTeamArr_, nowTeamArr_;
    static inline rules::SideRecord myTeamObj_, enemyTeamObj_;

    static rt::Value storyRule(const rt::Key& name, const rt::Value& otherwise);
    static std::string sceneOf(const rt::Value& fight);
    static void borrowGenerals();
    static void giveGeneralsBack();
};

} // namespace game
