// The monthly rating: its titles and rewards, and the pavilion of its judges.
#include "basic/usrdtsystem/rules/Rating.h"

#include "content/art/Airs.h"
#include "content/art/Bystanders.h"
#include "content/art/Landscape.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using namespace art;
using game::rules::Rating;
using rt::Value;

// --- Titles: by the statement that was made most often, and by the place

constexpr std::size_t titled = 3;
constexpr const char* titles[Rating::statements][titled]{
    {"天下父母", "一方父母", "宽厚长者"}, {"乱世枭雄", "冷面阎罗", "铁面判官"}, {"义贯千秋", "及时甘霖", "仗义之士"},
    {"富甲天下", "算尽锱铢", "精明东家"}, {"吐哺之主", "倒屣迎宾", "谦谦君子"}, {"天下狂客", "酒中散仙", "不羁之士"},
    {"算无遗策", "帷幄之才", "多智之士"}, {"万夫之勇", "拼命将军", "莽撞豪杰"}, {"一言九鼎", "金石之交", "守信之人"},
    {"翻云覆雨", "八面玲珑", "随风之柳"},
};

constexpr int listed = 50;
constexpr struct
{
    int lastPlace, gold;
} ranks[]{{1, 500}, {3, 300}, {10, 150}, {20, 60}, {listed, 30}};

// --- The pavilion

constexpr double width = EventLook::width, height = EventLook::height;

void pavilion(Canvas& canvas)
{
    constexpr double middle = 820;
    sky(canvas, {400, 330}, 640);
    veil(canvas, {0, 0, width, 520}, rgb(0x7C9CC0, 0.6), rgb(0xF6D0A8, 0.1));
    range(canvas, {.room = {-60, 220, width + 120, 400}, .mountains = 8, .haze = 0.5});
    veil(canvas, {0, 590, width, height - 590}, rgb(0x8CB0B0, 0), rgb(0x5E8C98));
    ripples(canvas, {0, 640, width, 160}, 50);
    birds(canvas, {380, 230}, 5, 11, 40);
    pine(canvas, {1215, 760}, 520, -0.18);
    veil(canvas, {middle - 250, 440, 500, 280}, rgb(0x4A3028), rgb(0xC89858));
    Ink::draw(canvas, 2.4, [&](Ink& ink) {
        ink.at({middle, 720}, [&] {
            constexpr const char* virtues[]{"仁", "义", "礼", "智", "信"};
            for (int i = 0; i < 5; ++i)
                ink.at({(i - 2) * 88.0, -214}, [&] {
                    ink.shape("|=0,-50 27,-50 27,38 0,38", ivory,
                              [&] { ink.write(virtues[i], 0, 4, 42, palette::ink); });
                    ink.cord("-31,40 31,40", 6, hide);
                });
            ink.at({-4, -8, 0, 0.95}, [&] { seatedScholar(ink, {dye::wine, dye::black, ivory, true}, false); });
            ink.at({-158, -2, 0, 0.95}, [&] { seatedScholar(ink, {dye::green, dye::hemp, dye::black, true}, true); });
            ink.at({158, -2, 0, 0.95},
                   [&] { mirrored(ink, [&] { seatedScholar(ink, {dye::white, dye::teal}, true); }); });
            ink.shape("|=0,-40 84,-40 84,-28 70,-28 70,0 58,0 58,-28 0,-28", hide);
            ink.shape("=-40,-46 40,-46 44,-38 -44,-38", ivory);
            ink.both([&] { ink.shape("=240,-284 266,-284 266,0 240,0", palette::vermilion); });
            ink.shape("|=0,-290 280,-290 280,-258 0,-258", dye::teal,
                      [&] { brocade(ink, {-280, -290, 560, 32}, 30, brass); });
            ink.shape("|=0,0 320,0 320,40 0,40", rgb(0xD6D2C6));
            ink.shape("|=0,40 360,40 360,92 0,92", rgb(0xB4B0A8));
            for (int step = 0; step < 4; ++step)
                ink.at({0, 23.0 * step, 0, 1 + 0.1 * step}, [&] { ink.tile("|=0,0 80,0 80,23 0,23", ivory); });
        });
    });
    roof(canvas, {.eave = {middle, 432}, .width = 740, .height = 150, .ridge = 0.4});
}

constexpr EventLook look{"yuedanping", "月旦评", &pavilion};

// --- Tables

constexpr auto thanks = "ydpThanks";
std::string rankReward(int lastPlace) { return rt::textOf("ydpRank", lastPlace); }
std::string titleReward(std::size_t place) { return rt::textOf("ydpTitle", place); }

Value settings()
{
    const Value byVirtue = rt::record(), rankRewards = rt::array(), titleRewards = rt::array();
    for (int index = 0; index < Rating::statements; index += 2) {
        const auto of = [](int statement) {
            return rt::array(std::vector<Value>(std::begin(titles[statement]), std::end(titles[statement])));
        };
        byVirtue.set(Rating::virtues[index / 2], rt::array({of(index), of(index + 1)}));
    }
    for (const auto& rank : ranks)
        rankRewards.push(rt::record({{"place", rank.lastPlace}, {"rwdId", rankReward(rank.lastPlace)}}));
    for (std::size_t place = 0; place < titled; ++place)
        titleRewards.push(titleReward(place));
    return look.settingsWith({{"openStart", 0},
                              {"openEnd", 2},
                              {"refreshRank", 300},
                              {"rankNum", listed},
                              {"title", byVirtue},
                              {"judgeRwdId", thanks},
                              {"rankRwds", rankRewards},
                              {"titleRwdIds", titleRewards}});
}

Value packages()
{
    const Value all = rt::record({{thanks, package({money(1000)})}});
    for (const auto& rank : ranks)
        all.set(rankReward(rank.lastPlace), package({gold(rank.gold), money(40 * rank.gold)}));
    for (std::size_t place = 0; place < titled; ++place)
        all.set(titleReward(place), package({item("prop1023", int(titled - place))}));
    return all;
}

} // namespace

extern const Feature rating;
const Feature rating{
    .name = "rating",
    .tables = {{"basicPub", &settings}, {"atvImgCoord", [] { return look.placesRow(); }}, {"consumeCon", &packages}},
    .pictures = [] { return look.pictures(); }};

} // namespace content
