// The window of a chapter: its banner and rows, the scene at its head, and the film with which a chapter opens.
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Places.h"
#include "content/art/Plates.h"
#include "content/art/Scenes.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

struct Heading
{
    const char *picture, *number, *motto;
};
constexpr Heading headings[]{{"renwu_xuzhang", "序章", "孤城起微末"},      {"renwu_diyizhang", "第一章", "一水分南北"},
                             {"renwu_dierzhang", "第二章", "坚城有松门"},  {"renwu_disanzhang", "第三章", "刀盾出一炉"},
                             {"renwu_disizhang", "第四章", "一诺二十亩"},  {"renwu_diwuzhang", "第五章", "众手可成盐"},
                             {"renwu_diliuzhang", "第六章", "旧石见丹心"}, {"renwu_diqizhang", "第七章", "朱印定山河"}};

struct Scene
{
    int chapter; // 7 serves all that have none
    double peaks;
    bool hasCity, hasRiver;
    int banners = 0;
    Light light = {};
};
constexpr Light autumn{.high = rgb(0x9A4A36), .middle = rgb(0xB8803F), .low = rgb(0xC9A66A)};
constexpr Light spring{.high = rgb(0x3E7B4F), .middle = rgb(0x7C9A58)},
    evening{.high = rgb(0x5B4A86), .middle = rgb(0x5E7C96)};
constexpr Scene scenes[]{{0, 0.7, true, false},
                         {1, 0.6, true, true},
                         {2, 0.9, true, true, 3, evening},
                         {3, 0.8, true, false, 0, autumn},
                         {4, 1.1, false, false, 2, spring},
                         {5, 0.45, false, true, 4},
                         {6, 0.5, true, false, 2, evening},
                         {7, 1, true, true, 6, autumn}};
constexpr int sceneWidth = 593, sceneHeight = 169;

// The window puts the chapter's own number and motto in the place of these two.
constexpr auto numberInFilm = "12047_2936052183", mottoInFilm = "6223_578021524";
constexpr int filmWidth = 1920, filmHeight = 1280, filmFrames = 84;

// --- The window

void panel(Canvas& canvas, Color color, double gold)
{
    notchedPath(canvas, canvas.box().inset(1), 6);
    canvas.use(color);
    cairo_fill(canvas);
    goldFrame(canvas, canvas.box().inset(2), {.notch = 6, .line = 1.4, .gap = 2, .alpha = gold});
}

void bannerGround(Canvas& canvas)
{
    const Box box = canvas.box().inset(1);
    canvas.shade(box, [&](double, double y) { return mix(rgb(0x5A221C), rgb(0x2B1310), y / box.height); });
    goldRule(canvas, {-box.width, box.bottom() - 1}, {2 * box.width, box.bottom() - 1}, 2);
}

void closer(Canvas& canvas) // as all other windows have it
{
    plate(canvas, canvas.box(), {palette::lacquer, 5.7});
    sign(canvas, canvas.box().inset(11), "5,5 19,19; 19,5 5,19");
}

void rule(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    goldRule(canvas, {0, middle.y}, {2 * middle.x, middle.y}, 5);
}

void nameGround(Canvas& canvas)
{
    canvas.shade(canvas.box(), [&](double x, double) { return palette::ink.faded(0.6 * (1 - x / canvas.width())); });
}

void roundSeal(Canvas& canvas) { seal(canvas, canvas.box().inset(2), "", {.round = true, .wear = 0.25}); }
void goldSign(Canvas& canvas, const char* strokes) { sign(canvas, canvas.box().inset(9), strokes); }

