// Widgets that are made of images and texts: backgrounds, mirrored ends, dividers, rows and prompts.
#include "basic/component/back/BackGround.h"
#include "basic/component/back/BotMask.h"
#include "basic/component/back/PureColorBack.h"
#include "basic/component/base/MirrorDisplay.h"
#include "basic/component/img/PubMask.h"
#include "basic/component/otherclass/WinPromptText.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/text/SpecialNameText.h"
#include "basic/language/Languages.h"
#include "component/text/KivProperText.h"
#include "tests/client/component/WidgetWorld.h"
#include "utils/Channel.h"
#include "utils/Session.h"

using namespace game;
using rt::array;
using rt::record;

namespace {

// Checks composed widgets by building them in a small world and reading back part positions, sizes
// and single pixels. Room supplies an atlas of one-coloured parts with known sizes, so the
// expected numbers follow from those sizes plus the gaps a widget adds. Each test makes its own
// Room and starts it before it asks for a widget. Widths that depend on the font are measured from
// the text field itself and not written down as numbers.
constexpr std::uint32_t gold = 0xFFC9A24B, wine = 0xFF7E1D1B;

struct Room : WidgetWorld
{
    Room()
    {
        // The rectangles are x, y, width and height, and the expectations below rest on them: the
        // title wing is 40 by 10, the login pieces are 20 and 44 wide, and icon_XL is 12 square.
        putAtlas("parts", {{"title_LR_pattern", {0, 0, 40, 10}, gold},
                           {"Login_LR_title", {0, 10, 20, 30}, gold},
                           {"Login_titleM", {20, 10, 44, 30}, wine},
                           {"LightLine_LR", {0, 40, 60, 8}, gold},
                           {"Line_H1", {0, 48, 2, 16}, gold},
                           {"icon_XL", {10, 50, 12, 12}, red},
                           {"prop_back", {30, 50, 8, 8}, wine}});
        // Only the left four of the eight columns are painted, so a tiled surface tells by its
        // colour which half of a tile a pixel lies in.
        putPicture("textures/patterns/patterns0.atf", 8, 8, {{"", {0, 0, 4, 8}, wine}});
        putPicture("textures/other/back.png", 20, 20, {{"", {0, 0, 20, 20}, blue}});
        rt::Bitmap circle(128, 128);
        for (int i = 0; i < 128 * 128; ++i) {
            // The alpha is full up to 62.5 pixels from the centre and falls to zero at 63.5, which
            // gives a soft edge one pixel wide. In the corner the distance is about 89.8, so the
            // difference is negative and is clamped to 0.
            const double inside = std::clamp(63.5 - std::hypot(i % 128 - 63.5, i / 128 - 63.5), 0.0, 1.0);
            circle.setPixel(i % 128, i / 128, rt::toUint(inside * 255) << 24 | 0xFFFFFF);
        }
        files.put("app/res/public/textures/mask/mask0_circle.png", rt::textIn(rt::encodePng(circle)));
        files.configuration("app", "language", record({{"specialName_zi", "字"}}));
    }
    void click() { ++clicks; }
    int clicks = 0;
};

// "left pattern 40, title 60 ..." as x and right edge of each part
std::string spans(const rt::Ref<SplitComponent>& divider)
{
    std::string all;
    for (const auto& part : divider->children()) {
        // Bounds are taken in the divider's own space, so a part mirrored by a negative scale
        // still reports its true left and right edge. The casts cut off fractions, which the
        // expected strings must do as well.
        const auto box = part->boundsIn(*divider);
        all += rt::textOf(all.empty() ? "" : " ", int(box.x), "-", int(box.right()));
    }
    return all;
}

} // namespace

