// Who a fighter is, and by what rules he strikes and is struck. Buffs, conditions, formulas and level data read and
// write these fields by name, through the table in SceneObjectNames.cpp. An empty text is none.
#pragma once

#include "runtime/value/Value.h"

namespace game::world {

struct FighterFields
{
    // --- Who he is
    std::string name, classID;
    std::string masterID;       // whose bullet or helper he is: that one has the credit
    std::string currentGroupID; // the side that counts for blows; it follows groupID
    int level = 1, online = 0;
    bool isBoss = false, interest = false; // the second one: he shows his poses for the village
    int flySoulNum = 0;                    // the souls that rise when he dies

    // --- Whom he strikes
    int isAttack = 1;
    int isHit = 1;                  // 0: his blows and his poisons do no harm
    std::string enemyTargetID;      // nobody else
    rt::Value noAttackGroupID;      // nobody of these sides
    int isInFrustumActive = 0;      // only while he is seen,
    int isInFrustumCash = 0;        // and he was seen in the last frame
    double attackAreaFactor = 1;    // by which his blows reach farther
    double breakOffEnemyWeight = 1; // the chance that they shake others
    int isNowActionCrit = 0;        // critical blows are twice as likely in his present action
    bool attackBoss = false;        // his last blow has struck a boss

    // --- How he takes blows. Buffs change some of these for a time; then they have the values that end in "Org" again.
    void setBeAttacked(int can) { isBeAttacked = isBeAttackedOrg = can; }
    int isBeAttacked = 1, isBeAttackedOrg = 1, isBeCatch = 1;
    int breakOffEnemy = 1, breakOffEnemyOrg = 1;
    int hasHitAction = 1;
    double hitPacent = 1, defenceAreaFactor = 1; // the chance that he is shaken, and by what he is easier to strike
    bool beAimed = true, isBeAttackFly = true;
    int bodyExtY = 0; // how much higher than his place he is aimed at
    int stepState = 0;
    rt::Value immune; // by "r" and a role's id: {weaponImmune}
    std::string igBufferType;
    double dieNowUpLife = 0; // the share of his life with which he gets up again, once
    int nowDieIndex = 0;     // which of his deaths he dies

    // --- How he is seen and heard
    double soundScale = 1;
    bool frameTrigger = false, hitednored = false, revealEnable = true; // the second one: no flash at a blow
};

} // namespace game::world
