// The little scenes above the list of guide rewards. In each, one thing acts on another, and a line says what to learn.
#include "content/art/Emblems.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Scenes.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/make/Clips.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using namespace art::emblems;
using namespace art::things;
using Object = void (*)(Ink&);

constexpr int width = 720, height = 250, frames = 120, grounds = 3;
constexpr double leftX = 150, rightX = 430, objectY = 116, captionY = 215;

enum Act
{
    feeds,   // the left thing flies to the right one, which grows
    strikes, // it rushes at it, and that reels
    yields   // it shakes, and the right one comes out of it
};

struct Lesson
{
    Object left, right;
    Act act;
    const char *gain, *caption;
};
// clang-format off
constexpr Lesson lessons[]{
    {[](Ink& ink) { wineJar(ink, 1); }, &helmet, feeds, "武力↑", "饮酒，四项属性渐长"},
    {[](Ink& ink) { pill(ink, 2); }, &helmet, feeds, "兵力↑", "服丹，麾下兵马渐多"},
    {[](Ink& ink) { armour(ink, 3); }, &helmet, feeds, "战力↑", "配齐装备，再上战场"},
    {[](Ink& ink) { book(ink, 3, "兵"); }, &featherFan, feeds, "技能↑", "多学技能，临阵有得选"},
    {[](Ink& ink) { tally(ink, 2, "晋"); }, &helmet, feeds, "突破", "每升五级，可突破一次"},
    {&jadeSeal, &helmet, feeds, "升官", "官职越高，统兵越多"},
    {[](Ink& ink) { logs(ink, 1); }, &gateTower, feeds, "升级", "城池升级，赋税更丰"},
    {&crossedSwords, &gateTower, strikes, "攻克", "取下邻城，云雾自开"},
    {[](Ink& ink) { crossbow(ink, 2); }, &target, strikes, "命中", "弓手与谋士，宜在后排"},
    {&warDrum, &monster, strikes, "讨伐", "强敌当前，与盟友同上"},
    {&gateTower, [](Ink& ink) { cash(ink, 0); }, yields, "赋税", "赋税到期，点城即收"},
    {[](Ink& ink) { letter(ink, 4, "信"); }, [](Ink& ink) { ingots(ink, 1); }, yields, "有礼", "书信常夹着礼物"},
    {[](Ink& ink) { horse(ink, 2); }, [](Ink& ink) { chest(ink, 1); }, yields, "满载", "闲着的武将，派去办差"},
};
// clang-format on

// --- Pictures

void ground(Canvas& canvas, int kind)
{
    constexpr double shore = 168;
    sky(canvas, {120.0 + 240 * kind, 40}, 150);
    range(canvas, {.room = {-30, 10, width + 60, shore - 10}, .mountains = 7 + kind, .haze = 0.72});
    range(canvas, {.room = {500, 30, 280, shore - 22}, .mountains = 3, .haze = 0.35});
    canvas.shade({0, shore - 8, width, height},
                 [](double, double y) { return rgb(0xA9A673, std::min((y - shore + 8) / 20, 0.85)); });
    pine(canvas, {26, shore + 26}, 120, 0.12, 0.2);
    canvas.shade({0, captionY - 27, width, 54}, [](double x, double) {
        return palette::deepLacquer.faded(0.88 * std::clamp((560 - x) / 140, 0.0, 1.0));
    });
    goldRule(canvas, {-300, captionY - 27}, {540, captionY - 27}, 2);
}

void object(Canvas& canvas, Object drawing) { Ink::fit(canvas, canvas.box().inset(6), 1.8, drawing); }

void caption(Canvas& canvas, const char* text)
{
    const Letters letters{.size = 32, .color = palette::cream, .spacing = 2};
    write(canvas, text, {widthOf(text, letters) / 2 + 2, canvas.height() / 2.0}, letters);
}

void gain(Canvas& canvas, const char* text)
{
    outlined(canvas, text, canvas.box().middle(), {40, rgb(0xFFF3C4), rgb(0xF0B040), palette::darkVermilion, 5});
}

