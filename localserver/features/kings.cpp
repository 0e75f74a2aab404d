// The king whom a player makes himself. Block 9 knows him under "masterGen": {genKey, yeWang, destoryTime}.
#include "basic/usrdtsystem/rules/Kings.h"
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "localserver/Feature.h"
#include "localserver/features/generals.h"

namespace server {

namespace {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

constexpr const char* chosenAtBirth[] = {"sex",        "roleType", "ageType", "quality", "iconId", "modelId",
                                         "w0TypeList", "cmdLmt",   "frcLmt",  "iqLmt",   "agiLmt"};

constexpr int untrainedShareOfKings = 6;

bool isUsual(const Value& sent) { return rt::deepEquals(sent, rules::defaultKing().general); }

// Only what has been checked goes into it. Other players read his story, so nothing in it may be markup.
Value birthOf(const Player& player, const Value& sent)
{
    const Value cfg = rt::record({{"xing", isUsual(sent) ? sent["cfg"]["xing"] : Value(player.name())},
                                  {"ming", ""},
                                  {"zi", ""},
                                  {"intro", rt::replaceAll(sent["cfg"]["intro"].text(), "<", "＜")},
                                  {"skillLmtList", rt::deepCopy(sent["skillList"])}});
    for (const char* field : chosenAtBirth)
        cfg.set(field, rt::deepCopy(sent["cfg"][field]));
    return cfg;
}

// A new player goes by the face that he has just chosen.
void takeHead(Player& player, const Value& cfg)
{
    const Value head = player.realm().content().tables().table("createGen")["head"][cfg["iconId"]]["userIcon"];
    player.main().set("iconId", rt::toText(head));
}

// {general, yeWang, equip, xiaoYan, extNum}
void create(Player& player, const Value& ask)
{
    const Value crown = player.main().ensure("masterGen"), sent = ask["general"];
    if (crown["genKey"].truthy()) refuse("he has a king");
    const rules::KingRequest request{sent, wholeNumber(ask["yeWang"]), ask["equip"], rt::toInt(ask["xiaoYan"]),
                                     rt::toInt(ask["extNum"])};
    if (const char* why = rules::whatIsWrongWith(player.tables(), request)) refuse(why);

    const Value cfg = birthOf(player, sent), king = newGeneral(player, rules::customKingId, cfg);
    king.set("cfg", cfg);
    for (const char* field : {"skillDtList", "skillSltIndex"})
        king.set(field, rt::deepCopy(sent[field]));
    for (const char* attribute : rules::kingAttributes) // as he would begin with, but no weaker than his first men
        king.set(attribute, std::max(rt::toInt(sent[attribute]),
                                     rt::toInt(cfg[rt::textOf(attribute, "Lmt")]) / untrainedShareOfKings));
    const int reign = rt::toInt(player.hidden()["kings"]) + 1;
    for (const auto& [cell, piece] : request.equip.entries())
        if (reign == 1) wear(player, king, cell, rules::keyOf(piece["id"])); // or dismissing kings would fill the bag

    if (reign == 1 && !isUsual(sent)) takeHead(player, cfg);

    const Key key = rt::textOf("k", reign);
    player.hidden().set("kings", reign);
    player.generals().set(key, king);
    crown.set("genKey", key);
    crown.set("yeWang", request.yeWang);
}

} // namespace

extern const Feature kings;
const Feature kings{.name = "kings", .commands = {{game::NetCCmdType::DO_CREATE_CUST_GENERAL, &create}}};

} // namespace server
