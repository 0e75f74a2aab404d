// The merchants' road: twelve goods, the ten cities that make and want them, and the caravan at the gate.
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/gcondt/ConWorldTradeBase.h"
#include "basic/usrdtsystem/rules/Trade.h"
#include "content/art/Bystanders.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Looks.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/art/Plates.h"
#include "content/art/Scenes.h"
#include "content/art/Things.h"
#include "content/features/land.h"
#include "content/make/EventLook.h"
#include "content/make/Quests.h"
#include "content/sound/Instruments.h"
#include "runtime/value/Text.h"

#include <deque>

namespace content {

namespace {

using namespace art;
using rt::Value;
namespace trade = game::rules::trade;
using Markets = game::ConWorldTradeBase;

// --- Goods and markets

enum Kind // as items.cpp names them
{
    provisions,
    crafts,
    rarities
};
constexpr struct Ware
{
    const char *id, *name, *unit;
    Kind kind;
    int quality, price; // where it is made
    const char *madeIn, *wantedIn, *intro;
    trade::Currency currency = trade::COPPER;
} wares[]{
    {"prop5001", "海盐", "引", provisions, 0, 60, "谯郡", "樊城 云中 汉中", "煮海而成，越往内陆越值钱。"},
    {"prop5002", "春茶", "篓", provisions, 1, 150, "新野", "樊城 宛城 云中", "雨前新摘，塞外人肯拿马来换。"},
    {"prop5003", "蜀锦", "匹", crafts, 2, 400, "汉中", "许昌 云中", "一寸锦，一寸金，翻山越岭而来。"},
    {"prop5004", "药材", "担", provisions, 1, 200, "谯郡", "襄阳 长安", "深山所采，兵荒之年最是抢手。"},
    {"prop5005", "铁器", "件", crafts, 2, 320, "宛城", "新野 襄阳 柴桑", "锅釜犁锄，家家少不得。"},
    {"prop5006", "骏马", "匹", rarities, 3, 1000, "云中", "许昌 柴桑", "草原良驹，过了江便身价倍增。"},
    {"prop5007", "青瓷", "件", crafts, 1, 180, "樊城", "新野 许昌", "雨过天青色，一路要用稻草裹好。"},
    {"prop5008", "竹纸", "刀", crafts, 0, 90, "柴桑", "宛城 谯郡", "嫩竹捣成，比绢便宜，比简轻。"},
    {"prop5009", "漆器", "套", crafts, 2, 360, "襄阳", "谯郡 长安", "髹漆百遍，照得见人影。"},
    {"prop5010", "貂裘", "领", rarities, 2, 520, "云中", "柴桑 长安", "风雪不侵，贵人冬日离不得。"},
    {"prop5011", "明珠", "颗", rarities, 3, 20, "樊城", "襄阳 许昌 长安", "汉水老蚌所生，夜里自有微光。", trade::GOLD},
    {"prop5012", "沉香", "匣", rarities, 3, 30, "许昌", "汉中 长安", "一钱入炉，满殿三日不散。", trade::GOLD},
};

const City& cityNamed(std::string_view name) { return *std::ranges::find(land(), name, &City::name); }

std::string routeOf(const Ware& ware)
{
    return rt::textOf("贩自", ware.madeIn, "，销往", rt::replaceAll(ware.wantedIn, " ", "、"));
}

// For the help: in a market nobody sees where a good is wanted before he has bought it.
Value words()
{
    std::string routes;
    for (const Ware& ware : wares)
        routes += rt::textOf(routes.empty() ? "" : "\n", ware.name, "：", routeOf(ware), "。");
    return rt::record({{"sgtx_routes", routes}});
}

Value items()
{
    const Value all = rt::record();
    for (const Ware& ware : wares)
        all.set(ware.id, rt::record({{"name", ware.name},
                                     {"liangci", ware.unit},
                                     {"mainType", int(game::ConPropBase::MAIN_TYPE_SGTX_GOOD)},
                                     {"extType", int(ware.kind)},
                                     {"quality", ware.quality},
                                     {"prize", 0}, // only markets buy it
                                     {"iconId", rt::textOf("p", ware.id + 4)},
                                     {"intro", rt::textOf(ware.intro, routeOf(ware), "。")}}));
    return all;
}

// A good is the dearer the farther it has come. A city asks for so much of it that all that it buys brings the trader
// about what it would pay in taxes in a day; and its maker has enough for two such cities.
Value worldTrade()
{
    constexpr double leastMarkUp = 1.35, distanceThatDoubles = 5000, copperForGold = 100;
    const Value all = rt::record();
    const auto enter = [&](const City& city, const Ware& ware, int type, int price, int num) {
        all.ensure(city.key())
            .set(ware.id,
                 rt::record({{"type", type}, {"prizeType", int(ware.currency)}, {"price", price}, {"num", num}}));
    };
    for (const Ware& ware : wares) {
        const City& maker = cityNamed(ware.madeIn);
        int stock = 0;
        for (const std::string& name : rt::split(ware.wantedIn, " ")) {
            const City& city = cityNamed(name);
            const double distance = std::hypot(city.east - maker.east, city.south - maker.south);
            const int price = int(ware.price * (leastMarkUp + distance / distanceThatDoubles));
            const double gain = (price - ware.price) * (ware.currency == trade::GOLD ? copperForGold : 1);
            const auto goods = std::ranges::count_if(
                wares, [&](const Ware& other) { return std::string_view(other.wantedIn).find(name) != name.npos; });
            const double taxes = 600 * (4 + 2 * city.level + city.level * city.level / 2);
            const int demand = std::clamp(int(taxes / double(goods) / gain), 2, 200);
            enter(city, ware, Markets::TRADE_TYPE_IN_PUT, price, demand);
            stock = std::max(stock, demand);
        }
        enter(maker, ware, Markets::TRADE_TYPE_OUT_PUT, ware.price, std::min(stock * 3 / 2, 200));
    }
    return all;
}

// Each market opens anew every day while he holds its city.
Value missions()
{
    std::deque<std::string> names; // to which the rows point
    quest::Quests all;
    for (const Value table = worldTrade(); const auto& [cityKey, goods] : table.entries()) {
        const char* city = names.emplace_back(cityKey.text()).c_str();
        all.push_back({.id = names.emplace_back(rt::textOf("market_", city)).c_str(),
                       .name = "集市",
                       .speaker = "g1008",
                       .kind = quest::Quest::daily,
                       .city = city,
                       .start = {quest::owns(city)},
                       .close = {quest::measure("missionStartBetweenDay", ">=", 1)},
                       .times = "每日换行情",
                       .action = game::ConMissionBase::ACTION_TYPE_RUN_MODULE,
                       .actionData = trade::EVENT});
    }
    return quest::missionRows(all, "markets");
}

// --- Pictures

// It walks to the left, and stands on the origin.
void camel(Ink& ink, const Color& coat, const Color& cloth, double stride)
{
    const auto leg = [&](double x, double swing, const Color& color) {
        ink.cord(Line{{x, -112}, {x + swing * 0.3 - 4, -58}, {x + swing, -8}}, 17, color);
        ink.shape(oval(x + swing - 5, -5, 14, 7), darker(color, 0.25));
    };
    leg(-44, stride, darker(coat, 0.2));
    leg(66, -stride, darker(coat, 0.2));
    ink.lock("88,-146 104,-120 102,-78", 11, darker(coat, 0.3));
    leg(-56, -stride, coat);
    leg(54, stride, coat);
    ink.shape("-70,-150 -52,-196 -30,-208 -10,-176 14,-174 36,-206 60,-194 90,-146 76,-100 10,-88 -66,-98 -116,-122 "
              "-138,-172 -142,-200! -178,-198 -186,-216 -156,-236 -120,-230 -112,-196 -98,-158",
              coat, [&] { ink.flat(ragged("-140,-180 -112,-140 -74,-116 -70,-90 -150,-110", 9), darker(coat, 0.25)); });
    ink.shape("-126,-232! -116,-250! -112,-226!", coat);
    ink.flat(oval(-150, -220, 3.4), palette::ink);
    ink.line("-184,-207 -164,-208", 2);
    ink.even("-166,-230 -160,-200", 4, coral);
    ink.shape("=-34,-180 40,-180 50,-104 -42,-104", cloth, [&] {
        ink.even("-44,-114 52,-114", 7, brass);
        brocade(ink, {-44, -180, 96, 60}, 26, brass);
    });
    for (const double x : {-28, 4, 34})
        tassel(ink, {x, -104, 0, 0.36}, coral);
    ink.shape(oval(2, -186, 40, 26), dye::hemp, [&] { ink.both([&] { ink.even("16,-214 18,-158", 4, hide); }); });
    ink.gem(-122, -128, 9, brass); // its bell
}

void caravan(Canvas& canvas)
{
    sky(canvas, {330, 250}, 700);
    const Light dust{.high = rgb(0x9A6A4A), .middle = rgb(0xB88A52), .low = rgb(0xD2B078)};
    range(canvas, {.room = {-60, 200, 1400, 380}, .mountains = 7, .haze = 0.55}, dust);
    tower(canvas, {.foot = {900, 400}, .width = 340});
    wall(canvas, {.box = {380, 390, 1040, 270}, .gate = 150});
    for (const double x : {620, 1170})
        banner(canvas, {.foot = {x, 392}, .height = 170, .sign = "市"});
    canvas.shade({0, 640, EventLook::width, 170}, [](double, double y) {
        return mix(rgb(0xE0C48E), rgb(0xB8925A), (y - 640) / 170).faded(std::min((y - 640) / 22, 1.0));
    });
    birds(canvas, {180, 150}, 5, 10, 50);
    Ink::draw(canvas, 2.6, [](Ink& ink) {
        ink.at({250, 712, 0, 0.55}, [&] { camel(ink, rgb(0xB88E58), dye::green, 14); });
        ink.at({1220, 730, 0, 0.8}, [&] { camel(ink, rgb(0xE0CCA4), dye::teal, -16); });
        ink.at({610, 766, 0, 0.66},
               [&] { mirrored(ink, [&] { merchant(ink, {.robe = dye::blue, .trim = coral, .hasBeard = true}); }); });
        ink.at({1000, 782, 0, 1.05}, [&] { camel(ink, rgb(0xC4925A), dye::red, 18); });
    });
}
constexpr EventLook look{"shanggutianxia", "商贾天下", &caravan};

void heldCard(Canvas& canvas) // of something that he has
{
    notchedPath(canvas, canvas.box().inset(2), 7);
    canvas.use(rgb(0xF7E2AC));
    cairo_fill_preserve(canvas);
    canvas.use(palette::vermilion);
    cairo_set_line_width(canvas, 2.5);
    cairo_stroke(canvas);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"atv_tag", 190, 64, [](Canvas& canvas) { plate(canvas, {-12, 1, 200, 62}); }},
                             {"skill_selected", 80, 80, &heldCard, {.grid = {24, 24, 32, 32}}}};
    look.addPictures(all);
    return all;
}

Value settings() { return rt::record({{"atvList", rt::record({{trade::EVENT, look.settings()}})}}); }
Value places() { return rt::record({{trade::EVENT, look.places()}}); }

sound::Tape abacus()
{
    Dice dice("sgtx_abacus");
    sound::Tape tape(0.16);
    for (const auto& [at, pitch] : {std::pair{0.0, 1900}, {0.028, 2500}, {0.064, 2150}})
        tape.add(sound::wood(dice, pitch, 0.06), at, 0.7 - 4 * at);
    return tape;
}
std::vector<Sound> sounds() { return {{"sgtx_abacus", &abacus}}; }

} // namespace

extern const Feature markets;
const Feature markets{.name = "markets",
                      .tables = {{"propCon", &items},
                                 {"worldTrade", &worldTrade},
                                 {"storyConfig1", &missions},
                                 {"language", &words},
                                 {"basicPub", &settings},
                                 {"atvImgCoord", &places}},
                      .pictures = &pictures,
                      .sounds = &sounds};

} // namespace content
