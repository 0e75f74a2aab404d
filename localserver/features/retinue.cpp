// What a general wears, and who serves him. A piece or an assistant is always in exactly one place.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Goods.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace rules = game::rules;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

// --- Equipment

Value pieceIn(const Trainee& he, const Key& cell)
{
    if (!rules::isItemLegal(he.tables, he.record[cell], he.now)) refuse("he wears nothing there");
    return he.record[cell];
}

void takeOff(const Trainee& he, const Key& cell)
{
    const Value piece = pieceIn(he, cell);

    piece.ensure("data").erase("wornSince");
    if (he.player.bag().change(rules::keyOf(piece["id"]), 1, piece["data"]) != 1)
        refuse("his bag is full", "refusal_noRoom");
    he.record.erase(cell);
}

void putOn(const Trainee& he, const Key& cell, const Key& propKey)
{
    const Value bag = he.player.block(3).ensure("props"), piece = bag[propKey];
    if (!rules::isItemLegal(he.tables, piece, he.now) ||
        !rules::fitsCell(he.tables, he.cfg, cell, rules::keyOf(piece["id"])))
        refuse("he cannot wear that there");
    bag.erase(propKey);
    if (rules::isItemLegal(he.tables, he.record[cell], he.now)) takeOff(he, cell);
    piece.ensure("data").set("wornSince", he.now);
    he.record.set(cell, piece);
}

void strengthen(const Trainee& he, const Key& cell)
{
    const Value piece = pieceIn(he, cell), data = piece.ensure("data");
    const int level = rt::toInt(data["lv"]);
    if (level >= rules::topLevelOf(he.tables.item(rules::keyOf(piece["id"]))) + rt::toInt(data["extTopLvLmt"]))
        refuse("the top level", "refusal_topLevel");
    int priced = level + 1; // levels beyond the table cost what its last one does
    while (priced > 1 && !he.tables.table("consumeCon").has(rt::textOf("zhuangbeiLevel", priced)))
        --priced;
    const Value cost = rules::withVouchers(packageOf(he.tables, rt::textOf("zhuangbeiLevel", priced)),
                                           he.player.bag().count(rules::voucherId));
    he.player.pay(cost);
    rules::addSpent(he.tables, piece, cost);
    data.set("lv", level + 1);
    he.player.signal(NetCCmdType::GEN_CELL_EQU_CMD, rt::record({{"genKey", he.key}, {"cellKey", cell}}));
}

// Always to another element than it has.
void enchant(const Trainee& he, const Key& cell)
{
    if (!(rules::cellRule(he.tables, cell)["fm"] == 1)) refuse("nothing is enchanted in this cell");
    const Value spell = pieceIn(he, cell).ensure("data", "fm");
    const int old = rt::toInt(spell["element"]), elements = he.tables.settings("element")["elementArr"].size() - 1;
    he.player.pay(rules::goldCost((old ? rules::enchantAgainPrice : rules::firstEnchantPrice).in(he.tables)));
    spell.set("element", 1 + (old + rt::randomIndex(old ? elements - 1 : elements)) % elements);
}

// {type, genArea, genKey, cellKey, propKey}
void treatCell(Player& player, const Value& ask)
{
    using enum game::GenCellEquCmd::Type;
    const Trainee he = Trainee::of(player, ask);
    const Key cell = rules::keyOf(ask["cellKey"]);
    if (!std::ranges::count(rules::equipmentCells, cell)) refuse("no such cell");
    switch (wholeNumber(ask["type"])) {
    case STRENGTHEN: return strengthen(he, cell);
    case ENCHANT: return enchant(he, cell);
    case PUT_ON: return putOn(he, cell, rules::keyOf(ask["propKey"]));
    case TAKE_OFF: return takeOff(he, cell);
    default: refuse("no such treatment");
    }
}

// --- Assistants

bool isFree(const Trainee& he)
{
    const auto isServed = [&](int type) { return bool(rules::assistantKeyOf(he.record, type)); };
    return !he.record.isAssistant() && !he.record.isOnTask() && !he.holdsOffice() &&
           std::ranges::none_of(rules::assistantTypes, isServed);
}

void install(const Trainee& chief, const Trainee& he, int type)
{
    const auto born = [](const Trainee& one) { return rules::Born{one.record.id(), one.cfg}; };
    if (rules::assistantKeyOf(chief.record, type)) refuse("the place is taken");
    if (chief.record.isAssistant() || he.key == chief.key || !isFree(he)) refuse("he is not free", "refusal_notFree");
    if (he.record.city() != chief.record.city()) refuse("he is in another city", "refusal_otherCity");
    if (rules::canServe(he.tables, born(chief), born(he), type, he.player.vipLevel()) != rules::INSTALL_RST_LEGAL)
        refuse("he may not serve there");
    chief.record.set(rules::assistantListKey(type), rt::array({he.key}));
    he.record.set("chiefKey", chief.key);
    he.record.set("instLastTime", he.now);
    if (rules::isSpouse(type)) lendSkill(chief, he, type);
}

void release(const Trainee& chief, int type)
{
    const Trainee he(chief.player, rules::assistantKeyOf(chief.record, type));
    const bool isFavoured = rules::vipValue(he.tables, "clearMenTimeDisLim", he.player.vipLevel()) == 1;
    if (he.now - rt::toInt64(he.record["instLastTime"]) <= rules::secondsOfService(isFavoured))
        he.player.pay(rules::goldCost(rules::dismissPrice.in(he.tables)));
    takeLentSkillBack(chief, he, type);
    chief.record.erase(rules::assistantListKey(type));
    he.record.erase("chiefKey");
    he.record.erase("instLastTime");
    he.record.moveTo(chief.record.city());
}

// {act 0, gid, type, genKey} or {act 1, gid, type}
void changeAssistant(Player& player, const Value& ask)
{
    const Trainee chief(player, ask["gid"]);
    const int type = wholeNumber(ask["type"]);
    if (!rules::assistantListKey(type)) refuse("no such place");
    choiceAmong(ask["act"], 2) == 0 ? install(chief, Trainee(player, ask["genKey"]), type) : release(chief, type);
}

} // namespace

// To the next bias that the table has, and from the last to the first.
void changeBias(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    const int next = he.number("asstStType") + 1;
    player.pay(rules::goldCost(rules::biasPrice.in(he.tables)));
    he.record.set("asstStType",
                  he.tables.settings("general")["asst"]["asst10"].has(rt::textOf("cheifStAdd", next)) ? next : 0);
}

extern const Feature retinue;
const Feature retinue{
    .name = "retinue",
    .commands = {{NetCCmdType::GEN_CELL_EQU_CMD, &treatCell}, {NetCCmdType::GEN_ASST_ACTION, &changeAssistant}}};

} // namespace server
