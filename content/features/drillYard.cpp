// The training ground: three stages of lessons, each some words and a bout, and the yard at three times of the day.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/art/Plates.h"
#include "content/art/Scenes.h"
#include "content/features/speakers.h"
#include "content/make/Feature.h"
#include "content/make/FightRows.h"
#include "content/make/Quests.h"
#include "content/make/With.h"
#include "runtime/value/Json.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using namespace quest;
using rt::Value;

// --- Lessons

struct Lesson // taught by those who serve him from his first day on
{
    const char *id, *name, *teacher;
    Values reward, story;
    const char* bout = nullptr; // what is said before it, where there is no story
    Waves waves = {};
};

struct Stage
{
    const char* name;
    std::vector<Lesson> lessons;
};

// clang-format off
std::vector<Stage> stages()
{
    return {
        {"初习战阵", {
            {"jc11", "点兵列队", wang, {food(1000)},
             {say(wang, "出阵先点将。皮厚的站前头，身子弱的站后头。"),
              say(zhou, "我站哪儿？"),
              say(wang, "最前头。")}},
            {"jc12", "初次对练", wang, {money(1500)}, {}, "两个新兵，木刀木枪。主公只管放手打，打坏了算我的。", {{"kou5_0", "kou4_0"}}},
            {"jc13", "小校", wang, {item("prop1008"), money(2000)}, {}, "三个老兵。先集中打倒一个，剩下的就好办。", {{"kou5_0", "kou4_0", "kou1_0"}}}}},
        {"再习韬略", {
            {"jc21", "兵力与粮", su, {food(2000)},
             {say(su, "兵力是将军的血，粮草是兵的血。出征之前，两样都要看一眼。"),
              say(su, "打不过的仗，可以不打。这一条最容易懂，也最少有人做到。")}},
            {"jc22", "连战两阵", wang, {money(2500)}, {}, "打完一拨还有一拨，中间不管饭。头一阵别把力气使光了。", {{"kou5_0"}, {"kou3_0", "kou4_0"}}},
            {"jc23", "技能", su, {item("prop1016")},
             {ask(su, "技能有限，敌人有余。主公以为，该用在何时？", {{"见人就用", 1}, {"留给强敌", 2}}),
              say(su, "痛快。下一阵便只好用嘴了。不妨留一两手，给值得的人。", complete),
              say(su, "正是。不过留到打完还没用，与没有也是一样。", complete)}},
            {"jc24", "中校", wang, {item("prop1008", 2), money(3000)}, {}, "两阵，后一阵硬。技能留着些。", {{"kou5_0", "kou4_0"}, {"kou0_0", "kou2_0"}}}}},
        {"三习破敌", {
            {"jc31", "磨刀", su, {item("prop1016", 2)},
             {say(su, "往后的对手，光靠胆子是不够了。将军要升级，兵器要强化。"),
              say(su, "若是输了，不必恼。回去练几级再来，校场又不会跑。")}},
            {"jc32", "以少敌多", wang, {money(4000)}, {}, "四个打咱们几个，不公平。战场上也没人跟你讲公平。", {{"kou5_0", "kou4_0", "kou3_0", "kou1_0"}}},
            {"jc33", "大校", wang, {gold(50), item("prop1018")}, {}, "营里最好的几个。赢了，我就没什么可教的了。", {{"kou5_1", "kou3_1"}, {"kou0_1", "kou2_1", "kou1_1"}}}}}};
}
// clang-format on

// Each waits for the one before it. They stand in no city of the map, so the yard is the only way to them.
Quests quests()
{
    Quests all;
    for (const auto& stage : stages())
        for (const auto& lesson : stage.lessons) {
            Quest quest{.id = lesson.id,
                        .name = lesson.name,
                        .speaker = lesson.teacher,
                        .kind = Quest::side,
                        .city = "cC9_9",
                        .start = {after(all.empty() ? "m1001" : all.back().id)},
                        .reward = lesson.reward,
                        .story = lesson.story};
            if (lesson.bout) quest.action = game::ConMissionBase::ACTION_TYPE_TRAIN_FIGHT, quest.actionData = lesson.id;
            all.push_back(quest);
        }
    return all;
}

Value bouts()
{
    const Value all = rt::record();
    for (const auto& stage : stages())
        for (const auto& lesson : stage.lessons)
            if (lesson.bout)
                all.set(lesson.id, fightRow(lesson.bout, home, home, "cj_0", 4, lesson.waves,
                                            {step("detail"), step("chooseGen"), step("fight")}));
    return all;
}

Value settings()
{
    const Value all = rt::record();
    for (const auto& stage : stages()) {
        const Value missions = rt::array();
        for (const auto& lesson : stage.lessons)
            missions.push(lesson.id);
        const int index = all.size();
        all.set(rt::textOf("teach", index),
                rt::record({{"name", stage.name}, {"sceneId", rt::textOf("scene", index)}, {"missList", missions}}));
    }
    return rt::record({{"teachCfg", all}});
}

