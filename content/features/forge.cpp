// The forge: drawings from old pieces, equipment from drawings and materials, better materials from plain ones, and
// what is left when a piece is taken apart.
#include "basic/usrdtsystem/rules/Forge.h"
#include "content/features/equipment.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using rt::Value;

struct Recipe
{
    const EquipmentKind* kind;
    int quality;
    std::string drawing() const { return drawingId(*kind, quality); }
    std::string made() const { return equipmentId(*kind, quality); }
};

std::vector<Recipe> recipes()
{
    std::vector<Recipe> all;
    for (const auto& kind : equipmentKinds)
        for (int quality = forgedFrom; isForged(kind) && quality < equipmentQualities; ++quality)
            all.push_back({&kind, quality});
    return all;
}

Value need(std::string_view id, int num) { return rt::record({{"id", id}, {"num", num}}); }
Value price(int gameMoney) { return rt::record({{"gameMoney", gameMoney}}); }

const auto& materialsOf(const EquipmentKind& kind) { return materials[kind.extType]; }

// --- Equipment: the drawing, materials, and a piece of the quality below

Value compose()
{
    const Value all = rt::record();
    for (const auto& recipe : recipes()) {
        const auto& [plain, fine, rare] = materialsOf(*recipe.kind);
        const Value inputs = rt::array({need(plain, 10 * recipe.quality), need(fine, 4 * recipe.quality)});
        if (recipe.quality >= 3) inputs.push(need(rare, 2 * recipe.quality));
        const Value catalyst = rt::record({{"extType", recipe.kind->extType},
                                           {"equTypes", rt::array({recipe.kind->equType})},
                                           {"quality", recipe.quality - 1}});
        all.set(recipe.drawing(), rt::record({{"inPuts", inputs},
                                              {"extInPut", rt::array({catalyst})},
                                              {"outPutRwdId", "make_" + recipe.made()},
                                              {"cost", price(200 << 2 * recipe.quality)}}));
    }
    return all;
}

// --- Drawings: three pieces of one sort are studied until they tell how the next quality is made

Value drawings()
{
    const Value all = rt::record();
    for (const auto& recipe : recipes()) {
        const Value slots = rt::array();
        for (int i = 0; i < 3; ++i)
            slots.push(
                rt::record({{"extType", recipe.kind->extType}, {"equTypes", rt::array({recipe.kind->equType})}}));
        all.set(recipe.drawing(), rt::record({{"quality", recipe.quality - 1},
                                              {"inPuts", slots},
                                              {"outPutRwdId", "draw_" + recipe.drawing()},
                                              {"cost", price(50 << 2 * recipe.quality)}}));
    }
    return all;
}

Value products()
{
    const Value all = rt::record();
    for (const auto& recipe : recipes()) {
        all.set("make_" + recipe.made(), package({item(recipe.made())}));
        all.set("draw_" + recipe.drawing(), package({item(recipe.drawing())}));
    }
    for (int level = 1; level <= 12; ++level) // what each level of a piece costs
        all.set(rt::textOf("zhuangbeiLevel", level), package({money(100 * level * level), item("prop4001", level)}));
    return all;
}

// --- Materials

Value upgrades()
{
    const Value all = rt::record();
    for (const auto& row : materials)
        for (std::size_t i = 1; i < std::size(row); ++i)
            all.set(row[i],
                    rt::record({{"inPuts", rt::array({need(row[i - 1], 5)})}, {"cost", price(50 * int(i * i))}}));
    return all;
}

// --- Taking apart

Value leftovers()
{
    const Value all = rt::record();
    for (const auto& kind : equipmentKinds) {
        const auto& row = materials[std::min<std::size_t>(std::size_t(kind.extType), 2)];
        for (int quality = 0; quality < equipmentQualities; ++quality) {
            const Value outputs = rt::array({need(row[0], 2 + 3 * quality)});
            if (quality >= 2) outputs.push(need(row[1], quality));
            if (quality >= 4) outputs.push(need(row[2], 1));
            all.set(rt::textOf("d_", quality, "_1_", kind.extType, "_", kind.equType),
                    rt::record({{"quality", quality},
                                {"mainType", 1},
                                {"extType", kind.extType},
                                {"equType", kind.equType},
                                {"cost", price(20 << quality)},
                                {"outPuts", outputs},
                                {"lvScaleEx", 0.1}}));
        }
    }
    return all;
}

