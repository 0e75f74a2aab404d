/*
 * Works out a general's attributes and fight power from his record, his equipment and his
 * assistants. strengthOf gathers what stays the same in a Setting and hands it to a Reckoner,
 * which first reckons each assistant with a Reckoner of its own and takes shares of the results.
 * The attributes follow on demand, because derived ones ask for others. starBonus compares
 * strengths that are already finished, and derivedBase sums the same terms over values given from
 * outside.
 */
#include "basic/usrdtsystem/rules/Strength.h"

#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key generalKey{"general"}, statusKey{"status"}, valCalc{"valCalc"}, idKey{"id"};

struct Place
{
    Key definition, list; // in the settings, and in a chief's record
};

const Place& placeOf(int type)
{
    static const Place places[] = {{"asst0", "asst0List"},
                                   {"asst1", "asst1List"},
                                   {"asst2", "asst2List"},
                                   {"asst3", "asst3List"},
                                   {"asst10", "asst10List"},
                                   {"asst11", "asst11List"},
                                   {}};
    // For a type that is not in the list, find stops at the end, index 6, where the empty place
    // stands. The places must therefore keep the order of assistantTypes, with the empty one last.
    return places[std::ranges::find(assistantTypes, type) - assistantTypes.begin()];
}

double cutIfWhole(Attribute attribute, double value) { return isWhole(attribute) ? rt::toInt(value) : value; }

template <class ValueOf>
int sumOfTerms(const Value& terms, const ValueOf& valueOf)
{
    // The cut falls after each term: 0.5 x 3 taken twice gives 1, then 2.5 cut to 2, where a
    // single cut at the end would give 3.
    int sum = 0;
    for (const auto& [key, coefficient] : terms.entries())
        if (const auto term = attributeOf(key)) sum = rt::toInt(sum + rt::toNumber(coefficient) * valueOf(*term));
    return sum;
}

// What is the same for a chief and all his assistants.
struct Setting
{
    const Tables& tables;
    EquipmentRules equipment;
    Value statuses, fellows;
    std::int64_t now;
};

// Works out one general, each attribute when it is first needed. Where assistants or terms form a ring, it counts as 0
// at the place where it closes.
class Reckoner
{
public:
    Reckoner(const Setting& setting, const Value& general, const Reckoning& how, const Reckoner* chief = nullptr)
        : setting_(setting),
          general_(general),
          changes_(how.changes),
          chief_(chief)
    {
        // A record without an id of its own goes by the genId that the caller gave.
        const Key ownId = keyOf(general[idKey]);
        worn_ = setting.equipment.wornBonus(general, ownId ? ownId : how.genId, setting.now);
        for (const int type : assistantTypes)
            addAssistant(type);
    }

    Strength all()
    {
        for (const Attribute attribute : allAttributes)
            value(attribute);
        // Power comes last because it needs finished values; AGL and DEX enter it from the
        // equipment's points alone.
        strength_.power = powerOf(strength_.value, worn_.flat[AGL] + worn_.flat[DEX]);
        return strength_;
    }

private:
    double value(Attribute attribute)
    {
        // The mark is set before the work. A later call thus gets the finished value, and a call
        // from inside a ring gets the 0 that still stands there.
        if (std::exchange(isBegun_[attribute], true)) return strength_.value[attribute];
        const Key& key = attributeKey(attribute);
        const double base = strength_.base[attribute] =
            isTrained(attribute)
                ? trainedValue(setting_.tables, general_, key)
                : sumOfTerms(setting_.statuses[key][valCalc], [this](Attribute term) { return value(term); });
        const double extra = shares_[attribute] + worn_.flat[attribute];
        // Changes come after the equipment's fractions and are not scaled by them: base 100, extra
        // 20 and a fraction of 0.5 make 180, and a change of 10 then makes 190, which derived
        // attributes see.
        const double own = cutIfWhole(attribute, (base + extra) * (1 + worn_.scale[attribute]));
        return strength_.value[attribute] = own + rt::toInt(changes_[attribute]);
    }

