// Guilds: their rules, and the banners and devices of which their emblems are made.
#include "basic/usrdtsystem/rules/Guilds.h"
#include "content/art/Emblems.h"
#include "content/art/Looks.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/make/Packages.h"
#include "content/make/With.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using namespace art;
using rt::Value;

// --- Rules

struct Welfare // what the sender pays, and what each member gets
{
    int price, guildMoney, gameMoney;
};
constexpr Welfare welfares[] = {{30, 10, 1000}, {100, 40, 4000}, {300, 150, 15000}};
std::string welfareId(const Welfare& welfare) { return rt::textOf("gangWelfare", &welfare - welfares); }

Value gifts()
{
    const Value all = rt::record();
    for (const Welfare& each : welfares)
        all.set(welfareId(each), package({item("prop1001", each.guildMoney), money(each.gameMoney)}));
    return all;
}

// A right names the positions that have it: 0 master, 1 deputy, 2 member, -1 of another guild, -2 of none.
void grantRights(const Value& settings)
{
    const auto grant = [&](std::initializer_list<Value> positions, std::string_view rights) {
        for (const auto& right : rt::split(rights, " "))
            settings.set(right + "PowArr", rt::array(positions));
    };
    grant({-2}, "apply create");
    grant({-2, -1, 0, 1, 2}, "searchGang searchMem detail");
    grant({0, 1, 2}, "donate exit");
    grant({0, 1}, "changeNotice lvUp welfare mail kickMem dealApply");
    grant({0}, "changeName changeIcon dis appoint tranMaster");
}

Value settings()
{
    const Value levels = rt::array(), prices = rt::array(), rewards = rt::array();
    for (int level = 0; level < 10; ++level)
        levels.push(rt::record({{"totalExp", 1000 * level * (level + 1)}, {"genNumLmt", 10 + 3 * level}}));
    for (const Welfare& each : welfares) {
        prices.push(each.price);
        rewards.push(welfareId(each));
    }
    const Value all = rt::record({{"lvIndexCfg", levels},
                                  {"expelLmtObj", rt::record({{"0", 1}, {"3", 2}, {"5", 4}})},
                                  {"creatVipLimit", 0},
                                  {"getGangDtTimeInterval", 10},
                                  {"deputyLimit", 2},
                                  {"gangNmMinChar", 4},
                                  {"gangNmMaxChar", 12},
                                  {"noticeMaxChars", 120},
                                  {"changeNamePrice", 200},
                                  {"changeIconPrice", 50},
                                  {"changeNoticePrice", 2},
                                  {"levelUpPrice", 100},
                                  {"mailMemPrice", 10},
                                  {"donatePrice", 10},
                                  {"donateGain", 20},
                                  {"donateScore", 200},
                                  {"donateDayBasicTimes", 5},
                                  {"welfarePriceArr", prices},
                                  {"welfareRwdArr", rewards}});
    grantRights(all);
    return rt::record({{"gang", all}});
}

// --- Banners. Each hangs from a bar and has a pale disc, on which any device can be read.

constexpr int bannerWidth = 160, bannerHeight = 200, deviceSide = 96;
constexpr int kinds = game::rules::guilds::Emblem::kinds;

constexpr const char* cuts[] = {
    "|=0,-80 60,-80 60,54 0,94",                         // a point
    "|=0,-80 60,-80 60,94 0,60",                         // a swallow's tail
    "|0,-80! 60,-80! 62,30 42,74 0,92",                  // round
    "|=0,-80 60,-80 60,88 40,64 20,90 0,66",             // teeth
    "|0,-80! 62,-80! 54,0 66,76! 30,70 0,94!",           // waisted
    "|=0,-80 60,-80 60,62 38,62 38,78 18,78 18,92 0,92", // steps
};
constexpr Color silks[] = {dye::red,  dye::blue,   dye::green, dye::violet, dye::black, dye::orange, dye::teal,
                           dye::wine, dye::yellow, dye::navy,  dye::moss,   dye::sky,   dye::brown};

