// Requests about generals: changing one, making one, and sending some into the battle of a biography.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoGenAction // the name of the function travels as "act"
{
    static void changeGenNameFun(const rt::Key& genArea, const rt::Key& genKey, const std::string& name);
    static void resetGenTL(const rt::Key& genArea, const rt::Key& genKey, const rt::Value& price = {}); // his stamina
    static void resetGenSkill(const rt::Key& genArea, const rt::Key& genKey, const rt::Value& price = {});
    static void resetGenLvAndGrade(const rt::Key& genArea, const rt::Key& genKey, const rt::Value& price = {});
    static void doGensBatchDestory(const rt::Key& area, const std::vector<std::string>& gids);

    // --- As an assistant
    static void changeQiQiePXFun(const rt::Key& genArea, const rt::Key& genKey); // which bonus he leans to
    static void refreshQiQieSkill(const rt::Key& genArea, const rt::Key& genKey, int asstType);

    // --- What looks wrong to the client; the server judges for itself
    static void checkGenCityMasterErrOrNot(const rt::Key& genArea, const std::string& masterId, const rt::Key& genKey);
    static void checkErrGenAndDelete(const rt::Key& genArea, const rt::Key& genKey);
};

struct DoCreateCustGeneralAction
{
    // xiaoYan is a check value of the chosen attributes, extNum the points spent beyond the free ones.
    static void createCustKingGeneral(const rt::Value& general, int yeWang, const rt::Value& equip, int xiaoYan,
                                      int extNum);
};

struct DoManualAction
{
    static void activateGenManual(const rt::Key& genId); // enters him into the handbook
};

struct DoBiographyActionV1
{
    struct Army
    {
        std::vector<std::string> areas, gids, citys; // of each general: his area, his key and his city
        int pow, hp;                                 // of all together
    };
    static void gotoBiographyBattle(const rt::Key& bioId, const rt::Key& batId, const Army& army, int type);
};

struct DoMiniBattleAction // the stamp is that of the record which he sees: the server acts on no other
{
    static void go(const rt::Key& batId, const rt::Value& stamp, const rt::Key& cityKey,
                   const std::vector<rt::Key>& gids);
    static void letEnemyAct(const rt::Key& batId, const rt::Value& stamp);
    static void giveUp(const rt::Key& batId);
};

} // namespace game
