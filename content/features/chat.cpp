// The chat: its paper, its bubbles, its bell, and the faces that stand for the codes of emoticons.
#include "content/art/Gold.h"
#include "content/art/Ink.h"
#include "content/art/Materials.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Faces. A head is 80 wide around the origin. Eyes and brows are given for its right side.

constexpr Color skin = rgb(0xF6D79A), blush = rgb(0xE8735A, 0.55), water = rgb(0x6FB4E0), tongue = rgb(0xC2452D);

struct Face
{
    const char *name, *eye, *brow, *mouth; // no eye: a dot. A mouth after "@" is open
    void (*more)(Ink&) = nullptr;
    Color color = skin;
};

void cheeks(Ink& ink)
{
    ink.both([&] { ink.flat(oval(25, 11, 8, 5), blush); });
}
void drop(Ink& ink, double x, double y)
{
    ink.at({x, y}, [&] { ink.shape("0,-13! 7,2 0,9 -7,2", water); });
}
void sign(Ink& ink, const char* text, const Color& color = palette::vermilion) { ink.write(text, 34, -31, 34, color); }

constexpr auto happy = "8,-2 16,-10 24,-2", shut = "8,-4 16,1 24,-4", level = "8,-4 16,-4 25,-4",
               squeezed = "=24,-11 9,-4 24,2";
constexpr auto raised = "9,-21 17,-25 26,-21", cross = "6,-12 16,-17 27,-23", worried = "7,-22 16,-17 27,-14";
constexpr auto smile = "-15,15 0,25 15,15", frown = "-13,25 0,17 13,25", straight = "-11,20 0,20 11,20",
               laugh = "@-18,11! 0,12 18,11! 11,27 0,31 -11,27", gape = "@0,11 8,21 0,31 -8,21";

// clang-format off
constexpr Face faces[]{
    {"微笑", nullptr, raised, smile},
    {"大笑", happy, raised, laugh, &cheeks},
    {"得意", level, cross, "-12,22 5,23 18,13", [](Ink& ink) { ink.both([&] { ink.line("3,9 14,8 27,15", 4); }); }},
    {"害羞", shut, worried, "-7,19 0,23 7,19", &cheeks},
    {"发怒", nullptr, cross, "@-15,27! -9,16 9,16 15,27!", nullptr, rgb(0xEE8A66)},
    {"大哭", squeezed, worried, gape, [](Ink& ink) { drop(ink, -27, 18), drop(ink, 27, 18); }},
    {"难过", nullptr, worried, frown},
    {"惊讶", "16,-13 22,-5 16,3 10,-5 16,-13", raised, gape, [](Ink& ink) { sign(ink, "!"); }},
    {"疑问", nullptr, raised, "-9,23 0,19 10,20", [](Ink& ink) { sign(ink, "?", palette::azurite); }},
    {"流汗", level, worried, "-13,21 -5,18 4,23 13,19", [](Ink& ink) { drop(ink, 32, -20); }},
    {"瞌睡", shut, nullptr, "@0,16 5,22 0,27 -5,22", [](Ink& ink) { sign(ink, "z", palette::azurite); }},
    {"吐舌", squeezed, nullptr, "-15,14 0,18 15,14", [](Ink& ink) { ink.shape("-7,18! 8,18! 8,30 0,36 -7,30", tongue); }},
    {"喜欢", level, raised, smile, [](Ink& ink) { ink.both([&] { ink.flat("17,-9! 24,-15 29,-7 17,7! 5,-7 10,-15", palette::vermilion); }); }},
    {"无语", level, nullptr, straight, nullptr, rgb(0xD9D2B8)},
    {"晕倒", "17,-4 20,-7 15,-11 10,-4 17,3 25,-3 23,-13", nullptr, "-14,22 -7,17 0,23 7,17 14,22", nullptr, rgb(0xCFDDA8)},
    {"偷笑", happy, raised, smile, [](Ink& ink) { ink.shape("=4,46 -30,14 -14,5 4,2 22,5 38,14", palette::paper); }},
    {"抱拳", shut, cross, "-9,14 0,18 9,14", [](Ink& ink) { ink.both([&] { ink.shape("=8,27 40,33 36,49 8,45", palette::azurite); }); ink.shape(oval(0, 35, 14, 11), skin); }},
    {"干杯", happy, raised, smile, [](Ink& ink) { cheeks(ink); ink.shape("8,24! 48,24! 41,40 33,44! 23,44! 15,40", rgb(0x7FB5A0)); }},
    {"捋须", shut, raised, "-8,15 0,18 8,15", [](Ink& ink) { ink.shape("-13,24! 0,27 13,24! 9,42 2,56! -8,42", rgb(0xF5F2EA)); }},
    {"出战", nullptr, cross, straight, [](Ink& ink) { ink.shape("=-39,-19 -33,-31 33,-31 39,-19", palette::vermilion); }},
    {"投降", squeezed, worried, frown, [](Ink& ink) { ink.even("36,42 36,-44", 3, palette::ink); ink.shape("=36,-46 4,-42 10,-33 4,-24 36,-22", rgb(0xFFFFFF)); }},
    {"发财", happy, raised, laugh, [](Ink& ink) { ink.metal("-24,-47! -10,-42 0,-52 10,-42 24,-47! 14,-29! -14,-29!", palette::amber); }},
    {"生病", shut, worried, frown, [](Ink& ink) { ink.shape("=-22,-36 22,-36 22,-22 -22,-22", rgb(0xFFFFFF)); }, rgb(0xBFD3C4)},
    {"再会", happy, raised, smile, [](Ink& ink) { ink.shape("28,40 24,22 28,8 34,16 38,4 43,15 49,9 50,26 42,42", skin); }},
};
// clang-format on
constexpr int cellWidths[]{50, 42}, perStrip = std::size(faces) / 2;

