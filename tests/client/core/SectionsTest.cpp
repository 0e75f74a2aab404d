// How screens are opened, covered, refused, queued and left; who is told; and what is left after a logout.
#include "basic/GameShell.h"
#include "basic/SectionRegister.h"
#include "basic/play/PlayScript.h"
#include "basic/play/PlayVerbs.h"
#include "core/SecResPreparing.h"
#include "core/SectionHelp.h"
#include "runtime/app/Input.h"
#include "tests/client/core/Screens.h"
#include "utils/ApplicationState.h"

#include <fstream>

using namespace game;

namespace {

// Opens, covers, queues and closes three recording screens and compares the exact order of their
// hooks with the stack that remains. A test opens screens through open, moves time with
// driver.step and reads the diary with take; a take whose result is dropped clears away what the
// preparation wrote. Refused requests are tried again frame by frame, so the number of steps
// before a take is part of what is checked. The tests of registration and of play scripts further
// down use the same fixtures.
struct ThreeScreens : Screens
{
    ThreeScreens()
    {
        // Closing the last screen calls this handler, so the word main in an expected text means
        // that nothing was left to go back to.
        GameShell::backToGameMainWindow = rt::handler(diary.get(), [diary = diary.get()] { diary->write("main"); });
    }
    bool open(const char* name, const rt::Value& actPar = {}, const Opening& how = {}) const
    {
        // The name Test belongs to no screen, so the current screen is asked through dormant
        // before it is covered.
        return Sections::actSection(name, actPar, "Test", how);
    }
    // Names run from the lowest screen to the current one, and a screen opened twice appears
    // twice.
    std::string stack() const
    {
        std::string names;
        for (const auto& section : Sections::curSecVec())
            names += section->name().text();
        return names;
    }

    // C is a pop-up that covers only half, so the tests can mix it with the two plain screens.
    const rt::Ref<Screen> a = rt::make<Screen>(*this, SectionRow{"A"}), b = rt::make<Screen>(*this, SectionRow{"B"}),
                          c = rt::make<Screen>(*this, SectionRow{"C", SectionType::POPUP, ScreenType::HALF});
};

// Put under a hook's name, it makes that hook refuse; the call is still written to the diary.
const auto no = [] { return false; };

} // namespace

TEST(Sections, AreCoveredAndUncovered)
{
    ThreeScreens s;
    for (const auto& notice :
         {Sections::NEXT_MOD_OPEN, Sections::SECTION_ACTIVE, Sections::SECTION_UNACTIVE, Sections::SECTIONS_CHANGED})
        s.hear(notice);

    EXPECT_TRUE(s.open("A", 1));
    EXPECT_EQ(s.take(), "nextModOpen=A A:reset 1 A:ready SECTION_ACTIVE=A");
    EXPECT_TRUE(Sections::actSection("B", 2, "A")); // whoever asks is not asked himself
    EXPECT_EQ(s.take(), "nextModOpen=B B:reset 2 B:ready SECTION_ACTIVE=B");
    // The near screen is settled only by a frame. Two openings before that frame give a single
    // SECTIONS_CHANGED, however many steps follow.
    EXPECT_FALSE(Sections::nearActSection());
    s.driver.step(3);
    EXPECT_EQ(s.take(), "SECTIONS_CHANGED");
    EXPECT_EQ(Sections::nearActSection(), s.b);
    EXPECT_TRUE(s.a->bottomSprite()->parent()); // a covered screen stays started

    EXPECT_TRUE(s.open("A", 3));
    EXPECT_EQ(s.stack(), "ABA");
    EXPECT_EQ(s.take(), "B:dormant A nextModOpen=A A:reset 3 A:ready SECTION_ACTIVE=A");
    EXPECT_FALSE(Sections::clearSection("B")); // not the current one
    // Only makes a call of coveredWhole visible, since the Screen writes nothing for it otherwise.
    s.a->on["covered"] = no;
    s.open("A", 4);
    EXPECT_EQ(s.take(), "A:dormant A nextModOpen=A A:reset 4 A:ready SECTION_ACTIVE=A") << "it does not cover itself";
    Sections::backSection();
    s.take();
    Sections::backSection();
    // The stack was A B A A, and this is the second closing. The closed A gets its parameter 3
    // back, and B restarts with its own parameter 2. There is no nextModOpen and no SECTION_ACTIVE
    // for a restart.
    EXPECT_EQ(s.take(), "A:stop A:back 3 SECTION_UNACTIVE=A B:reset 2 B:ready");
    EXPECT_EQ(s.b->actParentName(), "A"); // a restart does not count as an opening
    EXPECT_FALSE(s.a->bottomSprite()->parent());

    // The one beneath does not want to come back, so it goes too.
    s.a->on["reset"] = no;
    Sections::backSection(true);
    // B closes, A is started again with 1 and refuses, so A is stopped and handed its parameter
    // too. With the stack empty the main window is asked for.
    EXPECT_EQ(s.take(), "B:stop B:back 2 SECTION_UNACTIVE=B A:reset 1 A:stop A:back 1 SECTION_UNACTIVE=A main");
    s.driver.step();
    EXPECT_EQ(s.take(), "SECTIONS_CHANGED");
    EXPECT_FALSE(Sections::nearActSection());
}

