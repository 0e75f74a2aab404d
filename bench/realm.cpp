// What every play test pays before it begins, and what the pictures of all generals cost the build.
#include "bench/Measure.h"
#include "content/art/Figure.h"
#include "content/features/cast.h"
#include "localserver/World.h"
#include "runtime/value/Convert.h"
#include "tests/runtime/io/Folders.h"

using namespace std::chrono_literals;

namespace {

// A new world has two open realms.
void newWorld()
{
    const Folders folders;
    const auto content = std::filesystem::canonical("/proc/self/exe").parent_path() / "data";
    rt::File::setRoots(content, folders.path / "realm");
    server::World world(server::allFeatures(), false);
    world.save();
}
const Measure realms("two new realms with all their players", "300 ms", 1, &newWorld, [] { spend(300ms); });

// 30 seconds on 8 cores leave each of 70 people more than 3 seconds.
void grandestPortrait()
{
    content::art::Canvas body(720, 810, "body"), head(200, 200, "head");
    halfBody(body, content::generalNamed("g1055").sitter());
    headOf(head, content::generalNamed("g1055").sitter());
}
const Measure portrait("the pictures of a general", "300 ms", 1, &grandestPortrait, [] { spend(300ms); });

// One that changes a player's purse and is saved, in a realm that has grown to 5 MB.
void command()
{
    static const Folders folders;
    static auto& world = *[] {
        rt::File::setRoots(std::filesystem::canonical("/proc/self/exe").parent_path() / "data", folders.path / "realm");
        auto made = std::make_unique<server::World>(server::allFeatures(), false);
        auto& realm = *made->realms.front();
        made->act(realm, "growth", [&] {
            for (int i = 0; i < 50'000; ++i)
                realm.hidden("others").set(rt::textOf("entry", i), std::string(90, 'x'));
        });
        made->save();
        return made.release();
    }();
    auto& realm = *world.realms.front();
    world.act(realm, "a command", [&] {
        const rt::Value purse = realm.players().back().block(9);
        purse.set("food", rt::toInt(purse["food"]) + 1);
    });
    world.save();
}

const Measure commands("a command that is saved, in 5 MB", "2 ms", 1, &command, [] { spend(2ms); });

} // namespace
