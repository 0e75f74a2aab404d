// The kinds of equipment, from which its items, drawings and recipes are made. Ids tell all of it: "prop20213" is a
// main weapon (2 0) of the third kind (2) and third quality (13), and "prop30213" its drawing.
#pragma once

#include "runtime/value/Convert.h"

namespace content {

struct EquipmentKind
{
    int extType, equType;
    const char *name, *unit;
};
inline constexpr EquipmentKind equipmentKinds[] = {
    {0, 0, "刀", "口"},   {0, 1, "枪", "杆"},   {0, 2, "剑", "柄"},   {0, 3, "戟", "支"},   {0, 4, "羽扇", "把"},
    {1, 0, "弓", "张"},   {1, 1, "弩", "具"},   {2, 0, "铠", "领"},   {2, 1, "锦袍", "袭"}, {3, 0, "马", "匹"},
    {4, 0, "玉佩", "枚"}, {4, 1, "兵书", "卷"}, {5, 0, "佩剑", "柄"},
};
inline constexpr int equipmentQualities = 5;

inline std::string equipmentId(const EquipmentKind& kind, int quality)
{
    return rt::textOf("prop2", kind.extType, kind.equType, 11 + quality);
}
inline std::string olderWeaponId(const EquipmentKind& kind, int quality) // a little weaker, and never forged
{
    return rt::textOf("prop20", kind.equType, "0", 1 + quality);
}
inline std::string drawingId(const EquipmentKind& kind, int quality)
{
    return rt::textOf("prop3", kind.extType, kind.equType, 11 + quality);
}

// What is forged, and from what: weapons and armour, from the second quality on.
constexpr bool isForged(const EquipmentKind& kind) { return kind.extType <= 2; }
constexpr int forgedFrom = 1;

// Materials in rising quality: iron for weapons, wood for bows, cloth for armour.
inline constexpr const char* materials[][3] = {
    {"prop4001", "prop4002", "prop4003"}, {"prop4011", "prop4012", "prop4013"}, {"prop4021", "prop4022", "prop4023"}};

} // namespace content
