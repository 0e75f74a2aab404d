// Requests that begin, steer, watch and leave fights. Most pass on a record that their caller has made.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct FightCmd
{
    // --- Beginning
    static void goMapFight(const rt::Key& area, const rt::Value& param);   // an attack on a city, or a march
    static void goTrainFight(const rt::Key& area, const rt::Value& param); // the fight of a mission

    // --- In the fight that is shown
    static void sendFightController(const rt::Value& cmdObj);
    static void controlMyself(); // takes his side over from the computer

    // --- In any: {city, id} and, where he takes part, his team
    static void changePos(const rt::Key& area, const rt::Value& param); // and {pos, destPos}
    static void giveUpFight(const rt::Key& area, const rt::Value& cmdObj);
    static void enterWitness(const rt::Key& area, const rt::Value& param);
    static void exitWitness(const rt::Key& area);

    // --- Its record
    enum DataType
    {
        DATA_ERROR,
        DATA_WANTED
    };
    static void fightDataError(const rt::Key& area, const rt::Key& cityId, const rt::Key& fightId);
    static void getFightData(const rt::Key& area, const rt::Key& cityId, const rt::Key& fightId);
};

struct DoFightPowReCmdAction
{
    static constexpr int GET_BIOGRAPHY_FIGHT_POW_RECMD = 0;
    static void getBiographyFightPowReCmd(); // how strong one should be for each battle of a biography
};

} // namespace game
