#include "basic/usrdtsystem/rules/Kings.h"

#include "basic/usrdtsystem/rules/Training.h"
#include "runtime/value/Json.h"

#include <numeric>

namespace game::rules {

using rt::Value;

namespace {

constexpr KingPoints checkWeights{3, 5, 7, 11};
constexpr std::size_t longestIntro = 600; // bytes

constexpr auto usualLists = R"([["", "sk11000", "", "sk12003", "", "sk12020"], ["sk11019", "sk11025", "", "", "", ""],
                                ["sk11012", "", "", "", "sk12008", ""], ["", "sk11035", "sk11002", "", "", ""]])";
constexpr auto usualKing = R"({
    "cfg": {"xing": "楚元", "ming": "", "zi": "", "sex": 0, "roleType": 0, "ageType": 1, "quality": 4,
            "iconId": "gh9003", "modelId": "gm9003", "intro": "起于乡里，仗剑而行。不知天下多大，只知脚下有路。",
            "w0TypeList": [14, 2], "cmdLmt": 683, "frcLmt": 673, "iqLmt": 510, "agiLmt": 689},
    "cmd": 48, "frc": 48, "iq": 48, "agi": 48, "skillSltIndex": 0,
    "skillDtList": {"sk12003": {"lv": 1}, "sk12020": {"lv": 1}, "sk11019": {"lv": 1}, "sk11012": {"lv": 1},
                    "sk11000": {"lv": 1}, "sk12008": {"lv": 1}}})";
constexpr int usualCheckValue = 2555;

bool isAmong(const Value& one, const Value& list) { return list.isArray() && list.indexOf(one) >= 0; }
bool isWholeWithin(const Value& number, int least, int most)
{
    return number.isInt() && number.number() >= least && number.number() <= most;
}

const char* sexKey(const Value& cfg) { return cfg["sex"] == 0 ? "nan" : "nv"; }
Value choicesFor(const Value& table, const Value& cfg)
{
    return table[cfg["roleType"] == 0 ? "wu" : "wen"][sexKey(cfg)];
}

bool looksAsOffered(const Value& table, const Value& cfg)
{
    return isWholeWithin(cfg["sex"], 0, 1) && isWholeWithin(cfg["roleType"], 0, 1) &&
           isWholeWithin(cfg["ageType"], 0, 2) && cfg["quality"] == kingQuality &&
           isAmong(cfg["iconId"], choicesFor(table, cfg)["head"]) &&
           cfg["modelId"] == table["head"][cfg["iconId"]]["modle"] && cfg["intro"].text().size() <= longestIntro;
}

bool hasPointsAsRolled(const Value& table, const KingRequest& request)
{
    const int free = rt::toInt(table["randomNum"]);
    KingPoints extra{};
    int rolled = 0;
    for (std::size_t i = 0; i < extra.size(); ++i) {
        const Value start = request.general[kingAttributes[i]],
                    limit = request.general["cfg"][rt::textOf(kingAttributes[i], "Lmt")];
        if (!isWholeWithin(start, kingStart, kingStart + free)) return false;
        extra[i] = rt::toInt(start) - kingStart;
        if (!isWholeWithin(limit, rt::toInt(table["pointMin"]) + extra[i], rt::toInt(table["pointMax"]) + extra[i]))
            return false;
        rolled += rt::toInt(limit) - extra[i];
    }
    return isWithin(rolled, rt::toInt(table["sumPointMin"]), rt::toInt(table["sumPointMax"])) &&
           pointsBeyondTheFree(extra, free) == 0 && request.extNum == 0 &&
           request.xiaoYan == kingCheckValue(rolled, extra);
}

// No skill is in the pools of two slots, so none can stand twice in a list.
bool hasSkillsAsDrawn(const Value& table, const Value& general)
{
    const Value lists = general["skillList"], lit = general["skillDtList"],
                pools = table["skills"][sexKey(general["cfg"])];
    if (!lists.isArray() || lists.size() != kingSkillLists || !lit.isRecord()) return false;
    const Value known = rt::array();
    for (const Value list : lists.items()) {
        if (!list.isArray() || list.size() != skillSlots) return false;
        for (int slot = 0; slot < skillSlots; ++slot)
            if (list[slot] != "" && !isAmong(list[slot], pools[slot])) return false;
        known.append(list);
    }
    for (const auto& [id, skill] : lit.entries())
        if (id.text().empty() || !isAmong(id, known) || skill.size() != 1 ||
            !isWholeWithin(skill["lv"], 1, rt::toInt(table["litSkillLv"])))
            return false;
    return lit.size() <= rt::toInt(table["litSkillNum"]) &&
           isWholeWithin(general["skillSltIndex"], 0, kingSkillLists - 1);
}

bool hasWeaponsAsOffered(const Value& table, const Value& cfg)
{
    const Value kinds = cfg["w0TypeList"];
    for (int i = 0; i < kinds.size(); ++i)
        if (!isAmong(kinds[i], choicesFor(table, cfg)["wuqi"]) || kinds.indexOf(kinds[i]) != i) return false;
    return kinds.isArray() && isWithin(kinds.size(), 1, kingWeaponKinds);
}

bool hasPieceAsDrawn(const Value& table, const Value& cfg, const Value& equip)
{
    const Value weapons = rt::array();
    for (const Value kind : cfg["w0TypeList"].items())
        weapons.append(table["wuqi"][kind].orElse(rt::array()));
    const Value offers = rt::record({{"mainWpn", weapons},
                                     {"extWpn", table["gongnu"][cfg["roleType"]]},
                                     {"cloth", table["kaijia"][cfg["roleType"]]},
                                     {"horse", table["zuoqi"][0]}});
    for (const auto& [cell, piece] : equip.entries())
        if (!isAmong(piece["id"], offers[cell]) || piece["lv"] != 0) return false;
    return equip.isRecord() && equip.size() <= 1;
}

bool isUsual(const KingRequest& request)
{
    const KingRequest usual = defaultKing();
    return rt::deepEquals(request.general, usual.general) && rt::deepEquals(request.equip, usual.equip) &&
           request.xiaoYan == usual.xiaoYan && request.extNum == usual.extNum;
}

} // namespace

int kingCheckValue(int rolledSum, const KingPoints& extra)
{
    return std::inner_product(extra.begin(), extra.end(), checkWeights.begin(), rolledSum);
}

int pointsBeyondTheFree(const KingPoints& extra, int free)
{
    return std::max(std::accumulate(extra.begin(), extra.end(), -free), 0);
}

KingRequest defaultKing()
{
    const Value general = rt::json::parse(usualKing);
    general.set("skillList", rt::json::parse(usualLists));
    general["cfg"].set("skillLmtList", rt::json::parse(usualLists));
    return {general, 1, rt::record({{"mainWpn", rt::record({{"id", "prop20202"}, {"lv", 0}})}}), usualCheckValue};
}

const char* whatIsWrongWith(const Tables& tables, const KingRequest& request)
{
    const Value table = tables.table("createGen"), cfg = request.general["cfg"];
    if (!table["yewang"][request.yeWang].isRecord()) return "no such ambition";
    if (isUsual(request)) return nullptr;
    if (!looksAsOffered(table, cfg)) return "these looks are not offered";
    if (!hasPointsAsRolled(table, request)) return "these points cannot have been rolled";
    if (!hasSkillsAsDrawn(table, request.general)) return "these skills cannot have been drawn";
    if (!hasWeaponsAsOffered(table, cfg)) return "these weapons are not offered";
    if (!hasPieceAsDrawn(table, cfg, request.equip)) return "this piece cannot have been drawn";
    return nullptr;
}

} // namespace game::rules
