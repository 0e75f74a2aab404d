// The event "yidaizhao": the emperor hides an edict in a girdle, and whom he trusts carries it out of the palace by
// night.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Places.h"
#include "content/make/Feature.h"
#include "content/make/Quests.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::ink, palette::lightGold;

constexpr double turn = 2 * std::numbers::pi;
constexpr int width = 1280, height = 808; // 160 to 101
constexpr Spot moon{770, 250};

// --- The edicts. An easy one is an errand in his own city; the others count a deed from the moment when he takes them.

struct Edict
{
    int difficulty;
    const char *id, *mission, *name, *intro, *detail;
    const char* deed = nullptr;
    int times = 0;
    const char *speaker = "g1342", *said = "陛下的事，老朽不敢多问。主公办妥了，莫忘回宫复命。";
    int copper = 0, grain = 0; // that an errand costs
};
constexpr auto hordes = "黄巾无双在「活动」的「日常福利」里，周一休兵。";
// clang-format off
constexpr Edict edicts[]{
    {0, "ydz1", "ydzMiss1", "夜会国舅", "国舅扮作盐商出了宫，有几句话只能当面说。", "到主城去见一位自称贩盐的客人。", nullptr, 0,
     "g1109", "盐是假的，话是真的：宫里还有人记得你。诏书收好，今夜你没见过我。"},
    {0, "ydz2", "ydzMiss2", "暗济宫粮", "权臣扣了宫中的口粮，天子已喝了三日稀粥。", "到主城交出粮草一千，由米行暗中送入宫去。", nullptr, 0,
     "g1008", "一千石，记在损耗上。小人做了半辈子假账，头一回做得这样心安。", 0, 1000},
    {0, "ydz3", "ydzMiss3", "赎回古琴", "先帝的琴被内侍偷去当了，琴腹里藏着一份名单。", "到主城花铜钱一千五百，赎回那张琴。", nullptr, 0,
     "g1014", "弦没断，漆没动，夹层也没人开过。当铺只当它是张走音的旧琴。", 1500, 0},
    {0, "ydz4", "ydzMiss4", "延医问脉", "天子称病不朝，要一位信得过的医者替他圆这个谎。", "到主城请医者入宫。", nullptr, 0,
     "g1122", "脉象好得很。我会说他病得很重，须静养一月，不宜见任何姓权的人。"},
    {1, "ydz5", "ydzMiss5", "扬威于外", "朝中无人敢动，是因为不知外面还有没有忠臣。", "得胜三场", "pveFightWin", 3},
    {1, "ydz6", "ydzMiss6", "护送密使", "密使要过山口与渡口，沿路须有人替他开道。", "赢下两场试炼", "trialWin", 2,
     "g1342", "护镖、劫粮、较艺，都在「活动」里，赢哪一场都算。"},
    {1, "ydz7", "ydzMiss7", "结交名士", "清议向着谁，人心就向着谁。先让竹林里的人看得起你。", "在世说新语答对八题", "ssxy_rightNum", 8,
     "g1342", "世说新语逢周二、四、六、日设席，从「活动」进去。"},
    {1, "ydz8", "ydzMiss8", "剿贼安民", "权臣借口贼乱，迟迟不肯还政。替天子拿掉这个借口。", "在黄巾无双斩敌一百", "hjws_totleKillNum", 100,
     "g1342", hordes},
    {2, "ydz9", "ydzMiss9", "十战立威", "天子要的不是一场胜仗，是一支让权臣睡不着的兵。", "得胜十场", "pveFightWin", 10},
    {2, "ydz10", "ydzMiss10", "荡平黄巾", "贼势一日不平，勤王之师便一日不能入京。", "在黄巾无双斩敌五百", "hjws_totleKillNum", 500,
     "g1342", hordes},
    {2, "ydz11", "ydzMiss11", "诛除凶顽", "为祸一方的妖物，背后都有权臣的粮饷。", "讨伐首领三次", "bossFight", 3,
     "g1342", "今日讨伐哪一路，写在「任务」的「战事」里。"},
    {2, "ydz12", "ydzMiss12", "广募死士", "举事之日不远了，人手还差得多。", "招募武将三次", "recruit", 3},
};
// clang-format on

constexpr auto refreshCost = "ydzRefresh";

