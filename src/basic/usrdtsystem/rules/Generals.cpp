/*
 * Works out a general's state anew on each call from his record, his cfg and the tables, and
 * writes nothing back. What changes with time, stamina and condition, is computed from a stored
 * amount, its time stamp and now, so no timer has to run. The level found from his experience
 * feeds both the stamina cap and the test for the next grade. periodOf and pointsToPeriod rest on
 * the same list of attributes that can still grow, which keeps the two in step.
 */
#include "basic/usrdtsystem/rules/Generals.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Attribute.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key idKey{"id"}, cfgKey{"cfg"}, qualityKey{"quality"}, endTimeStamp{"endTimeStamp"};
// limitIn uses the attribute's number as the index into these two arrays, so their order must
// follow that of the trained attributes.
const Key bornLimitKeys[] = {"cmdLmt", "frcLmt", "iqLmt", "agiLmt"};
const Key gainedLimitKeys[] = {"cmdExtLmt", "frcExtLmt", "iqExtLmt", "agiExtLmt"};

Value setting(const Tables& tables, const Key& key)
{
    static const Key general{"general"};
    return tables.settings(general)[key];
}

int limitIn(const Value& record, std::span<const Key> limitKeys, const Key& stKey)
{
    const auto attribute = attributeOf(stKey);
    // The test for a trained attribute comes before the lookup, as any other number could lie
    // outside the four keys.
    return attribute && isTrained(*attribute) ? rt::toInt(record[limitKeys[*attribute]]) : 0;
}

struct Growth
{
    int value, limit;
};

// The attributes that decide the period and have not reached their limits.
std::vector<Growth> growing(const Tables& tables, const Value& general, const Value& cfg, Untrained untrained)
{
    std::vector<Growth> all;
    for (const Value name : setting(tables, "periodCheckStKeyArr").items()) {
        const Key key = keyOf(name);
        // The two readings differ only for an attribute he has no value of. With an initial value
        // of 10 and a limit of 10, isZero lists it as 0 of 10, while isInitial finds it full and
        // drops it.
        const int value = untrained == Untrained::isZero ? rt::toInt(general[key]) : trainedValue(tables, general, key);
        if (const int limit = realLimit(general, cfg, key); value < limit) all.push_back({value, limit});
    }
    return all;
}

int periodCount(const Tables& tables) { return setting(tables, "periodNameArr").size(); }

} // namespace

// --- Who he is

Value configOf(const Tables& tables, const Value& general)
{
    // What he carries himself comes first, since a general made by a player need not have a row in
    // the tables.
    const Value own = general[cfgKey];
    return own.isNothing() ? tables.general(keyOf(general[idKey])) : own;
}

bool isGeneralLegal(const Tables& tables, const Value& general, std::int64_t now)
{
    const Key id = keyOf(general[idKey]);
    if (!isCustomGeneral(id.text()) && tables.general(id).isNothing()) return false;
    const auto end = rt::toInt64(general[endTimeStamp]);
    // An end of 0 means that he stays for good. The second of the end itself still belongs to him.
    return end == 0 || now <= end;
}

int levelOf(const Tables& tables, const Value& general)
{
    static const Key totals{"genTotalExpArr"};
    return reachedLevel(setting(tables, totals), GeneralRecord(general).experience());
}

std::optional<int> skillLevelOf(const Value& general, const Key& skillId)
{
    // The lists decide, not the stored level: a skill that has a level but stands in no list gives
    // none. Slots that are not arrays are passed over.
    for (const Value slots : GeneralRecord(general).skillLists().items())
        if (slots.isArray() && slots.indexOf(skillId) >= 0) return GeneralRecord(general).skillLevel(skillId);
    return {};
}

// --- What comes back with time

StaminaRules::StaminaRules(const Tables& tables)
    : secondsPerPoint(std::max(1, rt::toInt(setting(tables, "tlSecondsToTl").orFalsy(300)))),
      firstCap(rt::toInt(setting(tables, "tlInitTopLmt").orElse(20))),
      capPerLevel(rt::toInt(setting(tables, "tlExtTlLmtPerLv").orElse(1))),
      vipQuality(rt::toInt(setting(tables, "tlVipExQltLmt").orElse(3)))
{}

Stamina staminaOf(const Tables& tables, const Value& general, const Value& cfg, std::optional<int> vipLevel,
                  std::int64_t now)
{
    const StaminaRules rules(tables);
    // Without a VIP level, as for somebody else's general, there is no bonus whatever his quality.
    const bool isFavoured = vipLevel && rt::toInt(cfg[qualityKey]) >= rules.vipQuality;
    const int bonus = isFavoured ? rt::toInt(vipValue(tables, "sGenTLAddNum", *vipLevel)) : 0;
    const int cap = std::max(0, rules.firstCap + levelOf(tables, general) * rules.capPerLevel + bonus);

    // Counted in seconds, so that no rounding keeps a point back.
    const std::int64_t each = rules.secondsPerPoint, passed = now - rt::toInt64(general["tlLastTime"]);
    // With 300 seconds a point, 5 points stored and 700 seconds passed, 2200 seconds make 7
    // points. Under a cap of 20, 13 * 300 - 100 = 3800 seconds are left. At the cap the remainder
    // must not be subtracted, or the time would turn negative.
    const auto points = std::clamp<std::int64_t>((rt::toInt(general["tl"]) * each + passed) / each, 0, cap);
    const auto left = points == cap ? 0 : (cap - points) * each - passed % each;
    return {int(points), cap, int(left)};
}

