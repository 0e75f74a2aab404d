#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"

namespace game {

using rt::Value;

namespace {

constexpr std::pair<std::string_view, std::string_view> signs[] = {
    {"gameMoney", "▽"}, {"userMoney", "¤"}, {"food", "⊿"},     {"prop1000", "◥"},
    {"prop1001", "△"},  {"prop1023", "⊙"},  {"xueliang", "◤"}, {"prop1302", "≱"},
};

std::string nameOf(int type, const std::string& id) // a wealth without a sign has none
{
    switch (type) {
    case GRwdCost::TYPE_PROP: return ConPropBase::instance().getPropName(id);
    case GRwdCost::TYPE_GEN_PIECE:
        return ConGenBase::instance().getGenName(id) + ConLanguageBase::getLanguage("pinyin_suipian");
    case GRwdCost::TYPE_GENERAL: return ConGenBase::instance().getGenName(id);
    default: return "";
    }
}

} // namespace

std::string_view ConRwdListBase::SpecialObj(std::string_view id)
{
    const auto found = std::ranges::find(signs, id, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(signs) ? std::string_view() : found->second;
}

Value ConRwdListBase::getRealRwdList(const rt::Key& rwdId) const
{
    const Value row = getRwdCfg(rwdId);
    return row.isNull() ? row : rollPackage(row["package"]);
}

Value ConRwdListBase::getPreViewRwdList(const rt::Key& rwdId) const
{
    const Value row = getRwdCfg(rwdId);
    return row.isNull() ? row : previewPackage(row["package"]);
}

std::string ConRwdListBase::getStrByArr(const Value& list) const
{
    std::string all;
    for (const rules::ThingRecord thing : list.items()) {
        std::string name(SpecialObj(thing.id()));
        if (name.empty()) name = nameOf(thing.type(), thing.id());
        if (name.empty()) continue;
        all += rt::textOf(all.empty() ? "" : " ", name); // or "2000" and "一品酒" run together
        if (thing.type() != GRwdCost::TYPE_GENERAL) all += rt::toText(thing["num"]);
    }
    return all;
}

} // namespace game