void drawFace(Canvas& canvas, const Box& box, const Face& face)
{
    Ink::fit(canvas, box.inset(box.width / 24), box.width / 50, [&](Ink& ink) {
        ink.shape(oval(0, -42, 11, 9), rgb(0x3A302B)); // the knot of his hair
        ink.skin(oval(0, 0, 41, 39), face.color);
        ink.both([&] {
            face.eye ? ink.line(face.eye, 5.5) : ink.flat(oval(16, -4, 4.6, 6), palette::ink);
            if (face.brow) ink.line(face.brow, 4);
        });
        face.mouth[0] == '@' ? ink.shape(face.mouth + 1, palette::darkVermilion) : ink.line(face.mouth, 5.5);
        if (face.more) face.more(ink);
    });
}

void oneFace(Canvas& canvas, int index) { drawFace(canvas, canvas.box(), faces[index]); }

void strip(Canvas& canvas, int number)
{
    const int side = cellWidths[number];
    for (int cell = 0; cell < perStrip; ++cell) {
        Canvas one(side, side, "face");
        oneFace(one, number * perStrip + cell);
        canvas.put(one, cell * side, 0);
    }
}

Value settings()
{
    const Value list = rt::array();
    for (const Face& face : faces)
        list.push(rt::record(
            {{"name", face.name}, {"className", list.size() / perStrip}, {"index", list.size() % perStrip}}));
    return rt::record({{"chatroom", rt::record({{"iconFace", list}, {"iconLimit", 5}})}});
}

// --- The room and the strip

void bubble(Canvas& canvas, Color color, bool isOwn)
{
    if (isOwn) {
        cairo_translate(canvas, canvas.width(), 0);
        cairo_scale(canvas, -1, 1);
    }
    const double right = canvas.width() - 1.5, bottom = canvas.height() - 1.5;
    for (const Spot corner : Line{{17, 1.5},
                                  {right - 5, 1.5},
                                  {right, 6.5},
                                  {right, bottom - 5},
                                  {right - 5, bottom},
                                  {17, bottom},
                                  {12, bottom - 5},
                                  {12, 27},
                                  {1.5, 15},
                                  {12, 14},
                                  {12, 6.5}})
        cairo_line_to(canvas, corner.x, corner.y);
    cairo_close_path(canvas);
    canvas.use(color);
    cairo_fill_preserve(canvas);
    canvas.use(palette::darkGold);
    cairo_set_line_width(canvas, 1.5);
    cairo_stroke(canvas);
}

void entry(Canvas& canvas)
{
    Ink::fit(canvas, canvas.box().inset(2), 1.3, [](Ink& ink) {
        ink.shape("0,-30 38,-20 44,2 30,22 -4,26! -30,42! -24,22! -42,4 -36,-20", palette::paper);
        for (const double x : {-19, 1, 21})
            ink.flat(oval(x, -2, 5.5), palette::vermilion);
    });
}

// Darkest at the right, where the line stands.
void entryGround(Canvas& canvas)
{
    canvas.shade(canvas.box(),
                 [&](double x, double) { return rgb(0x140C08, 0.82 * std::min(0.1 + 1.7 * x / canvas.width(), 1.0)); });
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"chat_bubble", 76, 52, with(&bubble, rgb(0xFFF8E8), false), {.grid = {24, 30, 36, 10}}},
        {"chat_bubble_own", 76, 52, with(&bubble, rgb(0xDCE8C4), true), {.grid = {16, 30, 36, 10}}},
        {"chat_ground",
         720,
         290,
         [](Canvas& canvas) { paper(canvas, canvas.box(), {.age = 0.9}); },
         {.painting = true}},
        {"chatroom_entry", 52, 46, &entry},
        {"chatroom_entry_bk", 256, 28, &entryGround},
        {"emoj", 64, 64, with(&oneFace, 0)},
        {"emoj_btn_down", 64, 64, with(&oneFace, 1)}};
    for (int number = 0; number < 2; ++number)
        all.push_back({rt::textOf("textures/chat/cicon", number, ".png"), perStrip * cellWidths[number],
                       cellWidths[number], with(&strip, number)});
    for (int i = 0; i < std::ssize(faces); ++i)
        all.push_back({rt::textOf("chat_face", i), 72, 72, with(&oneFace, i)});
    return all;
}

constexpr sound::Strokes ring{"sou_chatBell", {{{&sound::bell, 1760, 0.7, 0, 1}, {}}}, sound::Kind::faint};

std::vector<Sound> sounds()
{
    return {{ring.name, [] { return sound::play(ring); }, ring.kind}};
}

} // namespace

extern const Feature chat;
const Feature chat{.name = "chat", .tables = {{"basicPub", &settings}}, .pictures = &pictures, .sounds = &sounds};

} // namespace content
