// Everything that lies in a bag.
#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/make/Feature.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using rt::Value;

// --- Ordinary items

enum SubType
{
    exchange,
    resource,
    use
};
constexpr int day = 86400;

struct Item
{
    int number; // of "prop1000" and of its picture "p1000"
    const char *name, *unit;
    SubType subType;
    int quality, price;
    const char* intro;
    int lasts = 0; // seconds, for what is not counted but runs out
};
constexpr Item ordinary[] = {
    {1000, "军魂", "缕", resource, 2, 0, "百战之后仍不肯散去的胆气，可换取奇物。"},
    {1001, "帮功", "枚", resource, 2, 0, "为帮会出力的凭据，帮中库房认此物。"},
    {1008, "一品酒", "坛", use, 0, 60, "新酿的米酒，入口清淡。"},
    {1009, "二品酒", "坛", use, 1, 160, "窖藏三年，将士们抢着喝。"},
    {1010, "三品酒", "坛", use, 2, 400, "取山泉九酿而成，饮后言语也多三分豪气。"},
    {1011, "四品酒", "坛", use, 3, 900, "开坛十里香，非大捷不启封。"},
    {1012, "一品丹", "粒", use, 0, 60, "寻常草药所炼，强身健体。"},
    {1013, "二品丹", "粒", use, 1, 160, "火候渐足，色如青玉。"},
    {1014, "三品丹", "粒", use, 2, 400, "九转方成，服之耳目清明。"},
    {1015, "四品丹", "粒", use, 3, 900, "炉中七日，丹成而雷鸣。"},
    {1049, "五品丹", "粒", use, 4, 2000, "丹师十年未必得一炉。"},
    {1070, "六品丹", "粒", use, 4, 4500, "方士终其一生所求。"},
    {1050, "一品烈性酒", "坛", use, 0, 90, "火烧喉头，一碗见高下。"},
    {1051, "二品烈性酒", "坛", use, 1, 240, "边塞苦寒，全凭此物。"},
    {1052, "三品烈性酒", "坛", use, 2, 600, "滴酒入火，焰高三尺。"},
    {1053, "四品烈性酒", "坛", use, 3, 1400, "饮者无不拍案，醒来已是三日之后。"},
    {1054, "一品大还丹", "粒", use, 0, 90, "药力三倍于寻常，不可多服。"},
    {1055, "二品大还丹", "粒", use, 1, 240, "采阴阳二气，养筋骨之力。"},
    {1056, "三品大还丹", "粒", use, 2, 600, "伤重者含之，可续一战。"},
    {1057, "四品大还丹", "粒", use, 3, 1400, "一粒可抵三月苦练。"},
    {1058, "五品大还丹", "粒", use, 4, 3000, "炉火映天，方得此丹。"},
    {1071, "六品大还丹", "粒", use, 4, 6800, "传说中可使枯木生花。"},
    {1016, "晋阶令", "枚", resource, 2, 0, "武将更上一层楼时所需的军令。"},
    {1063, "初阶令", "枚", resource, 1, 0, "良材与英材突破时，可代晋阶令。"},
    {1018, "兵法残卷", "册", resource, 3, 0, "悟透高深技能，非此不可。"},
    {1020, "悟道笺", "张", use, 2, 0, "换一种思路，或有新得。"},
    {1023, "招贤令", "枚", resource, 2, 0, "悬于城门，自有贤士揭榜。"},
    {1033, "护城符", "道", use, 1, 0, "随身即验：一日之内，争霸之地的守军攻防都高一成。", day},
    {1034, "月卡", "张", use, 2, 0, "三十日内每日可领俸禄。", 30 * day},
    {1035, "季卡", "张", use, 3, 0, "九十日内每日可领俸禄。", 90 * day},
    {1036, "年卡", "张", use, 4, 0, "三百六十五日内每日可领俸禄。", 365 * day},
    {1041, "益气散", "包", use, 1, 0, "全军分饮，每位武将恢复十点体力。"},
    {1080, "良材符", "道", resource, 0, 0, "合成武将时，可替代任一绿色武将的碎片。"},
    {1081, "英材符", "道", resource, 1, 0, "合成武将时，可替代任一蓝色武将的碎片。"},
    {1082, "俊材符", "道", resource, 2, 0, "合成武将时，可替代任一紫色武将的碎片。"},
    {1083, "名将符", "道", resource, 3, 0, "合成武将时，可替代任一金色武将的碎片。"},
    {1084, "神将符", "道", resource, 4, 0, "合成武将时，可替代任一红色武将的碎片。主公突破也用它。"},
    {1302, "令箭", "支", exchange, 2, 0, "凭此发兵，可在踏石寻宝中行军。"},
    {1316, "归元丹", "粒", use, 3, 0, "武将归元时用它，不费元宝。"},
    {1317, "勤勉筹", "枚", exchange, 1, 0, "每日勤于军务者得之。"},
    {1319, "六博帖", "张", exchange, 1, 0, "凭此入局。"},
    {1320, "六博筹", "枚", exchange, 2, 0, "局中所赢，可换珍玩。"},
    {1321, "忘机书", "卷", use, 3, 0, "女将再入学院，凭它忘却旧学。"},
    {1401, "钱袋", "只", use, 1, 0, "沉甸甸的，装着一千枚铜钱。"},
    {1402, "料箱", "口", use, 1, 0, "铁、木、布各有一些，偶尔夹着精料。"},
    {1403, "兵器匣", "只", use, 2, 0, "内藏一件二品主兵，十匣里有一两匣是三品。"},
    {7102, "代金帖", "张", exchange, 2, 0, "强化装备若须元宝，可用它抵。"},
};

