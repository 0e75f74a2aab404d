// A player's generals: the first three, each further one, and the removal of those that cannot be.
#include "localserver/features/generals.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Recruiting.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Terms.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/features/chat.h"
#include "localserver/features/training.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using rt::Key;
using rt::Value;

constexpr const char* firstGenerals[] = {"g1001", "g1002", "g1003"};
constexpr auto nextGeneral = "g1014"; // of whom he has just enough pieces
constexpr int untrainedShare = 4;     // a general begins with a quarter of what he can reach
constexpr int rareQuality = 3;        // the chat tells of those

void join(Player& player)
{
    const auto& tables = player.tables();
    for (const Key id : firstGenerals) {
        if (!tables.general(id).isRecord()) return;
        equip(player, player.generals()[recruit(player, id)], "mainWpn", 0);
    }
    const Value pieces = tables.settings("genPiece")["cmpQltCostPieceNumArr"][tables.general(nextGeneral)["quality"]];
    player.give(rt::record({{"type", GRwdCost::TYPE_GEN_PIECE}, {"id", nextGeneral}, {"num", pieces}}));
}

void removeIllegal(Player& player, const Value& ask)
{
    if (rules::isGeneralLegal(player.tables(), ownGeneral(player, ask), player.now()))
        refuse("nothing is wrong with this general");
    removeGeneral(player, player.realm().area(rt::toText(ask["genArea"])).generalsOf(player.uid()),
                  rt::toText(ask["genKey"]));
}

constexpr std::pair<std::string_view, Feature::Command> acts[] = {
    {"changeGenNameFun", &rename},
    {"changeQiQiePXFun", &changeBias},
    {"checkErrGenAndDelete", &removeIllegal},
    {"checkGenCityMasterErrOrNot", &checkOwnerOfCity},
    {"refreshQiQieSkill", &redrawLentSkill},
    {"resetGenLvAndGrade", &resetLevel},
    {"resetGenSkill", &resetSkills},
    {"resetGenTL", &rest},
};

// {act, genArea, genKey, ...}
void act(Player& player, const Value& ask)
{
    for (const auto& [name, handler] : acts)
        if (ask["act"] == name) return handler(player, ask);
    refuse(rt::textOf("no such request about a general: ", ask["act"]));
}

// {uid}: the fight power of each of his generals goes into block 4, where a test can hold it against the client's.
void reckon(Realm& realm, const Value& ask)
{
    const Player player = realm.player(rt::toText(ask["uid"]));
    for (const auto& [key, general] : player.generals().entries())
        player.block(4)
            .ensure("fightPowers")
            .set(key, rules::fightPower(realm.content().tables(), general, player.generals(), realm.clock().seconds()));
}

// Nobody stands on both sides: in the garrisons against him others take the newcomer's place. They are warriors or
// scholars as he is, since sieges are won by that, and of his quality if there are any whom the player does not have.
// Nobody stands twice in a city, and few in many.
void relieve(const Player& player, const Key& genId, const Value& newcomer)
{
    const Value table = player.realm().content().table("genCon");
    std::vector<Key> others;
    for (const auto& [id, row] : table.entries())
        if (row.isRecord() && !row["isFriend"].truthy() && !row["isLord"].truthy() && !row["inNoPool"].truthy() &&
            !player.hasGeneral(id))
            others.push_back(id);
    if (others.empty()) return;
    for (const auto& [side, generals] : player.world()["roles"].entries()) {
        if (game::ConKingdomKey::getMasterId(side) == player.uid()) continue;
        for (const rules::GeneralRecord general : generals.items()) {
            if (!general.isA(genId.text())) continue;
            const auto unfitness = [&](const Key& id) {
                int here = 0, anywhere = 0;
                for (const rules::GeneralRecord one : generals.items()) {
                    anywhere += one.isA(id.text());
                    here += one.isA(id.text()) && one.city() == general.city();
                }
                const Value row = table[id];
                return std::tuple(here, row["roleType"] != newcomer["roleType"], row["quality"] != newcomer["quality"],
                                  anywhere);
            };
            general.set("id", *std::ranges::min_element(others, {}, unfitness));
        }
    }
}

} // namespace

int freePlaces(const Player& player)
{
    const auto& tables = player.tables();
    return rt::toInt(rules::vipValue(tables, "genNum", player.vipLevel())) +
           rules::placesByHandbook(tables, player.block(7)["manual"]["general"]["rd"].size()) -
           player.generals().size();
}

