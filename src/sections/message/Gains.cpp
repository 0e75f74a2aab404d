#include "sections/message/Gains.h"

#include "basic/Logout.h"
#include "basic/shells/FightShell.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/message/Turns.h"
#include "sections/progressBar/ProgressBar.h"

namespace game {

namespace {

struct Waiting final : rt::Counted
{
    static Waiting& instance() { return rt::singleton<Waiting>(); }

    std::vector<rt::Function> works;
    Appointment look{"Gains"};
};

void tellIfFree()
{
    if (!Gains::areDue() || isTalkOpen() || ProgressBar::instance().show()) return;
    Waiting::instance().look.cancel();
    for (const rt::Function& work : std::exchange(Waiting::instance().works, {}))
        work({});
}

void forget()
{
    Waiting::instance().look.cancel();
    Waiting::instance().works.clear();
}

} // namespace

void Gains::tell(const rt::Function& work)
{
    auto& waiting = Waiting::instance();
    waiting.works.push_back(work);
    if (waiting.look) return;
    waiting.look.eachFrame(rt::handler(&tellIfFree));
    atNextLogout(rt::handler(&forget));
}

bool Gains::areDue() { return !Waiting::instance().works.empty() && !FightShell::isFightShown(); }

} // namespace game