rt::Value edictRows()
{
    const rt::Value all = rt::record();
    for (const Edict& edict : edicts)
        all.set(edict.id,
                rt::record({{"name", edict.name},
                            {"intro", edict.intro},
                            {"detail", edict.deed ? rt::textOf("接诏之后，", edict.detail, "。") : edict.detail},
                            {"diff", edict.difficulty},
                            {"finishID", edict.mission}}));
    return all;
}

// Where it is done, by the guides of the story. None for sieges and bosses: the map and the list of fights offer them.
const char* wayTo(const char* deed)
{
    const std::string_view done = deed ? deed : "";
    if (done.empty() || done == "pveFightWin" || done == "bossFight") return nullptr;
    return done == "recruit" ? "toRecruiting" : "toActivities";
}

quest::Quests missions()
{
    using namespace quest;
    Quests all;
    for (const Edict& edict : edicts) {
        Quest& mission =
            all.emplace_back(Quest{.id = edict.mission,
                                   .name = edict.deed ? edict.detail : edict.name,
                                   .speaker = edict.speaker,
                                   .kind = edict.deed ? Quest::guide : Quest::side,
                                   .city = "cC4_5",
                                   .start = {term("storyComp", edict.id, 1, "fun hanXianDiIsStartFun")},
                                   .story = {say(edict.speaker, edict.said, edict.deed ? leave : onward)}});
        if (const char* way = wayTo(edict.deed)) mission.story = {leads(way, say(edict.speaker, edict.said))};
        if (edict.deed) mission.goal = {term("IMSComp", edict.times, ">=")};
        if (edict.copper) mission.cost = {money(edict.copper)};
        if (edict.grain) mission.cost = {food(edict.grain)};
    }
    return all;
}

rt::Value counting()
{
    const rt::Value all = rt::record();
    for (const Edict& edict : edicts)
        if (edict.deed) all.set(edict.mission, quest::counterRule(edict.deed, "none"));
    return all;
}

rt::Value packages()
{
    const rt::Value all = quest::rewardRows(missions());
    all.set(refreshCost, package({gold(10)}));
    return all;
}

// --- The palace by night

void lantern(Canvas& canvas, Spot top, double size)
{
    canvas.shade({top.x - size * 4, top.y - size * 3, size * 8, size * 8}, [&](double x, double y) {
        const double away = std::hypot(x - top.x, y - top.y - size * 0.9) / (size * 3.6);
        return rgb(0xFF9A4A, 0.5 * std::pow(1 - smooth(0, 1, away), 2));
    });
    canvas.use(ink);
    cairo_set_line_width(canvas, size * 0.08);
    cairo_move_to(canvas, top.x, top.y - size * 0.6);
    cairo_line_to(canvas, top.x, top.y + size * 2.5);
    cairo_stroke(canvas);
    {
        const Saved saved(canvas);
        cairo_translate(canvas, top.x, top.y + size * 0.9);
        cairo_scale(canvas, size * 0.78, size * 0.9);
        cairo_arc(canvas, 0, 0, 1, 0, turn);
    }
    auto* light = cairo_pattern_create_radial(top.x, top.y + size, 0, top.x, top.y + size * 0.9, size);
    cairo_pattern_add_color_stop_rgb(light, 0, 1, 0.86, 0.52);
    cairo_pattern_add_color_stop_rgb(light, 0.55, 0.9, 0.34, 0.16);
    cairo_pattern_add_color_stop_rgb(light, 1, 0.56, 0.1, 0.08);
    cairo_set_source(canvas, light);
    cairo_pattern_destroy(light);
    cairo_fill_preserve(canvas);
    canvas.use(ink.faded(0.85));
    cairo_set_line_width(canvas, size * 0.08);
    cairo_stroke(canvas);
    for (const double y : {0.02, 1.68}) {
        const Box cap{top.x - size * 0.36, top.y + size * y, size * 0.72, size * 0.16};
        cairo_rectangle(canvas, cap.x, cap.y, cap.width, cap.height);
        useGold(canvas, cap);
        cairo_fill(canvas);
    }
    for (const double x : {-0.14, 0.0, 0.14})
        flick(canvas, {top.x + size * x, top.y + size * 1.84}, {top.x + size * x * 1.4, top.y + size * 2.7}, size * 0.1,
              rgb(0xC8402C));
}

