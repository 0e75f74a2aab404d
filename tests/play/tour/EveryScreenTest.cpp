// What each screen of the game needs beside its code. Whoever has added one learns here what is still missing.
#include "sections/help/HelpManager.h"
#include "tests/play/post/AtHome.h"
#include "tests/play/tour/Tour.h"

#include <set>

using namespace game;

using EveryScreen = AtHome;

TEST_F(EveryScreen, HasAStopOnTheTour)
{
    std::set<std::string> stopsAt{"libaoma"}; // which only makes way for its page
    std::set<std::string> withoutAWay;
    for (const Tour* tour : Tour::all())
        for (const Stop& stop : tour->stops) {
            const auto says = [&](const char* word) {
                return ("\n" + stop.way).find(rt::textOf("\n", word)) != std::string::npos;
            };
            EXPECT_EQ(says("open "), !stop.why.empty()) << stop.screen << ": who opens a screen by name says why";
            if (says("open ")) withoutAWay.insert(stop.screen);
            const bool isShortCut = (says("join") && stop.screen == "FightShowA") || says("level ");
            if (!isShortCut) stopsAt.insert(stop.screen);
        }
    EXPECT_EQ(withoutAWay, (std::set<std::string>{"MoneyFoodEtcDetail", "SLGDemo", "StateYanShi"}));
    for (const auto& screen : Sections::registered())
        EXPECT_TRUE(stopsAt.contains(screen->name().text()))
            << screen->name().text() << " needs a stop in tests/play/tour/";
}

TEST_F(EveryScreen, WithTheHelpButtonHasAnEntryInTheHelp)
{
    HelpManager::instance().setup();
    std::vector<rt::Key> ids{"FightUI", "SkillGuiYuan", "GuiYuan"};
    constexpr auto hidesIt = TopBarType::HAS_NO_EFFECT | TopBarType::USR_ICON | TopBarType::BTN_HELP_HIDE;
    for (const auto& screen : Sections::registered()) {
        const bool isBesideTheStack = screen->type() == SectionType::MAP_BUTTON ||
                                      screen->type() == SectionType::MDIBAR || screen->type() == SectionType::TIP;
        const TopBarType::Word bar = rt::attempt([&] { return screen->getTopBarValue(); }, TopBarType::FIRST_BAR);
        if (bar && !(bar & hidesIt) && !isBesideTheStack && screen->name().text() != "SLGDemo") // no player gets there
            ids.push_back(screen->getSecHelpId() ? screen->getSecHelpId() : screen->name());
    }
    for (const rt::Key& id : ids)
        EXPECT_TRUE(HelpManager::instance().hasEntry(id.text()))
            << id.text() << " needs a line in its feature's words: content/make/Help.h";
}
