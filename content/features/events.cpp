// Activities: the calendar that says when each is open, the banners of their list, what each tier of them gives, and
// where their windows hang their pictures.
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Places.h"
#include "content/make/Feature.h"
#include "content/make/Quests.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using namespace quest;
using rt::Value;
using Rules = game::ConMissionBase;

// --- The calendar. Each row becomes a mission of the city of activities, which starts and closes by itself.

struct Event
{
    const char *id, *opens; // its mission; and a screen, or a fight of "activefight"
    Quest::Kind tab;        // welfare is open every day
    const char *general, *title;
    std::string_view days = "1234567"; // 1 is Monday
    int from = 0, until = 24;          // hours
    Rules::ActionType action = Rules::ACTION_TYPE_RUN_MODULE;
    const char* intro = ""; // under the title, where the screen has no line of its own
    Values show = {};       // terms, without which it runs unseen
    const char* times = ""; // in other words than the calendar's
};
constexpr auto screen = Rules::ACTION_TYPE_RUN_MODULE, trial = Rules::ACTION_TYPE_TRAIN_FIGHT,
               boss = Rules::ACTION_TYPE_WORLD_BOSS;

Value whether(const char* function, bool isSo) { return term("storyComp", 0, int(isSo), rt::textOf("fun ", function)); }

