// The text field over the game: who gets what was typed, what may be typed, and what closes it.
#include "utils/text/InputText.h"
#include "runtime/app/Driver.h"
#include "runtime/display/FontBook.h"
#include "utils/Notice.h"
#include "utils/events/TouchPoints.h"
#include "utils/text/SensitiveWords.h"

using namespace game;

namespace {

struct Screen : rt::Counted
{
    Screen()
    {
        rt::Stage::instance().open({.width = 400, .height = 400, .hidden = true});
        rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
        TouchPoints::init();
        for (const rt::Key& notice : {InputText::INPUT_COMPLETE, InputText::INPUT_TABCOMPLETE})
            Notice::addEventListener("Test", notice, rt::handler(this, &Screen::onNotice));
    }
    void onNotice(const rt::Key& notice) { log += notice.text() + " "; }
    void onName(const std::string& text, bool isFiltered) { log += "name:" + text + (isFiltered ? "(!) " : " "); }
    void onMail(const std::string& text) { log += "mail:" + text + " "; }
    void onChange(const std::string& text) { log += text + " "; }

    bool showName(InputOptions options = {})
    {
        const bool isOpen = InputText::show(rt::handler(this, &Screen::onName), {100, 100, 200, 40}, options);
        driver.step(); // the focus comes a moment later
        return isOpen;
    }
    std::string after(const std::function<void()>& deed)
    {
        deed();
        driver.step();
        return std::exchange(log, {});
    }
    std::string type(const char* text)
    {
        return after([&] { driver.type(text); });
    }
    std::string tap(double x, double y)
    {
        return after([&] { driver.tap(x, y); });
    }

    rt::Driver driver;
    std::string log;
};

} // namespace

TEST(InputText, HandsTheTextToItsHandler)
{
    const auto screen = rt::make<Screen>();
    SensitiveWords::setDictionary(SensitiveWords::wordsToDictionary(rt::array({"bad"})));
    EXPECT_FALSE(InputText::show({}, {0, 0, 10, 10}));
    EXPECT_FALSE(InputText::show(rt::handler(screen.get(), &Screen::onMail), {0, 0, 10, 0}));
    EXPECT_FALSE(InputText::activate());

    EXPECT_TRUE(screen->showName({.text = "Lu "}));
    EXPECT_TRUE(screen->showName({.text = "the same handler at the same place changes nothing"}));
    screen->type("Bu");
    EXPECT_EQ(screen->after([&] { screen->driver.key(rt::enterKey); }), "inputComplete ");
    EXPECT_EQ(screen->after([&] { screen->driver.key(rt::tabKey); }), "tabComplete ");
    EXPECT_TRUE(InputText::activate());
    EXPECT_EQ(InputText::text(), "Lu Bu");

    // The next one to open it ends this use. A release on the last edge does not, one beside does.
    const rt::Rect mail{100, 200, 100, 40};
    EXPECT_EQ(screen->after([&] {
        InputText::show(rt::handler(screen.get(), &Screen::onMail), mail, {.multiline = true, .attachH = 30});
    }),
              "name:Lu Bu ");
    screen->type("a letter");
    EXPECT_EQ(screen->tap(200, 270), "");
    EXPECT_EQ(screen->tap(200, 271), "mail:a letter ");
    EXPECT_FALSE(InputText::activate());
    EXPECT_EQ(screen->after([] { InputText::hide(true); }), "") << "it is closed";

    // What closes one line may open the next.
    const auto goOn = [&](const std::string&) { screen->showName({.text = "next"}); };
    InputText::show(rt::handler(screen.get(), goOn), mail, {.text = "first"});
    InputText::hide();
    EXPECT_TRUE(InputText::activate());
    EXPECT_EQ(screen->after([] { InputText::hide(); }), "name:next ");

    screen->showName({.text = "a bad name"});
    EXPECT_EQ(screen->after([] { InputText::hide(); }), "name:a *** name(!) ");
    screen->showName({.text = "a bad password", .displayAsPassword = true});
    EXPECT_EQ(screen->after([] { InputText::hide(); }), "name:a bad password ") << "no filter may spoil it";
}

TEST(InputText, TakesWhatTheInputMethodStillComposes)
{
    const auto screen = rt::make<Screen>();
    const auto compose = [&](std::string_view text) { return screen->after([&] { screen->driver.compose(text); }); };
    screen->showName({.changeHandler = rt::handler(screen.get(), &Screen::onChange), .maxChars = 8});
    screen->type("汉中");
    EXPECT_EQ(compose("王刘备"), "") << "it may still become something else";
    EXPECT_EQ(screen->tap(10, 10), "汉中王刘 name:汉中王刘 ") << "as if he had finished it: no more than there is room";

    screen->showName({.text = "汉中"});
    compose("王");
    compose(""); // Esc
    EXPECT_EQ(screen->tap(10, 10), "name:汉中 ");

    screen->showName({.text = "汉中"});
    compose("liu");
    const auto chooseAndTap = [&] {
        screen->driver.tap(10, 10);
        screen->driver.type("刘"); // which came first
        screen->driver.compose("");
    };
    EXPECT_EQ(screen->after(chooseAndTap), "name:汉中刘 ");

    screen->showName({.text = "secret", .displayAsPassword = true});
    compose("liu bei"); // he sees dots, and has typed no blank
    EXPECT_EQ(screen->tap(10, 10), "name:secret ");
}

TEST(InputText, KeepsWhatMayBeTyped)
{
    const auto screen = rt::make<Screen>();
    const auto changes = rt::handler(screen.get(), &Screen::onChange);
    const struct
    {
        int maxChars;
        const char* restrict, *typed, *kept;
    } cases[] = {
        {10, "", "一二三四五六", "一二三四五"},
        {10, "", "0123456789ab", "0123456789"},
        {3, "", "一二", "一"},
        {5, "", "𠀀𠀁", "𠀀"}, // four bytes, and never half a character
        {0, "", "as long as it likes", "as long as it likes"},
        {0, "a-z0-9_", "Lu_Bu 99!", "u_u99"},
    };
    for (const auto& row : cases) {
        screen->showName({.changeHandler = changes, .maxChars = row.maxChars, .restrict = row.restrict});
        EXPECT_EQ(screen->type(row.typed), std::string(row.kept) + " ") << row.typed;
        InputText::hide();
        screen->log.clear();
    }

    screen->showName({.changeHandler = changes, .onlyReadable = true});
    EXPECT_EQ(screen->type("八点🎉集合👍"), "八点集合 ");
    InputText::hide();

    // In the middle of a text the player goes on behind what he has typed.
    screen->showName({.text = "ab", .restrict = "a-z"});
    screen->driver.key(rt::leftKey);
    screen->type("!c");
    screen->type("d");
    EXPECT_EQ(InputText::text(), "acdb");
}
