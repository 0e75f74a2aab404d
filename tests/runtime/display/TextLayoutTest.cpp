// Where texts break, what markup means, and which font draws a character.
#include "runtime/display/TextLayout.h"
#include "runtime/value/Text.h"

using namespace rt;

namespace {

constexpr int size = 20; // a Chinese character is as wide

struct TextLayoutTest : testing::Test
{
    TextLayoutTest()
    {
        FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    }

    static TextLayout lay(std::string_view text, const TextBox& box = {}, const std::string& font = "")
    {
        return {readColors(text, {font, size, 0x112233}), box};
    }

    // The lines with "|" between them, as positions in the text tell.
    static std::string linesOf(std::string_view text, const TextLayout& layout)
    {
        std::string all;
        for (const auto& line : layout.lines()) {
            if (&line != &layout.lines()[0]) all += '|';
            all += fromUnits(toUnits(text).substr(std::size_t(line.begin), std::size_t(line.end - line.begin)));
        }
        return all;
    }
};

} // namespace

TEST_F(TextLayoutTest, Wraps)
{
    const int ab = lay("ab").width(), blank = lay(" ").width();
    const struct
    {
        std::string_view text;
        int room;
        std::string_view lines;
        int width;
    } rows[] = {
        {"", 100, "", 0},
        {"三国演义", 3 * size, "三国演|义", 3 * size},
        {"三国演义", 3 * size - 1, "三国|演义", 2 * size},
        {"洛阳城", 5, "洛|阳|城", size}, // names from top to bottom
        {"洛阳", 0, "洛|阳", size},
        {"ab ab", ab + blank + 5, "ab |ab", ab},          // a blank at the break takes no room
        {"ab  ", ab + blank + 1, "ab  ", ab + blank + 1}, // nor does one that leaves the box
        {"ab abababab", 2 * ab, "ab |abab|abab", 2 * ab}, // a longer word is cut
        {"国ab国", size + ab - 1, "国|ab|国", ab},
        {"三国。义", 2 * size, "三|国。|义", 2 * size},
        {"。。", size, "。|。", size},
        {"a\nb\r\nc\rd\n", 100, "a\n|b\r\n|c\r|d\n|", lay("b").width()},
        {"\U00020BB7国", size, "\U00020BB7|国", size},
        {"三\u200B国", 1, "三\u200B|国", size}, // what is not seen has no line of its own
    };
    for (const auto& row : rows) {
        const auto layout = lay(row.text, {.width = row.room, .wraps = true});
        EXPECT_EQ(linesOf(row.text, layout), row.lines);
        EXPECT_EQ(layout.width(), row.width) << row.text;
        EXPECT_EQ(layout.height(), int(layout.lines().size()) * lay("").height()) << row.text;
    }
    EXPECT_EQ(lay("三国演义", {.width = 20}).lines().size(), 1u);
    EXPECT_EQ(lay("\t").width(), 4 * blank);
}

TEST_F(TextLayoutTest, PlacesCharactersInTheBox)
{
    const auto layout = lay("三国\n义", {.width = 100, .align = Align::right, .leading = -3});
    const double high = lay("").height();
    EXPECT_EQ(layout.charRect(1), (Rect{80, 0, 20, high}));
    EXPECT_EQ(layout.charRect(3), (Rect{80, high - 3, 20, high}));
    EXPECT_EQ(layout.charRect(4), (Rect{100, high - 3, 0, high}));
    EXPECT_EQ(layout.charRect(99), layout.charRect(4));
    EXPECT_EQ(layout.height(), 2 * high - 3);
    EXPECT_EQ(lay("国", {.width = 51, .align = Align::center}).charRect(0).x, 15);
    EXPECT_EQ(lay("a\n").charRect(2), (Rect{0, high, 0, high}));
    EXPECT_EQ(lay("\U00020BB7国").charRect(2).x, size);
}