// --- The yard

struct Scene
{
    Light light;
    Color air;
    std::vector<Spot> places; // in shares
};
const Scene scenes[]{{{}, rgb(0xCFE0DC, 0.3), {{0.3, 0.72}, {0.72, 0.6}, {0.42, 0.46}}},
                     {{.high = rgb(0x3E7B4F), .middle = rgb(0x7C9A58)},
                      rgb(0xFFF0C0, 0.2),
                      {{0.72, 0.745}, {0.27, 0.68}, {0.76, 0.57}, {0.4, 0.46}}},
                     {{.high = rgb(0x9A4A36), .middle = rgb(0xB8803F), .low = rgb(0xC9A66A)},
                      rgb(0xE08A4A, 0.4),
                      {{0.7, 0.72}, {0.27, 0.61}, {0.58, 0.46}}}};
constexpr int yardWidth = 720, yardHeight = 1280;
constexpr double wallFoot = 470;
constexpr Color wood = rgb(0x7A5636), straw = rgb(0xD9B873);

std::string paintingOf(int index) { return rt::textOf("jiaochang_scene", index); }

void target(Canvas& canvas, Spot foot, double size)
{
    const Spot middle{foot.x, foot.y - size * 1.5};
    for (const double side : {-0.7, 0.7})
        stroke(canvas, {middle, {foot.x + side * size, foot.y}}, {.width = size * 0.16, .color = wood, .tip = 0.8});
    for (const auto& [share, color] : {std::pair{0.8, straw}, {0.52, rgb(0xF0E3C8)}, {0.24, palette::vermilion}}) {
        cairo_arc(canvas, middle.x, middle.y, share * size, 0, 2 * std::numbers::pi);
        fillOutlined(canvas, color, 1.4);
    }
    flick(canvas, {middle.x + 3, middle.y - 2}, {middle.x + size * 0.9, middle.y - size * 0.3}, 2, palette::ink);
}

void spearRack(Canvas& canvas, Spot foot, double size)
{
    for (int i = -2; i <= 2; ++i) {
        const double x = foot.x + i * size * 0.17, top = foot.y - size * (1.25 - 0.06 * std::abs(i));
        stroke(canvas, {{x, foot.y - 4}, {x, top}}, {.width = 3, .color = rgb(0x4A3424), .dry = 0, .tip = 0.9});
        flick(canvas, {x, top + 4}, {x, top - size * 0.22}, 7, rgb(0x6E7C84));
        flick(canvas, {x, top}, {x + 4, top + size * 0.16}, 7, palette::vermilion, 2);
    }
    for (const double side : {-0.5, 0.5})
        stroke(canvas, {{foot.x + side * size, foot.y}, {foot.x + side * size, foot.y - size * 0.85}},
               {.width = 7, .color = wood, .dry = 0, .tip = 0.9});
    for (const double height : {0.15, 0.72})
        stroke(canvas, {{foot.x - size * 0.58, foot.y - size * height}, {foot.x + size * 0.58, foot.y - size * height}},
               {.width = 6, .color = wood, .dry = 0, .tip = 0.9});
}

void yard(Canvas& canvas, int index)
{
    const auto& [light, air, places] = scenes[index];
    sky(canvas, {160.0 + 200 * index, 210}, 420);
    range(canvas, {.room = {-60, 120, 840, 300}, .mountains = 7, .haze = 0.6}, light);
    range(
        canvas,
        {.room = {-80, 200, 880, 260}, .mountains = 6, .haze = 0.25, .crest = [](double x) { return valley(x, 0.3); }},
        light);
    canvas.shade({0, 0, yardWidth, wallFoot}, [air = air](double, double y) { return air.faded(1 - y / wallFoot); });
    birds(canvas, {470, 235}, 5, 8, 60);

    const Noise noise(canvas.dice);
    canvas.shade({0, wallFoot - 4, yardWidth, yardHeight}, [&, light = light](double x, double y) {
        const double edge = smooth(0.72, 1.15, std::abs(x / 360 - 1) + 0.3 * noise.layers(x / 90, y / 60, 3));
        return mix(mix(rgb(0xD8BF8C), rgb(0xB8975E), 0.45 + 0.5 * noise.layers(x / 170, y / 26, 4)), light.middle,
                   0.6 * edge)
            .faded(0.8);
    });
    grove(canvas, {0, wallFoot - 105, yardWidth, 50}, 46, 0.25);
    wall(canvas, {.box = {-10, wallFoot - 62, yardWidth + 20, 62}, .haze = 0.1});
    tower(canvas, {.foot = {360, wallFoot + 14}, .width = 230});
    for (const double x : {60.0, 165.0, 522.0, 627.0})
        banner(canvas, {.foot = {x, wallFoot + 26},
                        .height = 170,
                        .wind = 0.8,
                        .sign = "武",
                        .silk = x < 360 ? palette::azurite : palette::vermilion});

    // The ring, raked and roped.
    for (const double reach : {300.0, 286.0}) {
        Line ring;
        for (int i = 0; i <= 40; ++i)
            ring.push_back({360 + reach * std::cos(i * 0.16), 790 + reach * 0.74 * std::sin(i * 0.16)});
        stroke(canvas, ring, {.width = reach > 290 ? 7.0 : 3.0, .color = rgb(0xF6EEDC, 0.75), .dry = 0.5, .tip = 0.6});
    }
    for (int i = 0; i < 150; ++i) {
        const double x = canvas.dice.between(0, yardWidth), y = canvas.dice.between(wallFoot + 30, yardHeight);
        if (std::abs(x - 360) < 290 && y < 1040) continue;
        for (const double lean : {-6.0, 0.0, 7.0})
            flick(canvas, {x, y}, {x + lean, y - 12}, 1.8, mix(light.middle, palette::ink, 0.4).faded(0.7), lean / 4);
    }

    // Steps from one lesson to the next.
    for (std::size_t i = 1; i < places.size(); ++i)
        for (int step = 2; step < 9; ++step) {
            const double x = std::lerp(places[i - 1].x, places[i].x, step / 10.0) * yardWidth;
            const double y = std::lerp(places[i - 1].y, places[i].y, step / 10.0) * yardHeight + step % 2 * 9;
            flick(canvas, {x - 8, y + 1}, {x + 8, y - 1}, 7, palette::ink.faded(0.42));
        }

    for (int i = 0; i < 3; ++i)
        target(canvas, {555.0 + 56 * i, 565.0 + 22 * i}, 24 + 2.0 * i);
    spearRack(canvas, {92, 640}, 84);
    spearRack(canvas, {600, 1130}, 112);
    pine(canvas, {30, 1200}, 300, 0.14);
}

