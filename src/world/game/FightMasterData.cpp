/*
 * Translates what a caller says of the player's fighter into a record with the names and units of
 * fighters. The table of fields drives both ways of doing so: Init builds a new record, converting
 * each value through read, while ChangeAttri only renames within the given record and converts
 * nothing. A general, if there is one, first writes his values under the caller's names, so that
 * they take the same path as given ones.
 */
#include "world/game/FightMasterData.h"

#include "basic/usrdtsystem/general/General.h"
#include "world/constant/DefResObj.h"

namespace game::world {

namespace {

struct Field
{
    enum Kind
    {
        AS_GIVEN,
        WHOLE,
        SECONDS,      // given so, and kept in whole steps
        EXACT_SECONDS // and in parts of them
    };

    const char* name;
    Kind kind = AS_GIVEN;
    // Used as it stands, without the conversion of its kind: the 20 of hideTimeBase means 20
    // steps, not 20 seconds.
    std::optional<double> usual{};
    const char* from = nullptr; // the caller's name for it, if that is another
};
using enum Field::Kind;

// clang-format off
constexpr Field fields[] = {
    {"name"}, {"url"}, {"headPic"}, {"gen"}, {"loadParam"}, {"skill"}, {"precious"},
    {"speciality", AS_GIVEN, {}, "specialityNew"}, {"props", AS_GIVEN, {}, "extrsEquip"},

    {"attack", WHOLE, 0, "atk"}, {"defence", WHOLE, 0, "def"}, {"life", WHOLE, 0}, {"maxSpeed", WHOLE, 10, "speed"},
    {"crit"}, {"critFactor"}, {"sDmgRdc"}, {"hasHitAction", WHOLE, 1}, {"frameRate", WHOLE, 1},

    {"level", WHOLE, 0}, {"vipLevel", WHOLE, 0}, {"yuanFenLevel", WHOLE, 0}, {"deify", WHOLE, 0}, {"grade", WHOLE, 0},
    {"comboType", WHOLE, 0}, {"yuanZhuFree", WHOLE, 0},

    {"hideTimeBase", SECONDS, 20}, {"attackedTimeBase", SECONDS, 20}, {"skillBufferTime", EXACT_SECONDS, 300},
    {"skillBufferSpeed", EXACT_SECONDS, 6},

    {"wushuangMax", WHOLE, 0}, {"wushuangTime", SECONDS, 0}, {"wushuangFrameRateFactor"},
    {"wushuangGlobalFrameRateFactor"}, {"wushuangSpeedFactor"}, {"wushuangValueAttackFactor", AS_GIVEN, 1},
    {"wushuangValueDefenceFactor", AS_GIVEN, 1},

    {"life_factor", AS_GIVEN, 1}, {"maxLife_factor", AS_GIVEN, 1, "life_factor"},
    {"attack_factor", AS_GIVEN, 1, "atk_factor"}, {"defence_factor", AS_GIVEN, 1, "def_factor"},
    {"maxSpeed_factor", AS_GIVEN, 1, "speed_factor"}, {"crit_factor", AS_GIVEN, 1}, {"critFactor_factor", AS_GIVEN, 1},
    {"sDmgRdc_factor", AS_GIVEN, 1},
};
// clang-format on

void takeFrom(const General& general, const rt::Value& record)
{
    const auto& status = general.genStatus();
    // An agility of 400 gives a speed of 20. The double divisor keeps the fraction.
    record.set("speed", 15 + status.getAgi() / 800.0 * 10);
    record.set("life", general.hp());
    record.set("atk", general.roleType() != 0 ? status.getAts() : status.getStr());
    record.set("def", general.roleType() != 0 ? status.getAdf() : status.getDfs());
}

rt::Value read(const Field& field, const rt::Value& given)
{
    const auto value = given[field.from ? field.from : field.name];
    // A missing value without a usual one still gets its name in the record, with nothing under
    // it.
    if (value.isNothing()) return field.usual ? rt::Value(*field.usual) : rt::Value();
    if (field.kind == AS_GIVEN) return value;
    if (field.kind == WHOLE) return rt::toInt(rt::toNumber(value));
    // At 30 steps a second, 1.55 seconds would be 46 steps if kept whole and 46.5 if exact.
    const double steps = rt::toNumber(value) * DefResObj::standFrameRate;
    return field.kind == SECONDS ? rt::toInt(steps) : steps;
}

} // namespace

rt::Value FightMasterData::Init(const rt::Value& given)
{
    // Has to come before the fields are read, as it overwrites speed, life, atk and def in the
    // caller's record.
    if (const auto general = given["gen"].as<General>()) takeFrom(*general, given);
    const auto record = rt::record({{"id", rt::toText(given["id"])},
                                    {"roleid", rt::toText(given["roleid"].orElse("0"))},
                                    {"groupID", given["groupID"].orElse("master")}});
    for (const auto& field : fields)
        record.set(field.name, read(field, given));
    // Follows the loop because it falls back on the life that was just stored there.
    record.set("maxLife", rt::toInt(given["maxLife"].orFalsy(record["life"])));
    return record;
}

void FightMasterData::ChangeAttri(const rt::Value& record)
{
    if (!record.isRecord()) return;
    // Unlike in Init, a maxLife already in the record is replaced by life.
    record.set("maxLife", record["life"]);
    for (const auto& field : fields) {
        if (!field.from || field.name == std::string_view("speciality")) continue;
        // The fighters' name is overwritten even where the caller's is missing. So call this once
        // for a record: a second time atk would be gone, and attack would be lost.
        record.set(field.name, record[field.from]);
        // life_factor is a fighters' name as well as the source of maxLife_factor, so it has to
        // stay.
        if (field.from != std::string_view("life_factor")) record.erase(field.from);
    }
}

} // namespace game::world
