#include "basic/usrdtsystem/rules/Equipment.h"

#include "basic/usrdtsystem/rules/Bag.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key idKey{"id"}, dataKey{"data"}, lvKey{"lv"}, gyKey{"gy"}, wornSince{"wornSince"};
const Key mainType{"mainType"}, extType{"extType"}, equType{"equType"}, quality{"quality"};

bool holds(const Value& list, const Value& wanted) { return list.isArray() && list.indexOf(rt::toInt(wanted)) >= 0; }

Value forge(const Tables& tables) { return tables.settings("atvList")["Hecheng"]; }

void add(Attributes& sum, const Attributes& more) { std::ranges::transform(sum, more, sum.begin(), std::plus()); }

// Shares are decimal fractions, whose products may fall a hair short of a whole number.
double wholePoints(double points) { return std::trunc(points + 1e-9); }

} // namespace

// --- Cells

Value cellRule(const Tables& tables, const Key& cell)
{
    return tables.settings("general")["cellEqu"][cell].orElse(nullptr);
}

Value typesForCell(const Tables& tables, const Value& cfg, const Key& cell)
{
    if (cell == equipmentCells.front()) return cfg["w0TypeList"].orElse(nullptr);
    const Value rule = cellRule(tables, cell);
    if (rule.isNull()) return nullptr;
    if (const Value byRole = rule["roleType"]; !byRole.isNothing())
        return byRole[rt::toInt(cfg["roleType"])].orElse(nullptr);

    const Value all = rt::array(), names = tables.settings("prop")["equTypeArr"][rt::toInt(rule[extType])];
    for (int type = 0; type < names.size(); ++type)
        all.push(type);
    return all;
}

bool isEquipment(const Value& row) { return rt::toInt(row[mainType]) == 1; }

bool fitsCell(const Tables& tables, const Value& cfg, const Key& cell, const Key& propId)
{
    const Value row = tables.item(propId), taken = cellRule(tables, cell)[extType];
    return isEquipment(row) && !taken.isNothing() && rt::toInt(row[extType]) == rt::toInt(taken) &&
           holds(typesForCell(tables, cfg, cell), row[equType]);
}

bool isExclusive(const Tables& tables, const Key& genId, const Key& propId)
{
    static const Key desEquInfo{"desEquInfo"}, equId{"equId"};
    if (!genId) return false;
    const Value own = tables.table(desEquInfo)[genId];
    for (int i = 0; own.isArray() && i < own.size(); ++i)
        if (own[i][equId] == propId.text()) return true;
    return false;
}

// --- Treatments

const Key& treatmentKey(Treatment treatment)
{
    static const Key keys[] = {"houjia", "cuifu", "jiefeng"};
    return keys[treatment - HOUJIA];
}

Key enhancementOf(const Tables& tables, const Value& row)
{
    if (!isEquipment(row)) return {};
    const auto admits = [](const Value& list, const Value& value) { return list.isNothing() || holds(list, value); };
    for (const auto& [id, entry] : tables.table("equipHJ").entries())
        if (entry.isRecord() && admits(entry["qualitys"], row[quality]) && admits(entry["extTypes"], row[extType]) &&
            admits(entry["equTypes"], row[equType]))
            return id;
    return {};
}

bool takesTreatment(const Tables& tables, Treatment treatment, const Value& row)
{
    const Value settings = forge(tables);
    if (treatment == JIEFENG)
        return isEquipment(row) && holds(settings["tiemuExtTypeArr"].orElse(rt::array({0})), row[extType]) &&
               holds(settings["tiemuQuality"].orElse(rt::array({4, 5})), row[quality]);
    const Value types = settings["hjcf"][treatment == HOUJIA ? "houjiaEquTypes" : "cuifuEquTypes"];
    return holds(types.orElse(rt::array({0, 1})), row[equType]);
}

int treatmentTop(const Tables& tables, Treatment treatment, int quality)
{
    return rt::toInt(atLevel(forge(tables)["hjcf"][treatment == HOUJIA ? "maxHoujiaList" : "maxCuifuList"], quality));
}

Attributes treatmentLimits(const Tables& tables, Treatment treatment, const Value& row)
{
    Attributes limits{};
    if (!takesTreatment(tables, treatment, row)) return limits;
    const Value source =
        treatment == JIEFENG ? forge(tables)["tiemuAttributes"] : tables.table("equipHJ")[enhancementOf(tables, row)];
    const int top = treatment == JIEFENG ? 0 : treatmentTop(tables, treatment, rt::toInt(row[quality]));
    for (const Attribute attribute : allAttributes) {
        if (treatment == JIEFENG && row[attributeKey(attribute)].truthy()) continue;
        const int limit = std::max(0, rt::toInt(source[attributeKey(attribute)]));
        limits[attribute] = top > 0 ? std::min(limit, top) : limit;
    }
    return limits;
}

