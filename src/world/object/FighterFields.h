// The plain fields of a fighter. Buffs, conditions and formulas reach them by these names, through the table in
// SceneObjectNames.cpp. Times are steps of the scene, and an empty text is none.
#pragma once

#include "runtime/scene/Vec3.h"
#include "runtime/value/Value.h"
#include "world/object/Actions.h"

namespace game::world {

struct FighterFields
{
    // --- Who it is
    std::string name, classID, uid, headPic, areaID;
    std::string masterID;       // whose bullet or helper it is: he has the credit
    std::string currentGroupID; // the side that counts for blows; it follows groupID
    rt::Value noAttackGroupID;
    int level = 1, online = 0;
    bool isBoss = false, interest = false; // the second one: it shows its poses for the village

    // --- Attributes. Each time they are worked out anew from the bases, which end in "Org".
    double attack = notGiven, defence = notGiven, crit = notGiven, critFactor = notGiven;
    double sDmgRdc = 0, sDmgAmp = 0;     // shares taken off the extra of critical blows, and added to every blow
    double upLife = 0, upLifeFactor = 0; // healed each second: points, and a share
    double skillBufferAdd = 0;
    double attackOrg = 1, defenceOrg = 1, critOrg = 0.05, critFactorOrg = 1.2, sDmgRdcOrg = 0, maxLifeOrg = 0,
           maxSpeedOrg = 13, upLifeOrg = 0, upLifeFactorOrg = 0, sDmgAmpOrg = 0, skillBufferAddOrg = 0;
    int isBeAttackedOrg = 1, breakOffEnemyOrg = 1;
    double life_factor = 1, maxLife_factor = 1, attack_factor = 1, defence_factor = 1, crit_factor = 1,
           critFactor_factor = 1, maxSpeed_factor = 1, sDmgRdc_factor = 1;
    double attackAreaFactor = 1, defenceAreaFactor = 1;

    // --- Whom it strikes, and how it takes blows
    int isAttack = 1, isBeAttacked = 1, isBeCatch = 1;
    int isHit = 1; // 0: its blows and its poisons do no harm
    int breakOffEnemy = 1, hasHitAction = 1;
    double breakOffEnemyWeight = 1, hitPacent = 1; // the chances that its blows shake others, and that it is shaken
    bool beAimed = true, isBeAttackFly = true, attackBoss = false;
    int stepState = 0, hasWeapon = 0, attackOutSelf = 1, attackOutOther = 1, noHitedLife = 0, hitPickUp = 0;
    int isInFrustumActive = 0, isInFrustumCash = 0; // it fights only while it is seen; it was seen last time
    rt::Value immune;                               // by "r" and a role's id: {weaponImmune}
    std::string enemyTargetID, igBufferType;

    // --- Gifts: shares and chances
    double shareFactor = 0, suckBlood = 0, nDmgRdc = 0, doubleAttack = 0, dieNowUpLife = 0, wushuangFactor = 1,
           unDmg = 0, unDmgFactor = 0;

    // --- Skills: of the wushuang, of "K0", of "K_approach"
    rt::Value skill;
    int skillLevel = 0, warLevel = 0, skillAppLevel = 0, grade = 0, deify = 0, yuanFenLevel = 0, comboType = 0;
    std::string skillLevelId, warLevelId, skillAppLevelId;

    // --- Gauges. A crit state is -1 until the gauge is full, and then drawn.
    double wushuangValue = 0, wushuangMax = 450, skillBufferMax = 450, skillAppBufferMax = 450;
    int wushuangCritState = -1, skillCritState = -1, skillCritStatic = -1, skillAppCritState = 0;
    bool isWuShuangUpStop = false;
    int wushuangTime = 300, yuanZhuFree = 1;
    double wushuangFrameRateFactor = 1, wushuangGlobalFrameRateFactor = 1, wushuangValueAttackFactor = 1,
           wushuangValueDefenceFactor = 1, wushuangSpeedFactor = notGiven;
    double skillBufferTime = notGiven, skillBufferSpeed = notGiven;

    // --- Counts
    double score = 0, attackTime = 0;
    rt::Value attackInfo; // the record of the action that struck last
    int hitedTimes = 0, flySoulNum = 0, nowDieIndex = 0, isNowActionCrit = 0;

    // --- Motion, in units for each step
    double acceleScale = notGiven;
    bool jumpByOther = true, moveByOther = true, isMonsterStop = false;

    // --- For its mind. Distances but guardDis are squared.
    rt::Value charCfg, activeAreas; // the areas: {x, z, width, depth} from their lowest corner
    rt::Value markV3d;              // where the level put it
    double guardDis = 0, canAttackDis = 200 * 200, warnDis = 400 * 400, attackDis = 1800 * 1800,
           showradius = 3000 * 3000, warnAngle = 180;
    double minSuperEnemyDis = notGiven, minMasterDis = notGiven;
    int isRandom = 0;
    bool ignoMonsterWarn = false;
    std::string sGangId;
    rt::Value comGangArr; // the gangs that wake with it
    int isGangAttack = 0; // how many have woken its own

    // --- Riding and catching
    bool canRide = false, isCanOutRide = true;
    bool rideOnlyReady = false, rideNoScale = false; // it keeps one pose, and its own size
    std::string rideHorseReady;                      // that pose
    double catchOffsetX = 0, catchOffsetY = 0, catchOffsetZ = 0;

    // --- Looks
    int showLifeTime = 0, attackWalkShadow = 0, extensionSpY = 0, bodyExtY = 0;
    int propLightPicker = 0; // 1: its props are never lit, 2: always
    double soundScale = 1;
    bool frameTrigger = false, hitednored = false, revealEnable = true;

    // --- Kept for level data
    int vipLevel = 0, extAiType = 0, men = 0, playAttacked = 1, critPlayAttacked = 0, enemyPlayAttacked = 1,
        bulletIDIndex = 0, killNum = 0, killNumTotal = 0;
    bool showVIP = false, fightProcessed = false;
    std::string groupName, showID, roleFightType;
    double chaoFengDis = 640000, showvisible = 16000000;
    rt::Value callMonster, enemyFocusAction, immuneTipRecord;
};

} // namespace game::world