// --- What is used right from the bag. All else is spent where it is needed: wine and pills at a general's table.

struct Use
{
    const char* id;
    int canuse;      // 2: the player is asked first
    int stamina = 0; // for each of his generals; without it the item is opened, and holds the package "use_ID"
};
constexpr Use uses[] = {{"prop1041", 1, 10}, {"prop1401", 1}, {"prop1402", 1}, {"prop1403", 2}};

Value contents()
{
    std::vector<Value> crate;
    for (const auto& row : materials)
        crate.insert(crate.end(), {item(row[0], 8), sometimes(25, item(row[1], 2))});
    std::vector<std::pair<int, Value>> weapons;
    for (const auto& kind : equipmentKinds)
        if (kind.extType == 0)
            weapons.insert(weapons.end(), {{17, item(equipmentId(kind, 1))}, {3, item(equipmentId(kind, 2))}});
    return rt::record({{"use_prop1401", package({money(1000)})},
                       {"use_prop1402", package(crate)},
                       {"use_prop1403", package({oneOf(weapons)})}});
}

// --- Materials of the forge

struct Simple
{
    const char *id, *name, *unit;
    int mainType, quality, price;
    const char* intro;
};
constexpr int material = 4;
constexpr Simple simple[] = {
    {materials[0][0], "生铁", "块", material, 0, 20, "刚出炉的铁料，打刀铸剑都从它起。"},
    {materials[0][1], "精铁", "块", material, 1, 80, "去尽渣滓，叩之有清声。"},
    {materials[0][2], "百炼钢", "块", material, 2, 320, "千锤百炼，纹如流水。"},
    {materials[1][0], "桑木", "根", material, 0, 20, "柔韧易得，可作弓胎。"},
    {materials[1][1], "柘木", "根", material, 1, 80, "制弓的上材，十年方成。"},
    {materials[1][2], "乌木", "根", material, 2, 320, "沉水千年，坚逾铁石。"},
    {materials[2][0], "麻布", "匹", material, 0, 20, "粗而耐磨，衬在甲里正好。"},
    {materials[2][1], "丝绢", "匹", material, 1, 80, "轻软细密，叠上十层可挡流矢。"},
    {materials[2][2], "云锦", "匹", material, 2, 320, "灿若云霞，两名织工一日只得两寸。"},
};

