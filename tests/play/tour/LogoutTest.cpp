// After a family of the tour the player logs out, and no more is there than before he logged in. Every button has
// a timer, so a window that is only hidden shows too.
#include "runtime/scene/Mesh.h"
#include "tests/play/LiveGame.h"
#include "tests/play/tour/Tour.h"
#include "utils/Census.h"
#include "utils/events/TouchObjects.h"
#include "utils/view/View.h"

using namespace game;

namespace {

void countTree(const rt::Node2D& node, const std::string& within, census::Counts& counts)
{
    ++counts[within + rt::typeName(typeid(node))];
    if (const auto* sprite = dynamic_cast<const rt::Sprite*>(&node))
        for (const auto& child : sprite->children())
            countTree(*child, within, counts);
}

int meshesIn(const rt::scene::Node& node)
{
    int count = dynamic_cast<const rt::scene::Mesh*>(&node) != nullptr;
    if (const auto* container = dynamic_cast<const rt::scene::Container*>(&node))
        for (const auto& child : container->children())
            count += meshesIn(*child);
    return count;
}

census::Counts whatIsThere()
{
    census::Counts counts;
    for (const auto& [module, count] : census::timersByModule())
        counts["timer of " + module] = count;
    for (const auto& [notice, count] : census::listenersByNotice())
        counts["listener for " + notice] = count;
    for (const auto& area : TouchObjects::areas())
        ++counts["touch area of " + area->module.text()];
    for (const LayerRow& layer : ApplicationConfigure::VIEWS)
        if (layer.is3D)
            counts[rt::textOf("meshes in ", layer.key)] = meshesIn(*View::getRenderByKey(layer.key)->scene());
        else
            countTree(*View::getContainByKey(layer.key), rt::textOf("in ", layer.key, ": "), counts);
    return counts;
}

void walkAndLogOut(const std::string& family)
{
    const auto tour = std::ranges::find(Tour::all(), family, &Tour::family);
    ASSERT_NE(tour, Tour::all().end());
    const auto game = rt::make<LiveGame>();
    game->driver.setDrawEvery(0);
    rt::GpuTexture::decodesLate = true;
    game->start();
    game->act("frames 90");
    auto before = whatIsThere();
    ++before["in topSprite: game::QmTextfield"]; // the login screen will name who played last

    game->act("enter\n" + (*tour)->preparing + "\nhome");
    for (const Stop& stop : (*tour)->stops)
        game->act(rt::textOf(stop.way, "\nuntil screen ", stop.screen, "\nrest\n", stop.out, "\nuntil closed ",
                             stop.screen, "\nhome"));
    game->act("logout\nframes 90"); // flying messages have gone by then
    for (const auto& [what, count] : whatIsThere())
        EXPECT_LE(count, before[what]) << what;
}

std::vector<std::string> families()
{
    std::vector<std::string> names;
    for (const Tour* tour : Tour::all())
        if (tour->beginsOnTheMap()) names.push_back(tour->family);
    return names;
}

struct Logout : testing::TestWithParam<std::string>
{};
struct LogoutLong : Logout
{};

TEST_P(Logout, LeavesNoListenerTimerOrViewBehind) { walkAndLogOut(GetParam()); }
TEST_P(LogoutLong, LeavesNoListenerTimerOrViewBehind) { walkAndLogOut(GetParam()); }

const auto byFamily = [](const auto& info) { return info.param; };
INSTANTIATE_TEST_SUITE_P(, Logout, testing::Values("Activities", "Items", "Fights", "Recharge"), byFamily);
INSTANTIATE_TEST_SUITE_P(, LogoutLong, testing::ValuesIn(families()), byFamily);

} // namespace