TEST(Sections, TheCurrentOneCanTakeANewParameter)
{
    ThreeScreens s;
    const auto first = rt::record({{"n", 1}});
    s.open("A", first);
    s.take();
    // With repeatRun off, the open screen is reset in place and the stack does not grow. The old
    // parameter is handed back only after the new one has been accepted.
    EXPECT_TRUE(s.open("A", 2, {.repeatRun = false}));
    EXPECT_EQ(s.take(), "A:dormant A A:reset 2 A:back 1");
    // B is not open, so this has no effect that can be seen. For A the first call hands back 2,
    // and the second passes the very parameter in use, which must not be handed back while the
    // screen still works with it.
    Sections::setSectionPar("B", 9);
    Sections::setSectionPar("A", first);
    Sections::setSectionPar("A", first); // it is in use, so it is not handed back
    EXPECT_EQ(s.take(), "A:back 2");
    EXPECT_EQ(s.stack(), "A");
}

TEST(Sections, WhatIsRefusedWaitsInOrder)
{
    ThreeScreens s;
    s.open("A");
    s.take();
    s.a->on["dormant"] = no;
    EXPECT_FALSE(s.open("B", 1));
    EXPECT_FALSE(s.open("C", 2));
    // HAND_BACK returns the parameter at once and NOTHING drops the request without a word.
    // Neither joins the queue, which holds only B with 1 and C with 2.
    EXPECT_FALSE(s.open("C", 3, {.ifRefused = Opening::HAND_BACK}));
    EXPECT_FALSE(s.open("C", 4, {.ifRefused = Opening::NOTHING}));
    EXPECT_EQ(s.take(), "A:dormant B A:dormant C A:dormant C C:back 3 A:dormant C");
    // Each frame asks again for every waiting screen in order, so two frames with two waiting give
    // four questions.
    s.driver.step(2);
    EXPECT_EQ(s.take(), "A:dormant B A:dormant C A:dormant B A:dormant C");
    EXPECT_TRUE(Sections::isWaiting("B") && Sections::isWaiting("C"));

    s.a->on.clear();
    s.driver.step();
    EXPECT_EQ(s.take(), "A:dormant B B:reset 1 B:ready"); // one a frame
    s.driver.step();
    EXPECT_EQ(s.take(), "B:dormant C C:reset 2 C:ready");
    EXPECT_FALSE(Sections::isWaitingListExist());

    // One that does not start when its turn has come holds up nobody.
    s.c->on["dormant"] = no;
    s.a->on["reset"] = no;
    s.open("A", 5);
    s.open("B", 6);
    s.c->on.clear();
    s.take();
    s.driver.step(2);
    // In the first frame A starts, refuses in reset, and is stopped and given 5 back. In the
    // second frame B gets its turn as if A had not been there.
    EXPECT_EQ(s.take(), "C:dormant A A:reset 5 A:stop A:back 5 C:dormant B B:reset 6 B:ready");
    EXPECT_EQ(s.stack(), "ABCB");

    // One that cannot open yet lets others pass, and the urgent one goes first.
    s.a->on["ask"] = s.b->on["dormant"] = no;
    s.open("A", 7);
    s.open("A", 8);
    s.open("C", 9);
    // The urgent request with 10 overtakes the one with 9. A is passed over without a question to
    // the current screen, because its own ask hook says it cannot open yet.
    s.open("C", 10, {.isUrgent = true});
    s.b->on.clear();
    s.take();
    s.driver.step(2);
    EXPECT_EQ(s.take(), "B:dormant C C:reset 10 C:ready C:dormant C C:reset 9 C:ready");
    EXPECT_TRUE(Sections::isWaiting("A"));
    // Closes the two C screens that were just opened, so the full queue is tested from a known
    // stack.
    Sections::backSection();
    Sections::backSection();
    Sections::clearWaitSecParamList();
    s.a->on.clear();

    // The queue is full: the newest is refused.
    s.b->on["dormant"] = no;
    // The parameters 0 to 99 fill the queue, so the request with 100 is the one that finds no
    // room. It is reported and its parameter goes back at once.
    for (int i = 0; i < 100; ++i)
        s.open("C", i);
    s.take();
    s.open("C", 100);
    EXPECT_EQ(s.take(), "B:dormant C [too many screens wait; refused: C] C:back 100");
    Sections::clearWaitSecParamList();
    // Emptying the queue hands back each parameter in the order of waiting, so the text ends with
    // 98 and 99.
    EXPECT_TRUE(s.take().ends_with("C:back 98 C:back 99"));
}