// A whole outfit gives more than its pieces.
Value outfits()
{
    const auto pieces = [](std::initializer_list<int> extTypes) {
        const Value all = rt::array();
        for (const int extType : extTypes)
            all.push(rt::record({{"mainType", 1}, {"extType", extType}}));
        return all;
    };
    return rt::record({{"pair", rt::record({{"equips", pieces({0, 1})}, {"scaleEx", 0.1}})},
                       {"outfit", rt::record({{"equips", pieces({0, 1, 2})}, {"scaleEx", 0.2}})}});
}

// --- What the screens offer. Each day has two sorts of weapons, and the whole armoury on Sunday.

Value offer(const EquipmentKind& kind)
{
    const Value ids = rt::array();
    for (int quality = forgedFrom; quality < equipmentQualities; ++quality)
        ids.push(drawingId(kind, quality));
    return rt::record({{"name", kind.name}, {"icon", "p" + equipmentId(kind, 2).substr(4)}, {"mapIds", ids}});
}

Value choice(const char* name, int quality)
{
    return rt::record({{"name", name}, {"quality", quality}, {"mapId", quality - forgedFrom}}); // its place in mapIds
}

Value settings()
{
    std::vector<const EquipmentKind*> forged;
    for (const auto& kind : equipmentKinds)
        if (isForged(kind)) forged.push_back(&kind);
    const Value days = rt::array(), groups = rt::array(), whole = rt::array();
    for (const auto* kind : forged) {
        whole.push(offer(*kind));
        groups.push(rt::record({{"name", kind->name},
                                {"icon", "p" + drawingId(*kind, 2).substr(4)},
                                {"drawings", offer(*kind)["mapIds"]}}));
    }
    for (std::size_t day = 0; day < 6; ++day)
        days.push(rt::array({offer(*forged[day]), offer(*forged[(day + 3) % forged.size()])}));
    days.push(whole);

    const Value everyType = rt::array({0, 1, 2, 3, 4}), limits = rt::array({0, 10, 20, 40, 60});
    const Value hecheng = rt::record(
        {{"coolTime", 3},
         {"equipCompose", days},
         {"equDrawingCmp", groups},
         {"qulityArr", rt::array({choice("二品", 1), choice("三品", 2), choice("四品", 3), choice("五品", 4)})},
         {"tuzhiQulityArr", rt::array({choice("一品", 0), choice("二品", 1), choice("三品", 2), choice("四品", 3)})},
         {"fenjieTab", rt::array({"铁料", "木料", "布料"})},
         {"fenjiepropArr", rt::array()},
         {"maxFenjie", 5},
         {"backUrl", "textures/forge/hearth.atf"},
         {"tiemuQuality", rt::array({3, 4})},
         {"tiemuAttributes", rt::record({{"cmd", 16}, {"frc", 16}, {"iq", 16}, {"agi", 16}})},
         {"hjcf", rt::record({{"houjiaEquTypes", everyType},
                              {"cuifuEquTypes", everyType},
                              {"maxHoujiaList", limits},
                              {"maxCuifuList", limits}})}});
    for (const auto& row : materials)
        hecheng["fenjiepropArr"].push(rt::array({row[0], row[1], row[2]}));
    return rt::record({{"atvList", rt::record({{"Hecheng", hecheng}})}});
}

// Each kind of drawing has two texts of its own.
Value words()
{
    const Value all = rt::record();
    for (int index = 0; const auto& kind : equipmentKinds) {
        if (!isForged(kind)) continue;
        all.set(rt::textOf("duanzao_nowSelectedTuzhi", index), "主公要参研的是：[param0]的图谱。");
        all.set(rt::textOf("duanzao_tuzhiHechengDes", index++),
                rt::textOf("放入三", kind.unit, "[grade]", kind.name, "，可参出高一品的图谱。"));
    }
    return all;
}

