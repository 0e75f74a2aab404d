#include "utils/Platform.h"

#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "runtime/app/Facts.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace game {

namespace {

using Configure = ApplicationConfigure;

struct Row
{
    std::string_view mark, form; // the mark stands in the system's name
    Configure::PlatformType type;
};
constexpr Row rows[]{
    {"iPhone", "ios", Configure::MOBILE},
    {"Linux", "android", Configure::MOBILE},
    {"Mac", "mac", Configure::DESKTOP},
    {"", "windows", Configure::DESKTOP},
};

constexpr double MiB = 1 << 20;

} // namespace

void Platform::detect()
{
    const std::string& system = rt::Facts::instance().system;
    const auto* row =
        std::ranges::find_if(rows, [&](const Row& row) { return system.find(row.mark) != std::string::npos; });
    Configure::PLANT_FORM = row->form;
    Configure::PLANT_TYPE = row->type;
}

Platform::Budget Platform::budget()
{
    if (Configure::PLANT_TYPE == Configure::DESKTOP) return {500 * MiB, false};
    if (Configure::PLANT_FORM == "ios") {
        const double memory = rt::toNumber(kivpubfun::tryCall("getPhoneStatus")) / MiB; // may be unknown
        return {(memory < 1025 ? 105 : 128) * MiB, memory > 2000};
    }
    const rt::Value memory = rt::attempt(
        [] { return rt::json::parse(rt::toText(kivpubfun::tryCall("getSystemMemory"))); }, {})["totalMemory"];
    const bool isLarge = rt::toNumber(memory) > 3100;
    return {(isLarge ? 150 : 90) * MiB, isLarge};
}

} // namespace game
