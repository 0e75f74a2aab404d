// What the start settles before anything is loaded: language, orientation and window size.
#include "basic/ApplicationConfigure.h"
#include "basic/chooseGame/ChooseGame.h"
#include "basic/language/SetLanguage.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextField.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"

using namespace game;

namespace {

// Counts how often a question reports that it is settled. It is reference counted because
// rt::handler takes it as its target.
struct Answer : rt::Counted
{
    void onDone() { ++times; }
    int times = 0;
};

} // namespace

TEST(SetLanguage, ThePlayersChoiceCountsThenHisDevice)
{
    const Folders folders;
    const auto answer = rt::make<Answer>();
    // A stored choice beats the device if the channel supports it. "klingon" is not supported, so
    // zh-CN decides and "simplified" is stored in its place. Where the channel has one language,
    // that one is used and the stored choice stays untouched. With languageSelectSelf set, the
    // same zh-CN leads to "traditional".
    const struct
    {
        const char *channel, *stored, *device, *chosen, *storedThen;
    } cases[] = {
        {R"({"languagesSupported":["simplified"]})", "traditional", "zh-TW", "simplified", "traditional"},
        {R"({"languagesSupported":["traditional","simplified"]})", "simplified", "zh-TW", "simplified", "simplified"},
        {R"({"languagesSupported":["simplified","traditional"]})", "klingon", "zh-CN", "simplified", "simplified"},
        {R"({"languagesSupported":["simplified","traditional"],"languageSelectSelf":1})", "", "zh-CN", "traditional",
         "traditional"},
        {R"({"languagesSupported":["simplified","traditional"]})", "", "en-US", "traditional", "traditional"},
        {R"({"languagesSupported":["simplified","english"]})", "", "zh-TW", "traditional", "traditional"},
    };
    int times = 0;
    for (const auto& [channel, stored, device, chosen, storedThen] : cases) {
        Channel::setSourceObj(rt::json::parse(channel));
        Cookie::basic().set("gameLanguageKey", stored);
        rt::Facts::instance().language = device;
        SetLanguage::showSetLanguage(rt::handler(answer.get(), &Answer::onDone));
        // The handler has run by the time showSetLanguage returns, once for each case.
        EXPECT_EQ(answer->times, ++times);
        EXPECT_EQ(ApplicationConfigure::LANGUAGE, chosen) << channel;
        EXPECT_EQ(Cookie::basic()["gameLanguageKey"], storedThen) << channel;
    }
    EXPECT_EQ(ApplicationConfigure::languagesSupported, (std::vector<std::string>{"simplified", "english"}));
}

TEST(SetLanguage, ABuildWithoutLanguagesSaysSo)
{
    const auto answer = rt::make<Answer>();
    auto& root = rt::Overlay::instance().root();
    for (const auto& [channel, found] : {std::pair("{}", "NULL"), std::pair(R"({"languagesSupported":[]})", "[]")}) {
        Channel::setSourceObj(rt::json::parse(channel));
        SetLanguage::showSetLanguage(rt::handler(answer.get(), &Answer::onDone));
        // The message is the child added last. It names what the channel gave, "NULL" for no list
        // and "[]" for an empty one, and the handler is never called, so the start does not go on.
        const auto field = rt::refCast<rt::TextField>(root.childAt(root.childCount() - 1));
        EXPECT_NE(field->text().find(found), std::string::npos);
    }
    EXPECT_EQ(answer->times, 0);
}

