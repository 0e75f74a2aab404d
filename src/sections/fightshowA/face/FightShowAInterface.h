// Where the controls, the effects and the stage of a fight ask things of each other. Teams are named by their index;
// what concerns a place on which nobody stands does nothing.
#pragma once

#include "sections/fightshowA/role/Fighter.h"

namespace game {

class FightShowAInterface
{
public:
    // --- The controls
    enum Status // {status} of what the controls hand over
    {
        SUBMIT,
        AUTO_ON,
        AUTO_OFF
    };
    static void showController(const rt::Value& data = {}); // the next move is due, or was made
    static void hideAllBottom();
    static void setTeamSkillDot(int team, int skillDot);
    static void showSkill(int pos, int team, const rt::Key& skillId);
    static void pushMoveText(const std::string& text);
    static void hideRoundNumber();

    // --- The heads, which only the player's side has
    static void showAttackAni(int pos, int team = 0);
    static void hideAttackAni(int pos, int team = 0);
    static void showLifeAni(int life, int pos, int team = 0);
    static void showDeathAni(int pos, int team = 0);

    // --- Fighters
    static void showSelected(int team, int pos, bool isShowName = false);
    static void hideSelected(int team, int pos, bool isShowName = false);
    static void hideTeamChance();
    static void setRoleHitChance(int pos, int team, double chance);
    static void setRolePlayState(int pos, int team, const rt::Value& turnTo);
    static void playRoleActionEffect(int pos, int team);
    // Without an action he goes on with his; without another target he faces as at the start.
    static void setRoleToward(Fighter& role, const std::string& action = {}, const rt::Ref<Fighter>& target = {});
    static void setRoleObjState(Fighter& role, int state); // 0: his own weapon; 1 and 2: the bow

    // --- What the player wants to see
    static bool canNoLvUpExp();
    static bool canPlayParticle();
    static bool canPlaySkillAni();
    static void setFrameRateScale(int level);
    static void endFrameRateScale();

    // --- Watching
    static void enterWitness();
    static void exitWitness();
};

} // namespace game
