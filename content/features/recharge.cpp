// The catalogue of recharges, a treasury of dark lacquer, and the seal and bell with which every claim ends.
#include "basic/usrdtsystem/rules/Recharge.h"
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Heaps.h"
#include "content/art/Materials.h"
#include "content/art/Plates.h"
#include "content/art/Symbols.h"
#include "content/make/Loops.h"
#include "content/make/Packages.h"
#include "content/make/With.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
namespace rules = game::rules::recharge;
using rt::Value;

// --- The catalogue

constexpr int goldForOne = 10; // "rmbCoef", for the texts
constexpr int prices[]{6, 30, 68, 128, 328, 648};
constexpr struct
{
    const char *key, *name, *prop, *text;
    int price;
} cards[]{{"monthCard", "月卡", "prop1034", "三十日每日俸禄", 30},
          {"seasonCard", "季卡", "prop1035", "九十日每日俸禄", 78},
          {"yearCard", "年卡", "prop1036", "一整年每日俸禄", 288}};

std::string keyOf(int price) { return rt::textOf("gold", price); }
int laterBonus(int price) { return price >= 68 ? price : 0; }

Value itemRow(const std::string& name, int price, const std::string& icon, std::vector<Value> bags, int place)
{
    return rt::record({{"name", name},
                       {"price", price},
                       {"Symbol0", "￥"},
                       {"weight", 100 - place},
                       {"iconUrl", icon},
                       {"bagList", rt::array(std::move(bags))}});
}

Value items()
{
    const Value all = rt::record();
    for (const int price : prices) {
        const std::string key = keyOf(price);
        const Value row = itemRow(rt::textOf(price * goldForOne, "元宝"), price, rt::textOf("payHeap", all.size()),
                                  {key + "_first"}, all.size());
        row.set("firstBonus", price * goldForOne);
        row.set("bonus", laterBonus(price));
        if (laterBonus(price)) row["bagList"].push(key + "_later");
        all.set(key, row);
    }
    for (const auto& [key, name, prop, text, price] : cards) {
        all.set(key, itemRow(name, price, rt::textOf("p", prop + 4), {rt::textOf(key, "_gold"), key}, all.size()));
        all[key].set("rwdId", rt::textOf("pay_", key));
    }
    return all;
}

Value bags()
{
    const auto bag = [](const std::string& text, int weight, const Value& condition = {}) {
        const Value terms = condition.truthy() ? rt::array({rt::record({{"item", condition}})}) : rt::array();
        return rt::record({{"comm", text}, {"weight", weight}, {"listType", 1}, {"ruleList", terms}});
    };
    const Value all = rt::record();
    for (const int price : prices) {
        const std::string key = keyOf(price);
        all.set(key + "_first",
                bag(rt::textOf("首次另赠", price * goldForOne), 1, rt::array({"function", "casePayNo", key})));
        if (laterBonus(price))
            all.set(key + "_later",
                    bag(rt::textOf("另赠", laterBonus(price)), 1, rt::array({"function", "casePayYes", key})));
    }
    for (const auto& card : cards) {
        all.set(rt::textOf(card.key, "_gold"), bag(rt::textOf("即得", card.price * goldForOne, "元宝"), 2));
        all.set(card.key, bag(card.text, 1));
    }
    return all;
}

Value packages()
{
    const Value all = rt::record();
    for (const auto& card : cards)
        all.set(rt::textOf("pay_", card.key), package({item(card.prop)}));
    return all;
}

Value flag() { return rt::record({{rules::PRETENDED, 1}}); }
Value counters() { return rt::record({{rules::TOTAL, rt::record({{"type", 2}})}}); }

// --- Pictures

void ingotHeap(Canvas& canvas, int rows)
{
    halo(canvas, canvas.box().inset(40 - 6 * rows), rgb(0xFFD870, 0.25 + 0.08 * rows));
    const double size = (140 + 17.0 * rows) / (0.26 + 0.74 * rows);
    heap(canvas, &ingot, {128, 186 + 5.0 * rows}, rows, size);
}

