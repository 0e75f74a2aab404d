// The recruiting hall: its pools, the gate with the three hosts, and the place where each of them receives.
#include "content/art/Airs.h"
#include "content/art/Emblems.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/features/cast.h"
#include "content/make/Stirs.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

struct Pool
{
    const char* kind;
    int generals;
    std::array<int, 5> odds; // by quality, of a hundred
};
constexpr Pool pools[] = {{"tqz", 1, {60, 34, 6, 0, 0}},
                          {"tqcjz", 5, {20, 45, 30, 5, 0}},
                          {"zxq", 1, {0, 48, 42, 9, 1}},
                          {"ybz", 1, {0, 20, 55, 21, 4}},
                          {"ybcjz", 5, {0, 0, 35, 47, 18}}};

constexpr int gateWidth = 800, gateHeight = 1280, sceneSide = 900, hostWidth = 216, hostHeight = 470;

// --- Where they receive

void market(Canvas& canvas)
{
    sky(canvas, {640, 230}, 520);
    range(canvas, {.room = {-60, 220, 1020, 380}, .haze = 0.6});
    city(canvas, {40, 400, 980, 370});
    paving(canvas, {0, 770, sceneSide, 130});
    banner(canvas, {.foot = {560, 850}, .height = 250, .sign = "募"});
    birds(canvas, {420, 240}, 5, 13, 130);
}

void terrace(Canvas& canvas)
{
    constexpr Light dusk{.mist = rgb(0xF3D59E), .high = rgb(0x7B5A7A), .middle = rgb(0xA8705A)};
    sky(canvas, {520, 380}, 620);
    veil(canvas, canvas.box(), rgb(0xC2452D, 0.42), rgb(0xF0B450, 0.2));
    halo(canvas, {520, 400}, 330, rgb(0xFFF0B8, 0.95));
    range(canvas, {.room = {-60, 400, 1020, 380}, .haze = 0.5}, dusk);
    tower(canvas, {.foot = {520, 740}, .width = 380, .storeys = 3, .tiles = rgb(0xC8952E)});
    wall(canvas, {.box = {230, 730, 580, 180}, .gate = 100});
    cloudBank(canvas, {190, 850}, 480);
    cloudBank(canvas, {800, 870}, 420);
}

void hermitage(Canvas& canvas)
{
    constexpr Light winter{.mist = rgb(0xE8ECEA), .high = rgb(0x4C6785), .middle = rgb(0x8FA5AE), .low = rgb(0xDDE3E2)};
    paper(canvas, canvas.box(), {.age = 0.1});
    veil(canvas, canvas.box(), rgb(0x6F86A0, 0.7), rgb(0xF0F2EE, 0.8));
    range(canvas, {.room = {-60, 170, 1020, 480}, .mountains = 5, .haze = 0.45}, winter);
    mountain(canvas, {.foot = {800, 830}, .width = 460, .height = 470}, winter);
    veil(canvas, {0, 700, sceneSide, 100}, rgb(0xF4F5F0, 0), rgb(0xF4F5F0));
    veil(canvas, {0, 800, sceneSide, 100}, rgb(0xF4F5F0), rgb(0xCBD5DA));
    pine(canvas, {690, 810}, 330, -0.2);
    tower(canvas, {.foot = {540, 830}, .width = 270, .storeys = 1, .tiles = rgb(0xC9B384)});
    halo(canvas, {540, 790}, 90, rgb(0xFFC060, 0.6));
    pine(canvas, {330, 850}, 240, 0.15);
}

struct Host
{
    const char* figure;
    const char *scene, *general;
    void (*paint)(Canvas&);
    const char *title, *seal, *currency;
    Color silk;
    void (*emblem)(Ink&); // in his place on review servers
};
constexpr Host hosts[] = {
    {.figure = "zhaoxian_1",
     .scene = "weicai",
     .general = "g1008",
     .paint = &market,
     .title = "唯才",
     .seal = "才",
     .currency = "铜钱",
     .silk = palette::pine,
     .emblem = &emblems::abacus},
    {.figure = "zhaoxian_2",
     .scene = "qiuxian",
     .general = "g1202",
     .paint = &terrace,
     .title = "求贤",
     .seal = "贤",
     .currency = "元宝",
     .silk = palette::cinnabar,
     .emblem = &emblems::jadeSeal},
    {.figure = "zhaoxian_3",
     .scene = "sangu",
     .general = "g1300",
     .paint = &hermitage,
     .title = "三顾",
     .seal = "顾",
     .currency = "招贤令",
     .silk = palette::azurite,
     .emblem = &emblems::featherFan},
};

// --- The gate

void gate(Canvas& canvas)
{
    sky(canvas, {610, 210}, 560);
    range(canvas, {.room = {-80, 150, 960, 420}, .mountains = 6, .haze = 0.55});
    birds(canvas, {110, 190}, 5, 13, 120);
    pine(canvas, {60, 560}, 270, 0.2, 0.15);
    pine(canvas, {750, 560}, 240, -0.2, 0.15);
    tower(canvas, {.foot = {400, 500}, .width = 470, .storeys = 2});
    for (const double x : {90.0, 680.0})
        banner(canvas, {.foot = {x, 510}, .height = 190, .sign = "贤"});
    wall(canvas, {.box = {-10, 490, 820, 340}, .gate = 190});
    tablet(canvas, {270, 520, 260, 86}, "招贤馆", 60);
    paving(canvas, {0, 830, gateWidth, 450});
    veil(canvas, {0, 640, gateWidth, 640}, rgb(0x1F120C, 0), rgb(0x1F120C, 0.6));
}