// Seen from above: a skin in a ring of nails.
void drum(Canvas& canvas, Color body, Color skin, const char* word, Color letters)
{
    const auto [x, y] = canvas.box().middle();
    cairo_arc(canvas, x, y, x - 3, 0, 2 * std::numbers::pi);
    fillOutlined(canvas, body, 3);
    cairo_arc(canvas, x, y, x * 0.7, 0, 2 * std::numbers::pi);
    fillOutlined(canvas, skin, 2);
    for (int i = 0; i < 16; ++i) {
        const double angle = i * std::numbers::pi / 8;
        cairo_arc(canvas, x + x * 0.83 * std::cos(angle), y + y * 0.83 * std::sin(angle), 3.6, 0, 2 * std::numbers::pi);
        fillOutlined(canvas, mix(palette::lightGold, body, 0.2), 0.8);
    }
    write(canvas, word, {x, y}, {.size = x * 0.95, .color = letters, .bold = true, .rough = 0.6});
}

void titlePlate(Canvas& canvas)
{
    const double face = canvas.width() * 0.83;
    for (const double y : {30.0, 44.0})
        stroke(canvas, curve({{face - 8, 36}, {face + 24, y - 8}, {face + 46, y + 14}, {canvas.width() - 3.0, y + 8}}),
               {.width = 9, .color = palette::vermilion, .dry = 0.1});
    plate(canvas, {0, 2, face, canvas.height() - 12.0}, {.lacquer = palette::deepLacquer});
}

std::vector<Picture> pictures()
{
    constexpr int side = 136;
    std::vector<Picture> all{
        {"jiaochang_di", 420, 84, &titlePlate},
        {"jiaochang_open", side, side, with(&drum, palette::vermilion, rgb(0xF6E7C4), "练", palette::darkVermilion)},
        {"jiaochang_done", side, side, with(&drum, rgb(0x3E6B57), rgb(0xE4D8B8), "成", rgb(0x2C5242))},
        {"jiaochang_shut", side, side, with(&drum, rgb(0x6A6258), rgb(0xB5AB98), "待", rgb(0x5A534A))}};
    for (int index = 0; index < std::ssize(scenes); ++index)
        all.push_back({paintingOf(index), yardWidth, yardHeight, with(&yard, index), {.painting = true}});
    return all;
}

Files files()
{
    const Value all = rt::record();
    for (int index = 0; index < std::ssize(scenes); ++index) {
        const Value places = rt::array();
        for (const auto& [x, y] : scenes[index].places)
            places.push(rt::array({x, y}));
        all.set(rt::textOf("scene", index), rt::record({{"picture", paintingOf(index)}, {"places", places}}));
    }
    const std::string text = rt::json::write(all);
    return {{"fight/config/teachscene.cfg", {rt::Bytes(text.begin(), text.end())}}};
}

} // namespace

extern const Feature drillYard;
const Feature drillYard{.name = "drillYard",
                        .tables = {{"basicPub", &settings},
                                   {"activefight", &bouts},
                                   {"storyConfig1", [] { return missionRows(quests(), "lessons"); }},
                                   {"storyList1", [] { return storyRows(quests()); }},
                                   {"consumeCon", [] { return rewardRows(quests()); }}},
                        .pictures = &pictures,
                        .files = &files};

} // namespace content
