// Typing as a player does it, with an input method, the clipboard and the mouse, and who hears of the keys.
#include "StoredPicture.h"

#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/display/Box.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/NativeText.h"
#include "runtime/display/Spelling.h"
#include "runtime/value/Charset.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

using namespace rt;

namespace {

// A login form as the game has it: one native field that serves line after line. Tab goes on to the next, Enter closes
// the field, and the release of Enter on the stage logs in.
struct Form : Counted
{
    Form()
    {
        field->addEventListener(NativeText::change, handler(this, &Form::onChange));
        field->addEventListener(Input::keyDown, handler(this, &Form::onFieldKey));
        for (const Key& type : {Input::keyDown, Input::keyUp})
            Input::instance().addEventListener(type, handler(this, &Form::onStageKey));
    }
    void edit(int newLine)
    {
        close();
        line = newLine;
        field->setViewport({20, 20.0 + 60 * line, 200, 40});
        field->setText(lines[std::size_t(line)]);
        field->setDisplayAsPassword(line == 1);
        field->setOnStage(true);
        App::instance().after(10, handler(field.get(), &NativeText::focus));
    }
    void close()
    {
        if (!field->onStage()) return;
        lines[std::size_t(line)] = field->text();
        field->setOnStage(false);
    }
    void onChange()
    {
        ++changes;
        auto text = toUnits(field->text());
        while (encode(fromUnits(text), Charset::gbk).size() > 10)
            text.pop_back();
        field->setText(fromUnits(text));
    }
    void onFieldKey(Event& event)
    {
        const int code = static_cast<KeyEvent&>(event).code;
        if (code == tabKey) edit(1);
        if (code == enterKey) close();
    }
    void onStageKey(Event& event)
    {
        const auto& key = static_cast<KeyEvent&>(event);
        onStage += textOf(event.type.text(), key.control ? " ctrl " : " ", key.code, ";");
        if (event.type == Input::keyUp && key.code == enterKey) login = textOf(lines[0], "/", lines[1]);
    }

    Ref<NativeText> field = make<NativeText>();
    std::array<std::string, 2> lines;
    int line = 0, changes = 0;
    std::string onStage, login;
};

struct Typing : testing::Test
{
    Typing()
    {
        Stage::instance().open({"", 400, 300, true});
        FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    }
    void press(int code, const HeldKeys& held = {}) // held for some time, as by fingers
    {
        driver.keyDown(code, held);
        driver.step(2);
        driver.keyUp(code, held);
        driver.step();
    }
    Driver driver;
};

} // namespace

TEST_F(Typing, AComposedNameAPastedPasswordAndEnterLogIn)
{
    const auto form = make<Form>();
    form->edit(0);
    driver.step(2);

    driver.compose("zhu'ge");
    driver.compose("诸葛孔明先生");
    driver.step();
    EXPECT_EQ(form->field->text(), ""); // nothing to cut while the input method is at work
    EXPECT_EQ(form->changes, 0);
    press(enterKey); // ends the composition, and is nobody else's
    driver.type("诸葛孔明先生");
    driver.compose("");
    driver.step();
    EXPECT_EQ(form->field->text(), "诸葛孔明先"); // 10 bytes
    EXPECT_EQ(form->changes, 1);
    EXPECT_TRUE(form->field->hasFocus());

    press(tabKey);
    driver.device().clipboard = "s3cret";
    press('V', {.control = true});
    EXPECT_EQ(form->onStage, "keyDown ctrl 86;keyUp ctrl 86;");
    press('A', {.control = true});
    press('C', {.control = true}); // a password is not copied,
    press('X', {.control = true}); // nor cut
    EXPECT_EQ(driver.device().clipboard, "s3cret");
    EXPECT_EQ(form->field->text(), "s3cret");

    form->onStage.clear();
    press(enterKey);
    EXPECT_EQ(form->onStage, "keyUp 13;");
    EXPECT_EQ(form->login, "诸葛孔明先/s3cret");
}

