#include "basic/play/PlayVerbs.h"

#include "basic/Application.h"
#include "basic/fight/Fight.h"
#include "basic/language/Languages.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/play/Check.h"
#include "basic/play/Pace.h"
#include "basic/play/PlayScript.h"
#include "basic/play/Sight.h"
#include "basic/play/Wanderer.h"
#include "basic/play/Watch.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "component/UiBaseConfig.h"
#include "core/ModWinBase.h"
#include "core/Sections.h"
#include "runtime/display/Spelling.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "sections/createcustgeneral/CreateCustGeneral.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/mainWindow/MainWindow.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "stream/StreamManager.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchPoints.h"
#include "utils/user/UserData.h"
#include "world/game/GameBase.h"
#include "world/game/LevelStart.h"
#include "world/manager/SceneManager.h"

#include <iostream>

namespace game {

namespace {

using Words = PlayScript::Words;

using play::currentScreen;
using play::waitFor;

const rt::Key map{"worldMap"}, storyPlayer{"AtvStoryPlayer"};

std::string joined(const Words& words, std::size_t first = 0)
{
    std::string text;
    for (std::size_t i = first; i < words.size(); ++i)
        text += (i > first ? " " : "") + words[i];
    return text;
}

// --- Screens

bool isShownBesideTheStack(const rt::Key& name)
{
    const auto section = Sections::getSection(name);
    if (!section || Sections::isJumpBackExist(name)) return false;
    const auto window = rt::refCast<ModWinBase>(section); // notices show without their own sprites
    return section->type() == SectionType::TIP ? window && window->showing() : section->topSprite()->isShown();
}

void untilScreen(rt::Driver& driver, const Words& words)
{
    const auto isThere = [&] {
        if (words[0] == storyPlayer.text() || words[0] == "Training") // they only open others above themselves
            return Sections::isJumpBackExist(words[0]);
        return currentScreen() == words[0] || isShownBesideTheStack(words[0]);
    };
    if (!waitFor(driver, isThere, words.size() > 1 ? PlayScript::whole(words[1]) : play::patience))
        throw rt::Error("the current screen is " + currentScreen());
}

void untilClosed(rt::Driver& driver, const Words& words)
{
    if (!waitFor(driver, [&] { return words[0] == map.text() || !Sections::isJumpBackExist(words[0]); }))
        throw rt::Error("it is still open");
}

void open(rt::Driver& driver, const Words& words)
{
    if (!Sections::getSection(words[0])) throw rt::Error("no such screen is registered");
    const auto parameter = rt::replaceAll(joined(words, 1), "@", UserData::uid());
    Sections::actSection(words[0], parameter.empty() ? rt::Value() : rt::json::parse(parameter), "PlayScript");
    untilScreen(driver, {words[0]});
}

bool isOnTheMap()
{
    return currentScreen() == map.text() && TouchPoints::isTouchable() && !Sections::isWaitingListExist() &&
           !MainWindow::isEntering();
}

// It would begin by itself as soon as the map shows.
void skipFirstStory(rt::Driver& driver)
{
    constexpr auto first = rules::Missions::FIRST;
    waitFor(driver, [] { return UsrDtSystem::instance().running(); });
    if (UMission::instance().isMissStart(first)) DoMissionAction::dispatchMissCompleteCmd(first);
}

constexpr auto wizard = "CreateCustGeneral";

// A player without a king gets the one who is made without the wizard.
void skipWizard(rt::Driver& driver)
{
    waitFor(driver, [] { return isOnTheMap() || currentScreen() == wizard; });
    if (currentScreen() != wizard) return;
    CreateCustGeneral::createDefaultMaster();
    if (!waitFor(driver, [] { return bool(UIdentity::instance().getCustMasterGenKey()); }))
        throw rt::Error("he gets no king");
    Sections::clearSection(wizard, true);
    Application::showEnterGameMove();
}

// Whatever a new player meets on his way to the map belongs here, so that no test has to know of it.
void enter(rt::Driver& driver, const Words&)
{
    PlayScript script(driver);
    script.playLine("until screen Login");
    if (!play::areDiceThrown()) play::throwDice(1); // or a push might redraw the map just under a tap
    script.playLine("tap LoginMainUI_quick");
    skipFirstStory(driver);
    skipWizard(driver);
    if (!waitFor(driver, &isOnTheMap))
        throw rt::Error("the map takes no touches; the current screen is " + currentScreen());
}

// Confirms box after box. The words are the texts of options to choose, wherever they are offered.
void hear(rt::Driver& driver, const Words& options)
{
    constexpr int mostSteps = 200;
    untilScreen(driver, {storyPlayer.text()});
    PlayScript script(driver);
    for (int steps = 0; play::rest(driver), Sections::isJumpBackExist(storyPlayer); ++steps) {
        if (steps == mostSteps) throw rt::Error("the story does not end; the current screen is " + currentScreen());
        for (const std::string& option : options)
            if (play::whereIs(option)) script.playLine("tap " + option);
        if (currentScreen() == "MsgBoxV1")
            script.playLine(play::whereIs("MsgBox_1") ? "tap MsgBox_1" : "tap MsgBox_0");
        else if (currentScreen() == "MiniMsgBox")
            script.playLine(rt::textOf("tap 4 ", int(UiBaseConfig::stageH() / 2)));
        else if (currentScreen() != "MovingMsgBox" && currentScreen() != storyPlayer.text())
            return; // it has led to a screen
    }
    waitFor(driver, &TouchPoints::isTouchable);
}

void home(rt::Driver& driver, const Words&)
{
    constexpr int mostPresses = 12;
    for (int presses = 0; play::rest(driver), !isOnTheMap(); ++presses) {
        if (presses == mostPresses)
            throw rt::Error("the back key does not lead from " + currentScreen() + " to the map");
        if (currentScreen() == wizard) {
            skipWizard(driver);
            continue;
        }
        const bool isTold = Sections::isJumpBackExist(storyPlayer) && presses > 0; // and the key does not end it
        PlayScript(driver).playLine(isTold ? "hear" : "back");
    }
}

void openProfile(rt::Driver& driver, const Words& words)
{
    home(driver, words);
    for (const char* line : {"tap CirIconBase::touchBk", "until screen UsrMainDetail"})
        PlayScript(driver).playLine(line);
}

void logOut(rt::Driver& driver, const Words& words)
{
    openProfile(driver, words);
    for (const char* line : {"tap UsrMainDetail_serviceChangeText", "until screen Login"})
        PlayScript(driver).playLine(line);
}

void untilOnline(rt::Driver& driver, const Words&)
{
    const auto retry = rt::replaceAll(Languages::getLanguage("btn_repeate"), " ", "");
    const auto isOnline = [&] {
        if (StreamManager::instance().status() == StreamManager::STATUS_LOGIN_PLAYER) return true;
        if (const auto place = play::whereIs(retry))
            driver.tap(place->x, place->y);
        else if (Sections::isWaitingListExist()) // the question waits until the present window has closed
            PlayScript(driver).playLine("back");
        return false;
    };
    if (!waitFor(driver, isOnline))
        throw rt::Error(rt::textOf("he is not, but at stage ", int(StreamManager::instance().status()),
                                   "; the current screen is ", currentScreen()));
}

void printScreens(rt::Driver&, const Words&)
{
    std::cout << "screens";
    for (const auto& section : Sections::registered())
        std::cout << ' ' << section->name().text();
    std::cout << std::endl;
}

void printStack(rt::Driver&, const Words&) { std::cout << "stack " << play::openScreens() << std::endl; }

// --- What the player has before him

void untilText(rt::Driver& driver, const Words& words)
{
    const auto wanted = rt::replaceAll(joined(words), " ", ""); // buttons set their letters apart
    const auto says = [&](const play::Seen& one) {
        return one.isReadable() &&
               rt::respelled(rt::replaceAll(one.text, " ", "")).find(rt::respelled(wanted)) != std::string::npos;
    };
    if (!waitFor(driver, [&] { return std::ranges::any_of(play::look(), says); })) throw rt::Error("it does not come");
}

void printTexts(rt::Driver&, const Words&)
{
    for (const auto& one : play::look())
        if (one.isReadable())
            std::cout << "text " << int(one.box.x) << ' ' << int(one.box.y) << ' '
                      << rt::replaceAll(one.text, "\n", "\\n") << std::endl;
}

void printTouches(rt::Driver&, const Words&)
{
    for (const auto& one : play::targets())
        std::cout << rt::trim(
                         rt::textOf(one.line, " # ", one.line.ends_with(one.name) ? "" : one.name + " ", one.label))
                  << std::endl;
}

std::filesystem::path& watchFolder()
{
    static auto& folder = *new std::filesystem::path;
    return folder;
}

void watch(rt::Driver& driver, const Words& words)
{
    const std::string line = joined(words);
    for (const auto& fault : play::watch(driver, [&] { PlayScript(driver).playLine(line); }, watchFolder()))
        std::cout << "fault " << line << ", " << fault << std::endl;
}

void wander(rt::Driver& driver, const Words& words)
{
    play::wander(driver, PlayScript::whole(words[0]), PlayScript::whole(words[1]));
}

// --- The touch guide

void guide(rt::Driver&, const Words& words)
{
    const bool isList = words[0].starts_with('[');
    TouchGuideManager::startGuideArr(isList ? rt::json::parse(joined(words))
                                            : TouchGuideManager::getGuideArr(words[0]));
    if (!TouchGuideManager::isGuide) throw rt::Error("there is no such guide");
}

void follow(rt::Driver& driver, const Words&)
{
    const auto& place = TouchGuideManager::pointsAt;
    if (!waitFor(driver, [&] { return place.has_value(); })) throw rt::Error("no guide points anywhere");
    play::rest(driver); // its target may still be sliding
    if (place) PlayScript(driver).playLine(rt::textOf("tap ", int(place->x), " ", int(place->y)));
    driver.step(2);
}

void join(rt::Driver& driver, const Words&)
{
    const auto start = [] {
        if (FightShowA::instance().isShow) return true;
        for (const auto& area : {UserData::pveKey(), UserData::pvpKey()})
            for (const auto& fight : UserData::getAreaData(area, "fightDataAll").items())
                if (fight.truthy() && fight["status"] != "over") Fight::start(area, fight["cityId"].text(), fight);
        return false;
    };
    if (!waitFor(driver, start)) throw rt::Error("no fight is going on");
}

// With the first of his generals.
void level(rt::Driver& driver, const Words& words)
{
    const auto [other, master] = world::LevelStart::of(words[0], UGenList::instance().getMyGeneral("PlayVerbs", "r1"));
    Fight::startArpg(other, master, "");
    const auto& running = world::SceneManager::instance().currentGame;
    if (!waitFor(driver, [&] { return running && running->initOk(); })) throw rt::Error("the level does not begin");
}

// --- Data

std::string dataAt(const std::string& path)
{
    rt::Value value = UserData::allData();
    for (const auto& key : rt::split(rt::replaceAll(path, "@", UserData::uid()), "."))
        value = value[key];
    return UsrDtSystem::getDtEncode(value);
}

void printData(rt::Driver&, const Words& words) { std::cout << words[0] << ' ' << dataAt(words[0]) << std::endl; }

void expect(rt::Driver& driver, const Words& words)
{
    const std::string value = joined(words, 1);
    if (!waitFor(driver, [&] { return dataAt(words[0]) == value; })) throw rt::Error("it is " + dataAt(words[0]));
}

void control(rt::Driver&, const Words& words)
{
    const auto reply = play::control(rt::replaceAll(joined(words), "@", UserData::uid()));
    if (!reply) throw rt::Error("the server does not answer");
    if (!reply->ok) throw rt::Error(reply->error + ": " + reply->text());
}

// --- Activities

void openEvent(rt::Driver& driver, const Words& words)
{
    control(driver, {rt::textOf(R"({"opening": {"uid": "@", "missId": ")", words[0], "\"}}")});
    const auto isRunning = [&] {
        return AreaMissG::instance().isMissStart(AreaMission::instance().getAreaKey(words[0]), words[0]);
    };
    if (!waitFor(driver, isRunning)) throw rt::Error("it does not start");
}

void pickEvent(rt::Driver& driver, const Words& words)
{
    constexpr int mostDrags = 20;
    const rt::Value mission = ConMissionBase::instance().getMissCfg(words[0]);
    const bool isLimited = mission["type"] == int(ConMissionBase::MTYPE_XIAN_SHI_MISS);
    PlayScript script(driver);
    if (currentScreen() != "AtvListWindow") script.playLine("tap GBtnList_newActList");
    script.playLine(isLimited ? "tap TFTab::AtvItemList_tab0" : "tap TFTab::AtvItemList_tab1");
    const int x = int(UiBaseConfig::stageW() - UiBaseConfig::leftGap0()), y = int(UiBaseConfig::stageH() / 2);
    const std::string title = mission["name"].text();
    const auto isInReach = [&] { // the buttons of the bottom bar stand above its edge
        const auto place = play::whereIs(title);
        return place && place->y < UiBaseConfig::bottomY1() - UiBaseConfig::leftGap1();
    };
    for (int drags = 0; play::rest(driver), !isInReach() && drags < mostDrags; ++drags)
        script.playLine(rt::textOf("drag ", x, " ", y * 5 / 4, " ", x, " ", y * 3 / 4, " 12"));
    script.playLine("tap " + title);
}

void tapCity(rt::Driver& driver, const Words& words)
{
    constexpr int flightFrames = 40;
    const rt::Key cityKey = words.back();
    SLGDraw::getInstance().cameraMoveToCity(cityKey, {});
    driver.step(flightFrames);
    const auto place = SLGDraw::getInstance().getCitySprXY(cityKey);
    if (!place) throw rt::Error("the map shows no city " + words.back());
    PlayScript(driver).playLine(rt::textOf("tap ", int(place->x), " ", int(place->y)));
}

} // namespace

