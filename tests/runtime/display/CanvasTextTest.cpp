// Texts drawn into bitmaps: their sizes right after a change, and how far outlines and shadows reach.
#include "runtime/display/CanvasText.h"

using namespace rt;

namespace {

struct CanvasTextTest : testing::Test
{
    CanvasTextTest()
    {
        FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    }

    // The smallest rectangle around everything drawn.
    static Rect inked(const Bitmap& bitmap)
    {
        int left = bitmap.width(), top = bitmap.height(), right = 0, bottom = 0;
        for (int y = 0; y < bitmap.height(); ++y) {
            for (int x = 0; x < bitmap.width(); ++x) {
                if (bitmap.pixel(x, y) >> 24 < 24) continue;
                left = std::min(left, x);
                top = std::min(top, y);
                right = std::max(right, x + 1);
                bottom = std::max(bottom, y + 1);
            }
        }
        return {double(left), double(top), double(right - left), double(bottom - top)};
    }

    Rect draw(const Value& filters, double scale = 1, const std::optional<Rect>& clip = {})
    {
        const auto bitmap = make<Bitmap>(80, 80);
        text->setFilters(filters);
        text->draw(*bitmap, scale, 10, 10, true, clip);
        return inked(*bitmap);
    }

    Ref<CanvasText> text = make<CanvasText>();
};

} // namespace

TEST_F(CanvasTextTest, MeasuresAtOnce)
{
    const auto set = [&](const char* name, const Value& value) { EXPECT_TRUE(text->set(name, value)) << name; };
    set("size", 20);
    set("text", "三国演义");
    EXPECT_EQ(text->get("textWidth"), 80);
    EXPECT_EQ(text->get("width"), 100);
    set("autoSize", "left");
    EXPECT_EQ(text->width(), 84);
    set("width", 44);
    EXPECT_EQ(text->width(), 84);
    const double high = text->height();
    set("multiLine", true);
    EXPECT_EQ(text->width(), 44);
    EXPECT_EQ(text->height(), 2 * high - 4);
    set("markup", "三<font size='40'>国</font>");
    EXPECT_EQ(text->textWidth(), 40);
    text->setWidth(std::nan(""));
    EXPECT_EQ(text->width(), 44);
}

TEST_F(CanvasTextTest, OutlinesAndShadowsReachAsFarAsTold)
{
    text->setText("口");
    text->setSize(20);
    text->setColor(0xFF0000);
    const Rect plain = draw({});
    EXPECT_GE(plain.x, 12);
    EXPECT_LE(plain.right(), 32);
    EXPECT_EQ(draw(array({glow(0, 1, 4, 4, 30)})), (Rect{plain.x - 2, plain.y - 2, plain.width + 4, plain.height + 4}));
    const Rect under = draw(array({dropShadow(5, 90, 0, 1, 0, 0)}));
    EXPECT_EQ(under, (Rect{plain.x, plain.y, plain.width, plain.height + 5}));
    EXPECT_NEAR(draw({}, 2).width, 2 * plain.width, 2);
    EXPECT_EQ(draw({}, 1, Rect{0, 0, 20, 80}).right(), 20);

    const auto bitmap = make<Bitmap>(40, 40, 0xFF0000FF);
    text->setText("一");
    text->setFilters(array({glow(0xFFFFFF, 1, 4, 4, 30)}));
    text->draw(*bitmap);
    std::map<std::uint32_t, int> colors;
    for (int y = 0; y < 40; ++y)
        ++colors[bitmap->pixel(12, y)];
    EXPECT_GE(colors[0xFFFF0000], 1); // the letter stays above its outline
    EXPECT_GE(colors[0xFFFFFFFF], 2);
    EXPECT_GE(colors[0xFF0000FF], 20);
}