//     {"forge", "Hecheng", Quest::welfare, "g1381", "锻造工坊"}
//     {"auction", "AuctionAtv", Quest::limited, "g1373", "竞宝", "135", 12, 22}
//
// With six limited rows or more, three of them have to be open at any hour.
// clang-format off
const std::vector<Event> calendar{
    {"hubiao", "more:hubiao0,hubiao1,hubiao2", Quest::limited, "g1109", "山口护镖", "1234567", 0, 24, trial, "护商队过山，可得铜钱"},
    {"jieliang", "more:jieliang0,jieliang1,jieliang2", Quest::limited, "g1104", "渡口劫粮", "1234567", 0, 24, trial, "速战速决，可得粮草"},
    {"jiaochang", "more:jiaochang0,jiaochang1,jiaochang2", Quest::limited, "g1000", "校场较艺", "1234567", 0, 24, trial, "胜者有酒，还有令牌"},
    {"shanxiao", "shanxiao", Quest::limited, "g1901", "讨伐山魈王", "1357", 8, 23, boss, "天下共讨，按功行赏"},
    {"shanxiao_rank", "shanxiao", Quest::limited, "g1901", "山魈王战榜", "1357", 23, 24, boss, "今日谁出力最多"},
    {"tongmian", "tongmian", Quest::shared, "g1902", "讨伐铜面鬼", "246", 8, 23, boss, "", {whether("isMissBossExist", true)}},
    {"tongmian_rank", "tongmian", Quest::shared, "g1902", "铜面鬼战榜", "246", 23, 24, boss},
    {"openGangBoss", "OpenGangBoss", Quest::limited, "g1903", "开启帮会讨伐", "1234567", 0, 23, screen, "帮主一声令下，全帮出战",
     {measure("isGangMaster", "==", 0), whether("hasGangBoss", false)}},
    {"gangBoss", "GangBoss", Quest::limited, "g1903", "讨伐赤发魔", "1234567", 0, 23, screen, "帮中弟兄，轮番上阵", {whether("hasGangBoss", true)}},
    {"gangBoss_rank", "GangBoss", Quest::limited, "g1903", "赤发魔战榜", "1234567", 23, 24, screen, "帮中谁出力最多", {whether("hasGangBoss", true)}},
    {"edicts", "yidaizhao", Quest::welfare, "g1342", "衣带诏"},
    {"quiz", "shishuoxinyu", Quest::limited, "g1030", "世说新语", "2467"},
    {"hjws", "huangjinwushuang", Quest::welfare, "g1134", "黄巾无双", "1234567", 0, 24, screen, "", {}, "周二至周日出战，周一领赏"},
    {"hhws", "horsewushuang", Quest::limited, "g1037", "日行千里", "135", 0, 24, screen, "单骑闯阵，次日领赏"},
    {"hhws_prize", "horsewushuang", Quest::limited, "g1037", "千里论功", "246", 0, 24, screen, "昨日斩敌，今日领赏"},
    {"demonPower", "taipingyaoshu", Quest::limited, "g1106", "太平妖术", "357"},
    {"rating", "yuedanping", Quest::welfare, "g1034", "月旦评"},
    {"sisters", "jiemeiguiyuan", Quest::welfare, "g1210", "姐妹闺愿"},
    {"boardGame", "Choujiang", Quest::limited, "g1055", "踏石寻宝", "23567"},
    {"limitDec_1", "LimitDecimation", Quest::limited, "g1016", "灯市彩头", "567", 0, 24, screen, "踏石、六博，次次有机会得彩"},
    {"auction", "AuctionAtv", Quest::limited, "g1101", "竞宝会", "1357"},
    {"poet", "weiwuyouyou", Quest::limited, "g1303", "魏武悠悠", "1246"},
    {"angler", "tgzgsjjt", Quest::limited, "g1080", "太公执杆", "1346"},
    {"pond", "tgzgsjjt", Quest::limited, "g1373", "水镜鉴坛", "2457"},
    {"merchants", "shanggutianxia", Quest::welfare, "g1008", "商贾天下", "1234567", 0, 24, screen, "在新野、樊城等地的集市买卖"},
    {"payGuilds", "PayAtv", Quest::limited, "g1201", "众志成城", "123"},
    {"payGuilds_prize", "PayAtv", Quest::limited, "g1201", "众志成城·领赏", "456"},
    {"payPlayers", "PayAtv", Quest::limited, "g1202", "金榜题名", "456"},
    {"payPlayers_prize", "PayAtv", Quest::limited, "g1202", "金榜题名·领赏", "7"},
    {"ennoblement_signUp", "FengHouSectionView", Quest::limited, "g1302", "封侯战·报名", "14", 0, 24, screen, "选好两队武将，次日登台"},
    {"ennoblement", "FengHouSectionView", Quest::limited, "g1302", "封侯战·交战", "256", 0, 24, screen, "一轮强过一轮，胜者封侯"},
    {"ennoblement_prize", "FengHouSectionView", Quest::limited, "g1302", "封侯战·论功", "37", 0, 24, screen, "按名次领封赏，过期不候"},
    {"dianmao", "dianmao", Quest::welfare, "g1352", "校场点卯"},
    {"shengxia", "shengxia", Quest::welfare, "g1106", "锦屏生霞"},
    {"HuoyueTequan", "HuoyueTequan", Quest::welfare, "g1034", "活跃特权"},
    {"liubo", "liubozhengxiong", Quest::welfare, "g1204", "六博争雄"},
    {"forge", "Hecheng", Quest::welfare, "g1381", "锻造工坊"},
    {"kuanghuage", "generalMoHuaKuangHua", Quest::welfare, "g1381", "狂化阁", "1234567", 0, 24, screen, "一将传功，一将狂化"},
    {"mohuage", "generalMoHuaKuangHua", Quest::welfare, "g1300", "魔化阁", "1234567", 0, 24, screen, "一将传功，一将魔化"},
    {"nvguanxueyuan", "nvguanxueyuan", Quest::welfare, "g1108", "女官学院"},
};
// clang-format on

std::string timesOf(const Event& event)
{
    if (*event.times) return event.times;
    const std::string words = weekDayNames(event.days);
    const bool isAllDay = event.until - event.from == 24;
    return isAllDay ? words + " 全天" : rt::textOf(words, " ", event.from, ":00–", event.until, ":00");
}