// A frame in between would show what lies beneath.
TEST(Sections, WhatHasWaitedForOneToCloseOpensInTheSameFrame)
{
    ThreeScreens s;
    s.open("A");
    s.open("B");
    s.b->on["dormant"] = no;
    s.open("C", 1);
    s.driver.step();
    s.take();
    // The closing happens inside the next frame, after the queue has already been refused once in
    // it. C must get another try as soon as A is uncovered, which is why both "dormant C" lines
    // stand in the text of a single step.
    DelayCall::addFrameEvtFun("Test", rt::handler(+[] { Sections::backSection(); }), 1, 1); // as a film ends
    s.driver.step();
    EXPECT_EQ(s.take(), "B:dormant C B:stop A:reset undefined A:ready A:dormant C C:reset 1 C:ready");
    EXPECT_EQ(Sections::nearActSection(), s.c);
}

TEST(Sections, OpenNothingFromInsideAStartUnlessItIsARestart)
{
    ThreeScreens s;
    // The comma lets the hook agree whatever the opening answers, so A's own start does not fail
    // because of C.
    const auto opensC = [&] { return s.open("C", 7), true; };
    s.a->on["reset"] = opensC;
    s.a->on["stop"] = [&] { return Sections::clearSection("A"); };
    s.open("A", 1);
    s.open("B", 2);
    EXPECT_EQ(s.stack(), "AB");
    s.take();
    Sections::backSection();
    // On the first start the request from inside reset opened nothing. On this restart it does,
    // and A gets no ready, because C has already taken its place.
    EXPECT_EQ(s.take(), "B:stop B:back 2 A:reset 1 C:reset 7 C:ready");
    EXPECT_EQ(s.stack(), "AC");
    s.driver.step();
    EXPECT_EQ(Sections::nearActSection(), s.c);

    // An error in a screen leaves the others usable.
    s.b->on["reset"] = []() -> bool { throw rt::Error("broken"); };
    // An exception from reset must come out as a plain false. The opening of A afterwards shows
    // that no half-finished start blocks the others.
    EXPECT_FALSE(s.open("B"));
    s.a->on.clear();
    EXPECT_TRUE(s.open("A"));
}

