// Who may wear what, and what a piece is worth to him.
//
// The item's row holds points under the keys of the attributes ("str": 30) and fractions under those of their bonuses
// ("bnsStr": 0.05). Points of "dex" and "agl" are hundredths. The piece's own "data" may hold:
//
//     lv          each level adds a share of the row's values
//     gy          1: the mark of an old master, which adds a fixed share
//     wornSince   when its present wearer put it on. The server writes it then, and erases it when the piece comes off.
//                 After long enough the piece has grown on him and adds points by its kind and quality
//     houjia, cuifu
//                 {attribute: points} left by armouring and tempering. They count as far as the piece's entry of
//                 "equipHJ" and the forge's limit for its quality allow
//     jiefeng     the same of unsealing, which opens one of the forge's "tiemuAttributes" that the row lacks
//
// A piece that is exclusive to its wearer gives him a further share.
#pragma once

#include "basic/usrdtsystem/rules/Attribute.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

// --- Cells: keys of a general's record, each of which holds one item's record
inline const std::array<rt::Key, 6> equipmentCells{"mainWpn", "extWpn", "cloth", "horse", "percious", "sword"};

rt::Value cellRule(const Tables& tables, const rt::Key& cell); // null: nothing can be put there
rt::Value typesForCell(const Tables& tables, const rt::Value& cfg, const rt::Key& cell); // of equipment; null for none
bool isEquipment(const rt::Value& row);
bool fitsCell(const Tables& tables, const rt::Value& cfg, const rt::Key& cell, const rt::Key& propId);
bool isExclusive(const Tables& tables, const rt::Key& genId, const rt::Key& propId);

// --- The forge's treatments
enum Treatment
{
    HOUJIA = 1,
    CUIFU,
    JIEFENG
};
const rt::Key& treatmentKey(Treatment treatment);
rt::Key enhancementOf(const Tables& tables, const rt::Value& row); // its entry of "equipHJ"; none without one
bool takesTreatment(const Tables& tables, Treatment treatment, const rt::Value& row); // by its kind alone
int treatmentTop(const Tables& tables, Treatment treatment, int quality);             // 0 where none is set
Attributes treatmentLimits(const Tables& tables, Treatment treatment, const rt::Value& row);
Attributes treatmentPoints(const Tables& tables, Treatment treatment, const rt::Value& piece); // as far as they count

// --- Worth
inline int topLevelOf(const rt::Value& row) { return rt::toInt(row["topLv"].orElse(12)); }

struct Bonus
{
    Attributes flat{}, scale{}; // added to an attribute; and the fraction by which the sum grows
};

// The settings of equipment, read once for however many pieces.
class EquipmentRules
{
public:
    explicit EquipmentRules(const Tables& tables);

    double exclusiveShare; // in points, which the next one turns into a fraction
    double scaleCoef, dexCoef, aglCoef;
    double levelShare;
    int secondsToGrowOn; // 0: no piece ever does
    static constexpr double gyShare = 0.1;

    bool hasGrownOn(const rt::Value& piece, std::int64_t now) const;
    Attributes grownOnPoints(const rt::Value& row) const;

    // To that general, who may be none; at the piece's own level unless another is given.
    Bonus bonusOf(const rt::Value& piece, const rt::Key& genId, std::int64_t now, std::optional<int> level = {}) const;
    Bonus wornBonus(const rt::Value& general, const rt::Key& genId, std::int64_t now) const; // all his legal pieces

private:
    const Tables& tables_;
    rt::Value grownOnCoefs_;
};

} // namespace game::rules
