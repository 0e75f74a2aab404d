// What a player sees of the screens that are open.
#include "core/StagePlan.h"
#include "runtime/value/Text.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Compares the plan that planOf makes for a stack of screens with a sentence a person can read.
// layerOf builds each layer from the game's own row and the wishes the screen would have, planOf
// turns the stack into a plan, and read writes that plan as text. Each stack is tried for a wide
// and a tall window. No stage, driver or registered screen takes part.
struct Named final : Section
{
    explicit Named(const SectionRow& row) : Section(row) {}
};

// As the screens of these names answer. Pop-ups have no wish for the bars, and a fight wants none.
Layer layerOf(const std::string& name, bool isWide)
{
    // The name must be in the table, since the result of find is used without a test.
    const SectionRow& row = *SectionRow::find(name);
    // A screen with a right side is a panel only in a wide window. That is why DianJiangTai stands
    // beside a frozen map when wide and switches the map off when tall.
    const bool isPanel = isWide && row.rightSide, isPopUp = row.type == SectionType::POPUP;
    return {.screen = rt::make<Named>(row),
            .isMap = name == "worldMap",
            .type = row.type,
            .covers = row.screenType,
            .isRightSide = row.rightSide,
            .hasStillMap = row.screenType == ScreenType::HALF || (row.screenType == ScreenType::FULL && isPanel),
            .topBar = isPopUp ? TopBarType::HAS_NO_EFFECT : TopBarType::Word(name != "FightShowA"),
            .bottomBar = name == "worldMap" || name == "DianJiangTai"  ? BotBarType::TIANXIA
                         : isPopUp || row.type == SectionType::SUBFORM ? BotBarType::HAS_NO_EFFECT
                                                                       : BotBarType::NONE};
}

std::string read(const StagePlan& plan)
{
    const auto name = [](const rt::Ref<Section>& screen) { return screen ? screen->name().text() : "-"; };
    // Indexed by the number of the map's state, so the words must stay in the order of that
    // enumeration.
    const char* const maps[]{"live", "frozen", "off"};
    // The part with "under" appears only if there is a window. The bars are given by the screen
    // that decides them, and a dash means that no screen does.
    return rt::textOf(maps[int(plan.map)], " beside ", name(plan.panel), plan.window ? " under " : "",
                      plan.window ? name(plan.window) : "", ", bars ", name(plan.topBar), " ", name(plan.bottomBar),
                      ", taps ", name(plan.takesTaps));
}

} // namespace

TEST(StagePlan, FollowsFromTheStackAndTheShape)
{
    // In "worldMap ChoseCity" the top bar follows ChoseCity, while the lower one stays with
    // worldMap because ChoseCity has no wish for it. A pop-up such as MsgBox leaves both bars to
    // the screens beneath and only takes the taps.
    const struct
    {
        const char *stack, *wide, *tall = nullptr; // the same, if it is not given
    } cases[]{
        {"", "frozen beside -, bars - -, taps -"},
        {"worldMap", "live beside -, bars worldMap worldMap, taps worldMap"},
        {"worldMap MsgBox", "frozen beside -, bars worldMap worldMap, taps MsgBox"},
        {"worldMap MsgBox CityDetail", "frozen beside -, bars worldMap worldMap, taps CityDetail"},
        {"worldMap ChoseCity", "live beside -, bars ChoseCity worldMap, taps -"},
        {"worldMap Training ChoseCity", "live beside -, bars ChoseCity worldMap, taps -"},
        {"worldMap MsgBox worldMap", "live beside -, bars worldMap worldMap, taps worldMap"},
        {"worldMap DianJiangTai", "frozen beside DianJiangTai, bars DianJiangTai DianJiangTai, taps DianJiangTai",
         "off beside -, bars DianJiangTai DianJiangTai, taps DianJiangTai"},
        {"worldMap DianJiangTai MsgBox",
         "frozen beside DianJiangTai under MsgBox, bars DianJiangTai DianJiangTai, taps MsgBox",
         "live beside -, bars DianJiangTai DianJiangTai, taps MsgBox"},
        {"worldMap DianJiangTai MsgBox CityDetail", // beneath the foremost window the other one is dark, too
         "frozen beside DianJiangTai under CityDetail, bars DianJiangTai DianJiangTai, taps CityDetail",
         "live beside -, bars DianJiangTai DianJiangTai, taps CityDetail"},
        {"worldMap Shop GangLogView", "off beside -, bars GangLogView -, taps GangLogView"},
        {"worldMap GangLogView Shop", "off beside Shop, bars Shop -, taps Shop",
         "off beside -, bars Shop -, taps Shop"},
        {"worldMap FightShowA", "off beside -, bars - -, taps FightShowA"},
        {"DianJiangTai", "frozen beside DianJiangTai, bars DianJiangTai DianJiangTai, taps DianJiangTai",
         "off beside -, bars DianJiangTai DianJiangTai, taps DianJiangTai"},
        {"FightShowA FightResult", "live beside -, bars - -, taps FightResult"},
    };
    for (const auto& [names, wide, tall] : cases)
        for (const bool isWide : {true, false}) {
            std::vector<Layer> stack;
            // Splitting the empty text can yield one empty name, which must not reach layerOf.
            // Skipping it gives the first case its empty stack.
            for (const auto& name : rt::split(names, " "))
                if (!name.empty()) stack.push_back(layerOf(name, isWide));
            // The second text counts only for a tall window and only if the case has one;
            // otherwise both shapes must give the same plan.
            EXPECT_EQ(read(planOf(stack, isWide)), isWide || !tall ? wide : tall) << names;
        }
}
