#include "basic/usrdtsystem/gcondt/ConDtBase.h"

#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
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

const rules::Tables& clientTables()
{
    static const rules::Tables tables([](const Key& name) { return GConDtSystem::instance().getConfigData(name); },
                                      &BINgenCon::getObject);
    return tables;
}

} // namespace game