// All terms of closing must hold at once, so there is only one: whatever is left open at midnight ends there anyway.
Quest questOf(const Event& event)
{
    Values open, shut;
    for (int day = 1; day <= 7; ++day)
        (event.days.find(char('0' + day)) != event.days.npos ? open : shut).push_back(day);
    Quest quest{.id = event.id,
                .name = event.title,
                .speaker = event.general,
                .kind = event.tab,
                .city = "cC9_9",
                .start = {weekDays(open), hours(event.from, event.until)},
                .show = event.show,
                .times = timesOf(event),
                .intro = event.intro,
                .action = event.action,
                .actionData = event.opens};
    if (event.until < 24)
        quest.close = {hours(event.until, 24)};
    else if (event.from > 0)
        quest.close = {hours(0, event.from)};
    else if (!shut.empty())
        quest.close = {weekDays(shut)};
    return quest;
}

// --- Banners: a strip of paper with a wash of landscape, which leaves the left to the words and the right to the
// general

struct Scenery
{
    Light light;
    bool hasRiver, hasCamp;
};
const Scenery sceneries[]{
    {{}, true, false},
    {{.high = rgb(0x9A4A36), .middle = rgb(0xB8803F), .low = rgb(0xC9A66A)}, false, true},
    {{.high = rgb(0x3E7B4F), .middle = rgb(0x7C9A58)}, false, false},
    {{.high = rgb(0x5B4A86), .middle = rgb(0x5E7C96)}, true, true},
};
constexpr int bannerWidth = 720, bannerHeight = 200;

void bannerGround(Canvas& canvas, Scenery scenery)
{
    const Box all = canvas.box();
    paper(canvas, all);
    const double shore = scenery.hasRiver ? 165 : 215;
    range(canvas, {.room = {120, 14, 640, shore - 30}, .mountains = 8, .haze = 0.6}, scenery.light);
    range(canvas, {.room = {300, 30, 460, shore - 26}, .mountains = 5, .haze = 0.2}, scenery.light);
    if (scenery.hasRiver) {
        ripples(canvas, {200, shore + 4, 520, all.height - shore}, 26);
        boat(canvas, {440, shore + 16}, 44);
    } else {
        pine(canvas, {455, all.height + 6}, 110, -0.12, 0.15);
    }
    for (int i = 0; scenery.hasCamp && i < 2; ++i)
        banner(canvas, {.foot = {672.0 + 26 * i, all.height}, .height = 170.0 - 36 * i, .wind = -1, .haze = 0.15});
    birds(canvas, {400, 30}, 4, 7, 46);
    canvas.shade(all,
                 [](double x, double) { return Light().mist.faded(0.86 * std::clamp((480 - x) / 220, 0.0, 1.0)); });
}

void bannerFrame(Canvas& canvas)
{
    const Box all = canvas.box();
    cairo_rectangle(canvas, 2, 2, all.width - 4, all.height - 4);
    cairo_set_line_width(canvas, 5);
    canvas.use(palette::deepLacquer);
    cairo_stroke(canvas);
    goldFrame(canvas, all.inset(4), {.notch = 7, .line = 1.8, .gap = 2.5});
}

// --- On the pages of events

void ownRow(Canvas& canvas)
{
    const Box all = canvas.box();
    paper(canvas, all, {.age = 0, .stains = 0});
    canvas.shade(all, [](double, double) { return palette::lightGold.faded(0.6); });
    cairo_rectangle(canvas, 2, 2, all.width - 4, all.height - 4);
    cairo_set_line_width(canvas, 4);
    canvas.use(palette::vermilion);
    cairo_stroke(canvas);
}

void glow(Canvas& canvas)
{
    halo(canvas, canvas.box(), rgb(0xF2A93B, 0.9));
    rays(canvas, rgb(0xE8862A, 0.7));
}

std::vector<Picture> banners()
{
    std::vector<Picture> all{{"atv_banner_frame", bannerWidth, bannerHeight, &bannerFrame},
                             {"quest_ownRow", 64, 64, &ownRow, {.grid = {16, 16, 32, 32}}},
                             {"quest_glow", 200, 200, &glow}};
    for (int index = 0; const Scenery& scenery : sceneries)
        all.push_back({rt::textOf("atv_banner", index++), bannerWidth, bannerHeight, with(&bannerGround, scenery)});
    return all;
}

