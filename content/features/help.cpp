// Pages: their style sheet, the pictures of the book of help, and the gift codes.
#include "content/make/Help.h"
#include "content/art/Emblems.h"
#include "content/art/Materials.h"
#include "content/art/Things.h"
#include "content/make/Packages.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- A sheet of paper before the study that its window shows. The book has a spine of blue cloth, sewn with white
// thread.

constexpr std::string_view styleSheet = R"(
body { margin: 0; padding: 10px 8px; background-color: rgba(20, 12, 9, 0.1); color: #1F1A17; line-height: 1.55 }
.sheet { max-width: 620px; min-height: 380px; margin: 0 auto; padding: 8px 20px 170px; border: 4px solid #7A5A24;
         background-color: #F3E7CF; background-image: url(textures/scenery/panorama_wash.png);
         background-repeat: no-repeat; background-position: center bottom; background-size: 704px 180px }
.book { border-left: 0; padding: 8px 20px 24px 38px; background-image: url(pages/help/spine.png);
        background-repeat: repeat-y; background-position: left top;
        background-size: 22px 88px }
h1 { margin: 8px 0 12px; padding-bottom: 8px; border-bottom: 1px solid #C9A24B; font-size: 26px; text-align: center;
     color: #7E1D1B }
h2 { margin: 18px 0 0; border-bottom: 1px solid #C9A24B; font-size: 22px; color: #3B2A22 }
h2 img { width: 52px; height: 52px; vertical-align: middle }
h3 { margin: 0; padding: 14px 0 0; font-size: 18px; color: #7E1D1B }
div[autofocus] { margin: 0 -8px; padding: 0 8px 6px; background-color: #FBF3DC }
p { margin: 4px 0 }
p b { font-weight: normal; color: #B5302A }
table { width: 100%; border-spacing: 0 }
td, th { padding: 5px 6px; border-bottom: 1px solid #E2CFA8; text-align: left }
form { text-align: center } form p { margin: 12px 0 }
input { width: 170px; padding: 6px 8px; border: 1px solid #7A5A24; background-color: #FFF8E8 }
button { padding: 5px 20px; border: 1px solid #C9A24B; background-color: #B5302A; color: #FFF3D9 }
.emblem { width: 96px; height: 96px }
.time { white-space: nowrap; color: #7A5A24 }
.name { color: #2E6A9E } .good { color: #2F6B3F } .bad { color: #B5302A }
.empty { margin: 60px 0; text-align: center; color: #7A5A24 }
)";

Files files() { return {{"pages/page.css", File{.bytes = {styleSheet.begin(), styleSheet.end()}}}}; }

void spine(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double weave = int(x) % 3 == 0 || int(y) % 4 == 0 ? 0.1 : 0;
        return darker(rgb(0x35598C), weave + 0.35 * std::pow(std::abs(x / canvas.width() - 0.4), 2) * 3);
    });
    canvas.use(rgb(0xF5EEDC));
    cairo_rectangle(canvas, 31, 0, 2.5, canvas.height());
    cairo_rectangle(canvas, 0, canvas.height() / 2 - 1.25, 32, 2.5);
    cairo_fill(canvas);
    canvas.use(palette::ink);
    cairo_arc(canvas, 32.25, canvas.height() / 2, 2.6, 0, 7);
    cairo_fill(canvas);
}

void band(Canvas& canvas) // below a page, for its button
{
    canvas.shade(canvas.box(), [&](double, double y) {
        return y < 3 ? palette::gold : mix(palette::lacquer, rgb(0x150D0A), y / canvas.height());
    });
}

// In the order of the chapters.
using Object = void (*)(Ink&);
constexpr Object chapterObjects[]{[](Ink& ink) { things::book(ink, 1, "问"); },
                                  &emblems::mountains,
                                  &emblems::gateTower,
                                  &emblems::helmet,
                                  &emblems::target,
                                  &emblems::featherFan,
                                  &emblems::crossedSwords,
                                  &emblems::anvil,
                                  [](Ink& ink) { things::wineJar(ink, 1); },
                                  &emblems::warDrum,
                                  [](Ink& ink) { emblems::standard(ink, "盟", palette::vermilion); },
                                  &emblems::goBoard,
                                  &emblems::abacus,
                                  [](Ink& ink) { things::letter(ink, 4, "信"); },
                                  &emblems::jadeSeal};
static_assert(std::size(chapterObjects) == std::size(helpChapters));

void vignette(Canvas& canvas, Object object)
{
    Ink::fit(canvas, canvas.box().inset(canvas.width() / 12.0), 1.6, object);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"page_band", 16, 132, &band},
        {"pages/help/spine.png", 44, 176, &spine},
        {"pages/help/gift.png", 168, 168, with(&vignette, [](Ink& ink) { emblems::gift(ink, palette::cinnabar); })}};
    for (const Object* object = chapterObjects; const HelpChapter& chapter : helpChapters)
        all.push_back({rt::textOf("pages/help/", chapter.key, ".png"), 96, 96, with(&vignette, *object++)});
    return all;
}

// --- Gift codes. The first letter gives one away, the book two, and the other lords two.

struct Code
{
    const char *code, *title, *text;
    std::vector<Value> gift;
};
std::vector<Code> codes()
{
    return {{"zhuyin", "朱印之礼", "朱印既落，山河为证。薄礼一份，请主公笑纳。", {gold(50), money(5000)}},
            {"dushu", "开卷之礼", "肯读书的主公，运气不会太差。", {item("prop1016", 2), money(3000)}},
            {"liangcao", "粮草之礼", "兵马未动，粮草先行。这几车是白送的。", {food(8000)}},
            {"haojiu", "好酒之礼", "酒是别人请的，滋味格外好。", {item("prop1008", 5)}},
            {"jiebai", "结义之礼", "四海之内皆兄弟，兄弟之间好说话。", {gold(30), item("prop1012", 3)}}};
}

Value giftCodes()
{
    const Value all = rt::record();
    for (const auto& [code, title, text, gift] : codes())
        all.set(code, rt::record({{"title", title}, {"text", text}, {"rwdId", rt::textOf("giftCode_", code)}}));
    return all;
}

Value gifts()
{
    const Value all = rt::record();
    for (const Code& row : codes())
        all.set(rt::textOf("giftCode_", row.code), package(row.gift));
    return all;
}

} // namespace

extern const Feature help;
const Feature help{.name = "help",
                   .tables = {{"giftCodes", &giftCodes}, {"consumeCon", &gifts}},
                   .pictures = &pictures,
                   .files = &files};

} // namespace content
