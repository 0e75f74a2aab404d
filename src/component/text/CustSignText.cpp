#include "component/text/CustSignText.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"

namespace game {

namespace {

// Only counters show these; lists of rewards write their names.
constexpr std::pair<std::string_view, const char*> counterSigns[]{{"prop1319", "◧"}, {"prop1320", "◨"}};

} // namespace

std::string CustSignText::getTypeIdText(int type, std::string_view id)
{
    if (type != GRwdCost::TYPE_PROP && type != GRwdCost::TYPE_WEALTH) return "";
    for (const auto& [counted, sign] : counterSigns)
        if (counted == id) return sign;
    return std::string(ConRwdListBase::SpecialObj(id));
}

} // namespace game
