// Text in the display tree: its sizes in the call after a change, what widgets may lock, and how it looks.
#include "StoredPicture.h"

#include "runtime/app/Driver.h"
#include "runtime/display/Box.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/Quad.h"
#include "runtime/display/TextField.h"

using namespace rt;

namespace {

struct TextFieldTest : testing::Test
{
    TextFieldTest()
    {
        FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    }
};

// As the game's styled field: it locks some setters and hangs a bar below the text.
struct Widget : TextField
{
    Widget() : TextField(300, 100, "三国", "", 20) {}
    void setWidth(double) override {}
    void setIsStroke(bool) override {}
    void redrawContents() override
    {
        ++redrawn;
        bar->resize(width(), 3);
        bar->setY(height());
        addChild(bar);
    }
    int redrawn = 0;
    Ref<Quad> bar = make<Quad>(0, 0);
};

// Two icons that stand in texts: a coin in its own colours, and an arrow that takes the text's.
void addIcons()
{
    const auto bitmap = make<Bitmap>(64, 32);
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 32; ++x) {
            const double distance = std::hypot(x - 15.5, y - 15.5);
            const bool isHole = std::max(std::abs(x - 15.5), std::abs(y - 15.5)) < 4;
            if (distance < 15 && !isHole) bitmap->setPixel(x, y, distance < 12 ? 0xFFE0A830 : 0xFF9A6A10);
            if (std::abs(x - 15.5) < y / 2.0) bitmap->setPixel(32 + x, y, 0xFFFFFFFF);
        }
    const auto atlas = GpuTexture::fromBitmap(bitmap, "icons", "bgra", true);
    const auto description = record(
        {{"name", "icons"},
         {"size", 32},
         {"lineHeight", 40},
         {"base", 32},
         {"chars", record({{"¤", array({0, 0, 32, 32, 2, 4, 36, 1})}, {"△", array({32, 0, 32, 32, 0, 4, 34})}})}});
    FontBook::instance().add(make<BitmapFont>(atlas, description, bitmap));
}

} // namespace

TEST_F(TextFieldTest, MeasuresInTheCallAfterAChange)
{
    const int line = make<TextField>(0, 0, "", "", 20)->textHeight();
    using Change = std::function<void(TextField&)>;
    const struct
    {
        const char* what;
        Change change;
        double width, height;
        int textWidth;
    } rows[] = {
        {"as made", [](auto&) {}, 300, 100, 40},
        {"autoSize", [](auto& f) { f.setAutoSize(true); }, 40, double(line), 40},
        {"its size is the text's", [](auto& f) { f.setAutoSize(true), f.setWidth(9), f.setHeight(-9); }, 40,
         double(line), 40},
        {"other text", [](auto& f) { f.setAutoSize(true), f.width(), f.setText("<#ff0000>三</#>国志"); }, 60,
         double(line), 60},
        {"no text", [](auto& f) { f.setAutoSize(true), f.setText(""); }, 0, double(line), 0},
        {"smaller", [](auto& f) { f.setAutoSize(true), f.setFontSize(0.0 / 0.0), f.setFontSize(10); }, 20, 12, 20},
        {"wrapped", [](auto& f) { f.setMultiLine(true), f.setWidth(25); }, 25, 100, 20},
        {"the height follows",
         [](auto& f) { f.setMultiLine(true), f.setAutoSize(true), f.setWidth(25), f.setHeight(1); }, 25, 2.0 * line,
         20},
        {"a width of before", [](auto& f) { f.setAutoSize(true), f.setWidth(25), f.setMultiLine(true); }, 25,
         2.0 * line, 20},
        {"leading", [](auto& f) { f.setMultiLine(true), f.setAutoSize(true), f.setWidth(25), f.setLeading(-4); }, 25,
         2.0 * line - 4, 20},
        {"scaled", [](auto& f) { f.setMultiLine(true), f.setScaleX(2), f.setWidth(70); }, 70, 100, 20},
        {"mirrored", [](auto& f) { f.setWidth(-70); }, 70, 100, 40},
        {"a box too small", [](auto& f) { f.setAutoScale(true), f.setWidth(25); }, 25, 100, 24},
        {"overflowing", [](auto& f) { f.setWidth(25), f.setHeight(5); }, 25, 5, 40},
    };
    for (const auto& row : rows) {
        const auto field = make<TextField>(300, 100, "三国", "", 20);
        row.change(*field);
        EXPECT_EQ(field->width(), row.width) << row.what;
        EXPECT_EQ(field->height(), row.height) << row.what;
        EXPECT_EQ(field->textWidth(), row.textWidth) << row.what;
    }

    const auto field = make<TextField>(100, 51, "三<#ff0000>国</#>", "", 20);
    field->setHAlign("right");
    const double top = std::floor((51 - line) / 2.0);
    EXPECT_EQ(field->charRect(1), (Rect{80, top, 20, double(line)})); // one line stands in the middle
    field->setMultiLine(true);
    EXPECT_EQ(field->charRect(1).y, 0);

    field->setAutoSize(true);
    field->setMultiLine(false);
    field->setText("¤");
    const double before = field->width();
    field->setFontName("icons");
    EXPECT_EQ(field->width(), before);
    addIcons(); // the font arrives while the field is in use
    EXPECT_EQ(field->width(), 23);
}

