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

    // --- Set by the screen, before it hands over the record
    static inline rt::Key nowArea, nowCity;
    static inline bool first = false; // nobody has moved yet
    static inline int state = IN;
    static inline rt::Value fightResult = nullptr;
    static inline bool isGiveUpFlag = false; // set by the controls

    static void updata(const rt::Value& fight);
    static void refreshTurn(); // takes "turn" and "game_turn" anew, when the replay has caught up with the record
    static void clear();

    // --- Taken from the record. Who only watches has the attacker's side as his own.
    static inline rt::Key id;
    static inline int turn = 0, game_turn = 0;
    static inline rt::Value startTeamArr, nowTeamArr, myTeamObj, enemyTeamObj;
    static inline int myTeamIndex = 0, enemyTeamIndex = 1;

    static const rt::Value& fightData(); // null without a fight
    static bool isOver();
    static bool isWin() { return rt::toInt(fightData()["winner"]) == myTeamIndex; }
    static bool isAI() { return !fightData()["type"].truthy(); }
    static bool isPvp();
    static int maxTurn() { return rt::toInt(fightData()["maxTurn"]); }
    static std::string storyId(); // "" without one
    static std::string tongJiId();

    // --- The player's part in it
    static bool witness(); // he is not the attacker
    static Station selfStation();
    static bool isMyControl(); // of the side that is to move
    static bool isMyBattle();
    static bool isMyControlBattle();
    static bool isMyTurn() { return (turn == myTeamIndex) != isOver(); }
    static int witnessNum();

    // --- The sides
    static bool isMyTeam(int team) { return team == myTeamIndex; }
    static std::string getTeamId(int team);
    static int getZhanliByTeam(int team);
    static int roleMove() { return rt::toInt(myTeamObj["roleMove"]); }
    static int myDot() { return rt::toInt(myTeamObj["skillDot"]); }
    static int myMaxDot() { return rt::toInt(myTeamObj["skillDotMax"]); }
    static int enemyDot() { return rt::toInt(enemyTeamObj["skillDot"]); }
    static int enemyMaxDot() { return rt::toInt(enemyTeamObj["skillDotMax"]); }
    static int curEnemySceneNum() { return rt::toInt(enemyTeamObj["sceneNum"]) + 1; }
    static int maxEnemySceneNum() { return enemyTeamObj["scene"].size(); }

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
    static rt::Value storyRule(const rt::Key& name, const rt::Value& otherwise);
    static std::string sceneOf(const rt::Value& fight);
    static void borrowGenerals();
    static void giveGeneralsBack();
};

} // namespace game