void night(Canvas& canvas)
{
    const auto box = canvas.box();
    const Noise air(canvas.dice);
    canvas.shade(box, [&](double x, double y) {
        const double away = std::hypot(x - moon.x, (y - moon.y) * 1.1) / 620 + air.layers(x / 300, y / 90, 3) * 0.14;
        const auto sky = mix(rgb(0x14202F), rgb(0x3F4C5C), smooth(0, 640, y));
        return mix(mix(rgb(0xE8C58A), rgb(0x5D6470), smooth(0, 0.42, away)), sky, smooth(0.3, 1, away));
    });
    canvas.use(rgb(0xFFF1CC));
    cairo_arc(canvas, moon.x, moon.y, 112, 0, turn);
    cairo_fill(canvas);
    canvas.shade({moon.x - 112, moon.y - 112, 224, 224}, [&](double x, double y) { // its seas
        const double inside = 1 - smooth(96, 112, std::hypot(x - moon.x, y - moon.y));
        return rgb(0xD9B277, 0.6 * inside * smooth(0.02, 0.3, air.layers(x / 60 + 9, y / 60, 3)));
    });
}

void palace(Canvas& canvas)
{
    night(canvas);
    const Light dark{.mist = rgb(0x6B6F78), .high = rgb(0x24384C), .middle = rgb(0x2F4650), .low = rgb(0x4C4A48)};
    range(canvas, {.room = {-60, 330, width + 120, 280}, .mountains = 9, .haze = 0.5}, dark);
    mist(canvas, {0, 470, width, 200}, 0.8, dark.mist);

    Canvas town(canvas.width(), canvas.height(), "palace by night");
    const auto tiles = rgb(0x39525E);
    tower(town, {{250, 640}, 250, 2, 0.1, tiles});
    tower(town, {{1130, 650}, 280, 2, 0.1, tiles});
    wall(town, {{-20, 618, width + 40, 220}});
    tower(town, {{690, 640}, 470, 3, 0, tiles});
    town.shade(town.box(), [&](double x, double y) { // all of it lies in the dark, its edges in the moon
        if (town.coverAt(int(x), int(y)) < 0.5) return Color{0, 0, 0, 0};
        const bool isEdge = town.coverAt(int(x), int(y) - 3) < 0.5;
        return isEdge ? rgb(0xF5D9A0, 0.55) : rgb(0x101B2B, 0.62);
    });
    canvas.put(town);
    for (const auto& [x, y, wide, high] :
         {std::tuple{690.0, 560.0, 300.0, 90.0}, {250.0, 590.0, 150.0, 60.0}, {1130.0, 596.0, 170.0, 60.0}})
        canvas.shade({x - wide, y - high, 2 * wide, 2 * high}, [&](double px, double py) { // lamps behind the windows
            const double away = std::hypot((px - x) / wide, (py - y) / high);
            return rgb(0xFFB45A, 0.42 * std::pow(1 - smooth(0, 1, away), 1.4));
        });
    mist(canvas, {0, 660, width, 220}, 0.75, rgb(0x4A5262));
    cloudBank(canvas, {520, 300}, 300, 0.5);
    cloudBank(canvas, {1010, 372}, 340, 0.5);
    birds(canvas, {880, 150}, 4, 11, 30);
    lantern(canvas, {70, 40}, 46);
    lantern(canvas, {1222, 20}, 52);
    lantern(canvas, {1140, -16}, 36);
    canvas.shade(canvas.box(), [&](double x, double y) { // the corners are darker
        const double away = std::hypot((x - width * 0.52) / width, (y - height * 0.45) / height);
        return rgb(0x070A10, 0.55 * smooth(0.42, 0.78, away));
    });
}

// --- What lies before it

void title(Canvas& canvas)
{
    const double wide = canvas.width();
    const Letters letters{.size = 92, .bold = true, .upright = true, .spacing = -2};
    lettersPath(canvas, "衣带诏", {wide / 2, 146}, letters);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    canvas.use(rgb(0x0C1018, 0.8));
    cairo_set_line_width(canvas, 10);
    cairo_stroke_preserve(canvas);
    canvas.use(rgb(0xFFF0CF));
    cairo_fill(canvas);
    seal(canvas, {wide / 2 - 20, 292, 40, 40}, "密", {.wear = 0.2, .ground = palette::paper});
}