// --- Equipment. What a piece gives is its kind's worth times the measure of its quality.

constexpr double measures[equipmentQualities] = {1, 1.8, 3, 4.6, 7}, olderMeasure = 0.8;
constexpr const char* praise[equipmentQualities] = {"军中常见。", "十中选一。", "百里挑一。", "名重一方。",
                                                    "举世无双。"};

constexpr const char* olderKinds[] = {"铜刀", "铜矛", "铜剑", "铜钺", "雉扇"}; // by equType

std::string nameOf(const EquipmentKind& kind, int quality)
{
    return rt::textOf(kind.made[std::size_t(quality)], kind.name);
}

int priceOf(int quality) { return 60 << 2 * quality; }

// Each item has its own picture, "p" and its number.
Value row(std::string_view name, std::string_view unit, int mainType, int extType, int quality, int price)
{
    return rt::record({{"name", name},
                       {"liangci", unit},
                       {"mainType", mainType},
                       {"extType", extType},
                       {"quality", quality},
                       {"prize", price}});
}

void add(const Value& all, const std::string& id, const Value& item)
{
    item.set("iconId", "p" + id.substr(4));
    addRow(all, id, item);
}

Value equipment(const EquipmentKind& kind, int quality, const std::string& name, double measure)
{
    const Value item = row(name, kind.unit, 1, kind.extType, quality, priceOf(quality));
    item.set("equType", kind.equType);
    item.set("intro", rt::textOf(kind.intro, praise[quality]));
    item.set("topLv", 4 + 2 * quality);
    for (const auto& [attribute, points] : kind.points)
        item.set(attribute, std::round(points * measures[quality] * measure));
    if (quality >= 2) item.set(kind.share, (2 * quality - 2) / 100.0);
    if (kind.chance) item.set(kind.chance, 1 + quality);
    if (kind.extType == 1 && kind.equType == 1) item.set("moduleId", "wpm5009"); // all else is shown as a bow
    return item;
}

Value allItems()
{
    const Value all = rt::record();
    for (const auto& [number, name, unit, subType, quality, price, intro, lasts] : ordinary) {
        const Value item = row(name, unit, 0, subType, quality, price);
        item.set("intro", intro);
        if (lasts) {
            item.set("stackType", 1);
            item.set("stackingTime", lasts);
        }
        add(all, rt::textOf("prop", number), item);
    }
    for (const auto& [id, canuse, stamina] : uses) {
        all[id].set("canuse", canuse);
        stamina ? all[id].set("useTl", stamina) : all[id].set("useRwdId", rt::textOf("use_", id));
    }
    add(all, "prop600", [] {
        const Value soul = row("残魂", "缕", 0, resource, 0, 0); // picked up in action levels, never in a bag
        soul.set("intro", "战场上飘荡的一点余烬。");
        soul.set("invisible", 1);
        return soul;
    }());
    for (const auto& [id, name, unit, mainType, quality, price, intro] : simple) {
        add(all, id, row(name, unit, mainType, 0, quality, price));
        all[id].set("intro", intro);
    }

    for (const auto& kind : equipmentKinds) {
        for (int quality = 0; quality < equipmentQualities; ++quality) {
            add(all, equipmentId(kind, quality), equipment(kind, quality, nameOf(kind, quality), 1));
            if (kind.extType == 0)
                add(all, olderWeaponId(kind, quality),
                    equipment(kind, quality, rt::textOf(ofOldMetal[std::size_t(quality)], olderKinds[kind.equType]),
                              olderMeasure));
            if (!isForged(kind) || quality < forgedFrom) continue;
            const Value drawing = row(nameOf(kind, quality) + "图谱", "张", 3, kind.extType, quality, 0);
            drawing.set("equType", kind.equType);
            drawing.set("intro", rt::textOf("照图备料，可在锻造工坊打造", nameOf(kind, quality), "。"));
            add(all, drawingId(kind, quality), drawing);
        }
    }
    return all;
}

