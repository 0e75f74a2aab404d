#include "basic/usrdtsystem/rules/Holdings.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/Biographies.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"
#include "runtime/value/Text.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

const Key id{"id"};

Bag bagOf(const Standing& player) { return {player.tables, player.block(3)["props"], player.now}; }

} // namespace

// --- Cities

int Holdings::citiesIn(const AreaTree& area, int leastLevel) const
{
    int count = 0;
    for (const CityRecord city : area.cities().items())
        count += city.isOf(player_.uid) && city.level() >= leastLevel;
    return count;
}

CityRecord Holdings::city(std::string_view cityKey) const { return player_.pve.cities()[cityKey]; }

CityRecord Holdings::needCity(std::string_view cityKey) const
{
    const CityRecord record = city(cityKey);
    if (!record.isRecord()) throw rt::Error(rt::textOf("there is no city ", cityKey));
    return record;
}

bool Holdings::ownsCity(std::string_view cityKey) const { return needCity(cityKey).isOf(player_.uid); }

bool Holdings::hasWonTheLand() const
{
    const int all = rt::toInt(player_.tables.settings("city")["maxPveCity"]);
    return player_.deeds().total("cityMaxNum") >= all || cities() >= all;
}

int Holdings::generalsIn(std::string_view cityKey) const
{
    needCity(cityKey);
    return ownersGeneralsIn(player_.pve, cityKey);
}

int Holdings::ownersGeneralsIn(const AreaTree& area, std::string_view cityKey) const
{
    const auto all = leaders(area, area.city(cityKey).owner(), {});
    return int(std::ranges::count_if(all, [&](const GeneralRecord& general) { return general.isIn(cityKey); }));
}

int Holdings::generalsBeside(const AreaTree& area, const std::string& masterId, std::string_view genId) const
{
    const auto found = genId.empty() ? std::vector<Value>() : leaders(area, masterId, genId);
    return found.empty() ? 0 : ownersGeneralsIn(area, GeneralRecord(found.front()).city().text());
}

bool Holdings::isStationed(std::string_view genId, std::string_view cityKey) const
{
    for (const GeneralRecord general : fellows().items())
        if (!general.isAssistant() && general.isA(genId) && general.isIn(cityKey)) return true;
    return false;
}

// --- Generals

// As every list of generals has them: no assistants, nobody whose time is up, nobody whom an event has hidden.
std::vector<Value> Holdings::leaders(const AreaTree& area, const std::string& masterId, std::string_view genId) const
{
    const Value all = area.generalsOf(masterId);
    const std::string hidden = ConMissionBase::atvDefCityKey(player_.tables.settings("mission"));
    std::vector<Value> found;
    for (const GeneralRecord general : all.items()) {
        if (!genId.empty() && !general.isA(genId)) continue;
        if (general.isAssistant() && all[general.chief()].isRecord()) continue;
        if (area == player_.pve && general.isIn(hidden)) continue;
        if (isGeneralLegal(player_.tables, general, player_.now)) found.push_back(general);
    }
    return found;
}

int Holdings::withAssistants(const std::function<bool(const Value&)>& counts) const
{
    const Value all = fellows();
    int count = 0;
    for (const Value& chief : leaders()) {
        count += counts(chief);
        for (const int type : assistantTypes)
            if (const Key key = assistantKeyOf(chief, type)) count += all[key].isRecord() && counts(all[key]);
    }
    return count;
}

int Holdings::ofQuality(int quality) const
{
    return withAssistants([&](const Value& one) { return configOf(player_.tables, one)["quality"] == quality; });
}

int Holdings::mature() const
{
    constexpr int lastPeriod = 3;
    const Tables& tables = player_.tables;
    return withAssistants([&](const Value& one) { return periodOf(tables, one, configOf(tables, one)) == lastPeriod; });
}

int Holdings::ofLevel(int leastLevel) const
{
    return withAssistants([&](const Value& one) { return levelOf(player_.tables, one) >= leastLevel; });
}

int Holdings::records() const
{
    int count = 0;
    for (const AreaTree& area : {player_.pve, player_.pvp})
        for (const Value general : area.generalsOf(player_.uid).items()) {
            ++count;
            for (const int type : assistantTypes)
                count += general[assistantListKey(type)].size() > 0;
        }
    return count;
}

int Holdings::ofPower(int least) const
{
    return int(std::ranges::count_if(leaders(), [&](const Value& one) { return powerOf(one) >= least; }));
}

int Holdings::ofHp(int least) const
{
    return int(std::ranges::count_if(leaders(), [&](const Value& one) { return hpOf(one) >= least; }));
}