// The girdle, with the edict on its lining.
void girdle(Canvas& canvas)
{
    const double wide = canvas.width(), high = canvas.height();
    const auto edge = [&](double x, double side) { // the silk lies in a wave
        return high * (0.5 + 0.16 * std::sin(x / wide * 5.4 + 0.5) + side * (0.25 + 0.03 * std::sin(x / wide * 9)));
    };
    const auto path = [&](double inset) {
        cairo_new_path(canvas);
        for (double x = inset; x <= wide - inset; x += 4)
            cairo_line_to(canvas, x, edge(x, -1) + inset);
        for (double x = wide - inset; x >= inset; x -= 4)
            cairo_line_to(canvas, x, edge(x, 1) - inset);
        cairo_close_path(canvas);
    };
    {
        const Saved saved(canvas);
        cairo_translate(canvas, 5, 9);
        path(3);
        canvas.use(rgb(0x000000, 0.4));
        cairo_fill(canvas);
    }
    path(3);
    canvas.use(rgb(0xE3B95C));
    cairo_fill_preserve(canvas);
    {
        const Saved saved(canvas);
        cairo_clip(canvas);
        canvas.use(rgb(0xFFE9B0, 0.5));
        for (double x = 30; x < wide; x += 64) {
            cloudPath(canvas, {x, edge(x, -0.4)}, 34);
            cloudPath(canvas, {x + 32, edge(x + 32, 0.5)}, 30);
        }
        cairo_set_line_width(canvas, 1.4);
        cairo_stroke(canvas);
        for (int i = 0; i < 9; ++i) { // folds
            const double x = wide * (i + 0.4) / 9;
            flick(canvas, {x, edge(x, -1)}, {x + 12, edge(x, 1)}, 7, i % 2 ? rgb(0x9A6A22, 0.35) : rgb(0xFFF4CE, 0.5),
                  5);
        }
    }
    path(3);
    canvas.use(ink);
    cairo_set_line_width(canvas, 3);
    cairo_stroke(canvas);
    path(9);
    canvas.use(rgb(0xA8322B));
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    constexpr const char* words[]{"诛", "权", "臣", "以", "安", "社", "稷"}; // written in blood
    for (std::size_t i = 0; i < std::size(words); ++i) {
        const double x = wide * (0.13 + 0.108 * double(i));
        write(canvas, words[i], {x, edge(x, 0)},
              {.size = high * 0.28, .color = rgb(0x96201A), .bold = true, .rough = 1, .dry = 0.2});
    }
    const double x = wide * 0.9, side = high * 0.32;
    seal(canvas, {x - side / 2, edge(x, 0) - side / 2, side, side}, "受命/于天", {.wear = 0.25});
}

std::vector<Picture> pictures()
{
    return {
        {"textures/atvBack/yidaizhao.atf", width, height, &palace, {.painting = true}},
        {"yidaizhao_title", 120, 340, &title},
        {"yidaizhao_girdle", 320, 100, &girdle},
    };
}

rt::Value settings()
{
    return rt::record(
        {{"atvList", rt::record({{"yidaizhao", rt::record({{"isLeft", true},
                                                           {"backUrl", "res/textures/atvBack/yidaizhao.atf"},
                                                           {"missRfCd", 28800},
                                                           {"missRfCostId", refreshCost},
                                                           {"missDiffList", rt::array({0, 1, 2})},
                                                           {"missGetNumLmt", 1},
                                                           {"missGetDaysInterval", 2}})}})}});
}

rt::Value places()
{
    const auto at = [](const char* picture, double x, double y) {
        return rt::record({{"imgID", picture}, {"xScale", x}, {"yScale", y}});
    };
    return rt::record(
        {{"yidaizhao", rt::array({at("yidaizhao_title", 0.74, 0.02), at("yidaizhao_girdle", 0.02, 0.77)})}});
}

} // namespace

extern const Feature edict;
const Feature edict{.name = "edict",
                    .tables = {{"basicPub", &settings},
                               {"atvImgCoord", &places},
                               {"letterMission", &edictRows},
                               {"storyConfig1", [] { return quest::missionRows(missions(), "edicts"); }},
                               {"storyList1", [] { return quest::storyRows(missions()); }},
                               {"missStoryId", [] { return quest::guideRows(missions()); }},
                               {"IMSCfg", &counting},
                               {"consumeCon", &packages}},
                    .pictures = &pictures};

} // namespace content