void enterPlayVerbs()
{
    play::keepPace();
    PlayScript::add("enter", 0, &enter);
    PlayScript::add("home", 0, &home);
    PlayScript::add("profile", 0, &openProfile);
    PlayScript::add("logout", 0, &logOut);
    PlayScript::add("until screen", 1, &untilScreen);
    PlayScript::add("until closed", 1, &untilClosed);
    PlayScript::add("until online", 0, &untilOnline);
    PlayScript::add("until text", 1, &untilText);
    PlayScript::add("open", 1, &open);
    PlayScript::add("rest", 0, [](rt::Driver& driver, const Words&) { play::rest(driver); });
    PlayScript::add("check", 0, [](rt::Driver& driver, const Words&) { play::check(driver); });
    PlayScript::add("proofread", 0, [](rt::Driver& driver, const Words&) { play::proofread(driver); });
    PlayScript::add("city", 1, &tapCity);
    PlayScript::add("hear", 0, &hear);
    PlayScript::add("event", 1, &openEvent);
    PlayScript::add("pick", 1, &pickEvent);
    PlayScript::add("guide", 1, &guide);
    PlayScript::add("follow", 0, &follow);
    PlayScript::add("join", 0, &join);
    PlayScript::add("level", 1, &level);
    PlayScript::add("watch", 1, &watch);
    PlayScript::add("watch into", 1, [](rt::Driver&, const Words& words) { watchFolder() = words[0]; });
    PlayScript::add("wander", 2, &wander);
    PlayScript::add("meanwhile", 1, [](rt::Driver&, const Words& words) { play::addHappening(joined(words)); });
    PlayScript::add("print touches", 0, &printTouches);
    PlayScript::add("print texts", 0, &printTexts);
    PlayScript::add("print screens", 0, &printScreens);
    PlayScript::add("print stack", 0, &printStack);
    PlayScript::add("print data", 1, &printData);
    PlayScript::add("expect", 2, &expect);
    PlayScript::add("control", 1, &control);
    PlayScript::add("dice", 1, [](rt::Driver&, const Words& words) { play::throwDice(PlayScript::whole(words[0])); });
}

} // namespace game