TEST_F(TextFieldTest, WidgetsLockSettersAndRedrawOnceForAllChanges)
{
    const auto widget = make<Widget>();
    EXPECT_EQ(widget->height(), 100); // the bar below does not count
    EXPECT_EQ(widget->redrawn, 1);
    widget->setWidth(50);
    widget->setIsStroke(true);
    widget->setText("三国");
    EXPECT_EQ(widget->width(), 300);
    EXPECT_EQ(widget->redrawn, 1); // nothing has changed

    for (const auto& [name, value] : std::vector<std::pair<Key, Value>>{
             {"width", 50}, {"isStroke", true}, {"color", "fontColor2"}, {"fontSize", "30"}, {"autoSize", 0}})
        EXPECT_TRUE(widget->set(name, value));
    EXPECT_EQ(widget->width(), 50);
    EXPECT_EQ(widget->redrawn, 2);
    EXPECT_EQ(widget->bar->width(), 50);
    EXPECT_TRUE(widget->isStroke());
    EXPECT_EQ(widget->get("fontSize"), Value(30));
}

TEST_F(TextFieldTest, LooksSharpInEveryShape)
{
    Driver driver;
    Stage::instance().open({"", 480, 330, true});
    addIcons();
    auto& root = GpuStage::instance().overlayRoot();
    root.addChild(make<Quad>(480, 330, 0x2A1A14));
    const auto add = [&](double x, double y, double width, double height, std::string_view text, double size,
                         std::uint32_t color) {
        const auto field = make<TextField>(width, height, text, "icons", size, color);
        field->moveTo(x, y);
        root.addChild(field);
        return field;
    };

    const auto title = add(0, 10, 480, 50, "赤壁之战", 36, 0xF6E3B4);
    title->setHAlign("center");
    title->setIsStroke(true);
    title->setStrokeColor(0x7A1C10);
    title->setBold(true);

    root.addChild(make<Box>(200, 150, 0x3A261C, 8));
    root.children().back()->moveTo(16, 70);
    const auto story = add(26, 78, 180, 0,
                           "建安十三年冬，<#ff9050>曹操</#>率大军南下。<#ff9050>周瑜</#>以火攻破其战船 800 艘，Three "
                           "Kingdoms 之势由此而成。",
                           18, 0xE8D8B8);
    story->setMultiLine(true);
    story->setAutoSize(true);
    story->setLeading(2);

    int y = 70;
    for (const char* align : {"left", "center", "right"}) {
        root.addChild(make<Box>(230, 34, 0x3A261C, 6));
        root.children().back()->moveTo(234, y);
        add(240, y, 218, 34, "¤ 12,500  <#70d060>△ 35</#>", 20, 0xF0E0C0)->setHAlign(align);
        y += 42;
    }
    add(240, 196, 100, 24, "名字太长的一位将军", 20, 0xF0E0C0)->setAutoScale(true);
    const auto outlined = add(360, 196, 100, 24, "暴击 ×2", 22, 0xFFF0A0);
    outlined->setIsStroke(true);

    for (const double size : {12, 14, 16, 20, 26, 34}) {
        const auto sample = add(16, 0, 0, 0, "洛阳城 Lv.9", size, 0xE8D8B8);
        sample->setAutoSize(true);
        sample->moveTo(size < 20   ? 16
                       : size < 30 ? 130
                                   : 290,
                       size < 20   ? 230 + (size - 12) * 12
                       : size < 30 ? 230 + (size - 20) * 6
                                   : 240);
    }
    const auto turned = add(420, 300, 0, 0, "印", 26, 0xC03020);
    turned->setAutoSize(true);
    turned->setRotation(-0.3);

    expectPicture(*GpuStage::instance().capture(1, 1, {}, true), "tests/runtime/display/pictures/texts.png");
}