Value newGeneral(const Player& player, const Key& genId, const Value& row)
{
    const auto& tables = player.tables();
    const Value skills = row["skillLmtList"];
    const auto now = player.now();
    const Value general = rt::record({{"id", genId},
                                      {"masterId", player.uid()},
                                      {"cityId", player.world().kingdomOf(player.uid()).mainCity()},
                                      {"hp", rules::healthCap(tables, 0)},
                                      {"tl", rules::StaminaRules(tables).firstCap},
                                      {"tlLastTime", now},
                                      {"skillList", rt::deepCopy(skills)}});
    for (const char* zero : {"exp", "grade", "srvPt", "govPst", "status", "skillSltIndex"})
        general.set(zero, 0);
    for (const Key attribute : {"cmd", "frc", "iq", "agi"})
        general.set(attribute, rules::bornLimit(row, attribute) / untrainedShare);
    if (skills[0][0].isText()) general.ensure("skillDtList", skills[0][0].text()).set("lv", 1);
    return general;
}

Key recruit(Player& player, const Key& genId, const Value& fields)
{
    const Value row = player.tables().general(genId);
    if (!row.isRecord()) refuse("no such general: " + genId.text());
    const int serial = rt::toInt(player.hidden()["recruited"]) + 1;
    player.hidden().set("recruited", serial);
    const Key key = rt::textOf("r", serial);
    player.generals().set(key, newGeneral(player, genId, row));
    for (const auto& [field, value] : fields.entries())
        player.generals()[key].set(field, rt::deepCopy(value));
    relieve(player, genId, row);
    if (rt::toInt(row["quality"]) >= rareQuality && !Realm::isResident(player.uid()))
        announce(player.realm(),
                 systemLine(player.realm(), "chat_rareGeneral",
                            rt::record({{"name", player.name()}, {"general", game::BINgenCon::composedName(row)}})));
    return key;
}

void removeGeneral(Player& player, const Value& fellows, const Key& genKey)
{
    const auto& tables = player.tables();
    const auto now = player.now();
    const Value general = fellows[genKey];
    for (const Key& cell : rules::equipmentCells) {
        const Value piece = general[cell];
        if (!rules::isItemLegal(tables, piece, now)) continue;
        if (piece["data"].isRecord()) piece["data"].erase("wornSince");
        player.give(
            rt::record({{"type", GRwdCost::TYPE_PROP}, {"id", piece["id"]}, {"num", 1}, {"data", piece["data"]}}));
    }
    fellows.erase(genKey);
    for (const rules::GeneralRecord fellow : fellows.items()) {
        if (fellow.chief() == genKey) fellow.erase("chiefKey");
        for (const int type : rules::assistantTypes)
            if (fellow[rules::assistantListKey(type)][0] == genKey.text()) fellow.erase(rules::assistantListKey(type));
    }
}

Value ownGeneral(Player& player, const Value& ask)
{
    const std::string area = rt::toText(ask["genArea"]);
    if (!player.sees(area)) refuse("not his area: " + area);
    const Value general = player.realm().area(area).generalsOf(player.uid())[rt::toText(ask["genKey"])];
    if (!general.isRecord()) refuse(rt::textOf("not his general: ", ask["genKey"]));
    return general;
}

// Ids of equipment tell all of it: 2, the sort, the kind, and 11 for the lowest quality.
void equip(Player& player, const Value& general, const Key& cell, int quality, int level)
{
    const auto& tables = player.tables();
    const Value kinds = rules::typesForCell(tables, rules::configOf(tables, general), cell);
    wear(player, general, cell, rt::textOf("prop2", rules::cellRule(tables, cell)["extType"], kinds[0], 11 + quality),
         level);
}

void wear(Player& player, const Value& general, const Key& cell, const Key& id, int level)
{
    if (!player.tables().item(id).isRecord()) refuse("no such piece: " + id.text());
    const Value extras = rt::record({{"lv", level}, {"wornSince", player.now()}});
    general.set(cell, rt::record({{"id", id}, {"num", 1}, {"data", extras}}));
}

void noteInRoster(Player& player, const Key& list, const Value& genId)
{
    using game::rules::Roster;
    const auto he = player.standing();
    const Value today = player.main().ensure(Roster::TODAY);
    if (!he.isToday(rt::toInt64(today["ts"]))) today.clear();
    today.set("ts", he.now);
    for (const Value& lists : {player.main().ensure(Roster::EVER), today}) {
        if (!lists.has(list)) lists.set(list, rt::array());
        if (lists[list].indexOf(genId) < 0) lists[list].push(genId);
    }
}

extern const Feature generals;
const Feature generals{.name = "generals",
                       .join = &join,
                       .commands = {{game::NetCCmdType::GEN_ACTION, &act}},
                       .verbs = {{"reckon", &reckon}}};

} // namespace server
