// Styled texts: the look by name and variant, what only styles decide, and fonts that come late.
#include "basic/component/text/QmTextfield.h"
#include "tests/client/component/WidgetWorld.h"

using namespace game;
using rt::array;
using rt::record;

namespace {

// Gives a field with its style and words set. It is not on the stage yet, so a test that looks at
// pixels has to put it there.
rt::Ref<QmTextfield> text(const char* style, const char* words = "红")
{
    const auto field = QmTextfield::getQmTextfield(style);
    field->setText(words);
    return field;
}

} // namespace

TEST(Texts, LookAsTheirStyleAndVariant)
{
    const auto world = rt::make<WidgetWorld>(400, 240, 2);
    const auto variant = [](const char* color) { return record({{"color", color}}); };
    // The first entry of a style is its base and variant n is entry n + 1, so variant 1 of
    // Atv_Intro takes fontColor7. Cost_TF has no entries at all.
    world->files.configuration(
        "app", "qmTFStyleCfg",
        record({{"Atv_Intro", array({record({{"fontSize", 20}}), variant("fontColor8"), variant("fontColor7")})},
                {"Tip_TF", array({record({{"width", 300}, {"multiLine", true}, {"isStroke", true}}),
                                  record({{"hAlign", "center"}}), record({{"width", 200}})})},
                {"Cost_TF", array()}}));
    world->start();
    const struct
    {
        const char* style;
        int variant;
        double size;
        std::uint32_t color;
    } rows[]{
        {"Title_TF2", 0, 76, 0xFFD29A}, // built in
        {"Title_TF2", 1, 76, 0x000000}, {"Title_TF2", 3, 76, 0x643D2E}, {"Title_TF2", 4, 76, 0xFFD29A},
        {"Atv_Intro", 0, 20, 0x00FF00}, {"Atv_Intro", 1, 20, 0xFF0000}, {"Atv_Intro", -1, 20, 0x00FF00},
        {"Cost_TF", 0, 58, 0xFFFFFF}, // neither has a look
        {"nobody's", 3, 58, 0xFFFFFF},
    };
    // This field starts with the one style here that has several lines and a stroke, and then goes
    // through all the rows. Resetting the style must remove what the former style had set, or
    // multiLine() would stay true.
    const auto reused = text("Tip_TF");
    for (const auto& [style, type, size, color] : rows) {
        const auto field = text(style);
        reused->resetTextStyle(style);
        for (const auto& each : {field, reused}) {
            each->setType(type);
            EXPECT_EQ(each->fontSize(), size) << style << type;
            EXPECT_EQ(each->color(), color) << style << type;
            EXPECT_EQ(each->styleStr(), style);
            EXPECT_FALSE(each->multiLine());
        }
    }

    const auto tip = text("Tip_TF");
    // The base width of 300 is doubled by the world's scale of 2, while the 200 of the variant
    // below is taken as it stands.
    EXPECT_EQ(tip->width(), 600);
    EXPECT_EQ(tip->hAlign(), "center");
    tip->setType(1);
    EXPECT_EQ(tip->width(), 200);
    // The stroke is decided by the style alone, so this call must change nothing.
    tip->setIsStroke(false);
    // While the field sizes itself a given height is ignored; it counts only after
    // setAutoSize(false).
    tip->setHeight(70);
    EXPECT_TRUE(tip->isStroke());
    EXPECT_NE(tip->height(), 70);
    tip->setAutoSize(false);
    tip->setHeight(70);
    EXPECT_EQ(tip->height(), 70);
    const auto line = text("Title_TF2");
    line->setWidth(300);
    // Turning on several lines sets the width to the stage's 400 and loses the 300 given before,
    // so a width has to be set after this call.
    line->setMultiLine(true);
    EXPECT_EQ(line->width(), 400);
    line->setWidth(300);
    EXPECT_EQ(line->width(), 300);

    QmTextfield::disQmTextfield(line);
    // A field may be handed back only once; the second time is an error.
    EXPECT_THROW(QmTextfield::disQmTextfield(line), rt::Error);
}

TEST(Texts, TakeTheirFontWhenItComes)
{
    const auto world = rt::make<WidgetWorld>();
    world->files.putValue("app/res/public/fonts/pingfang.obj",
                          record({{"name", "pingfang"},
                                  {"size", 20},
                                  {"lineHeight", 20},
                                  {"base", 20},
                                  {"chars", record({{"1", array({0, 0, 20, 20, 0, 0, 20, 1})}})}}));
    world->putPicture("fonts/pingfang.png", 20, 20, {});
    world->start();
    // Both fields are made before a single pass has run after start(), so the font is not there
    // yet and they show the stand-by name "bitmapFont".
    const auto early = text("Title_TF2"), other = text("Title_TF2");
    // Variant, lines and width are set before the font comes and must survive the change of font:
    // the colour stays the 0 of variant 1 and the width stays 90.
    early->setType(1);
    early->setMultiLine(true);
    early->setWidth(90);
    // A font chosen by hand must not be replaced when the style's own font arrives.
    other->setFontName("wood");
    EXPECT_EQ(early->fontName(), "bitmapFont");
    world->driver.step(5);
    EXPECT_EQ(early->fontName(), "pingfang");
    EXPECT_EQ(early->color(), 0u);
    EXPECT_EQ(early->width(), 90);
    EXPECT_EQ(other->fontName(), "wood");
    // A field made after the arrival has the font from the beginning.
    EXPECT_EQ(text("Title_TF2")->fontName(), "pingfang");
}

TEST(Texts, AreUnderlinedBelowTheirBox)
{
    const auto world = rt::make<WidgetWorld>();
    world->start();
    const auto field = world->put(text("Name_TF", "1234"), 10, 10);
    field->setFontSize(30);
    field->setUnderline(true);
    // At scale 1 the box of the field is measured in screen pixels, so these are the first row
    // below it and the first column to its right.
    const int below = 10 + int(field->height()), right = 10 + int(field->width());
    world->driver.step(2);
    const auto picture = rt::GpuStage::instance().capture();
    // The line fills three rows, from below to below + 2, and the full width of the box. It has
    // the text colour FFD29A with full alpha; the pixels just outside are still black.
    for (const int x : {10, right - 1})
        for (const int y : {below, below + 2})
            EXPECT_EQ(picture->pixel(x, y), 0xFFFFD29A);
    EXPECT_EQ(picture->pixel(right, below), 0xFF000000);
    EXPECT_EQ(picture->pixel(10, below + 3), 0xFF000000);
}
