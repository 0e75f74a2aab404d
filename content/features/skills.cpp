#include "content/features/skills.h"

#include "basic/usrdtsystem/rules/Training.h"
#include "content/make/Feature.h"
#include "runtime/value/Text.h"

namespace content {

using namespace game::rules;
using enum Skill::Motion;
using enum Skill::Deed::Kind;

// A point of cost is worth about one more plain attack.
const std::vector<Skill>& allSkills()
{
    constexpr auto self = TARGET_SELF, friends = TARGET_SELF_ALL, comrade = TARGET_SELF_NEIGHOUR, foe = TARGET_ENEMY,
                   foes = TARGET_ENEMY_ALL, flank = TARGET_ENEMY_NEIGHOUR;
    constexpr auto fire = ELEMENT_FIRE, water = ELEMENT_WATER, lightning = ELEMENT_LIGHTNING, earth = ELEMENT_EARTH;
    constexpr Skill::More born{.when = ACTION_MODE_CREATE};
    constexpr Skill::More taught{.source = Skill::academy}, bred{.when = ACTION_MODE_CREATE, .source = Skill::academy},
        woken{.when = ACTION_MODE_CREATE, .source = Skill::transformation};
    // clang-format off
    static const std::vector<Skill> all = {
        {"sk10000", "按兵", 0, self, none,   {}, {}, "原地不动，静待时机。"},
        {"sk10001", "挥击", 0, foe,  strike, {{hit, 100}}, {}, "短兵相接。"},
        {"sk10002", "施策", 0, foe,  order,  {{hit, 100}}, {}, "运筹于阵后。"},

        // --- By force
        {"sk11000", "突阵",   1, foe,     lunge,  {{hit, 210}}, {.scene = true}, "一往无前，直取敌将。"},
        {"sk11002", "横扫",   2, foes,    whirl,  {{hit, 85}}, {}, "兵刃过处，无人敢近。"},
        {"sk11003", "震岳",   2, foe,     leap,   {{hit, 210}, {lay, 0, "xuanyun", 1}}, {.element = earth, .scene = true}, "一击落地，山石俱起。"},
        {"sk11005", "侧击",   1, flank,   lunge,  {{hit, 220}}, {}, "避其正面，攻其不备。"},
        {"sk11008", "饮血",   2, foe,     leap,   {{drain, 35}, {hit, 250}}, {}, "愈战愈勇，以战养战。"},
        {"sk11010", "舍身",   1, self,    brace,  {{layOwn, 35, "sheshen", 2}}, {}, "要过去，先问过我。"},
        {"sk11012", "连珠箭", 2, foe,     shot,   {{hit, 110}}, {.repeats = 3, .scene = true}, "弓弦三响，箭箭不离一人。"},
        {"sk11015", "穿云箭", 1, flank,   shot,   {{lucky, 30}, {hit, 170}}, {}, "百步之外，取其要害。"},
        {"sk11019", "破军",   3, foe,     leap,   {{hit, 390}, {lay, 25, "pojia", 2}}, {.scene = true}, "全力一击，不留后手。"},
        {"sk11020", "擂鼓",   2, friends, rally,  {{lay, 28, "guwu", 3}}, {}, "一鼓作气。"},
        {"sk11022", "坚壁",   2, friends, brace,  {{lay, 26, "jianbi", 3}}, {}, "深沟高垒，以逸待劳。"},
        {"sk11025", "燎原",   2, foe,     whirl,  {{hit, 230}, {lay, 90, "zhuoshao", 2}}, {.element = fire, .scene = true}, "刃上带火，沾衣即燃。"},
        {"sk11030", "双龙出海", 3, foe,   lunge,  {{hit, 230}}, {.repeats = 2, .uses = 2, .scene = true, .partner = true}, "同袍掠阵，一前一后。"},
        {"sk11034", "箭雨",   3, foes,    volley, {{hit, 120}}, {.scene = true}, "万箭齐发，无处可避。"},
        {"sk11035", "狂斩",   1, foe,     strike, {{hit, 105}}, {.repeats = 2}, "一刀快过一刀。"},
        {"sk11040", "移形",   1, comrade, brace,  {{layOwn, 45, "shanbi", 3}, {feat, 100, ActionType::shift}}, {}, "虚虚实实，阵脚互换。"},
        {"sk11058", "偷师",   1, foe,     strike, {{hit, 170}, {feat, 0, ActionType::mirror}}, {}, "看过一遍，便是我的。"},
        {"sk11063", "搦战",   1, foe,     strike, {{hit, 150}, {lay, 30, "tiaoxin", 2}}, {}, "当面叫阵，激敌来攻。"},

        // --- By wit
        {"sk12003", "火攻",   2, foe,     summon, {{hit, 230}, {lay, 90, "zhuoshao", 2}}, {.element = fire, .scene = true}, "风助火势，烧敌一营。"},
        {"sk12005", "地裂",   3, foes,    summon, {{hit, 90}, {lay, 15, "chihuan", 2}}, {.element = earth}, "掘其立足之地。"},
        {"sk12008", "决水",   3, foes,    summon, {{hit, 120}}, {.element = water, .scene = true}, "掘堤放水，淹没敌阵。"},
        {"sk12010", "离间",   2, foe,     order,  {{hit, 130}, {lay, 0, "hunluan", 1}}, {}, "一封假书，自相残杀。"},
        {"sk12012", "断令",   1, foe,     order,  {{hit, 160}, {lay, 0, "chenmo", 2}}, {}, "截其信使，号令不通。"},
        {"sk12015", "识破",   1, foe,     order,  {{hit, 190}, {feat, 0, ActionType::dispel}}, {}, "雕虫小技，一望便知。"},
        {"sk12018", "同袍",   1, comrade, order,  {{feat, 100, ActionType::balance}, {heal, 22}}, {}, "岂曰无衣，与子同袍。"},
        {"sk12019", "整编",   2, self,    summon, {{heal, 40}, {feat, 100, ActionType::chaos}}, {}, "收拢散卒，重分各营。"},
        {"sk12020", "引雷",   2, foe,     summon, {{hit, 320}}, {.element = lightning, .scene = true}, "雷落旗杆，敌胆俱裂。"},
        {"sk12025", "回春",   1, comrade, order,  {{lay, 12, "huichun", 3}}, {}, "一剂汤药，三日见效。"},
        {"sk12033", "医术",   2, friends, summon, {{heal, 16}}, {}, "救治全军，使伤者归队。"},

        // --- Passive
        {"sk12004", "养气",     0, self, none,   {{heal, 3}}, {.when = ACTION_MODE_TURN}, "吐纳之间，元气自复。"},
        {"sk13001", "先声",     0, foe,  lunge,  {{hit, 30}}, {.when = ACTION_MODE_PRE}, "敌欲动，我先动。"},
        {"sk13002", "反击",     0, foe,  strike, {{hit, 40}}, {.when = ACTION_MODE_AFTER}, "来而不往非礼也。"},
        {"sk13003", "追击",     0, foe,  strike, {{hit, 30}}, {.when = ACTION_MODE_COMBO}, "得势不饶人。"},
        {"sk13004", "铁骨",     0, self, none,   {{gift, 10, "bnsMaxHp"}, {gift, 0, "stateImmuneVertigo"}}, born, "千锤百炼之躯。"},
        {"sk13005", "未雨绸缪", 0, self, none,   {{points, 1}}, born, "兵马未动，计已先行。"},
        {"sk13006", "避火",     0, self, none,   {{gift, 0, "stateImmuneFire"}, {gift, 25, "antWater"}}, born, "湿毡裹甲，水火难侵。"},
        {"sk13007", "破釜沉舟", 0, self, none,   {{gift, 200, "bdChenzhou"}}, born, "置之死地而后生。"},
        {"sk13008", "据守",     0, self, none,   {{gift, 15, "antHit"}}, {.when = ACTION_MODE_CREATE, .onlyDefending = true}, "一夫当关。"},

        // --- Of the academy
        {"sk14001", "穿针",   1, flank,   lunge,  {{hit, 240}}, taught, "绣花的手，认得每一道甲缝。"},
        {"sk14002", "砧声",   1, foe,     order,  {{hit, 170}, {lay, 20, "chihuan", 2}}, taught, "万户捣衣，敌卒思乡。"},
        {"sk14003", "剑器舞", 2, foes,    whirl,  {{hit, 95}}, taught, "一舞剑器，四座失色。"},
        {"sk14004", "回文锦", 2, friends, summon, {{lay, 9, "huichun", 3}}, taught, "家书一到，三军振作。"},
        {"sk14005", "裂帛",   3, foe,     leap,   {{hit, 420}, {lay, 25, "pojia", 2}}, taught, "四弦一声，甲胄俱裂。"},
        {"sk14006", "十面埋伏", 3, foes,  summon, {{hit, 132}}, taught, "一曲未终，伏兵四起。"},
        {"sk14011", "凌波",   0, self, none, {{gift, 8, "bnsAgl"}}, bred, "步步无尘。"},
        {"sk14012", "明鉴",   0, self, none, {{gift, 10, "bnsDex"}}, bred, "对镜十年，毫发不爽。"},
        {"sk14013", "织甲",   0, self, none, {{gift, 15, "bnsDfs"}}, bred, "丝中藏铁，自己织的才放心。"},
        {"sk14014", "咏絮",   0, self, none, {{gift, 10, "bnsAts"}}, bred, "才思所至，不让须眉。"},
        {"sk14015", "飒爽",   0, self, none, {{gift, 10, "bnsStr"}}, bred, "红妆之下，自有英气。"},
        {"sk14016", "松筠",   0, self, none, {{gift, 12, "bnsMaxHp"}}, bred, "岁寒不凋。"},
        // --- Of the transformed
        {"sk15001", "焚血",   0, self, none, {{gift, 20, "bnsStr"}}, woken, "血沸如火，力胜平日。"},
        {"sk15002", "不坏",   0, self, none, {{gift, 15, "antHit"}}, woken, "不知疼痛，刀斧难伤。"},
        {"sk15003", "怒岳",   0, self, none, {{gift, 20, "bnsMaxHp"}}, woken, "身如山岳，久战不倒。"},
        {"sk15011", "夺魄",   0, self, none, {{gift, 20, "bnsAts"}}, woken, "一言既出，敌胆先丧。"},
        {"sk15012", "化烟",   0, self, none, {{gift, 14, "bnsAgl"}}, woken, "刃到之时，人已成烟。"},
        {"sk15013", "幽障",   0, self, none, {{gift, 15, "antHit"}}, woken, "紫雾绕身，外物不侵。"},
        // --- What a wall does
        {"sk19001", "滚木礌石", 0, foes, order,  {{hit, 55}}, {}, "城头木石俱下。"},
    };
    // clang-format on
    return all;
}

std::string_view clipOf(Skill::Motion motion)
{
    constexpr std::string_view clips[] = {"atk",    "ats",    "弓箭",  "leap",  "whirl", "lunge",
                                          "volley", "summon", "rally", "brace", "ready"};
    return clips[motion];
}

namespace {

using rt::Value;
using Deed = Skill::Deed;

constexpr int levels = 12;
constexpr double growthPerLevel = 0.04;
constexpr double plainMight = 1.5; // times what the bare attributes would do: so equals fall within some six rounds
constexpr int runFrames = 11, flightFrames = 8;

// --- Buffers. A change without a sign sets a state; "hp" is a share of the attribute named after it.

struct Buffer
{
    struct Change
    {
        std::string_view name;
        int sign = 0;
        std::string_view of = {};
    };
    std::string_view id, name;
    bool isGood;
    std::string_view effect, text;
    std::vector<Change> changes;
};

const std::vector<Buffer>& buffers()
{
    // clang-format off
    static const std::vector<Buffer> all = {
        {"xuanyun",  "眩晕", false, "",           "眩晕",                                {{"stateVertigo"}}},
        {"chenmo",   "沉默", false, "",           "无法施展技能",                         {{"stateSilence"}}},
        {"hunluan",  "混乱", false, "",           "混乱，转而攻击同袍",                    {{"stateConfusion"}}},
        {"zhuoshao", "灼烧", false, "",           "灼烧，每回合损失施放者统率[n]%的兵力",   {{"stateBurning"}, {"hp", -1, "cmd"}}},
        {"tiaoxin",  "挑衅", false, "buffAnger",  "只攻击叫阵之人，且攻击与谋略降低[n]%",   {{"bnsStr", -1}, {"bnsAts", -1}}},
        {"pojia",    "破甲", false, "buffBroken", "防御降低[n]%",                         {{"bnsDfs", -1}}},
        {"chihuan",  "迟缓", false, "buffSlow",   "命中降低[n]%",                         {{"bnsDex", -1}}},
        {"guwu",     "鼓舞", true,  "buffDrum",   "攻击与谋略提高[n]%",                    {{"bnsStr", 1}, {"bnsAts", 1}}},
        {"jianbi",   "坚壁", true,  "buffWall",   "所受伤害降低[n]%",                      {{"antHit", 1}}},
        {"sheshen",  "舍身", true,  "buffGuard",  "替同袍承受攻击，且直接攻击自身的伤害降低[n]%", {{"antHit", 1}}},
        {"shanbi",   "闪避", true,  "buffWind",   "被击中的机会降低[n]%",                  {{"bnsAgl", 1}}},
        {"huichun",  "回春", true,  "buffSpring", "每回合恢复[n]%兵力",                    {{"hp", 1, "maxHp"}}},
    };
    // clang-format on
    return all;
}

const Buffer& bufferNamed(std::string_view id) { return *std::ranges::find(buffers(), id, &Buffer::id); }

Value bufferRows()
{
    const Value all = rt::record();
    for (const Buffer& buffer : buffers()) { // those without an effect are states, which the show knows
        addRow(all, buffer.id, rt::record({{"name", buffer.name}, {"good", int(buffer.isGood)}}));
        if (!buffer.effect.empty()) all[buffer.id].set("particle", rt::record({{"name", buffer.effect}}));
    }
    return all;
}

// --- What the rules read

int percentAt(const Deed& deed, int level) { return int(std::lround(deed.amount * (1 + growthPerLevel * level))); }

template <class Function>
Value byLevel(Function valueAt)
{
    const Value all = rt::array();
    for (int level = 0; level < levels; ++level)
        all.push(valueAt(level));
    return all;
}

Value shares(const Deed& deed, int sign = 1)
{
    return byLevel([&](int level) { return sign * percentAt(deed, level) / 100.0; });
}

Value always(double value) { return rt::array({value}); }

Value change(std::string_view type, std::string_view name, std::string_view op, const Value& value, int target)
{
    return rt::record({{"type", type}, {"name", name}, {"op", op}, {"value", value}, {"target", target}});
}

// The rules scale a blow by its cost, its reach and its element. Here that is taken out again, so that the percentage
// of the row is the one that is dealt.
Value power(const Skill& skill, const Deed& deed)
{
    const Element& element = elementOf(rt::record({{"element", skill.more.element}}));
    const double given = (skill.cost ? paidSkillScale : 1) *
                         (skill.reach == TARGET_ENEMY_ALL ? allEnemiesScale * element.allScale : element.singleScale);
    const auto bonus = [&](int level) {
        return std::round(plainMight * percentAt(deed, level) * 10 / given) / 1000 - 1;
    };
    return change(ActionType::changeForThisTarget, "bnsHit", "+", byLevel(bonus), 0);
}

Value laying(const Deed& deed)
{
    const Buffer& buffer = bufferNamed(deed.name);
    const Value changes = rt::array();
    for (const auto& [name, sign, of] : buffer.changes) {
        const bool isOnTroops = !of.empty();
        const Value one = sign ? change(ActionType::change, name, sign > 0 || isOnTroops ? "+" : "-",
                                        shares(deed, isOnTroops ? sign : 1), 1)
                               : change(ActionType::change, name, "=", always(1), 1);
        if (isOnTroops) one.set("sourceName", of);
        if (isOnTroops && !buffer.isGood) one.set("source", 0);
        changes.push(one);
    }
    return rt::record({{"type", ActionType::buffer},
                       {"id", buffer.id},
                       {"time", deed.turns - (deed.kind == layOwn)}, // his own turn is over, so it is not counted
                       {"effect", int(!buffer.isGood)},              // only what helps him can be seen through
                       {"target", int(deed.kind == lay)},
                       {"action", changes}});
}

Value actionsOf(const Skill& skill)
{
    const Value all = rt::array();
    Value drained;
    for (const Deed& deed : skill.deeds) {
        Value action;
        switch (deed.kind) {
        case drain: drained = shares(deed); continue;
        case lucky:
            action = change(ActionType::changeForThisTarget, "bnsStr", "+", always(1), 0);
            action.set("rand", shares(deed));
            break;
        case hit:
            all.push(power(skill, deed));
            if (all.size() > 1) all[all.size() - 1].set("rand", always(1)); // whatever the luck before it
            action = rt::record({{"type", ActionType::hit},
                                 {"attackType", int(skill.isByWit())},
                                 {"element", skill.more.element},
                                 {"addSelfHp", drained}});
            if (!skill.more.element) action.set("weaponElement", skill.isBow() ? 2 : 1);
            if (skill.isPassive()) action.set("attackType", inHisOwnWay);
            break;
        case heal:
            action = change(ActionType::change, "hp", "+", shares(deed), 1);
            action.set("sourceName", "maxHp");
            break;
        case lay:
        case layOwn: action = laying(deed); break;
        case feat: action = rt::record({{"type", deed.name}}); break;
        case gift:
            action = change(ActionType::change, deed.name, "+", deed.amount ? shares(deed) : always(1), 0);
            break;
        case points: action = rt::record({{"type", ActionType::points}, {"value", always(deed.amount)}}); break;
        }
        if (skill.reach >= TARGET_ENEMY && (deed.kind == lay || deed.kind == feat))
            action.set("rand", always(followsTheHit));
        all.push(action);
    }
    return all;
}

// --- What the player reads

std::string wordsFor(const Skill& skill, const Deed& deed, int level)
{
    static const std::map<TargetKind, std::string_view> whom = {
        {TARGET_SELF, "自身"},      {TARGET_SELF_ALL, "全军"},      {TARGET_SELF_NEIGHOUR, "最近的同袍"},
        {TARGET_ENEMY, "正面敌将"}, {TARGET_ENEMY_ALL, "全体敌将"}, {TARGET_ENEMY_NEIGHOUR, "斜向的敌将"}};
    static const std::map<std::string_view, std::string_view> named = {{ActionType::shift, "与[who]互换位置"},
                                                                       {ActionType::mirror, "命中后本场改用对方的技能"},
                                                                       {ActionType::dispel, "命中后驱散其增益"},
                                                                       {ActionType::balance, "与[who]平分兵力"},
                                                                       {ActionType::chaos, "随后全军平分兵力"},
                                                                       {"bnsMaxHp", "兵力提高[n]%"},
                                                                       {"stateImmuneVertigo", "不会眩晕"},
                                                                       {"stateImmuneFire", "不受火系攻击的伤害"},
                                                                       {"antWater", "所受水系伤害降低[n]%"},
                                                                       {"antHit", "所受伤害降低[n]%"},
                                                                       {"bnsStr", "攻击提高[n]%"},
                                                                       {"bnsAts", "谋略提高[n]%"},
                                                                       {"bnsDfs", "防御提高[n]%"},
                                                                       {"bnsDex", "命中提高[n]%"},
                                                                       {"bnsAgl", "被击中的机会降低[n]%"},
                                                                       {"bdChenzhou", "兵力不足一成时伤害大增"}};
    constexpr const char* elements[] = {"", "火系", "水系", "雷系", "土系"};
    const bool isFoe = skill.reach >= TARGET_ENEMY;
    std::string text;
    switch (deed.kind) {
    case hit:
        text = rt::textOf("对[who]造成", skill.more.repeats > 1 ? rt::textOf(skill.more.repeats, "次") : "", "[n]%",
                          elements[skill.more.element], skill.isByWit() ? "谋略伤害" : "伤害");
        break;
    case drain: text = "以所伤的[n]%补充自身兵力"; break;
    case lucky: text = "有[n]%的机会伤害加倍"; break;
    case heal: text = "为[who]恢复[n]%兵力"; break;
    case lay:
    case layOwn:
        text = rt::textOf(deed.kind == layOwn ? "自身"
                          : isFoe             ? "命中后使其"
                                              : "使[who]",
                          bufferNamed(deed.name).text, "，持续", deed.turns, "回合");
        break;
    case feat:
    case gift: text = named.at(deed.name); break;
    case points: return rt::textOf("开战时多", deed.amount, "点技能点");
    }
    text = rt::replaceAll(text, "[who]", skill.isPassive() && isFoe ? "敌将" : whom.at(skill.reach));
    return rt::replaceAll(text, "[n]", rt::textOf(percentAt(deed, level)));
}

std::string descriptionOf(const Skill& skill, int level)
{
    constexpr const char* moments[] = {
        "", "", "敌将挥击自己之前，", "被挥击之后，", "每逢自己行动，", "挥击或施策之后，"};
    if (skill.deeds.empty()) return "";
    std::string text = rt::textOf(skill.more.onlyDefending ? "身为守方时，" : "", moments[skill.more.when]);
    for (const Deed& deed : skill.deeds)
        text += wordsFor(skill, deed, level) + (&deed == &skill.deeds.back() ? "。" : "；");
    if (skill.isBow()) text += "须配弓弩。";
    return skill.more.uses ? rt::textOf(text, "每战限用", skill.more.uses, "次。") : text;
}

// --- The table

enum MoveType
{
    toTarget,
    staying,
    back
};
Value move(MoveType type)
{
    return rt::array({rt::record({{"type", "move"},
                                  {"cmd_t", 0},
                                  {"target_t", 1},
                                  {"move_type", type},
                                  {"frame", type == staying ? 0 : runFrames}})});
}

const char* soundOf(const Skill& skill)
{
    constexpr const char* byElement[] = {nullptr, "sou_fire", "sou_water", "sou_thunder", "sou_earth"};
    if (skill.more.element) return byElement[skill.more.element];
    if (skill.reach < TARGET_ENEMY) return skill.isByWit() ? "sou_heal" : "sou_rally";
    if (skill.isBow()) return "sou_arrow";
    return skill.isByWit() ? "sou_wit" : skill.cost > 1 ? "sou_heavy" : "sou_hit";
}

void addShow(const Value& row, const Skill& skill)
{
    if (skill.motion == none) return;
    row.set("motion", clipOf(skill.motion));
    row.set("sound", soundOf(skill));
    row.set("pre_cmds", move(skill.isClose() ? toTarget : staying));
    if (skill.isClose()) row.set("after_cmds", move(back));
    if (skill.isBow() || (skill.motion == order && skill.reach >= TARGET_ENEMY)) row.set("flight", flightFrames);
    if (skill.isNamed()) row.set("nameUrl", skill.id);
    if (skill.more.scene) row.set("scene", 1);
    if (skill.more.partner) row.set("partner", 1);
}

Value rowOf(const Skill& skill)
{
    const int slot = skill.slot();
    constexpr const char* triggers[] = {nullptr, nullptr, "pre_skill", "after_skill", nullptr, "combo_skill"};
    const bool grows = std::ranges::none_of(skill.deeds, [](const Deed& deed) { return deed.kind == points; });
    const Value row = rt::record({{"name", skill.name},
                                  {"intro", skill.flavour},
                                  {"one", descriptionOf(skill, 0)},
                                  {"twelve", descriptionOf(skill, levels - 1)},
                                  {"target", skill.reach},
                                  {"type", slot < 0 ? 0 : 1 + slot / 3},
                                  {"extType", std::max(slot, 0) % 3},
                                  {"effectType", int(skill.isByWit())},
                                  {"dot", skill.cost},
                                  {"topLvLmt", grows ? levels : 1}});
    row.set("levInfo0", rt::textOf("尚未点亮，须铜钱", lightingPrice(slot), isHighSlot(slot) ? "与兵法残卷" : "",
                                   "。1级：", descriptionOf(skill, 0)));
    for (int level = 1; level <= levels; ++level)
        row.set(rt::textOf("levInfo", level), rt::textOf(level, "级：", descriptionOf(skill, level - 1)));
    if (skill.more.element) row.set("element", skill.more.element);
    if (skill.isBow()) row.set("weaponType", 1);
    if (skill.more.uses) row.set("useTimes", skill.more.uses);
    if (skill.more.onlyDefending) row.set("flag", 1);
    if (const char* trigger = triggers[skill.more.when]) row.set(trigger, rt::array({"sk10001"}));
    if (skill.more.when == ACTION_MODE_COMBO) row["combo_skill"].push("sk10002");
    if (!skill.deeds.empty()) row.set("repeat", rt::array());
    for (int i = 0; i < skill.more.repeats && !skill.deeds.empty(); ++i)
        row["repeat"].push(rt::record({{"mode", skill.more.when}, {"action", actionsOf(skill)}}));
    addShow(row, skill);
    return row;
}

// What is said when the player has chosen it.
Value announcements()
{
    const Value all = rt::record();
    for (const Skill& skill : allSkills())
        if (!skill.isPassive())
            all.set(rt::textOf("jnjj_", skill.id), rt::textOf("[gName]", skill.reach >= TARGET_ENEMY ? "向[dx]" : "",
                                                              "施展[skName]：", skill.flavour));
    return all;
}

Value skillRows()
{
    const Value all = rt::record();
    for (const Skill& skill : allSkills())
        addRow(all, skill.id, rowOf(skill));
    return all;
}

} // namespace

const Skill& skillNamed(std::string_view id)
{
    const auto found = std::ranges::find(allSkills(), id, &Skill::id);
    if (found == allSkills().end()) throw rt::Error(rt::textOf("there is no skill ", id));
    return *found;
}

// Active skills stand by their cost, passive ones by how much they can turn a fight.
int Skill::slot() const
{
    constexpr std::string_view middle[] = {"sk13002", "sk13005", "sk13008", "sk14013", "sk14014"},
                               high[] = {"sk13003", "sk13004", "sk13007", "sk14015", "sk14016"};
    if (!isPassive()) return std::min(cost, 3) - 1;
    return std::ranges::count(high, id) ? 5 : std::ranges::count(middle, id) ? 4 : 3;
}

extern const Feature skills;
const Feature skills{.name = "skills",
                     .tables = {{"fightSkill", &skillRows}, {"buffer", &bufferRows}, {"language", &announcements}}};

} // namespace content
