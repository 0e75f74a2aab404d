// The forge: drawings from old pieces, equipment from drawings and materials, better materials from plain ones, and
// what is left when a piece is taken apart.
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

// --- Equipment: the drawing, materials, and if one likes a piece of the quality below that makes the work surer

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
                                              {"cost", price(400 << 2 * recipe.quality)}}));
    }
    return all;
}

// --- Drawings: three pieces of the same sort are studied until they give up their secret

Value drawings()
{
    const Value all = rt::record();
    for (const auto& recipe : recipes()) {
        const Value slots = rt::array();
        for (int i = 0; i < 3; ++i)
            slots.push(
                rt::record({{"extType", recipe.kind->extType}, {"equTypes", rt::array({recipe.kind->equType})}}));
        all.set(recipe.drawing(), rt::record({{"quality", recipe.quality},
                                              {"inPuts", slots},
                                              {"outPutRwdId", "draw_" + recipe.drawing()},
                                              {"cost", price(200 << 2 * recipe.quality)}}));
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
        groups.push(rt::record({{"name", kind->name}, {"drawings", offer(*kind)["mapIds"]}}));
    }
    for (std::size_t day = 0; day < 6; ++day)
        days.push(rt::array({offer(*forged[day]), offer(*forged[(day + 3) % forged.size()])}));
    days.push(whole);

    const Value hecheng =
        rt::record({{"coolTime", 3},
                    {"equipCompose", days},
                    {"equDrawingCmp", groups},
                    {"qulityArr", rt::array({choice("三品", 2), choice("四品", 3), choice("五品", 4)})},
                    {"tuzhiQulityArr", rt::array({choice("二品", 1), choice("三品", 2), choice("四品", 3)})},
                    {"fenjieTab", rt::array({"铁料", "木料", "布料"})},
                    {"fenjiepropArr", rt::array()},
                    {"hjcf", rt::record({{"maxHoujiaList", rt::array({0, 0, 20, 40, 60})},
                                         {"maxCuifuList", rt::array({0, 0, 20, 40, 60})}})}});
    for (const auto& row : materials)
        hecheng["fenjiepropArr"].push(rt::array({row[0], row[1], row[2]}));
    return rt::record({{"atvList", rt::record({{"Hecheng", hecheng}})}});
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
                               {"basicPub", &settings}}};

} // namespace content
