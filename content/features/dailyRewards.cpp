// What waits for a player every day: the gifts of his first nine, the roll call and its cards, the divination, and the
// privileges that diligence buys.
#include "basic/usrdtsystem/rules/DailyRewards.h"

#include "content/art/Gold.h"
#include "content/art/Heaps.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Scenes.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/make/Claims.h"
#include "content/make/EventLook.h"
#include "content/make/Packages.h"
#include "content/make/Quests.h"
#include "content/make/With.h"
#include "runtime/value/Merge.h"

namespace content {

namespace {

using namespace art;
using namespace quest;
using game::rules::Divination;
using game::rules::RollCall;
using rt::Value;

constexpr auto diligence = "prop1317", steward = "g1342";
constexpr auto withoutStart = "cC100_100", offTheMap = "cC97_97"; // cities
constexpr auto opensScreen = game::ConMissionBase::ACTION_TYPE_RUN_MODULE;

// --- Paintings. Their subject is on the right, since the general stands on the left.

constexpr double width = EventLook::width, height = EventLook::height;

void warDrum(Ink& ink)
{
    ink.both([&] {
        ink.cord("-110,170 84,-10", 20, wood);
        ink.shape("=80,160 150,160 156,184 74,184", hide);
    });
    ink.shape("-10,-196! 70,-186 122,-130 132,-60 112,10 66,58 -10,66!", palette::vermilion);
    ink.shape(oval(-16, -65, 112, 131), darker(palette::vermilion, 0.2));
    ink.shape(oval(-18, -65, 94, 113), rgb(0xEAD4A4), [&] { ink.write("卯", -18, -65, 120, palette::darkVermilion); });
    for (int nail = 0; nail < 18; ++nail)
        ink.gem(-17 + 103 * std::cos(nail * std::numbers::pi / 9), -65 + 122 * std::sin(nail * std::numbers::pi / 9), 5,
                brass);
    for (const double x : {-150.0, -176.0}) {
        ink.cord(Line{{x - 30, 184}, {x + 40, 70}}, 9, wood);
        ink.shape(oval(x + 44, 62, 15), coral);
    }
}

void drillYard(Canvas& canvas)
{
    canvas.shade(canvas.box(), [](double, double y) { return mix(rgb(0x7C8CB0), rgb(0xFAD6A6), smooth(40, 480, y)); });
    halo(canvas, {420, 170, 560, 560}, rgb(0xFFE6B8, 0.9));
    canvas.use(rgb(0xE8663C));
    cairo_arc(canvas, 700, 420, 64, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    const Light dawn{.mist = rgb(0xF4D2AE), .high = rgb(0x5C648C), .middle = rgb(0x7C7C94), .low = rgb(0xB8947C)};
    range(canvas, {.room = {-60, 400, width + 120, 200}, .mountains = 9, .haze = 0.5}, dawn);
    birds(canvas, {760, 290}, 5, 11, 40);
    wall(canvas, {.box = {-20, 540, width + 40, 80}, .haze = 0.3});
    canvas.shade({0, 618, width, height - 618},
                 [](double, double y) { return mix(rgb(0xE0BE8C), rgb(0xB48A5C), smooth(618, 808, y)); });
    for (int rank = 0; rank < 3; ++rank)
        for (double x = 60.0 + 18 * rank; x < 800; x += 56 + 8 * rank) {
            const double foot = 660.0 + 46 * rank, size = 62.0 + 14 * rank;
            flick(canvas, {x + size / 4, foot}, {x + size / 4, foot - 1.45 * size}, 3, palette::ink);
            traveller(canvas, {x, foot}, size, rank % 2 ? rgb(0x44506C) : palette::darkVermilion);
        }
    for (const double x : {1150.0, 1216.0})
        banner(canvas, {.foot = {x, 720}, .height = 1620 - x, .wind = -1, .sign = "令"});
    Ink::draw(canvas, 2.8, [](Ink& ink) { ink.at({990, 590}, [&] { warDrum(ink); }); });
}

void paintedScreen(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.45, .clouds = 0.08});
    constexpr int leaves = 5, leafWidth = 136, leafHeight = 430;
    Canvas silk(leaves * leafWidth, leafHeight, "the silk of the screen");
    silk.shade(silk.box(), [](double, double y) { return mix(rgb(0xD8705C), rgb(0xFBD68C), smooth(0, 280, y)); });
    halo(silk, {300, 60, 260, 260}, rgb(0xFFF4D0));
    range(silk, {.room = {-40, 150, 760, 270}, .mountains = 6, .haze = 0.25},
          {.mist = rgb(0xF6CE94), .high = rgb(0x5B4A86), .middle = rgb(0x3E6C86)});
    cloudBank(silk, {160, 110}, 220);
    cloudBank(silk, {560, 70}, 180);
    birds(silk, {380, 130}, 4, 10, 36);
    canvas.put(silk, 500, 270);
    for (int leaf = 0; leaf < leaves; ++leaf) {
        const Box box{500.0 + leaf * leafWidth, 270, leafWidth, leafHeight};
        canvas.shade(box, [&](double x, double) {
            return palette::ink.faded(leaf % 2 ? 0.28 * (box.right() - x) / leafWidth : 0);
        });
        cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
        cairo_set_line_width(canvas, 12);
        canvas.use(palette::darkVermilion);
        cairo_stroke(canvas);
        goldFrame(canvas, box.inset(8), {.notch = 7, .line = 1.5});
    }
    canvas.shade({0, 706, width, height - 706}, [](double, double) { return rgb(0x5A3A28); });
    canvas.shade(canvas.box(), [](double x, double y) {
        return rgb(0xFFB060, 0.22 * (1 - smooth(0, 260, std::abs(x + 0.7 * y - 1150))));
    });
    Ink::draw(canvas, 2.6, [](Ink& ink) {
        ink.at({820, 752}, [&] {
            ink.both([&] { ink.shape("=140,10 166,10 176,60 144,60", hide); });
            ink.shape("|=0,-30 170,-30 204,6 204,22 0,22", palette::darkVermilion);
            ink.at({-90, -84, 0, 0.9}, [&] { things::lots(ink, 2); });
            ink.at({100, -52, 0, 0.62}, [&] { things::cash(ink, 0); });
        });
    });
}

void gateOfHonour(Canvas& canvas)
{
    sky(canvas, {880, 330}, 700);
    range(canvas, {.room = {-60, 230, width + 120, 420}, .mountains = 7, .haze = 0.5});
    canvas.shade({0, 690, width, height - 690}, [](double, double y) { return rgb(0xC8B48C, smooth(690, 740, y)); });
    pine(canvas, {1220, 800}, 420, -0.2);
    Ink::draw(canvas, 2.8, [](Ink& ink) {
        ink.at({870, 790}, [&] {
            ink.both([&] {
                for (const auto& [x, top] : {Spot{250, -290}, {110, -400}}) {
                    ink.cord(Line{{x, 0}, {x, top}}, 28, palette::vermilion);
                    ink.shape(Path(Line{{x - 26, -56}, {x + 26, -56}, {x + 32, 6}, {x - 32, 6}}, true), rgb(0xCFCABC));
                }
                ink.shape("=110,-280 270,-280 270,-240 110,-240", palette::azurite,
                          [&] { cloudCurl(ink, {186, -260, 0, 0.6}, brass); });
            });
            ink.shape("|=0,-390 134,-390 134,-306 0,-306", palette::azurite);
            ink.shape("|=0,-378 104,-378 104,-318 0,-318", palette::deepLacquer, [&] {
                for (double x = -123; const char* word : {"天", "道", "酬", "勤"})
                    ink.write(word, x += 49, -348, 44, palette::lightGold);
            });
        });
    });
    for (const double x : {650.0, 1090.0})
        roof(canvas, {.eave = {x, 512}, .width = 200, .height = 46});
    roof(canvas, {.eave = {870, 402}, .width = 390, .height = 76});
}

constexpr EventLook rollCall{RollCall::EVENT, "校场点卯", &drillYard},
    divination{Divination::EVENT, "锦屏生霞", &paintedScreen}, diligent{"HuoyueTequan", "活跃特权", &gateOfHonour};

// --- The gifts of the first days

constexpr struct
{
    const char *id, *name, *prop;
    int num, fromHour;
} gifts[]{{"denglu1", "初见之礼", "prop1023", 1, 0},  {"denglu2", "再会之礼", "prop1009", 5, 8},
          {"denglu3", "三顾之礼", "prop1081", 2, 0},  {"denglu4", "四方之礼", "prop1013", 6, 0},
          {"denglu5", "五福之礼", "prop23012", 1, 0}, {"denglu6", "六合之礼", "prop1016", 8, 0},
          {"denglu7", "七星之礼", "prop1082", 2, 0},  {"denglu8", "宝剑出匣", "prop20214", 1, 0},
          {"denglu9", "久长之礼", "prop1083", 1, 0}};

void addGifts(Quests& all)
{
    const auto playDay = [](const char* sign, int day) { return term("dataComp", day, sign, "4 play playDays"); };
    for (int day = 1; const auto& [id, name, prop, num, fromHour] : gifts) {
        all.push_back({.id = id,
                       .name = name,
                       .speaker = steward,
                       .kind = Quest::side,
                       .city = offTheMap,
                       .start = {playDay("==", day)},
                       .close = {playDay(">", day)},
                       .finish = {hours(fromHour, 24)},
                       .reward = {item(prop, num), gold(10 + 10 * day), money(1000 + 1000 * day), item(diligence, 10)},
                       .action = opensScreen,
                       .actionData = "BtlDengLuLiBao"});
        ++day;
    }
}

constexpr int giftWidth = 680, giftHeight = 540;

void swordOnItsRack(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.7, .clouds = 0.1});
    halo(canvas, {-20, 110, 720, 400}, rgb(0xFFC060, 0.6));
    Ink::draw(canvas, 2.6, [](Ink& ink) {
        ink.at({340, 400}, [&] {
            ink.both([&] { ink.shape("84,0! 92,-50 78,-84! 124,-84! 112,-50 122,0!", palette::darkVermilion); });
            ink.shape("|=0,-8 190,-8 210,20 0,20", palette::vermilion,
                      [&] { brocade(ink, {-210, -8, 420, 28}, 26, brass); });
        });
    });
    Ink::fit(canvas, {50, 236, 580, 140}, 2.6, [](Ink& ink) {
        const auto drawnOut = [](Spot spot) { return Spot{std::max(spot.x, 2 * spot.x - 40), spot.y}; };
        ink.warped(drawnOut, [&] { // its blade is short, to fit into a portrait
            ink.at({0, 0, 90},
                   [&] { held(ink, Held::sword, {.quality = 4, .accent = palette::vermilion, .hangs = -50}); });
        });
    });
    gildedLetters(canvas, "九日九礼", {340, 140}, {.size = 62, .bold = true});
    write(canvas, "第八日，宝剑相赠", {340, 206}, {.size = 32, .color = palette::paper});
}