// --- The recipes of the forge's window: in their tabs, and in this order

struct Bench
{
    const char* id;
    int tab;
    const char *function, *name, *icon;
    std::vector<Value> takes = {}, gives = {};
    int most = 1;
};

std::vector<Bench> benches()
{
    using namespace game::rules::forge;
    constexpr auto things = "wupinFun";
    const auto& [iron, fineIron, steel] = materials[0];
    // clang-format off
    return {
        {"fenjie", 0, MATERIALFENJIEFUN, "分解", "textures/forge/breaking.atf"},
        {"tilian", 0, MATERIALUPFUN, "提炼", "textures/forge/refining.atf"},
        {"tuzhi", 0, TUZHIGETFUN, "图谱", "textures/forge/studying.atf"},
        {"dazao", 0, EQUIPHECHENGFUN, "打造", "textures/forge/forging.atf"},
        {"houjia", 1, HOUJIAFUN, "厚甲", "pHoujia", {item(iron, 5), money(500)}},
        {"cuifu", 1, CUIFUFUN, "淬附", "pCuifu", {item(fineIron, 2), money(800)}},
        {"jiefeng", 1, JIEFENG, "解封", "pJiefeng", {item(steel, 3), gold(100)}},
        {"guyuan", 1, GUYUANFUN, "固元", "pGuyuan", {item(fineIron, 5), money(3000)}},
        {"tongxing", 1, TONGXINGFUN, "通行", "pTongxing", {item("prop1016", 5), gold(50)}},
        {"qinggang", 2, QINGGANGFUN, "百炼钢", "p4003", {item(fineIron, 3), item(materials[1][0], 8), money(300)},
         {item(steel)}, 10},
        {"jingge", 2, JINGGEFUN, "金钺", "p20304", {item(steel, 6), item(materials[1][2], 2), money(12000)},
         {item("prop20304")}},
        {"jinjie", 2, things, "晋阶令", "p1016", {item("prop1063", 3), money(200)}, {item("prop1016")}, 20},
        {"yingcai", 2, things, "英材符", "p1081", {item("prop1080", 3), money(200)}, {item("prop1081")}, 20},
        {"juncai", 2, things, "俊材符", "p1082", {item("prop1081", 3), money(500)}, {item("prop1082")}, 20},
        {"dan", 2, things, "二品丹", "p1013", {item("prop1012", 3), money(100)}, {item("prop1013")}, 20},
    };
    // clang-format on
}

Value benchRows()
{
    const Value all = rt::record();
    for (int power = 100; const Bench& bench : benches()) {
        const Value row = rt::record({{"type", bench.tab},
                                      {"power", power--},
                                      {"inFun", bench.function},
                                      {"name", bench.name},
                                      {"icon", bench.icon},
                                      {"maxSynNum", bench.most}});
        if (!bench.takes.empty()) row.set("inPackId", rt::textOf("synIn_", bench.id));
        if (!bench.gives.empty()) row.set("outPackId", rt::textOf("synOut_", bench.id));
        addRow(all, bench.id, row);
    }
    return all;
}

Value benchPackages()
{
    const Value all = rt::record();
    for (const Bench& bench : benches()) {
        if (!bench.takes.empty()) all.set(rt::textOf("synIn_", bench.id), package(bench.takes));
        if (!bench.gives.empty()) all.set(rt::textOf("synOut_", bench.id), package(bench.gives));
    }
    return all;
}

} // namespace

extern const Feature forge;
const Feature forge{.name = "forge",
                    .tables = {{"compose", &compose},
                               {"equDrawingCmp", &drawings},
                               {"consumeCon", &products},
                               {"materialQltUp", &upgrades},
                               {"decompose", &leftovers},
                               {"dcmpOptAdd", &outfits},
                               {"synCfg", &benchRows},
                               {"consumeCon", &benchPackages},
                               {"language", &words},
                               {"basicPub", &settings}}};

} // namespace content