int conditionOf(const Value& general, bool hasMedic, std::int64_t now)
{
    constexpr int best = 100;
    const Value stored = general["oH"], since = general["oHTs"];
    // A record without either field is that of a rested general.
    if (stored.isNothing() || since.isNothing()) return best;
    // Only whole minutes count: 40 points and 119 seconds make 41, or 42 with a medic.
    const auto minutes = (now - rt::toInt64(since)) / 60;
    return int(std::min<std::int64_t>(best, rt::toInt(stored) + minutes * (hasMedic ? 2 : 1)));
}

// --- Attributes and periods

int trainedValue(const Tables& tables, const Value& general, const Key& stKey)
{
    const Value stored = general[stKey];
    // A stored 0 stands; only a missing value is replaced by the initial one.
    return rt::toInt(stored.isNothing() ? setting(tables, "status")[stKey]["initVal"] : stored);
}

int bornLimit(const Value& cfg, const Key& stKey) { return limitIn(cfg, bornLimitKeys, stKey); }

int gainedLimit(const Value& general, const Key& stKey) { return limitIn(general, gainedLimitKeys, stKey); }

int periodLimit(const Tables& tables, int period)
{
    const bool exists = period >= 0 && period < periodCount(tables);
    return exists ? rt::toInt(setting(tables, "periodStatusLmtArr")[period]) : 100'000;
}

int periodOf(const Tables& tables, const Value& general, const Value& cfg, Untrained untrained)
{
    const auto all = growing(tables, general, cfg, untrained);
    const int count = periodCount(tables);
    for (int period = 0; period < count; ++period) {
        const int limit = periodLimit(tables, period);
        // A single attribute that lags behind holds him in the period. With limits of 50 and 80,
        // one at 60 of 90 puts him in the second. Attributes at their own limit are not in the
        // list, so they cannot hold him back; when none is left, he is in the last period.
        if (std::ranges::any_of(all, [&](const Growth& one) { return one.value < limit; })) return period;
    }
    return count - 1;
}

int pointsToPeriod(const Tables& tables, const Value& general, const Value& cfg, int period)
{
    constexpr int mature = 3; // it ends only where he does
    int missing = 0;
    // An attribute whose own limit is below the period's counts up to its own: at 30 of 40, under
    // a period limit of 60, it lacks 10. For the mature period the table's limit is ignored.
    for (const auto [value, limit] : growing(tables, general, cfg, Untrained::isInitial))
        missing += (period == mature ? limit : std::min(limit, periodLimit(tables, period))) - value;
    return missing;
}

// --- Grades

int levelsPerGrade(const Tables& tables) { return rt::toInt(setting(tables, "grade")["genLvsPerGrade"].orElse(5)); }

bool hasLevelForNextGrade(const Tables& tables, const Value& general)
{
    // At 5 levels per grade, a general of grade 2 needs level 3 * 5 - 1 = 14.
    return levelOf(tables, general) >= levelForGrade(tables, GeneralRecord(general).grade() + 1);
}

Value gradeCost(const Tables& tables, const Key& genId, const Value& cfg, int grade, int lesserOrdersHeld)
{
    constexpr int lastGradeWithoutOrders = 2, lastLesserQuality = 1;
    // The divisions are whole on purpose, so that the price jumps at grades 5 and 7: grade 4 takes
    // 10 pieces, grade 5 takes 12 * 2 = 24, grade 7 takes 16 * 3 = 48.
    const int quality = rt::toInt(cfg[qualityKey]), pieces = (grade + 1) * 2 * (1 + grade / 5 + grade / 7);
    // A custom general pays with the item set for his quality, others with pieces of their own id.
    const Value anyPiece = tables.settings("genPiece")["superPiecePropIdArr"][quality];
    const Value cost = isCustomGeneral(genId.text()) ? GRwdCost::addPropToParam(textOrEmpty(anyPiece), pieces)
                                                     : GRwdCost::addGenPieceToParam(genId.text(), pieces);
    const int gold = rt::toInt(setting(tables, "grade")["toGradeExtCost"][grade]["userMoney"]);
    GRwdCost::addUMoneyToParam(std::max(gold, 0), cost);
    if (grade <= lastGradeWithoutOrders) return cost;

    const int orders = (grade + 1) * 5;
    // At grade 3 the step takes 20 orders. With 7 lesser ones held, a general of quality 1 pays 7
    // of them and 13 of the others; one of quality 2 pays 20 of the others.
    const int lesser = quality <= lastLesserQuality ? std::clamp(lesserOrdersHeld, 0, orders) : 0;
    GRwdCost::addPropToParam(lesserGradeOrderId, lesser, {}, cost);
    return GRwdCost::addPropToParam(gradeOrderId, orders - lesser, {}, cost);
}

// --- Posts

int postLevelOf(const Value& general) { return rt::toInt(general["govPst"]) / postsPerLevel; }

PostTest canTakePost(const Tables& tables, const Value& general, int level)
{
    const Value service = tables.settings("govLvTotalSrvPtArr");
    // The range comes first. Service is tested before the present post, so a level beyond his
    // service is reported as such even if he holds it.
    if (level < 0 || level >= service.size()) return SET_GOV_TAR_GOV_LV_INLEGAL;
    if (level > reachedLevel(service, GeneralRecord(general).service())) return SET_GOV_SRV_NOT_ENOUGH;
    return level == postLevelOf(general) ? SET_GOV_SRV_JUST_CUR_GOV_LV : SET_GOV_LEGAL;
}

std::string postCostId(const Tables& tables, int level)
{
    return textOrEmpty(atLevel(tables.settings("setGovPstLvCostArr"), level));
}

int healthCap(const Tables& tables, int postLevel)
{
    return rt::toInt(atLevel(tables.settings("govLvGenHpTopLmtArr"), postLevel));
}

} // namespace game::rules
