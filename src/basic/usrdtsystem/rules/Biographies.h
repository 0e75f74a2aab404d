// What it takes to enter a battle of a biography, and the handbook.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

rt::Value biographyBattles(const Tables& tables); // by id
int gradeForBiography(const Tables& tables, const rt::Value& cfg);

struct Entrant
{
    rt::Key genId;
    rt::Value cfg = {}; // where the table does not answer for him
};
struct EntryCost
{
    int gameMoney = 0, userMoney = 0, food = 0;
    rt::Value list() const; // of GRwdCost
};
// Without an army the battle's own generals go. Gold is paid when the player's king leads them.
EntryCost entryCost(const Tables& tables, const rt::Key& batId, const rt::Key& chiefId, std::vector<Entrant> army,
                    bool withKing);

// How far a general has to come for his entry in the handbook.
inline constexpr int handbookGrade = 4, handbookPeriod = 3;

} // namespace game::rules