// --- Names of kinds, and how equipment grows

Value kindNames(int extType)
{
    const Value names = rt::array();
    for (const auto& kind : equipmentKinds)
        if (kind.extType == extType) names.push(kind.name);
    return names;
}

Value coefficients(std::initializer_list<std::pair<rt::Key, Value>> all) { return rt::record(all); }

Value settings()
{
    const Value weapons = rt::array(), kinds = rt::array();
    for (const auto& kind : equipmentKinds)
        if (kind.extType == 0) weapons.push(equipmentId(kind, 0));
    for (int extType = 0; extType < 6; ++extType)
        kinds.push(kindNames(extType));
    const Value blade = coefficients({{"frc", 2}, {"str", 6}}), fan = coefficients({{"iq", 2}, {"ats", 6}});
    const Value weapon = coefficients({{"equType", rt::array({blade, blade, blade, blade, fan})}});
    const Value sld = rt::record(
        {{"secondsLmt", 24},
         {"extStCoefs", rt::array({weapon, coefficients({{"agi", 2}, {"str", 4}}),
                                   coefficients({{"cmd", 2}, {"dfs", 6}, {"adf", 6}}), coefficients({{"agi", 3}}),
                                   coefficients({{"iq", 2}, {"ats", 6}}), coefficients({{"cmd", 1}, {"frc", 1}})})}});
    const Value prop = rt::record(
        {{"mainTypeArr", rt::array({"物品", "装备", "货物", "图谱", "材料"})},
         {"extTypeArr",
          rt::array({rt::array({"兑换", "资源", "功能"}), rt::array({"主兵", "副兵", "衣甲", "坐骑", "珍宝", "佩剑"}),
                     rt::array({"土产", "手艺", "珍货"}), rt::array({"主兵", "副兵", "衣甲"}), rt::array({"材料"})})},
         {"equTypeArr", kinds},
         {"mainWpnDefEquArr", weapons},
         {"equStatus", rt::record({{"sld", sld}})}});
    return rt::record({{"prop", prop},
                       {"verifying", rt::record({{"illegalProps", rt::array({"prop1302", "prop1319", "prop1320"})}})}});
}

// --- Equipment that only one general masters, and how far the last polish goes

// From gold on a general has the weapon of his own kind and quality; an archer has the bow as well.
Value ownEquipment()
{
    const Value all = rt::record();
    for (const General& general : cast()) {
        if (general.quality < 3) continue;
        const Value own = rt::array();
        const auto claim = [&](int extType, int equType) {
            own.push(rt::record({{"equId", equipmentId({extType, equType, "", ""}, general.quality)}}));
        };
        claim(0, general.weaponTypes().front());
        if (general.looks.held == art::Held::bow) claim(1, 0);
        all.set(general.id, own);
    }
    return all;
}

Value polish()
{
    const Value best = rt::array({1, 2, 3, 4});
    return rt::record({
        {"hj0", rt::record({{"qualitys", best},
                            {"extTypes", rt::array({0, 1})},
                            {"equTypes", rt::array({0, 1, 2, 3})},
                            {"str", 60},
                            {"frc", 10}})},
        {"hj2", rt::record({{"qualitys", best}, // fans, whose bearers strike by wit
                            {"extTypes", rt::array({0})},
                            {"equTypes", rt::array({4})},
                            {"ats", 60},
                            {"iq", 10}})},
        {"hj1", rt::record({{"qualitys", best}, {"extTypes", rt::array({2})}, {"dfs", 60}, {"adf", 60}})},
    });
}

} // namespace

extern const Feature items;
const Feature items{.name = "items",
                    .tables = {{"propCon", &allItems},
                               {"consumeCon", &contents},
                               {"basicPub", &settings},
                               {"desEquInfo", &ownEquipment},
                               {"equipHJ", &polish}}};

} // namespace content