void scenery(Canvas& canvas, Scene scene)
{
    const double shore = scene.hasRiver ? 128 : 136;
    sky(canvas, {470, 44}, 130);
    range(canvas, {.room = {-30, 4, sceneWidth + 60, shore - 14}, .mountains = 9, .haze = 0.65}, scene.light);
    range(canvas,
          {.room = {-40, shore * (1 - 0.85 * scene.peaks), sceneWidth + 80, shore * 0.85 * scene.peaks + 8},
           .mountains = 7,
           .haze = 0.2,
           .crest = [](double x) { return valley(x, 0.45); }},
          scene.light);
    if (scene.hasCity)
        city(canvas, {scene.hasRiver ? 250.0 : 170.0, shore - 74, scene.hasRiver ? 190.0 : 250.0, 76}, 0.05);
    const Color ground = scene.hasRiver ? rgb(0x8FB0AE, 0.6) : rgb(0x8E9A62, 0.8);
    canvas.shade({0, shore, sceneWidth, sceneHeight - shore}, [&](double, double) { return ground; });
    if (scene.hasRiver) {
        ripples(canvas, {0, shore + 4, sceneWidth, sceneHeight - shore}, 40);
        boat(canvas, {190, shore + 22}, 46);
    } else {
        plots(canvas, {.vanishing = {295, shore - 14}, // the city's gate
                       .rows = {shore + 2, shore + 12, shore + 25, shore + 42},
                       .columns = {{-900, -660, -470, -310, -170, -40}, {40, 170, 310, 470, 660, 900}}});
    }
    for (int i = 0; i < scene.banners; ++i)
        banner(canvas,
               {.foot = {sceneWidth - 40.0 - 34 * i, sceneHeight + 2.0}, .height = 84.0 - 14 * (i % 2), .wind = -1});
    pine(canvas, {34, sceneHeight + 4}, 118, 0.15);
}

void cloud(Canvas& canvas) { cloudBank(canvas, canvas.box().middle(), canvas.width() - 20, 0.9); }
void geese(Canvas& canvas) { birds(canvas, {14, 22}, 5, 8, 50); }

Clip sceneClip(const Scene& scene)
{
    constexpr int frames = 900;
    const auto crossing = [](double from, double to, double y) {
        return std::vector<Pose>{{0, from, y}, {frames, to, y}};
    };
    const auto swaying = along(frames, 15, [](double share) {
        return Pose{.x = 430 + 70 * std::sin(2 * std::numbers::pi * share), .y = 62, .scaleX = 0.7, .scaleY = 0.7};
    });
    return {.name = rt::textOf("renwu_zj", scene.chapter),
            .width = sceneWidth,
            .height = sceneHeight,
            .loop = frames,
            .layers = {{"", rt::textOf("chapter_scene", scene.chapter), {{0, sceneWidth / 2.0, sceneHeight / 2.0}}},
                       {"", "chapter_cloud", swaying},
                       {"", "chapter_geese", crossing(-40, sceneWidth + 40, 40)}},
            .cut = true};
}

// --- The film: a scroll opens across the stage, and the chapter's number and motto are written on it.

void dusk(Canvas& canvas)
{
    canvas.shade(canvas.box(), [](double, double) { return palette::ink; });
}

void scroll(Canvas& canvas)
{
    const Box all = canvas.box();
    paper(canvas, all);
    range(canvas, {.room = {0, 250, all.width, all.height - 250}, .mountains = 14, .haze = 0.6});
    range(canvas,
          {.room = {-60, 110, all.width + 120, all.height - 120}, .mountains = 11, .haze = 0.45, .crest = [](double x) {
               return valley(x, 0.6);
           }});
    for (const double y : {0.0, all.height - 22}) {
        lacquer(canvas, {0, y, all.width, 22}, {.clouds = 0});
        goldRule(canvas, {-all.width, y + 11}, {2 * all.width, y + 11}, 3);
    }
}

void number(Canvas& canvas, const char* text)
{
    write(canvas, text, canvas.box().middle(),
          {.size = 76, .color = palette::darkVermilion, .bold = true, .spacing = 10, .rough = 0.7, .dry = 0.1});
}

void motto(Canvas& canvas, const char* text)
{
    write(canvas, text, {280, 70}, {.size = 106, .bold = true, .rough = 1.1, .dry = 0.18});
    seal(canvas, {562, 70, 52, 52}, "山河");
}