// --- The roll call

constexpr struct
{
    const char *id, *name, *days;
} trainings[]{{"foot", "步卒操典", "列队 听鼓 辨旗 举盾 进退"},
              {"bow", "弓弩校射", "开弓 定靶 齐射 移靶 夜射 穿杨"},
              {"horse", "骑营驰突", "相马 上鞍 小跑 越壕 马射 冲阵 回马"},
              {"boat", "水军习流", "泅渡 操桨 张帆 接舷 火船"},
              {"siege", "攻守城池", "掘壕 立栅 架梯 撞门 守垛 巷战"},
              {"array", "八阵演武", "方阵 圆阵 雁行 鹤翼 锋矢 长蛇 合演"}};

// What each brings comes with the same diligence.
std::vector<std::pair<const char*, Value>> plans()
{
    return {{"押运饷银（铜钱）", money(4000)},
            {"下田助耕（粮草）", food(4000)},
            {"擂台较力（美酒）", item("prop1008", 3)},
            {"入山采药（丹药）", item("prop1012", 3)}};
}

constexpr struct
{
    const char *name, *daysLeft;
    int gold;
} cardPay[]{{"月卡俸禄", "yuekaRemainFun", 60}, {"季卡俸禄", "jikaRemainFun", 70}, {"年卡俸禄", "niankaRemainFun", 80}};

