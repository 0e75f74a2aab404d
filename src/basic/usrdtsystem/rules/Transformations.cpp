#include "basic/usrdtsystem/rules/Transformations.h"

#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

#include <algorithm>

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr const char* daysOfLevel[transformationLevels] = {"kmLevelOne", "kmLevelTwo", "kmLevelThree"};

int timesOf(const Value& general) { return rt::toInt(GeneralRecord(general).transformation()["times"]); }

bool isFullyTrained(const Tables& tables, const Value& general)
{
    return std::ranges::all_of(std::array<Key, 4>{"cmd", "frc", "iq", "agi"}, [&](const Key& attribute) {
        return trainedValue(tables, general, attribute) >= realLimit(general, configOf(tables, general), attribute);
    });
}

} // namespace

Value transformationSettings(const Tables& tables) { return tables.settings("atvList")["khmhge"]; }

int transformationPhase(const Tables& tables, int dayOfMonth)
{
    for (int level = 1; const char* field : daysOfLevel) {
        for (const Value day : transformationSettings(tables)[field].items())
            if (rt::toInt(day) == dayOfMonth) return level;
        ++level;
    }
    return 1;
}

Value transformationItems(const Tables& tables, const Key& genId, int kind, bool isLastLevel)
{
    const std::string field = transformationPrefix(kind) + (isLastLevel ? "Equip3" : "Equip");
    return transformationSettings(tables)[field][genId].orElse(nullptr);
}

Key transformationSkill(const Tables& tables, const Key& genId)
{
    const int kind = rt::toInt(tables.general(genId)["roleType"]) == 0 ? TKUANGHUA : TMOHUA;
    return keyOf(transformationSettings(tables)[transformationPrefix(kind) + "Skill"][genId]);
}

Key transformationCostId(const Tables& tables, int kind, int levelsDone)
{
    const int level = levelsDone >= 0 && levelsDone < transformationLevels ? levelsDone + 1 : 1;
    const std::string field = rt::textOf(transformationPrefix(kind), "_cost", level);
    return keyOf(transformationSettings(tables)[field].orElse(field));
}

Key whyNotTransformed(const Tables& tables, const Value& general, int phase)
{
    if (timesOf(general) != phase - 1) return rt::textOf("khmhC_chooseZhuErr", phase);
    if (phase == 1 && !isFullyTrained(tables, general)) return "khmhC_chooseZhuErr4";
    return {};
}

Key whyNoMaterial(const Tables& tables, const Value& general, int topLevel)
{
    if (timesOf(general) != 0) return "khmhC_chooseHeErr1";
    if (!isFullyTrained(tables, general)) return "khmhC_chooseHeErr2";
    if (levelOf(tables, general) < topLevel) return "khmhC_chooseHeErr3";
    if (std::ranges::any_of(equipmentCells, [&](const Key& cell) { return general[cell].isRecord(); }))
        return "khmhC_chooseHeErr4";
    if (std::ranges::any_of(assistantTypes, [&](int type) { return bool(assistantKeyOf(general, type)); }))
        return "khmhC_chooseHeErr5";
    return {};
}

} // namespace game::rules