TEST(ChooseGame, WindowsKeepTheShapeOfTheirScreen)
{
    using Size = ChooseGame::Size;
    // Fractions are dropped. Choice 1 in landscape fits 92 percent of the width and 96 percent of
    // the height: 1766.4 and 998.4 become 1766 and 998. Choice 2 on the upright screen fits 78
    // percent of both, so 1497.6 becomes 1497.
    const struct
    {
        Size screen;
        bool isPortrait;
        int choice;
        Size window;
    } cases[] = {
        {{1920, 1040}, false, 0, {1920, 1040}}, {{1920, 1040}, false, 1, {1766, 998}},
        {{1280, 720}, false, 3, {960, 640}},    {{1920, 1040}, true, 1, {562, 956}},
        {{1080, 1920}, true, 2, {842, 1497}},   {{1280, 720}, true, 3, {480, 760}},
    };
    for (const auto& [screen, isPortrait, choice, window] : cases)
        EXPECT_EQ(ChooseGame::windowSize(screen, isPortrait, choice), window) << screen.width << isPortrait << choice;
}

namespace {

// On a stage of 1280 x 720. Without its pictures the panel shows plain ones, 100 x 40.
struct Question : Folders
{
    // The members are ready before this body runs, so the answer exists when show is given its
    // handler. The step lets the panel appear before the first click.
    explicit Question(const char* channel)
    {
        rt::Stage::instance().open({.width = 1280, .height = 720, .hidden = true});
        ChooseGame::show(rt::json::parse(channel), rt::handler(answer.get(), &Answer::onDone));
        driver.step();
    }
    // The middle of the stage is at 640 and the panel starts at 138 from the top, so confirm taps
    // at 760, 508 and usual at 520, 508.
    void click(double fromMiddle, double fromTop) // of the panel
    {
        driver.tap(640 + fromMiddle, 138 + fromTop);
        driver.step();
    }
    void confirm() { click(120, 370); }
    void usual() { click(-120, 370); }
    static std::string stored() { return rt::json::write(Cookie::basic()["chooseGame"]); }
    static rt::Rect window() { return rt::Stage::instance().window(); }

    rt::Driver driver;
    const rt::Ref<Answer> answer = rt::make<Answer>();
};

} // namespace

TEST(ChooseGame, ThePlayerChoosesOrientationAndSize)
{
    Question question(R"({"aspectRatio":"none","setWHSize":true})");
    // Landscape is stored as soon as the panel opens, before the player has touched anything.
    EXPECT_EQ(Question::stored(), R"({"aspectRatioState":"landscape"})");
    question.click(75, 182);
    question.confirm();
    // Confirming the orientation opens the question of size, which starts with 0 stored.
    EXPECT_EQ(Question::stored(), R"({"aspectRatioState":"portrait","screenSize":0})");
    question.click(70, 182);
    question.confirm();
    EXPECT_EQ(Question::stored(), R"({"aspectRatioState":"portrait","screenSize":2})");
    // The end comes with the steps after the last click, so the answer and the window are checked
    // only after them.
    question.driver.step(2);
    EXPECT_EQ(question.answer->times, 1);
    // The window is centred on a screen of 1920 x 1080: (1080 - 842) / 2 is 119, and (1920 - 495)
    // / 2 is 712 without its half.
    EXPECT_EQ(Question::window(), (rt::Rect{712, 119, 495, 842}));
    EXPECT_EQ(rt::Overlay::instance().root().childCount(), 0);
}

TEST(ChooseGame, TheUsualSettingsEndBothQuestions)
{
    Question question(R"({"aspectRatio":"none"})");
    // One click settles both orientation and size, and no screenSize is stored.
    question.usual();
    question.driver.step(2);
    EXPECT_EQ(question.answer->times, 1);
    EXPECT_EQ(Question::window(), (rt::Rect{77, 22, 1766, 1036}));
    EXPECT_EQ(Question::stored(), R"({"aspectRatioState":"landscape"})");
}

TEST(ChooseGame, AsksNothingThatTheChannelHasSettled)
{
    const Question question(R"({"aspectRatio":"landscape"})");
    // The answer comes without a click, and the window keeps the width it was opened with. The
    // channel's orientation is stored all the same.
    EXPECT_EQ(question.answer->times, 1);
    EXPECT_EQ(Question::window().width, 1280);
    EXPECT_EQ(Question::stored(), R"({"aspectRatioState":"landscape"})");
}
