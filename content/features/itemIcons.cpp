// The pictures of items, of goods and of the kinds of wealth.
#include "content/features/itemIcons.h"

#include "content/art/Emblems.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/art/Weapons.h"
#include "content/features/equipment.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using namespace art;
using namespace art::things;
using Drawing = std::function<void(Ink&)>;

constexpr int side = 160;

void purse(Ink& ink, int) { emblems::pouch(ink); }
void weaponCase(Ink& ink, int) { emblems::gift(ink, palette::plum); }

void crate(Ink& ink, int)
{
    ink.at({0, -44, 0, 0.7}, [&] { ironBars(ink, 1); });
    ink.shape("=-74,-22 74,-22 68,62 -68,62", wood, [&] {
        for (const double y : {6, 34})
            ink.even(Line{{-74, y}, {74, y}}, 2.5, hide);
    });
    ink.both([&] { ink.metal("=48,-24 64,-24 60,64 44,64", iron); });
    ink.write("料", 0, 20, 52, ivory);
}

struct Plain
{
    int number; // of "prop1000"
    Thing draw;
    int grade = 0;
};
constexpr Plain plainThings[] = {
    {600, &soul},          {1000, &soul, 1},      {1008, &wineJar, 0},   {1009, &wineJar, 1},   {1010, &wineJar, 2},
    {1011, &wineJar, 3},   {1050, &fireWine, 0},  {1051, &fireWine, 1},  {1052, &fireWine, 2},  {1053, &fireWine, 3},
    {1012, &pill, 0},      {1013, &pill, 1},      {1014, &pill, 2},      {1015, &pill, 3},      {1049, &pill, 4},
    {1070, &pill, 5},      {1054, &greatPill, 0}, {1055, &greatPill, 1}, {1056, &greatPill, 2}, {1057, &greatPill, 3},
    {1058, &greatPill, 4}, {1071, &greatPill, 5}, {1041, &powder, 1},    {1302, &commandArrow}, {1316, &twoFishPill, 3},
    {1317, &counters, 1},  {1320, &dice},         {5001, &sack},         {5002, &teaBasket},    {5003, &bolt, 3},
    {5004, &herbs},        {5005, &cauldron},     {5006, &horse, 5},     {4001, &ironBars, 0},  {4002, &ironBars, 1},
    {4003, &ironBars, 2},  {4011, &logs, 0},      {4012, &logs, 1},      {4013, &logs, 2},      {4021, &bolt, 0},
    {4022, &bolt, 1},      {4023, &bolt, 2},      {1401, &purse},        {1402, &crate},        {1403, &weaponCase},
    {5007, &vase},         {5008, &paperReam},    {5009, &lacquerBox},   {5010, &furCoat},      {5011, &pearl},
    {5012, &incense},
};

struct Inscribed
{
    int number;
    void (*draw)(Ink&, int, std::string_view);
    int grade;
    const char* word;
};
constexpr Inscribed inscribedThings[] = {
    {1001, &medal, 1, "盟"},  {1016, &tally, 2, "晋"},         {1063, &tally, 1, "初"},  {1023, &tally, 4, "贤"},
    {1018, &book, 3, "兵法"}, {1020, &letter, 2, "悟"},        {1319, &letter, 1, "博"}, {7102, &letter, 3, "金"},
    {1033, &charm, 5, "护"},  {1034, &card, 2, "月"},          {1035, &card, 3, "季"},   {1036, &card, 4, "年"},
    {1080, &charm, 0, "良"},  {1081, &charm, 1, "英"},         {1082, &charm, 2, "俊"},  {1083, &charm, 3, "名"},
    {1084, &charm, 4, "神"},  {1321, &hangingScroll, 0, "忘"},
};

// Of the forge's treatments and marks.
void sealKey(Ink& ink, int) { emblems::key(ink); }
void masterSeal(Ink& ink, int) { medal(ink, 3, "固"); }
void pass(Ink& ink, int) { tally(ink, 1, "通"); }

struct Other
{
    const char* path;
    Thing draw;
    int grade;
};
constexpr Other others[] = {
    {"propIcon/pHoujia", &armour, 3},     {"propIcon/pCuifu", &cauldron, 0}, {"propIcon/pJiefeng", &sealKey, 0},
    {"propIcon/pGuyuan", &masterSeal, 0}, {"propIcon/pTongxing", &pass, 0},  {"goodIcon/s1001", &sack, 1},
    {"goodIcon/s2001", &cash, 0},         {"goodIcon/s2002", &chest, 0},     {"goodIcon/s2003", &chest, 3},
    {"payIcon/pay01", &ingots, 0},        {"payIcon/pay02", &ingots, 1},     {"payIcon/pay03", &ingots, 2},
    {"payIcon/pay05", &chest, 4},         {"moneyIcon/food", &sack, 1},      {"moneyIcon/gameMoney", &cash, 0},
    {"moneyIcon/userMoney", &ingots, 0},
};

// --- Equipment. Weapons lie aslant, with short shafts, so that their heads fill the picture.

