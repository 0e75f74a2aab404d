// The post: folded paper under a red seal, and the letters that the court writes by itself.
#include "content/art/Emblems.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/make/Packages.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Letters

struct Letter
{
    enum Kind
    {
        notice, // to everybody
        personal,
        guide // its text is one line in the list of guide rewards
    };
    const char* id;
    Kind kind;
    int cities; // from which on it is written
    const char *title, *text;
    std::vector<Value> gift = {};
};

// clang-format off
std::vector<Letter> letters()
{
    return {
        {"realm", Letter::notice, 0, "告天下诸侯书",
         "汉室既微，群雄并起。今与诸君约法三章：\n一、城池能者得之，得之须善待其民。\n二、盟友之间，不背后放箭；放了，也别叫人看见。\n"
         "三、世界频道乃天下共有，不得叫卖，不得辱骂。\n\n各城赋税到期即可征收，望诸君勤勉。"},
        {"welcome", Letter::personal, 0, "主公亲启",
         "主公新得一城，百废待兴。属下翻遍府库，凑出钱粮若干，随信奉上。\n\n不知从何下手，跟着<#B5302A>剧情</#>走便是；不懂的，点上方问号。<#B5302A>八天乐</#>每日九份礼，莫忘了领。\n\n"
         "另有一事：在<#B5302A>福利</#>的“礼包码”中填入 <#2E6A9E>zhuyin</#>，还有一份薄礼。此事不必告诉账房。",
         {money(3000), food(3000), gold(20), item("prop1008", 2)}},
        {"sixCities", Letter::personal, 6, "四邻来使",
         "主公已据六城，四邻都派了使者来。话说得一个比一个好听，礼却只有这些。\n\n往后书信渐多，有未读的，信上会点一个红点。",
         {money(6000), item("prop1016")}},
        {"guide1", Letter::guide, 1, "开府之资", "领下这笔钱粮，便可点将出兵", {money(2000), food(2000)}},
        {"guide2", Letter::guide, 2, "初战告捷", "得胜的武将该喝一杯", {item("prop1008", 3)}},
        {"guide4", Letter::guide, 4, "四城在握", "兵力不足时，记得服丹", {item("prop1012", 3), food(2000)}},
        {"guide7", Letter::guide, 7, "求贤若渴", "城多了，守城的人也得多", {item("prop1023", 2)}},
        {"guide10", Letter::guide, 10, "十城之主", "该让老将们突破了", {item("prop1016", 3), money(5000)}},
        {"guide16", Letter::guide, 16, "坐定中原", "往后的守将都有看家本领", {item("prop1018", 2), gold(50)}},
        {"guide23", Letter::guide, 23, "饮马长江", "好酒要留给最能打的人", {item("prop1010", 5), gold(80)}},
        {"guide29", Letter::guide, 29, "塞北来朝", "离天下归一只差几步", {item("prop1014", 5), gold(100)}},
    };
}
// clang-format on

Value letterRows()
{
    const Value all = rt::record({{"notices", rt::array()}, {"personal", rt::record()}});
    for (const auto& [id, kind, cities, title, text, gift] : letters()) {
        const Value row = rt::record({{"title", title},
                                      {"text", text},
                                      {"cities", cities},
                                      {"days", kind == Letter::guide ? 36'500 : 30}, // a guide's reward waits for good
                                      {"isGuide", kind == Letter::guide}});
        if (!gift.empty()) row.set("rwdId", rt::textOf("letter_", id));
        kind == Letter::notice ? all["notices"].push(row) : all["personal"].set(id, row);
    }
    return all;
}

Value gifts()
{
    const Value all = rt::record();
    for (const Letter& letter : letters())
        if (!letter.gift.empty()) all.set(rt::textOf("letter_", letter.id), package(letter.gift));
    return all;
}

// --- Pictures

constexpr Color envelope = rgb(0xE8D3A4);

void sealed(Ink& ink)
{
    ink.at({.degrees = -8}, [&] {
        ink.shape("=-50,-34 50,-34 50,34 -50,34", envelope, [&] {
            ink.line("=-50,34 -12,2", 1.2);
            ink.line("=50,34 12,2", 1.2);
        });
        ink.shape("=-50,-34 50,-34 0,10", palette::paper);
        ink.shape("=-14,-9 14,-9 14,19 -14,19", palette::vermilion, [&] { ink.write("封", 0, 5, 21, ivory); });
    });
}

void opened(Ink& ink)
{
    ink.shape("=-48,-12 0,-50 48,-12 48,44 -48,44", darker(envelope, 0.25));
    ink.shape("=-35,-40 35,-42 36,30 -34,30", ivory, [&] {
        for (const double x : {22, 8, -6, -20})
            ink.line(Path(Line{{x, -32}, {x + 0.5, -14}, {x, x < -10 ? -8.0 : 6.0}}), 2, rgb(0x6C551F));
    });
    ink.shape("=-48,-12 0,20 48,-12 48,44 -48,44", envelope, [&] {
        ink.line("=-48,44 -10,14", 1.2);
        ink.line("=48,44 10,14", 1.2);
    });
}

void object(Canvas& canvas, void (*drawing)(Ink&)) { Ink::fit(canvas, canvas.box().inset(5), 1.6, drawing); }

void tray(Canvas& canvas)
{
    canvas.use(palette::lacquer);
    cairo_paint(canvas);
    notchedPath(canvas, canvas.box().inset(4), 5);
    canvas.use(palette::darkGold);
    cairo_stroke(canvas);
}

void headGround(Canvas& canvas)
{
    canvas.use(palette::darkGold);
    cairo_paint(canvas);
    canvas.shade(canvas.box().inset(3),
                 [&](double, double y) { return mix(rgb(0x6E6152), palette::lacquer, y / canvas.height()); });
}

std::vector<Picture> pictures()
{
    return {{"icon_mailUnread", 108, 108, with(&object, &sealed)},
            {"icon_mailRead", 108, 108, with(&object, &opened)},
            {"icon_gift", 64, 64, with(&object, [](Ink& ink) { emblems::gift(ink, coral); })},
            {"mail_seal", 56, 56, [](Canvas& canvas) { seal(canvas, canvas.box().inset(2), "信"); }},
            {"mail_tray", 48, 48, &tray, {.grid = {16, 16, 16, 16}}},
            {"rw_di_head", 114, 114, &headGround}};
}

constexpr sound::Strokes rustle{"sou_mailOpen",
                                {{{&sound::grains, 5200, 0.16, 0, 0.8},
                                  {&sound::grains, 3400, 0.12, 0.13, 0.5},
                                  {&sound::grains, 6000, 0.22, 0.22, 1}}}};

std::vector<Sound> sounds()
{
    return {{rustle.name, [] { return sound::play(rustle); }, rustle.kind}};
}

} // namespace

extern const Feature mail;
const Feature mail{.name = "mail",
                   .tables = {{"letters", &letterRows}, {"consumeCon", &gifts}},
                   .pictures = &pictures,
                   .sounds = &sounds};

} // namespace content
