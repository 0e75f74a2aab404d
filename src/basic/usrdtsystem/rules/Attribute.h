// The ten attributes of a general: four that he trains, and six for fights that follow from them.
#pragma once

#include "runtime/value/Key.h"

namespace game::rules {

enum Attribute
{
    CMD,
    FRC,
    IQ,
    AGI,
    STR,
    DFS,
    ATS,
    ADF,
    DEX,
    AGL
};
inline constexpr std::array allAttributes{CMD, FRC, IQ, AGI, STR, DFS, ATS, ADF, DEX, AGL};
using Attributes = std::array<double, allAttributes.size()>;

constexpr bool isTrained(Attribute attribute) { return attribute <= AGI; }
constexpr bool isWhole(Attribute attribute) { return attribute < DEX; } // the last two keep their fractions

const rt::Key& attributeKey(Attribute attribute); // "str"
const rt::Key& bonusKey(Attribute attribute);     // "bnsStr"
std::optional<Attribute> attributeOf(const rt::Key& key);

} // namespace game::rules