Attributes treatmentPoints(const Tables& tables, Treatment treatment, const Value& piece)
{
    const Value left = piece[dataKey][treatmentKey(treatment)];
    if (!left.isRecord()) return {};
    const Attributes limits = treatmentLimits(tables, treatment, tables.item(keyOf(piece[idKey])));
    Attributes points{};
    for (const Attribute attribute : allAttributes) {
        int stored = rt::toInt(left[attributeKey(attribute)]);
        // Fans were once treated like blades. What that has left on them counts for those who strike by wit.
        const Attribute ofBlades = attribute == ATS ? STR : attribute == IQ ? FRC : attribute;
        if (!limits[ofBlades]) stored = std::max(stored, rt::toInt(left[attributeKey(ofBlades)]));
        points[attribute] = std::clamp<double>(stored, 0, limits[attribute]);
    }
    return points;
}

// --- Worth

EquipmentRules::EquipmentRules(const Tables& tables) : tables_(tables)
{
    static const Key prop{"prop"}, equStatus{"equStatus"}, sld{"sld"}, hours{"secondsLmt"}, coefs{"extStCoefs"};
    static const Key exclusive{"exclEquExtVal"}, scale{"scaleExCoef"}, dex{"dexExCoef"}, agl{"aglExCoef"},
        level{"equUpLvCoef"};
    const Value settings = tables.settings(prop)[equStatus];
    const auto number = [&](const Key& key, double usual) { return rt::toNumber(settings[key].orElse(usual)); };
    exclusiveShare = number(exclusive, 10);
    scaleCoef = number(scale, 0.01);
    dexCoef = number(dex, 0.01);
    aglCoef = number(agl, 0.01);
    levelShare = number(level, 0.2);
    secondsToGrowOn = saturated(rt::toNumber(settings[sld][hours]) * 3600);
    grownOnCoefs_ = settings[sld][coefs];
}

bool EquipmentRules::hasGrownOn(const Value& piece, std::int64_t now) const
{
    const Value since = piece[dataKey][wornSince];
    return secondsToGrowOn > 0 && since.truthy() && now - rt::toInt64(since) >= secondsToGrowOn;
}

Attributes EquipmentRules::grownOnPoints(const Value& row) const
{
    const Value ofKind = grownOnCoefs_[rt::toInt(row[extType])], ofType = ofKind[equType][rt::toInt(row[equType])];
    const int times = rt::toInt(row[quality]) + 1;
    Attributes points{};
    for (const Attribute attribute : allAttributes) {
        const Key& key = attributeKey(attribute);
        points[attribute] = rt::toInt(ofKind[key].orElse(ofType[key])) * times;
    }
    return points;
}

Bonus EquipmentRules::bonusOf(const Value& piece, const Key& genId, std::int64_t now, std::optional<int> level) const
{
    const Key id = keyOf(piece[idKey]);
    const Value row = tables_.item(id), data = piece[dataKey];
    Bonus bonus;
    if (!isEquipment(row)) return bonus;

    const double favour =
        (isExclusive(tables_, genId, id) ? exclusiveShare * scaleCoef : 0) + (data[gyKey] == 1 ? gyShare : 0);
    const double factor = (1 + levelShare * level.value_or(rt::toInt(data[lvKey]))) * (1 + favour);
    for (const Attribute attribute : allAttributes) {
        const double points = row[attributeKey(attribute)].number() * factor;
        bonus.flat[attribute] = isWhole(attribute) ? wholePoints(points) : points;
        bonus.scale[attribute] = row[bonusKey(attribute)].number() * factor;
    }
    if (hasGrownOn(piece, now)) add(bonus.flat, grownOnPoints(row));
    for (const Treatment treatment : {HOUJIA, CUIFU, JIEFENG})
        if (data.has(treatmentKey(treatment))) add(bonus.flat, treatmentPoints(tables_, treatment, piece));
    bonus.flat[DEX] *= dexCoef;
    bonus.flat[AGL] *= aglCoef;
    return bonus;
}

Bonus EquipmentRules::wornBonus(const Value& general, const Key& genId, std::int64_t now) const
{
    Bonus sum;
    for (std::size_t cell = equipmentCells.size(); cell-- > 0;) {
        const Value piece = general[equipmentCells[cell]];
        if (!piece.truthy() || !isItemLegal(tables_, piece, now)) continue;
        const Bonus one = bonusOf(piece, genId, now);
        add(sum.flat, one.flat);
        add(sum.scale, one.scale);
    }
    return sum;
}

} // namespace game::rules
