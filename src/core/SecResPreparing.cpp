#include "core/SecResPreparing.h"

#include "core/SectionHelp.h"
#include "core/Sections.h"
#include "runtime/app/App.h"

namespace game {

namespace {

constexpr std::int64_t restMs = 5000;

struct State
{
    bool running = false;
    rt::Key module; // the latest that was checked
    rt::Key failed;
    std::int64_t restsTill = 0; // by the program's clock
};

State& state()
{
    static auto& one = *new State;
    return one;
}

void onDownloaded(int failure)
{
    auto& now = state();
    now.running = false;
    if (failure) {
        now.failed = now.module;
        now.restsTill = rt::App::instance().now() + restMs;
    } else if (now.failed == now.module) {
        now.failed = {};
    }
}

} // namespace

bool SecResPreparing::running() { return state().running; }

bool SecResPreparing::isResPreparing(const rt::Key& modName, const rt::Value& actPar)
{
    if (state().running) return false;
    state().running = true;
    state().module = modName;
    if (const auto section = Sections::getSection(modName))
        rt::guarded(modName.text(), [&] { section->prepareCustResouce(actPar); });
    if (rt::guarded(NAME, [&] { return SectionHelp::checkModuleResource(modName, rt::handler(&onDownloaded)); }))
        return true;
    state().running = false;
    return false;
}

void SecResPreparing::forceClearPreparing() { state() = {}; }

bool SecResPreparing::isResting(const rt::Key& modName)
{
    return state().failed == modName && rt::App::instance().now() < state().restsTill;
}

} // namespace game