void addCards(Quests& all)
{
    for (std::size_t kind = 0; kind < std::size(cardPay); ++kind)
        all.push_back({.id = RollCall::cards[kind].missId,
                       .name = cardPay[kind].name,
                       .speaker = steward,
                       .kind = Quest::daily,
                       .city = withoutStart,
                       .finish = {measure(cardPay[kind].daysLeft, ">", 0)},
                       .action = opensScreen,
                       .actionData = RollCall::EVENT});
}

Value rollCallSettings()
{
    const Value all = rollCall.settings(), courses = rt::array(), names = rt::array(), ids = rt::array();
    for (const auto& [id, name, days] : trainings) {
        const auto texts = rt::split(days, " ");
        courses.push(rt::record({{"id", id}, {"name", name}, {"arr", rt::array({texts.begin(), texts.end()})}}));
    }
    for (const auto& [name, reward] : plans()) {
        ids.push(rt::textOf("dianmao_plan", ids.size()));
        names.push(name);
    }
    rt::merge(all, rt::record({{"trains", courses},
                               {"sltNum", 3},
                               {"signCost", 10},
                               {"trainPlans", names},
                               {"planRwdIds", ids},
                               {"comRwdId", "dianmao_eachDay"}}));
    return all;
}

// --- The divination

constexpr int vipForBoxes = 3;
constexpr struct
{
    const char *id, *token;
    int cities;
} boxes[]{
    {"jpsxVip0", "prop1023", 1}, {"jpsxVip1", "prop1081", 3}, {"jpsxVip2", "prop1082", 6}, {"jpsxVip3", "prop1083", 9}};