TEST(SplitComponent, MakesRoomForItsTitle)
{
    const auto world = rt::make<Room>();
    world->start();
    const auto take = [](const char* style) { return SplitComponent::getSplitComponent(style); };
    const auto title = take(SplitStyle::TITLE1_STYLE);
    // In this style the children are the left wing, the right wing and then the text, which is why
    // the field is child 2 and comes last in the spans.
    const auto field = rt::refCast<QmTextfield>(title->childAt(2));
    for (const char* text : {"", "军", "军令状"}) {
        title->setText(text);
        const int width = int(field->width());
        // The words stand 10 away from either wing. A field 30 wide gives 40 + 10 + 30 + 10 = 90,
        // so the spans read "0-40 90-130 50-80". Without text both gaps vanish, the wings touch at
        // 40 and the field has no extent.
        const int right = *text ? 40 + 10 + width + 10 : 40;
        EXPECT_EQ(spans(title), *text ? rt::textOf("0-40 ", right, "-", right + 40, " 50-", 50 + width)
                                      : rt::textOf("0-40 40-80 0-0"));
    }
    EXPECT_NEAR(field->y() + field->height() / 2, 5, 0.5);
    EXPECT_EQ(title->text(), "军令状");
    // The left wing is the mirrored one, although its bounds start at 0 like those of an ordinary
    // picture.
    EXPECT_EQ(title->childAt(0)->scaleX(), -1);

    const auto login = take(SplitStyle::LOGIN_TITLE_STYLE);
    login->setText("山");
    // The first 17 characters are the three pictures, 20 + 44 + 20 = 84 wide in all. The rest is
    // cut off because it holds the width of the word, which depends on the font.
    EXPECT_EQ(spans(login).substr(0, 17), "0-20 20-64 64-84 ");
    // This style has a middle picture that takes a place among the children, so the words move on
    // to child 3. They are centred on 42, half of 84, and do not push the pictures apart.
    const auto words = login->childAt(3);
    EXPECT_NEAR(words->x() + words->width() / 2, 42, 0.5);

    const struct
    {
        const char* style;
        rt::Rect bounds;
    } lines[]{{SplitStyle::LINE_H1, {0, 0, 16, 2}}, {SplitStyle::BOT_LIGHT_LINE, {0, 0, 60, 8}}, {"nothing", {}}};
    // Styles without a title ignore both text and width and keep the size of their picture.
    // LINE_H1 is 2 by 16 in the atlas but lies on its side here, 16 by 2, and an unknown style
    // yields an empty divider.
    for (const auto& [style, bounds] : lines) {
        const auto line = take(style);
        line->setText("nowhere");
        line->setWidth(500);
        EXPECT_EQ(line->boundsIn(*line), bounds) << style;
        EXPECT_EQ(line->text(), "");
    }
    SplitComponent::disSplitComponent(title);
    // A divider may be given back only once; the second time throws.
    EXPECT_THROW(SplitComponent::disSplitComponent(title), rt::Error);
}

TEST(BackGround, FillsItsPlaceWithWhatItsNumberSays)
{
    const auto world = rt::make<Room>();
    world->start();
    const auto ground = world->put(BackGround::getObject());
    // The pixel is taken close to the lower right corner, so a ground that did not reach the full
    // 400 by 240 would show there. The frames in between let the new ground be drawn first.
    const auto colorOf = [&](int type) {
        ground->resetBackGround(type);
        world->driver.step(3);
        EXPECT_EQ(ground->width(), 400);
        EXPECT_EQ(ground->height(), 240);
        return world->colorAt(398, 238);
    };
    EXPECT_EQ(colorOf(0), 0xFF101010); // the right half of a tile
    // With tiles 8 wide, 393 = 49 * 8 + 1 falls into the painted half, while 398 = 49 * 8 + 6
    // falls into the empty one, where the dark colour shows.
    EXPECT_EQ(world->colorAt(393, 238), wine);
    EXPECT_EQ(colorOf(7), 0xFF101010);
    EXPECT_EQ(colorOf(3), blue);
    EXPECT_EQ(colorOf(4), 0xFFDECFAE);
    // The same number 4 gives another colour with this server id. The ground is reset again by
    // colorOf, after the id has been set.
    Session::serverIds = {15};
    EXPECT_EQ(colorOf(4), 0xFF929AA5);
    ground->setWidth(100);
    world->driver.step();
    // Once the ground is only 100 wide, a pixel just beyond its edge is plain black.
    EXPECT_EQ(world->colorAt(101, 5), 0xFF000000);
    BackGround::disObject(ground);

    const auto shade = BotMask::getObject();
    shade->resetBotMask(1);
    EXPECT_EQ(shade->childAt(0)->width(), UiBaseConfig::rightSideModStageW());
    EXPECT_EQ(shade->childAt(0)->height(), UiBaseConfig::bottomWH() / 2);
    const auto plain = PureColorBack::getPureColorBack(0x102030);
    // The back has its full width already, without having been put into the world.
    EXPECT_EQ(plain->width(), 400);
    PureColorBack::disPureColorBack(plain);
    EXPECT_THROW(PureColorBack::disPureColorBack(plain), rt::Error);
}

