// The king whom a player makes himself: what the wizard sends, and what the server accepts of it.
//
// Each limit of his is what was rolled plus his extra points, and he begins with kingStart plus the same points. So the
// record tells both apart.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

#include <array>

namespace game::rules {

inline constexpr std::array<const char*, 4> kingAttributes{"cmd", "frc", "iq", "agi"};
using KingPoints = std::array<int, kingAttributes.size()>;
inline constexpr int kingStart = 48, kingQuality = 4, kingSkillLists = 4, kingWeaponKinds = 2;

struct KingRequest
{
    rt::Value general;
    int yeWang = 0;  // his ambition
    rt::Value equip; // {cell: {id, lv}}, with one piece at most
    int xiaoYan = 0, extNum = 0;
};

int kingCheckValue(int rolledSum, const KingPoints& extra);
int pointsBeyondTheFree(const KingPoints& extra, int free);

KingRequest defaultKing(); // where there is no wizard

// By the table "createGen"; none when all is in order.
const char* whatIsWrongWith(const Tables& tables, const KingRequest& request);

} // namespace game::rules
