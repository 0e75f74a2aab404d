#include "sections/mainWindow/MainStage.h"

#include "core/Sections.h"
#include "runtime/display/GpuStage.h"
#include "runtime/io/Network.h"
#include "sections/mainWindow/BottomBar.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/mainWindow/otherclass/HalfWinMask.h"
#include "sections/mainWindow/otherclass/LeftEvtMask.h"
#include "sections/worldmap/WorldMap.h"
#include "utils/Notice.h"
#include "utils/events/KeptPlace.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

const rt::Key NAME{"MainStage"};

struct Shown
{
    StagePlan plan;
    std::size_t screens = 0;
    std::uint64_t orders = 0; // to the server, until the last frame
};
Shown& shown() { return rt::singleton<Shown>(); }

// Who closes a screen with an order to the server often gets the next one with the answer. What lies beneath would only
// flash up.
void awaitAnswer(std::size_t screens)
{
    constexpr int answerMs = 60; // less than a frame, and more than a server nearby needs
    const bool isFewer = screens < std::exchange(shown().screens, screens);
    if (isFewer && rt::Network::instance().ordersGiven() != shown().orders)
        rt::GpuStage::instance().keepFrame(answerMs);
}

void countOrders() { shown().orders = rt::Network::instance().ordersGiven(); }

// A pop-up that leaves a bar to the screen beneath leaves it as it is, with all that the player has typed there.
template <class Bar>
void show(Bar& bar, const rt::Ref<Section>& owner, const rt::Ref<Section>& before)
{
    if (!owner || owner != before || owner == Sections::nearActSection()) bar.follow(owner);
}

// --- Taps

void letTap(const Section& screen, bool isOn)
{
    for (const auto& root : {screen.bottomSprite(), screen.topSprite()})
        TouchObjects::setTouchable(root.get(), isOn);
}

void letTap(std::span<const rt::Ref<Section>> stack, const rt::Ref<Section>& only)
{
    for (const auto& screen : stack)
        letTap(*screen, !only);
    if (only) letTap(*only, true);
    const bool isUnderBox = only && only->type() >= SectionType::POPUP;
    letTap(TopBar::instance(), !isUnderBox);
    letTap(BottomBar::instance(), !isUnderBox);
}

// --- The whole

void apply()
{
    Sections::tryDispatchEvt(); // who heard of the change before may have opened the next screen
    const auto stack = Sections::curSecVec();
    if (!Sections::nearActSection() && !stack.empty()) return; // the next one starts in a moment
    std::vector<Layer> layers;
    for (const auto& screen : stack)
        layers.push_back(Layer::of(screen));
    const StagePlan plan = planOf(layers, UiBaseConfig::isHorVersionClient());
    const StagePlan before = std::exchange(shown().plan, plan);

    rt::GpuStage::instance().awaitPictures();
    awaitAnswer(stack.size());
    WorldMap::instance().follow(plan);
    HalfWinMask::instance().setShown(plan.map == StagePlan::Map::frozen);
    LeftEvtMask::instance().shadeAround(plan.panel, plan.window, bool(plan.topBar));
    letTap(stack, plan.takesTaps);
    show(TopBar::instance(), plan.topBar, before.topBar);
    show(BottomBar::instance(), plan.bottomBar, before.bottomBar);
    if (plan.bottomBar && !before.bottomBar)
        KeptPlace::screenClosed(); // its buttons stand where the last tap may have been
}

} // namespace

void MainStage::init()
{
    constexpr int afterOthers = -1, atTheEnd = -2;
    Notice::addEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(&apply), afterOthers);
    rt::App::instance().addEventListener(rt::App::frame, rt::handler(&countOrders), atTheEnd);
}

void MainStage::dispose()
{
    Notice::removeEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(&apply));
    rt::App::instance().removeEventListener(rt::App::frame, rt::handler(&countOrders));
    shown() = {};
    for (const auto& screen : Sections::registered())
        letTap(*screen, true);
}

const StagePlan& MainStage::plan() { return shown().plan; }

} // namespace game