TEST(Sections, TheBackKeyNeverClosesTheLast)
{
    ThreeScreens s;
    ApplicationState::addHandler(rt::handler(s.diary.get(), [] {}));
    // The key only takes effect with the next frame, so each press includes one step and returns
    // just what that press caused.
    const auto press = [&] {
        s.driver.key(rt::escapeKey);
        s.driver.step();
        return s.take();
    };
    s.open("A");
    s.open("B");
    s.open("C");
    // Lets the three openings settle. A screen opened since the last frame is treated differently,
    // as the end of this test shows.
    s.driver.step();
    s.take();
    Sections::canEsc = false;
    // With canEsc off the key does nothing at all. With it on, a screen whose escape hook answers
    // true has used the key itself and stays open.
    EXPECT_EQ(press(), "");
    Sections::canEsc = true;
    s.c->on["escape"] = [] { return true; };
    EXPECT_EQ(press(), "");
    s.c->on.clear();
    EXPECT_EQ(press(), "C:stop B:reset undefined B:ready");
    EXPECT_EQ(press(), "B:stop A:reset undefined A:ready");
    // A is the last screen, so the key asks for the main window and leaves A on the stack.
    EXPECT_EQ(press(), "main");
    EXPECT_EQ(s.stack(), "A");

    // One that has opened since the last frame answers for itself, or its question would be closed without an answer.
    s.c->on["escape"] = [&] { return s.diary->write("answered"), true; };
    s.open("C");
    s.take();
    EXPECT_EQ(press(), "answered");
}

TEST(Sections, ASmallSettingsWindowLeavesTheStageToTheBoxThatCoversIt)
{
    ThreeScreens s;
    const auto settings = rt::make<Screen>(s, SectionRow{"S", SectionType::TOP, ScreenType::HALF});
    s.open("S");
    // Naming S as the one who asks means S is not questioned. Its sprite leaves the stage while C
    // is open, though S stays on the stack and returns when C closes.
    Sections::actSection("C", {}, "S");
    EXPECT_FALSE(settings->topSprite()->parent());
    EXPECT_TRUE(s.c->topSprite()->parent());
    Sections::backSection();
    EXPECT_TRUE(settings->topSprite()->parent());
}

TEST(Sections, GoBackToANameOrATag)
{
    ThreeScreens s;
    const auto tagged = rt::record({{"n", 2}, {"tag", "here"}});
    const auto openAll = [&] {
        s.open("A", 1);
        s.open("B", tagged);
        s.open("C", 3);
        s.open("A", 4);
        s.take();
    };
    openAll();
    EXPECT_TRUE(Sections::backToCustSection("B"));
    // Going back passes through each screen on the way: C is even started again before it is
    // closed. From A B C A this leaves A B.
    EXPECT_EQ(s.take(), "A:stop A:back 4 C:reset 3 C:ready C:stop C:back 3 B:reset 2 B:ready");
    // What counts here is what lies beneath the current B. That is A, while the closed C can no
    // longer be returned to.
    EXPECT_TRUE(Sections::isJumpBackExist() && Sections::isJumpBackExist("A") && !Sections::isJumpBackExist("C"));
    EXPECT_EQ(Sections::nearActSection(), s.b);
    Sections::clearSectionList(false);
    openAll();
    // The tag is looked for in the parameters, so it finds the B that was opened with it. A tag
    // that nobody carries closes the whole stack and answers false.
    EXPECT_TRUE(Sections::backToTagSection("here"));
    EXPECT_EQ(s.stack(), "AB");
    EXPECT_FALSE(Sections::backToTagSection("nowhere"));
    EXPECT_EQ(s.stack(), "");
}