    void addAssistant(int type)
    {
        static const Key bias{"asstStType"}, scaleKey{"scale"};
        const Key key = assistantKeyOf(general_, type);
        if (!key) return;
        const Value record = setting_.fellows[key];
        // A general who already stands higher in this chain of chiefs adds nothing, which ends a
        // ring of assistants.
        if (!isGeneralLegal(setting_.tables, record, setting_.now) || serves(record)) return;

        // The empty Reckoning keeps the changes of a fight away from the assistants. Of an
        // assistant's 130, a scale of 0.25 gives a whole attribute 32, not 32.5.
        Reckoner assistant(setting_, record, {}, this);
        for (const auto& [name, share] : assistantShares(setting_.tables, type, rt::toInt(general_[bias])).entries())
            if (const auto attribute = attributeOf(name))
                shares_[*attribute] += cutIfWhole(*attribute, assistant.value(*attribute) * share[scaleKey].number());
    }

    bool serves(const Value& general) const { return general == general_ || (chief_ && chief_->serves(general)); }

    const Setting& setting_;
    Value general_;
    Attributes changes_, shares_{};
    const Reckoner* chief_;
    Bonus worn_;
    Strength strength_;
    std::array<bool, allAttributes.size()> isBegun_{};
};

} // namespace

const Key& assistantListKey(int type) { return placeOf(type).list; }

Key assistantKeyOf(const Value& chief, int type)
{
    const Value list = chief[assistantListKey(type)];
    return list.isArray() && list[0].truthy() ? keyOf(list[0]) : Key();
}

Value assistantShares(const Tables& tables, int type, int bias)
{
    static const Key asst{"asst"}, usual{"cheifStAdd"};
    const Value row = tables.settings(generalKey)[asst][placeOf(type).definition];
    // A bias without shares of its own, say "cheifStAdd2", falls back to the plain "cheifStAdd".
    return row[usual.text() + std::to_string(bias)].orElse(row[usual]);
}

int powerOf(const Attributes& values, double chances)
{
    // Defences count half: 100 + 50 + (60 + 40) x 0.5 makes 200. With AGI 400 and chances of 0.25
    // the power is 200 x 1.75 = 350.
    const double force = values[STR] + values[ATS] + (values[DFS] + values[ADF]) * 0.5;
    return rt::toInt(force * (1 + values[AGI] / 800 + chances));
}

Strength strengthOf(const Tables& tables, const Value& general, const Value& fellows, std::int64_t now,
                    const Reckoning& how)
{
    const Setting setting{tables, EquipmentRules(tables), tables.settings(generalKey)[statusKey], fellows, now};
    return Reckoner(setting, general, how).all();
}

// A rule makes (his + a) b + (the star's + c) d + e of each attribute that it names.
Value starBonus(const Tables& tables, const Key& typeKey, const Strength& member, const Strength& star)
{
    const Value entry = tables.table("genAddInfo")[typeKey], changes = rt::record();
    if (entry.isNothing()) return nullptr;
    for (const Value rule : entry["chgs"].items()) {
        const Value keys = rule["keyArr"], abcde = rule["abcde"];
        const auto term = [&](int index) { return abcde[index].number(); };
        for (int i = 0; rt::toInt(rule["addType"]) == 0 && i < keys.size(); ++i) {
            const auto own = attributeOf(keyOf(keys[i])),
                       other = attributeOf(keyOf(rule["parKeyArr"][i].orFalsy(keys[i])));
            if (!own || !other) continue;
            // Each rule starts from the member's own value. With 100 and the star's 40, abcde of
            // 20, 1.5, 0, 0.5, 5 gives 180 + 20 + 5 = 205, so the change is 105.
            const double before = member.value[*own];
            const int after =
                rt::toInt((before + term(0)) * term(1) + (star.value[*other] + term(2)) * term(3) + term(4));
            changes.set(attributeKey(*own), rt::toInt(after - before));
        }
    }
    return changes;
}

int derivedBase(const Tables& tables, Attribute attribute, const Attributes& values)
{
    const Value terms = tables.settings(generalKey)[statusKey][attributeKey(attribute)][valCalc];
    return sumOfTerms(terms, [&](Attribute term) { return values[term]; });
}

} // namespace game::rules
