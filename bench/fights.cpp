// What a fight costs the server.
#include "bench/Measure.h"
#include "localserver/Content.h"
#include "tests/play/fights/Teams.h"

#include <filesystem>

using namespace std::chrono_literals;

namespace {

void wholeFight()
{
    // Found from the program's own place, so it does not matter where it is started. The roots
    // have to be set before content reads through them.
    static const auto folder = std::filesystem::canonical("/proc/self/exe").parent_path() / "data";
    rt::File::setRoots(folder, folder);
    static const server::Content content(rt::File::application());
    // Drawn once, so that all rounds fight with the same teams and only the fight is measured.
    static const rt::Value one = test::drawnTeam(content.tables(), 4), other = test::drawnTeam(content.tables(), 4);
    test::fightOut(content.tables(), one, other, {&game::rules::chooseInputs, &game::rules::chooseInputs});
}

const Measure fight("a fight of four against four, chosen by the computer", "20 ms", 1, &wholeFight,
                    [] { spend(20ms); });

} // namespace