TEST(Sections, SomeNeverPileUp)
{
    ThreeScreens s;
    // These rows come from the game's own table, because screens made freely, like A and B above,
    // do pile up.
    const auto list = rt::make<Screen>(s, *SectionRow::find("GangListWindow")),
               guild = rt::make<Screen>(s, *SectionRow::find("GangDetailWindow")),
               team = rt::make<Screen>(s, *SectionRow::find("YanWuTaiTeamBox"));
    const auto guildOf = [](int id) { return rt::record({{"gangId", id}}); };
    // Each step gives a screen, its parameter and the stack afterwards. Asking for guild 1 from
    // the list returns to the guild beneath it, while guild 2 is a different one and is put on
    // top. Asking for the list then goes back to the list already open.
    const std::tuple<const char*, rt::Value, const char*> steps[]{
        {"GangDetailWindow", guildOf(1), "GangDetailWindow"},
        {"GangListWindow", rt::record(), "GangDetailWindowGangListWindow"},
        {"GangDetailWindow", guildOf(1), "GangDetailWindow"}, // which he had come from
        {"GangListWindow", rt::record(), "GangDetailWindowGangListWindow"},
        {"GangDetailWindow", guildOf(2), "GangDetailWindowGangListWindowGangDetailWindow"},
        {"GangListWindow", rt::record(), "GangDetailWindowGangListWindow"},
        {"YanWuTaiTeamBox", 1, "GangDetailWindowGangListWindowYanWuTaiTeamBox"},
        {"YanWuTaiTeamBox", 2, "GangDetailWindowGangListWindowYanWuTaiTeamBox"}, // the answer came twice
    };
    for (const auto& [screen, parameter, stack] : steps) {
        EXPECT_TRUE(s.open(screen, parameter));
        EXPECT_EQ(s.stack(), stack);
    }
    EXPECT_EQ(team->sectionSwitch(), 2);
}

TEST(Sections, ADownloadComesFirst)
{
    ThreeScreens s;
    SectionHelp::Downloaded done;
    s.open("A");
    // Stands in for the download check. True means that the module has to be fetched first, which
    // applies only to B, and the callback is kept so that the test can end the download when it
    // likes.
    SectionHelp::checkModuleResource =
        rt::handler(s.diary.get(), [&](const rt::Key& module, const SectionHelp::Downloaded& callback) {
            s.diary->write("check " + module.text());
            done = callback;
            return module == "B";
        });
    s.take();
    EXPECT_FALSE(s.open("B", 1));
    EXPECT_FALSE(s.open("C", 2, {.ifRefused = Opening::HAND_BACK})); // one thing at a time
    EXPECT_TRUE(SecResPreparing::running());
    // While the download runs, further frames ask neither for B again nor for C, whose parameter
    // has already gone back.
    s.driver.step(9);
    EXPECT_EQ(s.take(), "check B C:back 2");

    // It fails. Five seconds later it is tried again; meanwhile the player can do something else.
    done(1);
    // The next try has not come after 74 frames and comes within the two that follow. C can open
    // in the meantime, since no download is running.
    s.driver.step(74);
    EXPECT_TRUE(s.open("C", 3));
    EXPECT_EQ(s.take(), "check C A:dormant C C:reset 3 C:ready");
    s.driver.step(2);
    EXPECT_EQ(s.take(), "check B");
    done(1);
    Sections::backSection();
    // Closing a screen while B waits for its next try drops the request and hands 1 back before A
    // is started again.
    EXPECT_EQ(s.take(), "C:stop C:back 3 B:back 1 A:reset undefined A:ready"); // he has given up

    // The player asks again before the next try.
    s.open("B", 4);
    done(1);
    // The newer request takes the place of the failed one, so 4 is handed back and a new check
    // begins at once instead of after the pause.
    s.open("B", 5);
    EXPECT_EQ(s.take(), "check B B:back 4 check B");
    done(0);
    SectionHelp::checkModuleResource = {};
    s.driver.step();
    EXPECT_EQ(s.take(), "A:dormant B B:reset 5 B:ready");
    EXPECT_FALSE(Sections::isWaitingListExist());
}

