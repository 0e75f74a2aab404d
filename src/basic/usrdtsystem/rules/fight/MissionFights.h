// Who may go into a fight of "activefight", and how often. The picker and the server ask the same questions.
#pragma once

#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

// What a mission's actionData names: one fight, or as "more:easy,hard" one for each difficulty. The attempts of a day
// are counted under the first.
std::vector<rt::Key> fightIdsOf(const std::string& actionData);

rt::Value stepOf(const rt::Value& entry, std::string_view aType); // the param of its first such step; or nothing

// --- Teams. Generals go by their ids, and the leader is none of the fighters.
using GenIds = std::vector<std::string>;

int mostGenerals(const rt::Value& entry);
bool takesOnlyFixed(const rt::Value& entry); // "fixedGen" names enough of them to fill every place
bool isFixed(const rt::Value& entry, const std::string& genId);
bool isOffered(const rt::Value& entry, const std::string& genId, bool isKing);

struct Objection
{
    const char* text = nullptr; // its key; none is said without one
    GenIds names = {};          // whom it is about
};
std::optional<Objection> whyNotJoin(const rt::Value& entry, const GenIds& fighters, const std::string& genId);
std::optional<Objection> whyNotFighters(const rt::Value& entry, const GenIds& fighters);

// --- Bosses

inline std::string enemyKey(const rt::Value& member, int index) { return rt::textOf(member["id"], index); }

// A mission with this in its id shows only the ranking of the one without it.
constexpr std::string_view rankSuffix = "_rank";
rt::Key bossMissionOf(const rt::Key& missId);
bool isMissBossExist(const Standing& player, const rt::Key& missId); // that of this mission lives

enum BossType // "type" in "worldBoss" of its entry
{
    WORLDBOSSTYPE,
    GANGBOSSTYPE,
    PVPBOSSTYPE
};

} // namespace game::rules
