// Options that are tapped: single ones, radio groups and groups with a greatest number.
#include "component/opt/OptionButton.h"
#include "tests/client/component/WidgetWorld.h"

using namespace game;

namespace {

// Checks options by tapping them and reading which tags their group holds as selected. The world
// gives each option a letter as its tag and remembers the key it had before, because taps look it
// up by that key. Tapping returns the selected letters in the order in which they were chosen, so
// the expected strings also show which one is oldest. Groups are known by name only, and their
// rules are set through static calls.
struct Options : WidgetWorld
{
    Options() { start(); }

    void add(const std::string& tags, const rt::Key& group)
    {
        for (const char tag : tags) {
            const auto option = put(OptionButton::getOptionButton(), 10 + 30.0 * double(options.size()), 10);
            option->init();
            option->addChild(rt::make<rt::Quad>(20, 20));
            option->setX(option->x()); // its size is known now
            // The key has to be saved before the tag is replaced in the next line, since the touch
            // area was registered under the former one.
            keys[tag] = rt::toText(option->tag);
            option->tag = std::string(1, tag);
            option->setGroupName(group);
            options[tag] = option;
        }
    }
    std::string tap(const std::string& tags, const char* group = "g")
    {
        // The tap itself must find its target even for a disabled option; what it changes is seen
        // only in the returned selection.
        for (const char tag : tags)
            EXPECT_TRUE(WidgetWorld::tap(OptionButton::NAME, keys[tag]));
        return selected(group);
    }
    static std::string selected(const char* group = "g") { return OptionButton::getSltTags(group).join(""); }
    void onGroup(const rt::Key& group) { heard += group.text(); }

    std::map<char, rt::Ref<OptionButton>> options;
    std::map<char, std::string> keys;
    std::string heard;
};

} // namespace

TEST(Options, OfARadioGroupFollowTheLastTap)
{
    const auto world = rt::make<Options>();
    world->add("abc", "g");
    OptionButton::addGroupCallBack("g", rt::handler(world.get(), &Options::onGroup));
    OptionButton::addGroupCallBack("other", rt::handler(world.get(), &Options::onGroup));
    // Nobody has tapped yet: the first to join a group is selected at once.
    EXPECT_EQ(world->selected(), "a");
    EXPECT_EQ(world->tap("b"), "b");
    EXPECT_EQ(world->tap("b"), "b");
    // Two taps make two calls, although the second changed nothing. The handler for the other
    // group stays silent.
    EXPECT_EQ(world->heard, "gg");

    world->options['c']->setEnabled(false);
    EXPECT_EQ(world->tap("c"), "b");
    world->options['b']->setEnabled(false); // keeps its selection
    // A disabled option can be neither chosen nor pushed out, so for once a radio group holds two,
    // the older first.
    EXPECT_EQ(world->tap("a"), "ba");
    EXPECT_EQ(world->options['b']->fontColor(), 0xBAA685u);

    // Who leaves takes nobody along, not even one with the same tag; the last takes the group's rules.
    world->options['b']->tag = "a";
    OptionButton::disOptionButton(world->options['a']);
    // The remaining "a" is the former b, which now bears that tag. Removal therefore has to go by
    // the option itself and not by its tag.
    EXPECT_EQ(world->selected(), "a");
    EXPECT_THROW(OptionButton::disOptionButton(world->options['a']), rt::Error);
    world->options['b']->setGroupName({});
    world->options['c']->setGroupName({});
    world->heard.clear();
    world->add("d", "g");
    EXPECT_EQ(world->tap("d"), "d");
    // The group was empty in between, so its callback is gone and the new member's tap is not
    // heard.
    EXPECT_EQ(world->heard, "");
}

TEST(Options, OfAMultiGroupAreTakenBack)
{
    const auto world = rt::make<Options>();
    world->add("abcd", "g");
    EXPECT_EQ(world->tap("b"), "b");
    OptionButton::setGroupMulti("g", true);
    // Turning a group into a multiple one clears what was selected as a radio group.
    EXPECT_EQ(world->selected(), "");
    OptionButton::setGroupMulti("g", true);
    OptionButton::setGroupMaxSltNum("g", 2);
    EXPECT_EQ(world->tap("abc"), "bc"); // the oldest goes
    EXPECT_EQ(world->tap("b"), "c");
    OptionButton::setGroupMaxSltNum("g", -1);
    // A limit of -1 means none, so c stays and the three new ones are added behind it.
    EXPECT_EQ(world->tap("abd"), "cabd");
    OptionButton::setGroupMaxSltNum("g", 1);
    // Lowering the limit drops the oldest at once and keeps the latest.
    EXPECT_EQ(world->selected(), "d");
    OptionButton::setGroupMaxSltNum("g", 0);
    EXPECT_EQ(world->selected(), "");
    // A limit of 0 empties the group, yet taps still select: first a, then b in its place.
    EXPECT_EQ(world->tap("ab"), "b");
}

TEST(Options, AloneAreCheckBoxes)
{
    const auto world = rt::make<Options>();
    world->add("a", "radio");
    OptionButton::setGroupMulti("check", true); // before anybody is in it
    world->add("b", "check");
    world->add("c", {});
    EXPECT_EQ(world->tap("a", "radio"), "a");
    // The first tap takes the selection away, so b was already selected on joining, even in a
    // multiple group.
    EXPECT_EQ(world->tap("b", "check"), "");
    EXPECT_EQ(world->tap("b", "check"), "b");
    world->tap("c");
    EXPECT_FALSE(world->options['c']->selected());
}

TEST(Options, PlaceTheirTextBesideTheirBox)
{
    const auto world = rt::make<Options>();
    const auto option = world->put(OptionButton::getOptionButton(), 10, 10);
    option->init();
    const auto box = rt::make<rt::Quad>(30, 30), mark = rt::make<rt::Quad>(20, 20);
    option->setText("军令");
    option->setStyleImgB(mark);
    option->setStyleImgA(box);
    const auto label = option->childAt(1);
    // The box was set last and still has to lie at the bottom, with the label directly above it.
    EXPECT_EQ(option->indexOf(*box), 0);
    // The label starts 5 after the box, 30 + 5 = 35, and is centred on half the box's height.
    EXPECT_EQ(label->x(), 35);
    EXPECT_NEAR(label->y() + label->height() / 2, 15, 0.5);
    EXPECT_EQ(option->width(), 35 + label->width());
    EXPECT_TRUE(box->visible());
    EXPECT_FALSE(mark->visible());
    option->setSelected(true);
    EXPECT_FALSE(box->visible());
    option->setStyleType(1);
    // With this style the box stays visible while the option is selected; before, the mark took
    // its place.
    EXPECT_TRUE(box->visible());

    option->setWidth(300);
    EXPECT_NE(option->width(), 300);
    // While the size is automatic a set width is not kept, so this has to be switched off first.
    option->setAutoSize(false);
    option->setWidth(300);
    option->setHeight(50);
    // Only the height is enlarged: 10 - 8 = 2 at the top and 50 + 2 * 8 = 66 in all, while x and
    // width stay.
    EXPECT_EQ(TouchObjects::getTouchRectObj(rt::toText(option->tag), OptionButton::NAME), (rt::Rect{10, 2, 300, 66}))
        << "a finger may miss by 8";
    option->setText("");
    EXPECT_FALSE(label->parent());
}
