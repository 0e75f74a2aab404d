// How strong a general is: his attributes with all that equipment and assistants add, and the fight power that sums
// them up.
//
//     attribute = (base + assistants' shares + equipment's points) x (1 + equipment's fractions)
//
// The base of a trained attribute stands in his record; that of the others is the sum that "valCalc" names.
#pragma once

#include "basic/usrdtsystem/rules/Attribute.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

// --- Assistants. A chief's record holds their keys in a list for each type, of which the first counts; theirs holds
// his under "chiefKey".
inline constexpr std::array assistantTypes{0, 1, 2, 3, 10, 11};
const rt::Key& assistantListKey(int type);                // "asst10List"; none for another type
rt::Key assistantKeyOf(const rt::Value& chief, int type); // none when the place is empty

// By attribute, the {scale} of an assistant's value that a chief of that bias ("asstStType") gains.
rt::Value assistantShares(const Tables& tables, int type, int bias);

// --- Attributes
struct Strength
{
    Attributes value{}, base{};
    int power = 0;
};

int powerOf(const Attributes& values, double chances); // to hit and to evade, as far as equipment adds them

struct Reckoning
{
    rt::Key genId = {};      // for a record that has none
    Attributes changes = {}; // added to the values for the time of a fight, and felt by what follows from them
};

// The fellows are the generals of the same owner in the same area, by key: there his assistants are found.
Strength strengthOf(const Tables& tables, const rt::Value& general, const rt::Value& fellows, std::int64_t now,
                    const Reckoning& how = {});

inline int fightPower(const Tables& tables, const rt::Value& general, const rt::Value& fellows, std::int64_t now)
{
    return strengthOf(tables, general, fellows, now).power;
}

// What the star general of a team gives one of its members, by that entry of "genAddInfo": {attribute: change}, or null
// without the entry.
rt::Value starBonus(const Tables& tables, const rt::Key& typeKey, const Strength& member, const Strength& star);

// The sum that "valCalc" names for an attribute, over any values; cut after every term.
int derivedBase(const Tables& tables, Attribute attribute, const Attributes& values);

} // namespace game::rules
