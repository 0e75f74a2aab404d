#include "basic/usrdtsystem/rules/Dismissal.h"

#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

#include "runtime/value/Convert.h"

namespace game::rules {

namespace {

constexpr std::array soulsByQuality{5, 10, 15, 20, 25};
constexpr int levelsPerSoul = 5;

} // namespace

bool isDismissableQuality(const Tables& tables, int quality)
{
    const rt::Value settings = tables.settings("general");
    return quality >= rt::toInt(settings["destroyQltLmtMin"]) &&
           quality <= rt::toInt(settings["destroyQltLmtMax"].orElse(2));
}

int soulsOfDismissal(const Tables& tables, const rt::Value& general)
{
    if (GeneralRecord(general).isA(customKingId)) return 0;
    const int quality = std::clamp<int>(rt::toInt(configOf(tables, general)["quality"]), 0, soulsByQuality.size() - 1);
    return soulsByQuality[std::size_t(quality)] + (levelOf(tables, general) + 1) / levelsPerSoul;
}

} // namespace game::rules