Value Holdings::general(std::string_view genId) const
{
    const auto found = genId.empty() ? std::vector<Value>() : leaders(genId);
    return found.empty() ? Value() : found.front();
}

// He may have marched into the shared world.
Value Holdings::king() const
{
    const Key key = player_.main().king();
    return key ? fellows()[key].orElse(player_.pvp.general(player_.uid, key)) : Value();
}

int Holdings::skillLevel(std::string_view genId, std::string_view skillId) const
{
    int best = NO_SKILL;
    for (const Value& one : leaders(genId))
        best = std::max(best, skillLevelOf(one, skillId).value_or(NO_SKILL));
    return best;
}

Value Holdings::worn(const Value& general, const Key& cell) const
{
    const Value piece = general[cell];
    return piece.isRecord() && isItemLegal(player_.tables, piece, player_.now) ? piece : Value();
}

int Holdings::equipmentLevel(std::string_view genId, std::string_view cell) const
{
    int best = 0;
    for (const Value& one : leaders(genId)) {
        const Value piece = worn(one, cell);
        if (!piece.isRecord()) continue;
        const int level = rt::toInt(piece["data"]["lv"]);
        const int top = topLevelOf(player_.tables.item(keyOf(piece[id]))) + rt::toInt(piece["data"]["extTopLvLmt"]);
        best = std::max(best, level >= top ? AT_THE_TOP : level + 1);
    }
    return best;
}

bool Holdings::wears(std::string_view genId, std::string_view propId) const
{
    for (const Value& one : leaders(genId))
        for (const Key& cell : equipmentCells)
            if (worn(one, cell)[id] == propId) return true;
    return false;
}

int Holdings::hpOf(const Value& general) const { return trainedValue(player_.tables, general, "hp"); }

int Holdings::powerOf(const Value& general) const
{
    return fightPower(player_.tables, general, fellows(), player_.now);
}

int Holdings::sexOf(const Value& general) const { return rt::toInt(configOf(player_.tables, general)["sex"]); }

bool Holdings::canGradeUp(const Value& general) const
{
    const Tables& tables = player_.tables;
    return hasLevelForNextGrade(tables, general) &&
           canPay(gradeCost(tables, keyOf(general[id]), configOf(tables, general), gradeOf(general),
                            items(lesserGradeOrderId)));
}

bool Holdings::canPostUp(const Value& general) const
{
    const int next = postLevelOf(general) + 1;
    return canTakePost(player_.tables, general, next) == SET_GOV_LEGAL &&
           canPay(rollPackage(player_.tables.table("consumeCon")[postCostId(player_.tables, next)]["package"]));
}

// --- Things

int Holdings::items(std::string_view propId) const { return bagOf(player_).count(propId); }

int Holdings::cardDays(std::string_view propId, std::int64_t moment) const
{
    const Bag bag = bagOf(player_);
    const Key key = bag.firstKey(propId);
    const std::int64_t end = key ? rt::toInt64(bag.items[key]["data"]["endTimeStamp"]) : 0;
    return end ? player_.calendar.daysBetween(end, moment) + 1 : 0;
}

int Holdings::gold() const { return player_.main().gold(); }

int Holdings::vipLevel() const { return rules::vipLevel(player_.tables, player_.main()); }

bool Holdings::canPay(const Value& cost) const
{
    const auto held = [&](const ThingRecord& part) {
        const std::string what = part.id();
        switch (part.type()) {
        case GRwdCost::TYPE_PROP: return items(what);
        case GRwdCost::TYPE_GEN_PIECE: return rt::toInt(player_.block(3)["genPieces"][what]);
        default: return what == GRwdCost::ID_USER_MONEY ? gold() : rt::toInt(player_.main()[what]);
        }
    };
    for (const ThingRecord part : cost.items())
        if (held(part) < part.num()) return false;
    return true;
}

// The server's own count holds where it keeps one.
int Holdings::biographyBattlesWon() const
{
    const Value counted = player_.main()["any"]["bioBatComNum"];
    if (!counted.isNothing()) return rt::toInt(counted);
    const Value battles = biographyBattles(player_.tables);
    int count = 0;
    for (const auto& [battle, record] : player_.block(7)["biographyV1"]["bioBatRd"].entries())
        count += battles[battle].isRecord() && rt::toInt(record["f"]) > 0;
    return count;
}

int versionCode(std::string_view version)
{
    constexpr std::size_t places = 3;
    const auto pieces = rt::split(version, ".");
    double code = 0;
    for (std::size_t i = 0; i < std::min(pieces.size(), places); ++i)
        code = code * 100 + rt::toInt(Value(pieces[i]));
    return rt::toInt(code);
}

} // namespace game::rules