void addBoxes(Quests& all)
{
    for (const char* before = nullptr; const auto& [id, token, cities] : boxes) {
        all.push_back(
            {.id = id,
             .name = "大富大贵",
             .speaker = steward,
             .kind = Quest::side,
             .city = withoutStart,
             .finish = {measure("vipLevelFun", ">=", vipForBoxes), term("dataComp", cities, ">=", "9 any pvpGetCity")},
             .reward = {gold(50 + 30 * cities), item(token), item("prop1016", 1 + cities)},
             .action = opensScreen,
             .actionData = Divination::EVENT});
        if (before) all.back().finish.push_back(after(before));
        before = id;
    }
}

Value missions();

Value divinationSettings()
{
    constexpr int minute = 60, hour = 3600;
    const Value all = divination.settings(), ids = rt::array(), cities = rt::array(), rewards = rt::array(),
                rows = missions();
    for (const auto& box : boxes) {
        ids.push(box.id);
        cities.push(box.cities);
        rewards.push(rows[box.id]["rewardId"]);
    }
    rt::merge(all, rt::record({{"normalLingquTime", 24 * hour},
                               {"normalReward", 20},
                               {"yuanbaoTequanAdd", 2},
                               {"tongqianCoolTime", 10 * minute},
                               {"tongqianLingquTime", 2 * hour},
                               {"tongqianRwdNum", 2000},
                               {"tongqianTequanAdd", 2},
                               {"minTongqian", 40000},
                               {"LingquTongqianMaxTimes", 3},
                               {"vipNeed", vipForBoxes},
                               {"vipTaskIdArr", ids},
                               {"vipCityNeed", cities},
                               {"vipReward", rewards},
                               {"yuwaiVipRewardGap", 10},
                               {"yuwaiVipRewardBagId", "jpsx_extra"}}));
    return all;
}

// --- Privileges

void tallyOfReturn(Ink& ink, int grade) { things::tally(ink, grade, "返"); }
void lives(Ink& ink, int grade) { things::book(ink, grade, "列传"); }
void notice(Ink& ink, int grade) { things::letter(ink, grade, "贤"); }
void verdict(Ink& ink, int grade) { things::hangingScroll(ink, grade, "评"); }
void smallDrum(Ink& ink, int) { warDrum(ink); }

constexpr const char* tabs[]{"府库", "日课", "用人"};
constexpr struct Privilege
{
    const char *key, *name, *text;
    int tab, price, levels;
    things::Thing thing;
} privileges[]{
    {"cofferExtLmt", "钱库扩容", "钱库可多存五万铜钱", 0, 40, 3, &things::cash},
    {"barnExtLmt", "粮仓扩容", "粮仓可多存五万粮草", 0, 40, 3, &things::sack},
    {"dmRwdDouble", "点卯双赏", "每日点卯的赏赐加倍", 1, 150, 1, &smallDrum},
    {"jpsx200YB", "问卦双得", "问卦所得的元宝与救济的铜钱加倍", 1, 400, 1, &things::lots},
    {"ydpPingJiaRwdDouble", "品评双酬", "月旦评中品评他人的酬谢加倍", 1, 120, 1, &verdict},
    {"biographyExtCompNum", "列传多历", "列传每日可多破两战", 1, 200, 1, &lives},
    {"qiuXianYBHalfPrice", "求贤半价", "以元宝求贤只须半价", 2, 500, 1, &notice},
    {"dyqcExtNumLmt", "广开宴席", "大宴群臣可多请两位", 2, 160, 1, &things::wineJar},
    {"fhtFuHuoExtTimesLmt", "封侯再起", "每届封侯之战，头一次重整不扣元宝", 2, 300, 1, &tallyOfReturn},
};