TEST(MirrorDisplay, PutsTwoWingsApart)
{
    const auto world = rt::make<Room>();
    world->start();
    const auto ends = MirrorDisplay::getObject();
    const auto places = [&] {
        std::string all;
        // An "m" marks a wing that is mirrored in either direction, so each string tells both
        // where the wings stand and which of them is turned.
        for (const auto& wing : ends->children()) {
            const auto box = wing->boundsIn(*ends);
            all += rt::textOf(box.x, ",", box.y, wing->scaleX() < 0 || wing->scaleY() < 0 ? "m " : " ");
        }
        return all;
    };
    // The wings are stretched from 12 by 12 to 20 by 30 and stand 60 apart, so the second begins
    // at 20 + 60 = 80. With a distance of 10 it moves to 30.
    ends->resetMirrorDisplay("icon_XL", MirrorDisplay::TYPE_LEFT_RIGHT, 60, 20, 30);
    EXPECT_EQ(places(), "0,0 80,0m ");
    ends->setDisOffset(10);
    EXPECT_EQ(places(), "0,0 30,0m ");
    // One above the other, the height counts: 30 + 60 = 90. The last argument makes the first wing
    // the mirrored one instead of the second.
    ends->resetMirrorDisplay("icon_XL", MirrorDisplay::TYPE_UP_DOWN, 60, 20, 30, true);
    EXPECT_EQ(places(), "0,0m 0,90 ");
    // An unknown type is laid out from left to right. Without a size the wings keep their natural
    // 12, so the second starts at 12 + 5 = 17, and setWidth does not move it. The swapped
    // mirroring of the call before is gone too.
    ends->resetMirrorDisplay("icon_XL", 7, 5);
    ends->setWidth(500);
    EXPECT_EQ(places(), "0,0 17,0m ");
}

TEST(KivProperText, KeepsItsValueAtTheRight)
{
    const auto world = rt::make<Room>();
    world->start();
    const auto row = KivProperText::getKivProperText("战力", "5", QmTFStyle::Title_TF2, 2);
    const auto value = row->childAt(1), icon = row->childAt(2);
    EXPECT_EQ(icon->x(), row->childAt(0)->width() + 5);
    EXPECT_EQ(icon->width(), 38);
    row->setWidth(300);
    // The value is set after the width, so the longer number has to grow to the left to keep its
    // right edge at 300.
    row->resetProper("123456");
    EXPECT_EQ(row->width(), 300);
    EXPECT_EQ(value->x(), 300 - value->width());
    // The height resizes the icon, from 38 to 20, but neither the width of the row nor the 5
    // between label and icon.
    row->setHeight(20);
    EXPECT_EQ(row->width(), 300);
    EXPECT_EQ(icon->width(), 20);
    EXPECT_EQ(icon->x(), row->childAt(0)->width() + 5);
}

TEST(WinPromptText, StandsInTheMiddleAndCanBeTapped)
{
    const auto world = rt::make<Room>();
    world->start();
    const auto prompt = world->put(WinPromptText::getObject(), 40, 20);
    prompt->resetPromptTF("空空如也", rt::handler(world.get(), &Room::click));
    const auto field = rt::refCast<QmTextfield>(prompt->childAt(1));
    EXPECT_NEAR(field->x() + field->width() / 2, 160, 1);
    EXPECT_NEAR(field->y() + field->height() / 2, 48, 1);
    // The height of the short text serves as one line. More than one and a half of it below means
    // that the long text was broken into a second line.
    const double line = field->height();
    prompt->setText("山中无一物，唯有白云可以持赠君子");
    EXPECT_GT(field->height(), 1.5 * line);
    EXPECT_LE(field->width(), 320);
    EXPECT_TRUE(world->tap(WinPromptText::NAME, "backQuad"));
    EXPECT_EQ(world->clicks, 1);
    WinPromptText::disObject(prompt);
    // After the prompt is given back its touch area is gone as well, so the tap finds nothing.
    EXPECT_FALSE(world->tap(WinPromptText::NAME, "backQuad"));
}

TEST(SpecialNameText, StandsUprightBesideTheCourtesyName)
{
    const auto world = rt::make<Room>();
    world->start();
    Languages::instance().init();
    world->put(rt::make<rt::Quad>(400, 240, 0xD8C094));
    const auto sun = world->put(QmImage::getQmImage("@color@0xFFB5302A", "Test"), 190, 40);
    sun->setWidth(160);
    sun->setHeight(160);
    PubMask::put(*sun, PubMask::circle, 160, 160);
    const auto name = world->put(rt::make<SpecialNameText>(), 50, 70);
    const auto both = world->put(rt::make<SpecialNameText>(), 215, 44);
    name->setName("江陵");
    both->setName("陆望舒", "怀瑾");
    EXPECT_EQ(name->width(), 50);
    // The second name widens the widget from 50 to 85. Setting a name without one later brings it
    // back to 50.
    EXPECT_EQ(both->width(), 85);
    world->driver.step(3);
    world->compare("names");
    both->setName("陆望舒");
    EXPECT_EQ(both->width(), 50);
    name->setName("");
    world->driver.step();
    // The pixel lies 20 by 20 inside the place of the first name, and an empty name lets the sheet
    // behind show through.
    EXPECT_EQ(world->colorAt(70, 90), 0xFFD8C094);
}
