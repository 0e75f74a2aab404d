// The kinds of equipment, from which its items, drawings and recipes are made. Ids tell all of it: "prop20213" is a
// main weapon (2 0) of the third kind (2) and third quality (13), and "prop30213" its drawing.
#pragma once

#include "runtime/value/Convert.h"

namespace content {

inline constexpr int equipmentQualities = 5;

// What stands before the name in each quality.
using Made = std::array<const char*, equipmentQualities>;
inline constexpr Made ofMetal{"粗铁", "精铁", "百炼", "鎏金", "赤霄"}, ofOldMetal{"残", "古", "夔纹", "错金", "丹漆"},
    ofCoat{"黄骠", "青骢", "乌骓", "雪龙", "赤骝"}, ofWood{"桑木", "柘木", "犀角", "宝雕", "射日"},
    ofCloth{"素", "青", "紫云", "织金", "丹凤"}, ofKeeping{"残旧", "青山", "紫微", "金匮", "赤霄"};

struct EquipmentKind
{
    int extType, equType;
    const char *name, *unit;
    Made made = {};
    const char* intro = "";
    std::array<std::pair<const char*, int>, 2> points = {}; // that a piece gives, times the measure of its quality
    const char* share = "";                                 // that pieces from the third quality on raise by a share
    const char* chance = nullptr;                           // "dex" or "agl", in hundredths
};
inline constexpr EquipmentKind equipmentKinds[] = {
    {0, 0, "刀", "口", ofMetal, "势大力沉，一刀便是一刀。", {{{"str", 26}, {"frc", 2}}}, "bnsStr"},
    {0, 1, "枪", "杆", ofMetal, "一寸长，一寸强，专取破绽。", {{{"str", 22}, {"agi", 4}}}, "bnsStr", "dex"},
    {0, 2, "剑", "柄", ofMetal, "君子之器，文武皆宜。", {{{"str", 16}, {"ats", 16}}}, "bnsAts"},
    {0, 3, "戟", "支", ofMetal, "大开大阖，攻中带守。", {{{"str", 22}, {"dfs", 14}}}, "bnsStr"},
    {0, 4, "羽扇", "把", ofCloth, "轻轻一挥，便是一道军令。", {{{"ats", 26}, {"iq", 2}}}, "bnsAts"},
    {1, 0, "弓", "张", ofWood, "开如满月，百步取敌。", {{{"str", 12}, {"agi", 4}}}, "bnsStr", "dex"},
    {1, 1, "弩", "具", ofWood, "不凭膂力，扣机即发。", {{{"str", 8}, {"ats", 8}}}, "bnsAts", "dex"},
    {2, 0, "铠", "领", ofMetal, "甲叶相叠，刀箭难入。", {{{"dfs", 30}, {"adf", 12}}}, "bnsDfs"},
    {2, 1, "锦袍", "袭", ofCloth, "宽袖临风，处变不惊。", {{{"adf", 30}, {"dfs", 12}}}, "bnsAdf"},
    {3, 0, "马", "匹", ofCoat, "进退如风，生死相托。", {{{"agi", 12}, {"cmd", 2}}}, "bnsDfs", "agl"},
    {4, 0, "玉佩", "枚", ofKeeping, "温润在身，心神自定。", {{{"adf", 14}, {"iq", 4}}}, "bnsAdf", "agl"},
    {4, 1, "兵书", "卷", ofKeeping, "前人百战，尽在此中。", {{{"cmd", 5}, {"ats", 8}}}, "bnsAts"},
    {5, 0, "佩剑", "柄", ofOldMetal, "不必出鞘，三军自肃。", {{{"cmd", 3}, {"frc", 3}}}, "bnsStr"},
};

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
