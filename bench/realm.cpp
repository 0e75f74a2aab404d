// What every play test pays before it begins, and what the pictures of all generals cost the build.
#include "bench/Measure.h"
#include "content/art/Figure.h"
#include "content/features/cast.h"
#include "localserver/World.h"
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

} // namespace
