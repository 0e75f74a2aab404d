#include "component/text/CustSignText.h"

#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"

namespace game {

namespace {

constexpr int itemType = 3, wealthType = 9;

// Only counters show these; lists of rewards write their names.
constexpr std::pair<std::string_view, const char*> counterSigns[]{{"prop1319", "◧"}, {"prop1320", "◨"}};

} // namespace

std::string CustSignText::getTypeIdText(int type, std::string_view id)
{
    if (type != itemType && type != wealthType) return "";
    for (const auto& [counted, sign] : counterSigns)
        if (counted == id) return sign;
    return std::string(ConRwdListBase::SpecialObj(id));
}

} // namespace game
