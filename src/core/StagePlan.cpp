#include "core/StagePlan.h"

namespace game {

namespace {

// A screen without a wish leaves the bar to the one beneath it.
template <class Word>
rt::Ref<Section> ownerOf(Word Layer::* wish, std::span<const Layer> stack)
{
    const auto asks = [&](const Layer& layer) { return !(layer.*wish & TopBarType::HAS_NO_EFFECT); };
    const auto owner = std::find_if(stack.rbegin(), stack.rend(), asks);
    return owner == stack.rend() || (*owner).*wish == TopBarType::NONE ? nullptr : owner->screen;
}
static_assert(TopBarType::HAS_NO_EFFECT == BotBarType::HAS_NO_EFFECT && TopBarType::NONE == BotBarType::NONE);

StagePlan::Map mapUnder(std::span<const Layer> stack, bool isWide)
{
    using enum StagePlan::Map;
    const auto map = std::find_if(stack.rbegin(), stack.rend(), [](const Layer& layer) { return layer.isMap; });
    if (map == stack.rbegin() && map != stack.rend()) return live;

    // The map may have been closed, and its picture is all that is left of it: then no pop-up takes that away.
    const bool isClosed = map == stack.rend();
    const auto keepsPicture = [&](const Layer& layer) {
        return layer.hasStillMap || (isClosed && layer.type == SectionType::POPUP);
    };
    if (std::all_of(stack.rbegin(), map, keepsPicture)) return frozen;

    const auto hidesAll = [&](const Layer& layer) {
        return !layer.isMap && layer.covers == ScreenType::FULL && !(isWide && layer.isRightSide);
    };
    return stack.back().covers == ScreenType::FULL && std::ranges::any_of(stack, hidesAll) ? off : live;
}

} // namespace

Layer Layer::of(const rt::Ref<Section>& screen)
{
    return {.screen = screen,
            .isMap = screen->name().text() == "worldMap",
            .type = screen->type(),
            .covers = screen->screenType(),
            .isRightSide = screen->modRightSide(),
            .hasStillMap = screen->screenMaskEnable(),
            .topBar = screen->getTopBarValue(),
            .bottomBar = screen->getBottomBarValue()};
}

StagePlan planOf(std::span<const Layer> stack, bool isWide)
{
    StagePlan plan;
    plan.map = mapUnder(stack, isWide);
    plan.topBar = ownerOf(&Layer::topBar, stack);
    plan.bottomBar = ownerOf(&Layer::bottomBar, stack);

    const auto covers = [](const Layer& layer) { return layer.covers == ScreenType::FULL; };
    const auto ground = std::find_if(stack.rbegin(), stack.rend(), covers);
    if (isWide && ground != stack.rend() && ground->isRightSide) {
        plan.panel = ground->screen;
        const auto isWindow = [](const Layer& layer) {
            return !layer.isRightSide && layer.type >= SectionType::MDIFORM && layer.type <= SectionType::POPUP;
        };
        const auto window = std::find_if(stack.rbegin(), ground, isWindow);
        if (window != ground) plan.window = window->screen;
    }
    if (!stack.empty() && stack.back().covers != ScreenType::NONE) plan.takesTaps = stack.back().screen;
    return plan;
}

} // namespace game