void privilegeIcon(Canvas& canvas, const Privilege* privilege)
{
    constexpr Color grounds[]{palette::pine, palette::azurite, palette::plum};
    canvas.shade(canvas.box(), [&](double, double) { return grounds[privilege->tab]; });
    halo(canvas, canvas.box(), rgb(0xFFF0C8, 0.7));
    Ink::fit(canvas, canvas.box().inset(24), 2.2, [&](Ink& ink) { privilege->thing(ink, 3); });
}

// --- Tables

Quests claims()
{
    Quests all;
    for (const auto add : {&addGifts, &addCards, &addBoxes})
        add(all);
    return all;
}

Value missions()
{
    const Value rows = sealed(missionRows(claims(), "dailyRewards"));
    for (const auto& card : RollCall::cards)
        rows[card.missId].set("rewardId", card.rwdId);
    return rows;
}

Value packages()
{
    const Value all = rewardRows(claims());
    for (int index = 0; const auto& [name, reward] : plans())
        all.set(rt::textOf("dianmao_plan", index++), package({reward, item(diligence, 10)}));
    all.set("dianmao_eachDay", package({gold(10), item("prop1016"), item(diligence, 5)}));
    for (std::size_t kind = 0; kind < std::size(cardPay); ++kind)
        all.set(RollCall::cards[kind].rwdId, package({gold(cardPay[kind].gold)}));
    all.set("jpsx_extra", package({gold(200), item("prop1082")}));
    return all;
}

Value settings()
{
    const Value ids = rt::array(), onSale = rt::record(), pages = rt::array(), shop = diligent.settings();
    for (const auto& gift : gifts)
        ids.push(gift.id);
    for (const char* title : tabs)
        pages.push(rt::record({{"title", title}, {"items", rt::array()}}));
    for (const auto& [key, name, text, tab, price, levels, thing] : privileges) {
        pages[tab]["items"].push(key);
        onSale.set(key, rt::record({{"name", name},
                                    {"des", rt::textOf(text, "，永久有效。花 ◩", price, " 开启？")},
                                    {"prize", price},
                                    {"times", levels},
                                    {"iconUrl", key}}));
    }
    shop.set("costPropId", diligence);
    shop.set("tabs", pages);
    return rt::record({{"btlDengLuLiBaoList", ids},
                       {"privilege", onSale},
                       {"atvList", rt::record({{rollCall.name, rollCallSettings()},
                                               {divination.name, divinationSettings()},
                                               {diligent.name, shop}})}});
}

Value places()
{
    return rt::record({{rollCall.name, rollCall.places()},
                       {divination.name, divination.places()},
                       {diligent.name, diligent.places()}});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"btl_liupinbaojian_rack", giftWidth, giftHeight, &swordOnItsRack, {.painting = true}},
        {"btl_liupinbaojian_gleam", 200, 90, [](Canvas& canvas) { halo(canvas, canvas.box(), rgb(0xFFFFFF, 0.45)); }}};
    for (const EventLook& look : {rollCall, divination, diligent})
        look.addPictures(all);
    for (const Privilege& privilege : privileges)
        all.push_back(
            {rt::textOf("textures/tequanIcon/", privilege.key, ".atf"), 192, 192, with(&privilegeIcon, &privilege)});
    return all;
}

std::vector<Clip> clips()
{
    return {lit("btl_liupinbaojian_bg", "btl_liupinbaojian_rack", giftWidth, giftHeight, "btl_liupinbaojian_gleam",
                {420, 296})};
}

} // namespace

extern const Feature dailyRewards;
const Feature dailyRewards{.name = "dailyRewards",
                           .tables = {{"storyConfig1", &missions},
                                      {"consumeCon", &packages},
                                      {"basicPub", &settings},
                                      {"atvImgCoord", &places}},
                           .pictures = &pictures,
                           .clips = &clips};

} // namespace content