TEST_F(Typing, EditsAsPlayersKnowIt)
{
    // "[" stands where the selection began and "|" at the caret.
    const auto shown = [](const NativeText& field) {
        auto text = toUnits(field.text());
        const int from = field.selectedFrom(), to = field.selectedTo();
        text.insert(std::size_t(to), u"|");
        if (from != to) text.insert(std::size_t(from + (from > to)), u"[");
        return replaceAll(fromUnits(text), "\n", "/");
    };
    const HeldKeys shift{.shift = true}, control{.control = true};
    struct Step
    {
        std::function<void(Driver&)> act;
        std::string_view result;
    };
    const std::vector<Step> oneLine{
        {[&](Driver& d) { d.type("ab国\U00020BB7"); }, "ab国\U00020BB7|"},
        {[&](Driver& d) { d.key(leftKey), d.key(leftKey); }, "ab|国\U00020BB7"}, // a rare character is one, too
        {[&](Driver& d) { d.key(homeKey, shift); }, "|ab[国\U00020BB7"},
        {[&](Driver& d) { d.key('X', control); }, "|国\U00020BB7"},
        {[&](Driver& d) { d.key(endKey), d.key(backspaceKey), d.key('V', control); }, "国ab|"},
        {[&](Driver& d) { d.key(homeKey), d.key(deleteKey), d.key(backspaceKey), d.key(enterKey); }, "|ab"},
        {[&](Driver& d) { d.device().clipboard = "1\r\n2\n", d.key('V', control); }, "1 2 |ab"},
        {[&](Driver& d) { d.key('A', control), d.key(rightKey), d.type("1234567890"); }, "1 2 ab1234|"}, // 10 at most
        {[&](Driver& d) { d.key('A', control), d.compose("xi"), d.compose(""); }, "[1 2 ab1234|"},
        {[&](Driver& d) { d.type("<#ff0000>西</#>"); }, "<#ff0000>西|"},
    };
    const std::vector<Step> threeWide{
        {[&](Driver& d) { d.type("三国演义"), d.key(enterKey), d.type("x"); }, "三国演义/x|"},
        {[&](Driver& d) { d.key(homeKey), d.key(upKey); }, "三国演|义/x"},
        {[&](Driver& d) { d.key(endKey); }, "三国演义|/x"},
        {[&](Driver& d) { d.key(upKey); }, "三|国演义/x"},
        {[&](Driver& d) { d.key(endKey); }, "三国演|义/x"}, // the end of the first line, not the start of the second
        {[&](Driver& d) { d.key(homeKey, shift); }, "|三国演[义/x"},
        {[&](Driver& d) { d.press(35, 105), d.moveTo(68, 105), d.release(300, 10); }, "三[国演|义/x"},
        {[&](Driver& d) { d.moveTo(35, 140), d.wheel(-5), d.tap(35, 140); }, "三国演义/x|"}, // scrolled to its end
    };
    const auto heard = make<Form>(); // on the stage
    for (const auto* steps : {&oneLine, &threeWide}) {
        const bool multiLine = steps == &threeWide;
        const auto field = make<NativeText>(multiLine);
        field->set("fontSize", 20);
        field->set("maxChars", 10);
        field->setViewport({10, 100, 62, 50});
        field->setOnStage(true);
        driver.type("x"), driver.compose("y"); // late, for a field that has closed
        field->focus();
        driver.step();
        field->blur(); // which takes what is still composed
        field->focus();
        for (const auto& step : *steps) {
            step.act(driver);
            driver.step();
            EXPECT_EQ(shown(*field), step.result);
        }
        field->dispose();
        EXPECT_FALSE(field->hasFocus());
    }
    driver.type("x"); // for nobody
    driver.tap(20, 110);
    driver.step();
}

TEST_F(Typing, ShowsTheCaretWhereALongNameIsScrolled)
{
    const auto field = make<NativeText>();
    field->setViewport({20, 20, 100, 30});
    field->setColor(0xFFFFFF);
    field->setFontSize(20);
    field->setText("一一一一一一一一一一"); // these leave the upper part of their line empty
    field->setOnStage(true);
    field->focus();
    const auto showsCaretAt = [&](int position, int x) {
        field->select(position, position);
        return GpuStage::instance().capture(1, 1, {}, true)->pixel(x, 28) == 0xFFFFFFFF;
    };
    EXPECT_TRUE(showsCaretAt(10, 119));
    EXPECT_TRUE(showsCaretAt(9, 99));
    EXPECT_TRUE(showsCaretAt(0, 20));
}

TEST_F(Typing, ShowsWhatIsTyped)
{
    setSpelling("一 长 队 门", "壹 長 隊 門"); // all other texts are shown so
    auto& root = GpuStage::instance().overlayRoot();
    root.addChild(make<Quad>(400, 300, 0x2A1A14));
    const auto add = [&](const Rect& place, std::string_view text, bool multiLine = false) {
        const auto box = make<Box>(place.width + 16, place.height + 8, 0x140C0A, 6);
        box->moveTo(place.x - 8, place.y - 4);
        root.addChild(box);
        const auto field = make<NativeText>(multiLine);
        field->setViewport(place);
        field->setColor(0xF0E0C0);
        field->setFontSize(20);
        field->setText(text);
        field->setOnStage(true);
        return field;
    };
    const auto name = add({24, 20, 160, 34}, "孔明<#ff0000>"), password = add({24, 76, 160, 34}, "s3cret");
    const auto longName = add({216, 20, 160, 34}, "一个很长很长很长很长的名字"),
               centred = add({216, 76, 160, 34}, "居中");
    const auto notice =
        add({24, 136, 352, 130},
            "公告：今晚八点，全体出征洛阳。\n\n第一队由关羽率领，自东门而入；第二队由张飞率领，自西门而入。\n"
            "其余各队留守大营，不得擅动。\n粮草先行。",
            true);
    password->setDisplayAsPassword(true);
    longName->select(99, 99);
    centred->setTextAlign("center");
    notice->select(22, 40);
    name->select(2, 2);
    name->focus();
    driver.compose("诸葛");
    driver.step();
    expectPicture(*GpuStage::instance().capture(1, 1, {}, true), "tests/runtime/display/pictures/typing.png");
}
