#include "basic/usrdtsystem/rules/fight/MissionFights.h"

#include "basic/usrdtsystem/rules/Missions.h"
#include "runtime/value/Text.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key fixedGen{"fixedGen"}, fightGenMax{"fightGenMax"};

GenIds fixedOf(const Value& entry)
{
    GenIds ids;
    for (const Value id : entry[fixedGen].items())
        ids.push_back(rt::toText(id));
    return ids;
}

// Each of the others takes away one.
GenIds without(GenIds ids, const GenIds& others)
{
    for (const std::string& other : others)
        if (const auto found = std::ranges::find(ids, other); found != ids.end()) ids.erase(found);
    return ids;
}

bool bindsFixed(const Value& entry) { return entry[fixedGen].size() && entry[fightGenMax].isNumber(); }

} // namespace

std::vector<Key> fightIdsOf(const std::string& actionData)
{
    constexpr std::string_view more = "more:";
    if (!actionData.starts_with(more)) return {actionData};
    std::vector<Key> ids;
    for (const std::string& id : rt::split(actionData.substr(more.size()), ","))
        if (!id.empty()) ids.emplace_back(id);
    return ids;
}

Value stepOf(const Value& entry, std::string_view aType)
{
    for (const Value step : entry["action"].items())
        if (step["aType"] == aType) return step["param"].orElse(rt::record());
    return {};
}

// --- Teams

int mostGenerals(const Value& entry)
{
    constexpr int any = 99;
    const int most = rt::toInt(entry[fightGenMax]);
    return most > 0 ? most : any;
}

bool takesOnlyFixed(const Value& entry) { return bindsFixed(entry) && mostGenerals(entry) <= entry[fixedGen].size(); }

bool isFixed(const Value& entry, const std::string& genId) { return std::ranges::count(fixedOf(entry), genId); }

bool isOffered(const Value& entry, const std::string& genId, bool isKing)
{
    if (isFixed(entry, genId)) return true;
    if (!isKing) return !takesOnlyFixed(entry);
    const Value choice = stepOf(entry, "chooseGen"), kings = choice["genStarArr"];
    return !choice["sltNoGenStar"].truthy() && (!kings.isArray() || kings.indexOf(genId) >= 0);
}

std::optional<Objection> whyNotJoin(const Value& entry, const GenIds& fighters, const std::string& genId)
{
    const int most = mostGenerals(entry), places = most - int(fighters.size());
    if (!bindsFixed(entry) || places == 0) return {}; // of a full team the picker tells him itself
    const GenIds fixed = fixedOf(entry), missing = without(fixed, fighters);
    if (std::ranges::count(missing, genId)) return {};
    if (std::ssize(fixed) > most)
        return isFixed(entry, genId) ? Objection{"trainFight_MustGen_Gou", {genId}} : Objection{};
    if (places <= std::ssize(missing)) return Objection{"trainFight_MustGen_tip", missing};
    return {};
}

std::optional<Objection> whyNotFighters(const Value& entry, const GenIds& fighters)
{
    const int most = mostGenerals(entry);
    if (std::ssize(fighters) > most) return Objection{"trainFight_moregenEx"};
    if (!bindsFixed(entry)) return {};
    const GenIds fixed = fixedOf(entry);
    const bool isAChoice = std::ssize(fixed) > most;
    const GenIds odd = isAChoice ? without(fighters, fixed) : without(fixed, fighters);
    if (odd.empty()) return {};
    return Objection{isAChoice ? "trainFight_cuogen" : "trainFight_donotgen", {odd.front()}};
}

// --- Bosses

Key bossMissionOf(const Key& missId) { return rt::replaceFirst(missId.text(), rankSuffix, ""); }

// Only those of the shared world leave their wounds where terms can see them.
bool isMissBossExist(const Standing& player, const Key& missId)
{
    const Missions shared(player, player.pvp["missionsDtIndex"]["mission"]);
    const Value config = missId ? shared.config(missId) : Value();
    const Value known = player.server["cfg"]["lifeObj"][config["actionData"]], life = known["lifeObj"];
    if (MissionChecks::areaTypeOf(config) != MissionChecks::PVP || !life.isRecord()) return true;
    if (shared.startTime(missId) > rt::toInt64(known["createTime"])) return true; // those of an earlier one
    for (const Value hp : life.items())
        if (rt::toNumber(hp) > 0) return true;
    return false;
}

} // namespace game::rules
