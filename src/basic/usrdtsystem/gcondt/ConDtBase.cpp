#include "basic/usrdtsystem/gcondt/ConDtBase.h"

#include "basic/usrdtsystem/GConDtSystem.h"
#include "utils/configure/Configures.h"

namespace game {

using rt::Key;
using rt::Value;

Value ConPart::operator()() const
{
    Value value = GConDtSystem::instance().getConfigData(configuration);
    for (const auto step : {section, part})
        if (!step.empty()) value = value[step];
    return value.orElse(nullptr);
}

void ConDtBase::initFun()
{
    CBaseDt::initFun();
    if (about_.kept.atStart) makeKept();
}

void ConDtBase::initEvtFun()
{
    CBaseDt::initEvtFun();
    listen(Configures::CONFIG_REFRESH, rt::handler(this, &ConDtBase::onConfigRefresh));
}

void ConDtBase::onConfigRefresh(const Key&, const Value& names)
{
    const ConKept& kept = about_.kept;
    if (!kept.make) return;
    bool isChanged = !isKept_ || names.has(kept.configuration);
    if (kept.isMerged)
        for (const auto& [name, ignored] : names.entries())
            isChanged = isChanged || Configures::isMergeCfgRelated(kept.configuration, name);
    if (isChanged) makeKept();
}

void ConDtBase::makeKept()
{
    isKept_ = true;
    about_.kept.make(Configures::getConfigure(about_.kept.configuration, about_.name), about_.kept.configuration);
}

Value atLevel(const Value& list, int level)
{
    return list[std::clamp(level, 0, std::max(list.size() - 1, 0))].orElse(nullptr);
}

int reachedLevel(const Value& list, double value)
{
    int low = 0, high = list.size();
    while (low < high - 1) {
        const int middle = (low + high) / 2;
        (rt::toNumber(list[middle]) <= value ? low : high) = middle;
    }
    return low;
}

} // namespace game