// A band for the line that says that nothing is paid, and below it a shelf.
void treasury(Canvas& canvas)
{
    const Box all = canvas.box();
    lacquer(canvas, all, {.depth = 0.8, .clouds = 0.1});
    halo(canvas, {480, 40, 340, 260}, rgb(0xFFC860, 0.4));
    heap(canvas, &ingot, {668, 202}, 4, 50);
    canvas.shade({0, 0, all.width, 56}, [](double, double) { return palette::darkVermilion; });
    for (const double y : {56.0, all.height - 2})
        goldRule(canvas, {-80, y}, {all.width + 80, y}, 3);
}

void itemGround(Canvas& canvas)
{
    {
        const Saved saved(canvas);
        notchedPath(canvas, canvas.box().inset(2), 10);
        cairo_clip(canvas);
        lacquer(canvas, canvas.box(), {.depth = 1, .clouds = 0.06});
    }
    goldFrame(canvas, canvas.box().inset(2), {.alpha = 0.85});
}

void badge(Canvas& canvas)
{
    plate(canvas, canvas.box().inset(2), {.notch = 16});
    write(canvas, "贵宾", {62, 36}, {.size = 30, .color = palette::lightGold, .bold = true});
}

void paperSeal(Canvas& canvas, const char* words)
{
    seal(canvas, canvas.box().inset(6), words, {.wear = 0.25, .ground = palette::paper});
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{
        {"pay_treasury", 720, 206, &treasury},
        {"pay_item", 220, 330, &itemGround, {.grid = {30, 30, 160, 270}}},
        {"pay_price",
         200,
         48,
         [](Canvas& canvas) { plate(canvas, canvas.box().inset(1)); },
         {.grid = {20, 20, 160, 8}}},
        {"pay_vip_badge", 124, 124, &badge},
        {"pay_veil", 8, 8,
         [](Canvas& canvas) { canvas.shade(canvas.box(), [](double, double) { return palette::deepLacquer; }); }},
        {"pay_vip_rays", 260, 260, [](Canvas& canvas) { rays(canvas, palette::lightGold); }},
        {"pay_vip_seal", 170, 170, with(&paperSeal, "贵宾/晋位")},
        {"claim_seal", 130, 130, with(&paperSeal, "赏")}};
    for (int i = 0; i < std::ssize(prices); ++i)
        all.push_back({rt::textOf("textures/payIcon/payHeap", i, ".atf"), 256, 256, with(&ingotHeap, i + 1)});
    return all;
}

std::vector<Clip> clips()
{
    constexpr int forLong = 100'000;
    Layer fading = stamped("claim_seal", 80, 80);
    fading.poses.insert(fading.poses.end(), {{28, 80, 80}, {38, 80, 80, 1, 1, 0, 0}});
    return {{.name = "claim_seal", .width = 160, .height = 160, .frames = 38, .layers = {fading}},
            {.name = "pay_vip_rise",
             .width = 260,
             .height = 260,
             .loop = forLong,
             .layers = {still("pay_vip_rays", 130, 130), stamped("pay_vip_seal", 130, 130)}}};
}

sound::Tape sealAndBell()
{
    Dice dice("claim_bell");
    sound::Tape tape(2);
    tape.add(sound::wood(dice, 190, 0.15), 0.24, 0.9);
    tape.add(sound::bell(dice, 784, 1.6), 0.34, 0.6);
    return tape;
}

std::vector<Sound> sounds() { return {{"claim_bell", &sealAndBell}}; }

} // namespace

extern const Feature recharge;
const Feature recharge{.name = "recharge",
                       .tables = {{rules::ITEMS, &items},
                                  {rules::BAGS, &bags},
                                  {"consumeCon", &packages},
                                  {"srvdiff", &flag},
                                  {"analyticsType", &counters}},
                       .pictures = &pictures,
                       .clips = &clips,
                       .sounds = &sounds};

} // namespace content