std::string pictureOf(int lesson, const char* part) { return rt::textOf("lesson", lesson, "_", part); }

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"lesson_arrow", 56, 56, [](Canvas& canvas) { nextArrow(canvas, canvas.box()); }}};
    for (int kind = 0; kind < grounds; ++kind)
        all.push_back({rt::textOf("lesson_ground", kind), width, height, with(&ground, kind)});
    for (int i = 0; const Lesson& lesson : lessons) {
        all.push_back({pictureOf(i, "left"), 128, 128, with(&object, lesson.left)});
        all.push_back({pictureOf(i, "right"), 140, 140, with(&object, lesson.right)});
        all.push_back({pictureOf(i, "gain"), 150, 60, with(&gain, lesson.gain)});
        all.push_back({pictureOf(i++, "caption"), 420, 48, with(&caption, lesson.caption)});
    }
    return all;
}

// --- Motion. The two meet at the same frame in all of them, and end as they began.

constexpr double start = 20, meeting = 40, fading = 96;

Pose at(double frame, double x, double y = objectY, double scale = 1, double rotation = 0, double alpha = 1)
{
    return {frame, x, y, scale, scale, rotation, alpha};
}

std::vector<Pose> leftPoses(Act act)
{
    switch (act) {
    case feeds:
        return {at(0, leftX),
                at(start, leftX),
                at(30, (leftX + rightX) / 2, 62, 0.8, 0.3),
                at(meeting, rightX - 20, objectY, 0.3, 0.8, 0),
                at(fading, leftX, objectY, 1, 0, 0),
                at(fading + 12, leftX),
                at(frames, leftX)};
    case strikes:
        return {at(0, leftX),
                at(start, leftX),
                at(33, leftX - 30, objectY, 1, -0.15),
                at(meeting, rightX - 100, objectY, 1.05, 0.2),
                at(60, leftX),
                at(frames, leftX)};
    case yields: break;
    }
    return {at(0, leftX),
            at(start - 8, leftX),
            at(start - 4, leftX, objectY, 1.04, -0.08),
            at(start, leftX, objectY, 1.04, 0.08),
            at(start + 5, leftX),
            at(frames, leftX)};
}

std::vector<Pose> rightPoses(Act act)
{
    switch (act) {
    case feeds:
        return {at(0, rightX), at(meeting, rightX), at(meeting + 6, rightX, objectY - 6, 1.15),
                at(meeting + 16, rightX), at(frames, rightX)};
    case strikes:
        return {at(0, rightX),
                at(meeting, rightX),
                at(meeting + 4, rightX + 22, objectY, 1, 0.16),
                at(meeting + 10, rightX - 5, objectY, 1, -0.05),
                at(meeting + 16, rightX),
                at(frames, rightX)};
    case yields: break;
    }
    return {at(0, rightX),
            at(8, rightX, objectY, 1, 0, 0),
            at(start, leftX, objectY, 0.2, 0, 0),
            at(30, (leftX + rightX) / 2, 64, 0.7),
            at(meeting, rightX, objectY, 1.05),
            at(meeting + 6, rightX),
            at(frames, rightX)};
}

std::vector<Clip> clips()
{
    constexpr double gainX = rightX + 130, arrowX = (leftX + rightX) / 2;
    const std::vector<Pose> rising{at(0, gainX, 130, 0.6, 0, 0), at(meeting, gainX, 130, 0.6, 0, 0),
                                   at(meeting + 10, gainX, 104), at(fading, gainX, 92),
                                   at(fading + 12, gainX, 84, 1, 0, 0)};
    const auto nudging =
        along(frames, 5, [](double share) { return at(0, arrowX + 6 * std::sin(8 * std::numbers::pi * share)); });
    std::vector<Clip> all;
    for (int i = 0; const Lesson& lesson : lessons) {
        all.push_back({.name = rt::textOf("rw_jiaoxue", i),
                       .width = width,
                       .height = height,
                       .loop = frames,
                       .layers = {{"", rt::textOf("lesson_ground", i % grounds), {at(0, width / 2.0, height / 2.0)}},
                                  {"", "lesson_arrow", nudging},
                                  {"", pictureOf(i, "right"), rightPoses(lesson.act)},
                                  {"", pictureOf(i, "left"), leftPoses(lesson.act)},
                                  {"", pictureOf(i, "gain"), rising},
                                  {"", pictureOf(i, "caption"), {at(0, 234, captionY)}}},
                       .cut = true});
        ++i;
    }
    return all;
}

} // namespace

extern const Feature guideLessons;
const Feature guideLessons{.name = "guideLessons", .pictures = &pictures, .clips = &clips};

} // namespace content