TEST_F(TextLayoutTest, ReadsMarkupWholeAndBroken)
{
    const auto written = [](const TextRuns& runs) {
        std::string all;
        for (const auto& [text, look] : runs)
            all += textOf("[", toHex(look.color), look.font.empty() ? "" : " " + look.font,
                          look.size == 12 ? "" : " " + toText(look.size), "]", text);
        return all;
    };
    const std::pair<std::string_view, std::string_view> colors[] = {
        {"a<#ff0000>b</#>c", "[1]a[ff0000]b[1]c"},
        {"<#0x00FF00>a<#0000ff>b</#>c</#>", "[ff00]a[ff]b[ff00]c"},
        {"<#ff0000>a", "[1]<#ff0000>a"},
        {"<#ff0000>a<#00ff00>b</#>", "[1]<#ff0000>a[ff00]b"},
        {"a</#>b", "[1]a</#>b"},
        {"1 < 2 <#ff00>a</#> <#gg0000>", "[1]1 < 2 <#ff00>a</#> <#gg0000>"},
        {"<#ff0000></#>", "[1]"},
        {"", "[1]"},
    };
    for (const auto& [text, runs] : colors)
        EXPECT_EQ(written(readColors(text, {"", 12, 1})), runs);
    const std::string name = "<#ff0000>Lu</#>";
    EXPECT_EQ(readColors(plainText(name), {}).size(), 1u);
    EXPECT_EQ(lay(plainText("<#a")).width(), lay("<#a").width());

    const std::pair<std::string_view, std::string_view> tags[] = {
        {"a<font color='#ff0000' size=\"20\">b<FONT FACE=x>c</FONT></font>d", "[1]a[ff0000 20]b[ff0000 x 20]c[1]d"},
        {"</font>a<b>b</b><font color=0x00ff00>c", "[1]ab[ff00]c"},
        {"<font color='red' size='x'>a</font> 1 < 2", "[1]a 1 < 2"},
        {"&lt;font&gt; &amp;lt;", "[1]<font&gt; &lt;"},
        {"<font color='#ff0000", "[1]<font color='#ff0000"},
        {"<font color=", "[1]<font color="},
        {"<><font =><font color=>a", "[1]a"},
    };
    for (const auto& [text, runs] : tags)
        EXPECT_EQ(written(readFontTags(text, {"", 12, 1})), runs);
    EXPECT_EQ(written(readFontTags(escapeMarkup("<b>&lt;"), {"", 12, 1})), "[1]<b>&lt;");
}

TEST_F(TextLayoutTest, ABitmapFontLacksCharacters)
{
    const auto description = record(
        {{"name", "icons"},
         {"size", 40},
         {"lineHeight", 60},
         {"base", 50},
         {"chars", record({{"▽", array({1, 2, 30, 20, 4, 10, 36, 1})}, {"1", array({40, 0, 10, 20, 0, 30, 12})}})}});
    const auto before = lay("1▽国", {}, "icons");
    EXPECT_TRUE(before.signs().empty()); // the font is not there yet: the typeface serves
    FontBook::instance().add(make<BitmapFont>(Ref<Texture>(), description));
    EXPECT_FALSE(before.isCurrent());

    const auto layout = lay("1▽国", {}, "icons");
    ASSERT_EQ(layout.signs().size(), 2u);
    EXPECT_EQ(layout.signs()[0].color, 0x112233u);
    EXPECT_EQ(layout.signs()[1].color, 0xFFFFFFu);
    EXPECT_EQ(layout.signs()[1].source, (Rect{1, 2, 30, 20}));
    EXPECT_EQ(layout.signs()[1].target, (Rect{6 + 2, 5, 15, 10}));
    ASSERT_EQ(layout.glyphs().size(), 1u);
    EXPECT_EQ(layout.width(), 6 + 18 + size);
    EXPECT_EQ(layout.height(), 30);
    EXPECT_EQ(layout.lines()[0].baseline, 25);

    FontBook::instance().remove("icons");
    EXPECT_FALSE(layout.isCurrent());
    EXPECT_THROW(make<BitmapFont>(Ref<Texture>(), record({{"name", "x"}})), Error);
    EXPECT_EQ(lay("\u0E01").glyphs().size(), 1u); // known to no font: a box
}