Value missions()
{
    Quests quests;
    std::ranges::transform(calendar, std::back_inserter(quests), &questOf);
    const Value rows = missionRows(quests, "calendar");
    for (int index = 0; const Event& event : calendar)
        rows[event.id].set("banner", index++ % int(std::size(sceneries)));
    return rows;
}

// The meals of the day count as welfare too.
Value settings()
{
    const Value types = rt::array({Rules::MTYPE_CHANG_QI_MISS, Rules::MTYPE_DAY_MISSION});
    return rt::record({{"atvList", rt::record({{"huodongTabTypeArr1", types}})},
                       {"mission", rt::record({{"rfPveMissModKeys", rt::record({{"AtvListWindow", 1}})}})}});
}

sound::Tape pluck() // with which a speech begins
{
    Dice dice("story_note");
    sound::Tape tape(0.9);
    tape.add(sound::zither(dice, 392, 0.9), 0, 0.6, 0);
    return tape;
}
std::vector<Sound> sounds() { return {{"story_note", &pluck, sound::Kind::faint}}; }

// --- Prizes

// Tiers rise with the age of the server or with what a player has reached; a value belongs to the first tier above it.
struct Prizes
{
    const char* key;
    int places;               // rewards in each tier, the best first
    std::array<int, 3> tiers; // their numbers
    bool areSecret = false;   // the server gives others than it shows
    bool areSteps = false;    // no places, but steps that ask more and more: the best comes last
};
constexpr Prizes prizes[] = {
    {"New_YwtRankRwd", 8, {7, 30, 100}},
    {"FengHouPMRed", 11, {7, 30, 100}},
    {"FengHouJoinRed", 1, {7, 30, 100}},
    {"SsxyStateRwd", 1, {5, 15, 30}},
    {"zhouchongRwd", 3, {7, 30, 100}, false, true},
    {"YdzRwd", 3, {1, 2, 3}, true},
};

std::string rewardId(const Prizes& prize, std::size_t tier, int place)
{
    return rt::textOf(prize.key, "_", tier, "_", place);
}

Value tiers()
{
    const Value all = rt::record();
    for (const Prizes& prize : prizes) {
        const Value list = rt::array();
        for (std::size_t tier = 0; tier < prize.tiers.size(); ++tier) {
            const Value shown = rt::array(), real = rt::array();
            for (int place = 0; place < prize.places; ++place) {
                shown.push(rewardId(prize, tier, place));
                real.push(rewardId(prize, tier, place) + "_real");
            }
            const Value row = rt::record({{"num", prize.tiers[tier]}, {"rwdId", shown}});
            if (prize.areSecret) row.set("rwdIdReal", real);
            list.push(row);
        }
        all.set(prize.key, list);
    }
    return all;
}

Value rewards()
{
    const Value all = rt::record();
    for (const Prizes& prize : prizes) {
        for (std::size_t tier = 0; tier < prize.tiers.size(); ++tier) {
            for (int place = 0; place < prize.places; ++place) {
                const int worth =
                    prize.areSecret
                        ? int(tier + 1) * prize.places - place // drawn, but a harder deed brings more
                        : (int(tier) + 1) * (prize.areSteps ? 6 * (place + 1) * (place + 1) : prize.places - place);
                const auto id = rewardId(prize, tier, place);
                const auto gives = [&] { return std::vector{money(500 * worth), item("prop1317", 5 * worth)}; };
                all.set(id, package(gives()));
                if (!prize.areSecret) continue;
                auto more = gives(); // one of three extras comes with it
                more.push_back(oneOf({{6, item("prop1008")}, {3, item("prop1016")}, {1, item("prop1023")}}));
                all.set(id + "_real", package(std::move(more)));
            }
        }
    }
    return all;
}

} // namespace

extern const Feature events;
const Feature events{
    .name = "events",
    .tables = {{"storyConfig1", &missions}, {"basicPub", &settings}, {"atvRwd", &tiers}, {"consumeCon", &rewards}},
    .pictures = &banners,
    .sounds = &sounds};

} // namespace content