// It comes within ten frames, and leaves with the film.
std::vector<Pose> entering(int frame, double y, double fromX, double fromY, double toX, double toY, double alpha = 1)
{
    const auto pose = [=](double at, double scaleX, double scaleY, double shown) {
        return Pose{at, filmWidth / 2.0, filmHeight / 2.0 + y, scaleX, scaleY, 0, shown};
    };
    return {pose(0, fromX, fromY, 0), pose(frame + 1, fromX, fromY, 0), pose(frame + 10, toX, toY, alpha),
            pose(filmFrames - 10, toX, toY, alpha), pose(filmFrames - 1, toX, toY, 0)};
}

std::vector<Clip> clips()
{
    constexpr double wide = 420; // the dusk covers the widest stage
    std::vector<Clip> all{{"renwu_zjkq_bg",
                           filmWidth,
                           filmHeight,
                           filmFrames,
                           0,
                           {{"", "chapter_dusk", entering(0, 0, wide, wide, wide, wide, 0.8)},
                            {"", "chapter_scroll", entering(2, 0, 0.05, 1.3, 1.8, 1.3)}}},
                          {"renwu_zjkq_zi",
                           filmWidth,
                           filmHeight,
                           filmFrames,
                           0,
                           {{"", numberInFilm, entering(10, -110, 1.4, 1.4, 1, 1)},
                            {"", mottoInFilm, entering(18, 10, 1.05, 1.05, 0.85, 0.85)}}}}; // fits the longest phone
    for (const Scene& scene : scenes)
        all.push_back(sceneClip(scene));
    return all;
}

sound::Tape overture()
{
    constexpr double tune[]{220, 294, 330, 392, 440};
    Dice dice("sou_guochang");
    sound::Tape tape(2.8);
    tape.add(sound::drum(dice, 62, 1.2), 0, 0.9, 0);
    for (int i = 0; i < int(std::size(tune)); ++i)
        tape.add(sound::zither(dice, tune[i], 1.2), 0.3 + 0.11 * i, 0.5, 0.15 * i - 0.3);
    tape.add(sound::bell(dice, 440, 1.8), 0.95, 0.35, 0);
    return tape;
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"renwu_top", 680, 84, &bannerGround},
        {"renwu_di_zhangjie", 150, 52, with(&panel, palette::darkVermilion, 1.0)},
        {"renwu_fenggexian0", 680, 8, &rule},
        {"renwu_di_1", 612, 90, with(&panel, rgb(0x54392B), 0.7)},
        {"renwu_di_2", 612, 90, with(&panel, palette::deepLacquer, 0.25)},
        {"renwu_di_4", 300, 40, &nameGround},
        {"renwu_hook_di", 60, 60, &roundSeal},
        {"renwu_hook", 60, 60, with(&goldSign, "=4,13 10,19 21,5")},
        {"tck_close", 52, 52, &closer},
        {"chapter_cloud", 200, 70, &cloud},
        {"chapter_geese", 90, 50, &geese},
        {"chapter_dusk", 8, 8, &dusk},
        {"chapter_scroll", 1280, 400, &scroll, {.painting = true}},
        {numberInFilm, 300, 100, with(&number, headings[0].number)},
        {mottoInFilm, 620, 140, with(&motto, headings[0].motto)},
    };
    for (int index = 0; const Heading& heading : headings) {
        all.push_back({heading.picture, 300, 100, with(&number, heading.number)});
        all.push_back({rt::textOf("renwu_zi", index++), 620, 140, with(&motto, heading.motto)});
    }
    for (const Scene& scene : scenes)
        all.push_back({rt::textOf("chapter_scene", scene.chapter), sceneWidth, sceneHeight, with(&scenery, scene)});
    return all;
}

std::vector<Sound> sounds() { return {{"sou_guochang", &overture, sound::Kind::ceremony}}; }

} // namespace

extern const Feature chapters;
const Feature chapters{.name = "chapters", .pictures = &pictures, .clips = &clips, .sounds = &sounds};

} // namespace content