// He stands before a hanging of silk, above his name.
void hanging(Canvas& canvas, const Host* host, bool showsHim)
{
    const Box silk{8, 14, hostWidth - 16, hostHeight - 28}, face{8, 14, silk.width, 322};
    veil(canvas, silk, lighter(host->silk, 0.25), darker(host->silk, 0.5));
    halo(canvas, {hostWidth / 2.0, 130}, 98, rgb(0xFFF0C8, 0.75));
    if (showsHim) {
        const Saved saved(canvas);
        cairo_rectangle(canvas, face.x, face.y, face.width, face.height);
        cairo_clip(canvas);
        putHalfBody(canvas, generalNamed(host->general).sitter(), {-62, 8, 350, 0});
    } else {
        Ink::fit(canvas, face.inset(24), 2.2, host->emblem);
    }
    paper(canvas, {silk.x, face.bottom(), silk.width, silk.bottom() - face.bottom()});
    write(canvas, host->title, {hostWidth / 2.0, 376}, {.size = 62, .bold = true, .spacing = 6, .rough = 0.8});
    write(canvas, host->currency, {hostWidth / 2.0, 428}, {.size = 28, .color = palette::darkVermilion, .bold = true});
    goldFrame(canvas, silk.inset(2));
    for (const double y : {4.0, hostHeight - 18.0}) {
        veil(canvas, {0, y, hostWidth, 14}, rgb(0x7A5238), palette::deepLacquer);
        for (const double x : {7.0, hostWidth - 7.0})
            diamond(canvas, {x, y + 7}, 7);
    }
}

void title(Canvas& canvas, const Host* host)
{
    gildedLetters(canvas, host->title, {85, 158}, {.size = 138, .bold = true, .upright = true});
    seal(canvas, {58, 318, 54, 54}, host->seal, {.wear = 0.2, .ground = palette::paper});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"zhaoxian_gate", gateWidth, gateHeight, &gate, {.painting = true}},
                             {"zhaoxian_mist", 360, 110, with(&wisp, rgb(0xFFF8E8, 0.9))},
                             {"zhaoxian_mote", 20, 20, with(&gleam, rgb(0xFFFBEA))}};
    for (const Host& host : hosts) {
        const std::string scene = host.scene, figure = host.figure;
        all.push_back({scene + "_place", sceneSide, sceneSide, host.paint, {.painting = true}});
        all.push_back({scene + "_title", 170, 380, with(&title, &host)});
        all.push_back({figure + "_host", hostWidth, hostHeight, with(&hanging, &host, true)});
        all.push_back({figure + "_emblem", hostWidth, hostHeight, with(&hanging, &host, false)});
    }
    return all;
}

// A painting with mist that passes and motes that sink.
std::vector<Layer> weather(const std::string& painting, double width, double height)
{
    std::vector<Layer> layers{standing(painting, {width / 2, height / 2})};
    for (int i = 0; i < 3; ++i)
        layers.push_back(drifting("zhaoxian_mist", {80.0 + 260 * i, 330.0 + i % 2 * 130},
                                  {240.0 + 260 * i, 320.0 + i % 2 * 130}, 1.4, i / 3.0));
    for (int i = 0; i < 14; ++i)
        layers.push_back(drifting("zhaoxian_mote", {i * width / 13, 150.0 + i % 4 * 90},
                                  {i * width / 13 - 70, 560.0 + i % 4 * 90}, 0.5 + i % 3 * 0.2, i * 0.37));
    return layers;
}

std::vector<Clip> clips()
{
    std::vector<Clip> all;
    for (const std::string version : {"", "replace_"}) {
        all.push_back(
            stirring(version + "zhaoxian_bg", gateWidth, gateHeight, weather("zhaoxian_gate", gateWidth, gateHeight)));
        for (double late = 0; const Host& host : hosts) {
            const std::string scene = host.scene, figure = host.figure;
            all.push_back(
                stirring(version + scene, sceneSide, sceneSide, weather(scene + "_place", sceneSide, sceneSide)));
            all.push_back(stirring(version + figure, hostWidth, hostHeight + 20,
                                   {hovering(figure + (version.empty() ? "_host" : "_emblem"),
                                             {hostWidth / 2.0, hostHeight / 2.0}, 4, late += 0.3)}));
            if (version.empty())
                all.push_back(stirring(scene + "_zi", 170, 380, {hovering(scene + "_title", {85, 190})}));
        }
    }
    return all;
}

Value settings()
{
    const Value all = rt::record();
    for (const auto& [kind, generals, odds] : pools)
        all.ensure("recruit").set(
            kind, rt::record({{"num", generals}, {"odds", rt::array(std::vector<Value>(odds.begin(), odds.end()))}}));
    for (const Host& host : hosts)
        all.ensure("jiudanzhaoxianRoleZiAni")
            .set(host.scene, rt::record({{"gid", host.general}, {"left", 0}, {"zi", 1}, {"fanzhuan", 1}}));
    return all;
}

} // namespace

extern const Feature recruiting;
const Feature recruiting{
    .name = "recruiting", .tables = {{"basicPub", &settings}}, .pictures = &pictures, .clips = &clips};

} // namespace content
