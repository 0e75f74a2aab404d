// What the player sees of all that is open. It follows from the screens on the stack and the shape of the stage, and
// from nothing else; MainStage puts it into effect.
#pragma once

#include "core/Section.h"

namespace game {

struct Layer // a screen of the stack, with all that the plan asks of it
{
    rt::Ref<Section> screen;
    bool isMap = false;
    SectionType type = SectionType::MDIFORM;
    ScreenType covers = ScreenType::FULL;
    bool isRightSide = false; // on a wide stage
    bool hasStillMap = false; // a frozen map will do beneath it
    TopBarType::Word topBar = TopBarType::NONE;
    BotBarType::Word bottomBar = BotBarType::NONE;

    static Layer of(const rt::Ref<Section>& screen);
};

struct StagePlan
{
    enum class Map
    {
        live,
        frozen, // a still picture lies over it
        off     // nothing of it is seen
    };
    Map map = Map::frozen;
    rt::Ref<Section> panel;  // at the right side of a wide stage; what it leaves free is dark, and leads back
    rt::Ref<Section> window; // before the panel, of which it covers a part: all that lies beneath it is dark
    rt::Ref<Section> topBar, bottomBar; // whose wishes they show; none: hidden
    rt::Ref<Section> takesTaps;         // and nothing beneath it; none: the map does, too
};

StagePlan planOf(std::span<const Layer> stack, bool isWide); // the top is the last

} // namespace game
