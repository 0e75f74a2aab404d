// Members reached by the names that data give.
#include "runtime/value/ClassInfo.h"

using namespace rt;

namespace {

struct Label : Object
{
    static const ClassInfo& classInfo()
    {
        static const auto info = describe<Label>("Label")
                                     .property("text", &Label::text, &Label::setText)
                                     .property(
                                         "color", [](const Label& label) { return label.color; },
                                         [](Label& label, std::uint32_t color) { label.color = color; })
                                     .property(
                                         "size", [](const Label& label) { return label.size; },
                                         [](Label& label, const Value& size) { label.size = finiteOr(size, 0); })
                                     .property("length", [](const Label& label) { return int(label.text_.size()); })
                                     .method("join", &Label::join)
                                     .staticMethod("sum", &Label::sum)
                                     .create();
        return info;
    }
    const ClassInfo& info() const override { return classInfo(); }

    const std::string& text() const { return text_; }
    virtual void setText(std::string_view text) { text_ = text; }
    std::string join(const std::string& more, int number) { return text_ + more + std::to_string(number); }
    static int sum(int a, int b) { return a + b; }

    std::string text_ = "old";
    std::uint32_t color = 0xFFFFFF;
    double size = 12;
};

struct Button : Label
{
    static const ClassInfo& classInfo()
    {
        static const auto info =
            describe<Button>("Button", Label::classInfo())
                .property(
                    "flag", [](const Button& b) { return b.flag; }, [](Button& b, bool flag) { b.flag = flag; })
                .property(
                    "icon", [](const Button& b) { return b.icon; },
                    [](Button& b, const Ref<Label>& icon) { b.icon = icon; });
        return info;
    }
    const ClassInfo& info() const override { return classInfo(); }
    void setText(std::string_view text) override { text_ = "*" + std::string(text); }

    bool flag = false;
    Ref<Label> icon;
};

} // namespace

TEST(ClassInfo, AStyleTableAppliedByName)
{
    const auto button = make<Button>();
    const auto icon = make<Label>();
    const Value style = record({{"text", nullptr},
                                {"color", "fontColor2"},
                                {"size", "topY0"},
                                {"flag", "yes"},
                                {"icon", icon},
                                {"length", 5},
                                {"unknown", 1}});
    int notes = 0;
    setReportSink([&](const Report&) { ++notes; });
    for (int round = 0; round < 2; ++round)
        for (const auto& [name, value] : style.entries())
            button->set(name, value);
    setReportSink({});

    EXPECT_EQ(notes, 2); // once for each name that cannot be written
    EXPECT_EQ(button->text(), "*");
    EXPECT_EQ(button->color, 0u);
    EXPECT_EQ(button->size, 0);
    EXPECT_TRUE(button->flag);
    EXPECT_EQ(button->icon, icon);
    button->set("icon", 5);
    EXPECT_FALSE(button->icon);

    const Value asValue = button; // records and objects are read alike
    asValue.set("text", 12);
    EXPECT_EQ(asValue["text"], "*12");
    EXPECT_EQ(asValue["length"], 3);
    EXPECT_TRUE(asValue["unknown"].isUndefined());
}

TEST(ClassInfo, Calls)
{
    const auto label = Classes::find("Label");
    EXPECT_EQ(label, nullptr);
    Classes::add(Label::classInfo());
    const auto made = Classes::find("Label")->create();
    EXPECT_EQ(made->call("join", {"+"}), "old+0");
    EXPECT_EQ(Classes::find("Label")->callStatic("sum", {"2", 3.9}), 5);
    EXPECT_THROW(made->call("setText", {"x"}), Error);
    EXPECT_THROW(Button::classInfo().create(), Error);

    auto* raw = static_cast<Label*>(made.get());
    const Value one = function(raw, &Label::join), two = function(raw, &Label::join);
    EXPECT_EQ(one, two);
    EXPECT_EQ(one.function()({"!", 7}), "old!7");
}
