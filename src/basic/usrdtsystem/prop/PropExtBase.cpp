#include "basic/usrdtsystem/prop/PropExtBase.h"

#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConElementBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

rules::Bonus bonusOf(const Prop& prop, const Key& genId, std::optional<int> level = {})
{
    // A bare id has no record, and is worth what a new piece is.
    const Value piece = rt::record({{"id", prop.id()}, {"data", prop.propObj()["data"]}});
    return rules::EquipmentRules(clientTables()).bonusOf(piece, genId, now(), level);
}

double percentOf(double fraction) { return std::round(fraction * 1000) / 10; }

} // namespace

Value PropExtBase::data() const { return prop_.propObj()["data"]; }

int EquLv::topLv() const { return rules::topLevelOf(curProp().propCfg()) + extTopLvLmt(); }

std::string EquFm::getElementName() const { return ConElementBase::instance().getElementName(element()); }

rules::UseState PropUse::getUsrCanUseProp(int num) const
{
    return rules::useState(clientTables(), UPropList::instance().getPropObj(curProp().propKey()), num, now());
}

// --- EquStatus

double EquStatus::getBaseEx(const Key& stKey, const Key& genId) const
{
    const auto attribute = rules::attributeOf(stKey);
    return attribute ? bonusOf(curProp(), genId).flat[*attribute] : 0;
}

double EquStatus::getScaleEx(const Key& stKey, const Key& genId) const
{
    const auto attribute = rules::attributeOf(stKey);
    return attribute ? bonusOf(curProp(), genId).scale[*attribute] : 0;
}

bool EquStatus::isSldWorked() const
{
    return rules::EquipmentRules(clientTables()).hasGrownOn(curProp().propObj(), now());
}

bool EquStatus::isExtStExist() const
{
    return std::ranges::any_of(std::array{rules::HOUJIA, rules::CUIFU, rules::JIEFENG},
                               [&](rules::Treatment treatment) { return getExtSt(treatment) != rules::Attributes{}; });
}

rules::Attributes EquStatus::getExtSt(rules::Treatment treatment) const
{
    return rules::treatmentPoints(clientTables(), treatment, curProp().propObj());
}

std::string EquStatus::Line::text() const { return rt::textOf(name, num < 0 ? "" : "+", num, isPercent ? "%" : ""); }

std::vector<EquStatus::Line> EquStatus::getStatusVec(const Prop& prop, int level, const Key& genId)
{
    const auto wearer = prop.general();
    const auto [flat, scale] = bonusOf(prop, genId || !wearer ? genId : wearer->id(), level);
    const auto& names = ConGenStatusBase::instance();
    std::vector<Line> lines;
    for (const auto attribute : rules::allAttributes) {
        const bool isPercent = !rules::isWhole(attribute);
        if (const double num = flat[attribute])
            lines.push_back(
                {names.getStatusName(attributeKey(attribute)), isPercent ? percentOf(num) : num, isPercent});
    }
    for (const auto attribute : rules::allAttributes)
        if (const double num = scale[attribute])
            lines.push_back({names.getStatusBnsName(attributeKey(attribute)), percentOf(num), true});
    return lines;
}

std::string EquStatus::getStatusTxt(const Prop& prop, const Key& genId)
{
    std::string all;
    for (const Line& line : getStatusVec(prop, prop.lv(), genId))
        all += (all.empty() ? "" : " ") + line.text();
    return all;
}

} // namespace game