TEST(Sections, TheFirstScreenOfAllCanWaitForADownload)
{
    ThreeScreens s;
    SectionHelp::Downloaded done;
    SectionHelp::checkModuleResource =
        rt::handler(s.diary.get(), [&](const rt::Key&, const SectionHelp::Downloaded& callback) {
            // The exchange stores the callback and looks at the former one. The first call finds
            // none and asks for a download; the second finds one and says that nothing is missing.
            return !std::exchange(done, callback);
        });
    EXPECT_FALSE(s.open("A", 1));
    done(0);
    s.driver.step();
    EXPECT_EQ(s.take(), "A:reset 1 A:ready");
}

TEST(Sections, LogoutReleasesEverythingOnce)
{
    ThreeScreens s;
    const auto topBar = rt::make<Screen>(s, SectionRow{"TopBar", SectionType::MDIBAR});
    // A bar is prepared and not opened, so it is not part of the stack and needs
    // clearPreparedSectionList to be released at logout.
    EXPECT_TRUE(Sections::prepareSection("TopBar", {}, "MainWindow"));
    s.open("A", 1);
    s.open("B", 2);
    s.b->on["dormant"] = no;
    s.open("C", 3);
    s.driver.step();
    s.hear(Sections::SECTIONS_CHANGED);
    s.take();

    Sections::disposeSectionList();
    // C had only been waiting, yet it is stopped as well and gets its parameter 3 back from the
    // queue.
    EXPECT_EQ(s.take(), "A:stop all B:stop all C:stop all C:back 3 B:stop all B:back 2");
    Sections::clearPreparedSectionList(true);
    EXPECT_EQ(s.take(), "TopBar:stop all");
    EXPECT_EQ(s.stack(), "");
    s.driver.step(2);
    EXPECT_EQ(s.take(), "SECTIONS_CHANGED");
    s.open("A", 4);
    EXPECT_EQ(s.take(), "A:reset 4 A:ready");

    // A fight frees all but its own screens, and returns to the same stack.
    s.open("B", 5);
    s.take();
    // C is named as one to keep, so it is not stopped. The prepared TopBar is stopped here too,
    // and the list itself is kept for renewList.
    Sections::disposeSectionList(false, {"C"});
    EXPECT_EQ(s.take(), "A:stop all B:stop all TopBar:stop all");
    Sections::renewList();
    // The bars are asked for by name. This test registers a TopBar but no BottomBar, hence the
    // report.
    EXPECT_EQ(s.take(), "[BottomBar is no screen of this game] TopBar:reset undefined A:reset 4 A:ready");
    Sections::backSection();
    EXPECT_EQ(s.take(), "A:stop B:back 5 A:reset 4 A:ready");
}

TEST(Sections, SilenceSwallowsEveryRequest)
{
    ThreeScreens s;
    Sections::silent = true;
    // The request is answered with true although no screen opens, and the parameter still goes
    // back to its screen.
    EXPECT_TRUE(s.open("A", 1));
    EXPECT_EQ(s.take(), "A:back 1");
    EXPECT_EQ(s.stack(), "");
}

TEST(SectionRegister, AllScreensAreRegisteredAndAnUnknownNameIsReportedOnce)
{
    Screens s;
    SectionRegister::init();
    std::set<std::string_view> names;
    for (const SectionRow& row : SectionRow::all()) {
        // insert answers false for a name that is already there, so a screen with two rows in the
        // table is caught.
        EXPECT_TRUE(names.insert(row.name).second) << row.name << " has two layers";
        EXPECT_TRUE(Sections::getSection(row.name)) << row.name << " needs a line in SectionRegister.cpp";
        EXPECT_FALSE(row.type == SectionType::POPUP && row.screenType == ScreenType::FULL)
            << row.name << " would switch off the map that is seen beside it";
    }
    EXPECT_FALSE(Sections::actSection("Section", 1, "Test"));
    // The second request repeats the unknown name only to show that it is not reported again.
    // Nothing is queued for it either, or it would be tried every frame.
    EXPECT_FALSE(Sections::actSection("Section", 1, "Test"));
    EXPECT_FALSE(Sections::isWaitingListExist());
    EXPECT_EQ(s.take(), "[Section is no screen of this game]");

    struct Broken
    {
        static Section& instance() { throw rt::Error("its tables are missing"); }
    };
    // The error thrown by instance must not leave regist, or one broken screen would keep the rest
    // from being registered. The diary stays empty because it passes over reports marked as
    // errors.
    Sections::regist<Broken>();
    const auto one = rt::make<Screen>(s, SectionRow{"Twin"});
    EXPECT_EQ(s.take(), "");
    const auto other = rt::make<Screen>(s, SectionRow{"Twin"});
    EXPECT_EQ(s.take(), "[注册模块时 Twin 已经存在实例]");
    // The first holder of a name keeps it; the second is reported and not used.
    EXPECT_EQ(Sections::getSection("Twin"), one);
}

