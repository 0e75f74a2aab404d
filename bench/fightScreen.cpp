// The fight's own screen at 1280 x 720, with 8 generals, 64 soldiers and its controls.
#include "bench/Measure.h"
#include "tests/play/fights/FullBattle.h"

#include <GLES3/gl3.h>

using namespace std::chrono_literals;

namespace {

constexpr int frames = 30;

FullBattle& battle()
{
    static const auto one = rt::make<FullBattle>();
    return *one;
}

// Water rolls over the whole line.
std::string flood()
{
    // The opening entries belong to frame 0 and to the one who summons. The blows follow at frame
    // 18, three for each open position of the other team.
    std::string list = R"([{"type":"animation","name":"summon","team":0,"role":3,"frame":0},
        {"type":"addParticle","skill":"sk12008","team":0,"role":3,"frame":0},
        {"type":"attackEffect","skillId":"sk12008","team":0,"role":3,"frame":0})";
    for (const int pos : game::rules::openPositions)
        for (const char* what :
             {R"("animation","name":"beaten")", R"("hitEffect","skillId":"sk12008")", R"("life","life":1)"})
            list += rt::textOf(R"(,{"type":)", what, R"(,"team":1,"frame":18,"role":)", pos, "}");
    return list + "]";
}

void strikeAll()
{
    // The comma runs both calls, and the static lets them run in the first round only; later
    // rounds strike in the fight that is already open.
    [[maybe_unused]] static const int once = (battle().meet("cj_0"), battle().driver.setDrawEvery(1));
    Battle::play(flood());
    for (int frame = 0; frame < frames; ++frame) {
        const auto begun = std::chrono::steady_clock::now();
        battle().driver.step();
        glFinish();
        const auto took =
            std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - begun);
        // Told one by one, since a single slow frame would vanish in the sum of 30.
        if (took > 100ms) std::printf("a frame took %d ms\n", int(took.count()));
    }
}

void enterAndLeave()
{
    battle().meet("cj_2");
    battle().giveUp();
}

// What all threads do together: a software GPU shares out the pixels.
void work()
{
    // Not counted: it takes the start of the fight and whatever is loaded at first use out of the
    // figures.
    strikeAll();
    double best = 1e9;
    for (int i = 0; i < 5; ++i) {
        const Stopwatch used(CLOCK_PROCESS_CPUTIME_ID);
        strikeAll();
        // The lowest of five rounds is the one least disturbed. A round of 900 ms of CPU time
        // counts as 30 ms a frame.
        best = std::min(best, used.ms() / frames);
    }
    Trial::tell("fight: all threads' work in a frame in which all are struck", best, 50, "ms");
}
const Trial working("fight: work", &work);

const Measure striking("30 frames of a fight in which all are struck", "33 ms each", 1, &strikeAll,
                       [] { spend(33ms * frames); });
const Measure entering("from a fight's record to its first input, and out again", "3 s", 1, &enterAndLeave,
                       [] { spend(3s); });

} // namespace