// The older ones lie the other way.
template <Held what, bool isOld = false>
void weapon(Ink& ink, int quality)
{
    const double degrees = isOld ? -45 : 45, width = what == Held::fan ? 1 : 1.3;
    ink.at({0, 0, what == Held::fan ? degrees / 2 : degrees}, [&] {
        ink.warped([&](Spot s) { return Spot{s.x * width, s.y}; },
                   [&] { held(ink, what, {quality, accentOf(quality), 0, 96, degrees * -2.8, isOld}); });
    });
}

struct Gear
{
    int extType, equType;
    Thing draw, older = nullptr; // of weapons that are never forged
    constexpr bool isA(const EquipmentKind& kind) const { return extType == kind.extType && equType == kind.equType; }
};
constexpr Gear gears[] = {
    {0, 0, &weapon<Held::glaive>, &weapon<Held::sabres, true>},
    {0, 1, &weapon<Held::spear>, &weapon<Held::spear, true>},
    {0, 2, &weapon<Held::sword>, &weapon<Held::sword, true>},
    {0, 3, &weapon<Held::halberd>, &weapon<Held::axe, true>},
    {0, 4, &weapon<Held::fan>, &weapon<Held::fan, true>},
    {1, 0, &weapon<Held::bow>},
    {1, 1, &crossbow},
    {2, 0, &armour},
    {2, 1, &robe},
    {3, 0, &horse},
    {4, 0, &pendant},
    {4, 1, &artOfWar},
    {5, 0, &dressSword},
};
constexpr const Gear* gearOf(const EquipmentKind& kind)
{
    return std::ranges::find_if(gears, [&](const Gear& gear) { return gear.isA(kind); });
}
static_assert(std::ranges::none_of(equipmentKinds, [](const auto& kind) { return gearOf(kind) == std::end(gears); }));

// --- Pictures

Picture icon(const std::string& path, Drawing drawing, int quality = 0)
{
    return {"textures/" + path + ".atf", side, side, [=](Canvas& canvas) {
                Ink::fit(canvas, canvas.box().inset(9), 2.2, drawing);
                if (quality < 3) return;
                Ink::draw(canvas, 1, [&](Ink& ink) {
                    sparkle(ink, {26, 28, 0, 0.5});
                    if (quality == 4) sparkle(ink, {136, 130, 0, 0.4});
                });
            }};
}

Picture drawingOf(const std::string& path, Thing thing, int quality)
{
    return {"textures/" + path + ".atf", side, side, [=](Canvas& canvas) {
                Ink::fit(canvas, canvas.box().inset(6), 2.2, [&](Ink& ink) { blueprint(ink, quality); });
                Ink::fit(canvas, canvas.box().inset(28), 1.3, [&](Ink& ink) { thing(ink, quality); });
            }};
}

std::string pathOf(const std::string& itemId) { return "propIcon/p" + itemId.substr(4); }

void addEquipment(std::vector<Picture>& all, const EquipmentKind& kind, int quality)
{
    const Gear& gear = *gearOf(kind);
    const Thing thing = gear.draw;
    all.push_back(icon(pathOf(equipmentId(kind, quality)), [=](Ink& ink) { thing(ink, quality); }, quality));
    if (gear.older)
        all.push_back(icon(pathOf(olderWeaponId(kind, quality)), [=](Ink& ink) { gear.older(ink, quality); }));
    if (isForged(kind) && quality >= forgedFrom)
        all.push_back(drawingOf(pathOf(drawingId(kind, quality)), thing, quality));
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all;
    for (const Plain& row : plainThings)
        all.push_back(icon(rt::textOf("propIcon/p", row.number), [&row](Ink& ink) { row.draw(ink, row.grade); }));
    for (const Inscribed& row : inscribedThings)
        all.push_back(
            icon(rt::textOf("propIcon/p", row.number), [&row](Ink& ink) { row.draw(ink, row.grade, row.word); }));
    for (const Other& row : others)
        all.push_back(icon(row.path, [&row](Ink& ink) { row.draw(ink, row.grade); }));
    all.push_back(icon("moneyIcon/vipIntegral", [](Ink& ink) { medal(ink, 4, "贵"); }));
    for (const auto& kind : equipmentKinds)
        for (int quality = 0; quality < equipmentQualities; ++quality)
            addEquipment(all, kind, quality);
    return all;
}

} // namespace

void commandArrow(Ink& ink, int)
{
    ink.at({0, 0, 32}, [&] {
        tassel(ink, {0, 70, -60, 0.7}, coral);
        ink.shape("|=0,-30 9,-30 6,96 0,96", wood);
        ink.metal("|=0,-104 38,-56 26,-48 26,14 0,30", brass);
        ink.shape("|=0,-80 19,-54 18,8 0,18", coral, [&] { ink.write("令", 0, -26, 36, ivory); });
    });
}

extern const Feature itemIcons;
const Feature itemIcons{.name = "itemIcons", .pictures = &pictures};

} // namespace content