TEST(PlayScript, WaitsForScreensPrintsTheStackAndNamesTheLineThatFails)
{
    ThreeScreens s;
    enterPlayVerbs();
    s.open("A");
    s.open("B");
    const std::string file = s.path / "script";
    const auto play = [&](const char* lines) {
        // The stream is a temporary and closes at the end of this statement, so the script is
        // completely on disk before it is played.
        std::ofstream(file) << lines;
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        const int code = PlayScript(s.driver).play(file);
        // Joins the exit code, the normal output and the errors, so "0stack A B" is code 0
        // followed by what was printed.
        return rt::textOf(code, testing::internal::GetCapturedStdout(), testing::internal::GetCapturedStderr());
    };
    EXPECT_EQ(play("until screen B\nprint stack"), "0stack A B\n");
    const std::pair<const char*, const char*> wrong[]{
        {"until screen A 5", "the current screen is B"},
        {"until screen A soon", "\"soon\" is no whole number"},
        {"frames", "frames needs more words"},
        {"frames -1", "\"-1\" is no whole number"},
        {"type", "type needs more words"},
        {"tap a#1 5", "\"a#1\" is no number"}, // no comment begins inside a word
        {"dance", "nothing is called \"dance\""},
    };
    // The comment put first makes the wrong line the second of the script, which proves that
    // comment lines are counted. The trailing "# why" must not appear in the message.
    for (const auto& [line, reason] : wrong)
        EXPECT_EQ(play(rt::textOf("# wrong\n", line, " # why\n").c_str()),
                  rt::textOf(1, file, ":2: ", line, ": ", reason, "\n    screens: A B\n    texts: \n"));
}

TEST(Sections, HooksMayRearrangeTheStackWhileAScreenCloses)
{
    ThreeScreens s;
    // Each case names the screen and hook that interfere, what the hook does, and the stack
    // expected once C has been closed.
    const struct
    {
        Screen& screen;
        const char* hook;
        std::function<bool()> deed;
        std::string left;
    } cases[] = {
        {*s.b, "reset", [] { return Sections::backToCustSection("A"); }, "A"},
        {*s.b, "reset", [] { return Sections::disposeSectionList(true), false; }, ""},
        {*s.b, "reset", [] { return Sections::clearSectionList(false), true; }, ""},
        {*s.c, "stop", [] { return Sections::clearSectionList(false), true; }, ""},
    };
    for (const auto& [screen, hook, deed, left] : cases) {
        for (const char* name : {"A", "B", "C"})
            s.open(name, name);
        // Set after the openings, so the deed runs at the hook's first call during the closing.
        // Later calls find isFirst false and simply agree, which keeps the deed from starting
        // itself again.
        screen.on[hook] = [&, isFirst = true]() mutable { return !std::exchange(isFirst, false) || deed(); };
        s.take();
        Sections::backSection(false);
        EXPECT_EQ(s.stack(), left);
        EXPECT_EQ(Sections::nearActSection(), left.empty() ? nullptr : s.a);
        EXPECT_FALSE(s.b->topSprite()->parent());
        // Splitting at "B:back" gives one piece more than there are matches, so at most two pieces
        // means at most one hand-back.
        EXPECT_LE(rt::split(s.take(), "B:back").size(), 2u) << "B got its parameter back twice";
        screen.on.clear();
        Sections::clearSectionList(false);
    }
}