void weave(Ink& ink, int pattern, const Color& silk)
{
    const Color thread = lighter(silk, 0.3), shadow = darker(silk, 0.3);
    switch (pattern) {
    case 0: return brocade(ink, {-66, -80, 132, 176}, 30, thread);
    case 1: return ink.flat("=0,-80 70,-80 70,96 0,96", shadow);
    case 2: return scaleRows(ink, {-66, 26, 132, 72}, 22, shadow);
    case 3: return ink.flat("=-70,-80 -30,-80 70,56 70,96 44,96 -70,-50", thread);
    default: return ink.both([&] { ink.even("34,-80 34,96", 13, shadow); });
    }
}

// The three lists have lengths without a common divisor, so no two banners are alike.
void banner(Canvas& canvas, int number)
{
    const Path cut = cuts[number % std::ssize(cuts)];
    const Color silk = silks[number % std::ssize(silks)];
    Ink::draw(canvas, 2.2, [&](Ink& ink) {
        ink.at({bannerWidth / 2.0, bannerHeight / 2.0}, [&] {
            ink.shape(cut, silk, [&] {
                weave(ink, number % 5, silk);
                ink.even(cut.traced(true), 13, brass);
            });
            ink.metal(oval(0, -12, 50), brass);
            ink.tile(oval(0, -12, 45), ivory);
            ink.cord("-68,-82 68,-82", 10, wood);
            ink.both([&] { ink.metal(oval(69, -82, 7.5), brass); });
            ink.gem(0, -85, 9, coral);
        });
    });
}

// --- Devices

using Device = void (*)(Ink&);

template <things::Thing draw, int grade>
void graded(Ink& ink)
{
    draw(ink, grade);
}

template <char32_t word, const Color& ground>
void lettered(Ink& ink)
{
    ink.shape(oval(0, 0, 70), ground,
              [&] { ink.write(rt::fromCodePoints(std::u32string(1, word)), 0, 0, 104, ivory); });
}

constexpr Device devices[kinds] = {
    &emblems::crossedSwords,
    &emblems::gateTower,
    &emblems::helmet,
    &graded<things::wineJar, 1>,
    &emblems::warDrum,
    &emblems::monster,
    &emblems::star,
    &graded<things::horse, 4>,
    &emblems::plumBranch,
    &emblems::featherFan,
    &emblems::mask,
    &emblems::jadeSeal,
    &emblems::moon,
    &emblems::anvil,
    &emblems::target,
    &emblems::foldingFan,
    &graded<things::cauldron, 3>,
    &graded<things::crossbow, 3>,
    &graded<things::pendant, 2>,
    &graded<things::ingots, 0>,
    &graded<things::twoFishPill, 3>,
    &graded<things::artOfWar, 1>,
    &emblems::mountains,
    [](Ink& ink) { beastFace(ink, {}, brass); },
    [](Ink& ink) { flame(ink, {}, coral); },
    [](Ink& ink) { art::blossom(ink, {}, dye::rose); },
    &lettered<U'龙', dye::blue>,
    &lettered<U'虎', dye::orange>,
    &lettered<U'义', dye::red>,
    &lettered<U'忠', dye::green>,
    &lettered<U'霸', dye::black>,
};

void device(Canvas& canvas, int number) { Ink::fit(canvas, canvas.box().inset(9), 1.6, devices[number]); }

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    for (int i = 0; i < kinds; ++i)
        all.push_back({rt::textOf("gang_banner_", i), bannerWidth, bannerHeight, with(&banner, i)});
    for (int i = 0; i < kinds; ++i)
        all.push_back({rt::textOf("gang_device_", i), deviceSide, deviceSide, with(&device, i)});
    return all;
}

} // namespace

extern const Feature guilds;
const Feature guilds{
    .name = "guilds", .tables = {{"basicPub", &settings}, {"consumeCon", &gifts}}, .pictures = &pictures};

} // namespace content
