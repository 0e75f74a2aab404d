// The record of one fight, which the server keeps under "fightDataAll" and the client shows, and how to find one's way
// in it.
//
//     fight   id
//             status         "start" or "over"
//             attacker       the side that began it
//             turn           the side whose input is awaited
//             gameTurn       rounds completed
//             winner         the side that has won
//             startTeam      both sides as they came; it never changes
//             nowTeam        both sides as they stand now
//
//     side    id             the uid of its owner
//             skillDot       points for skills; skillDotMax is their limit
//             member         all its fighters
//             master         its leader
//             scene          the fighters of each wave
//             sceneNum       the wave on the field
//             roles          the fighter at each position; roles_backup is the same with the fallen
//             inputControl   the uid of whoever chooses its skills; "" for the computer
//
//     fighter id, gid        gid is his key among his owner's generals
//             roleType, arrow, isCity, die, and the attributes
//             skillList      his active skills, {id, level}; skillListB are the passive ones
//             buffer         the effects that lie on him
//
// A side has eight positions in four rows of two. Of each row the odd position is nearer to the enemy. Row 0 faces the
// enemy's row 3, row 1 his row 2, and so on.
#pragma once

#include "basic/usrdtsystem/rules/records/SideRecord.h"

namespace game::rules {

struct Place
{
    int team = 0, pos = 0;
    bool operator==(const Place&) const = default;
};
using Targets = std::vector<Place>;

// What a general is told to do: the position where he stands, and that of the skill in his list.
struct Input
{
    int wuPos = 0, jiPos = 0;
};

inline constexpr int positionCount = 8;
inline constexpr int closedPosition = -1, emptyPosition = -2;
inline constexpr std::array openPositions{0, 3, 5, 6}; // in a line: each may change places with the next
inline constexpr int SKILL_A_MAX = 1000;               // from here on a skill's position is that of a passive one

inline constexpr std::string_view waitSkillId = "sk10000";
constexpr std::string_view plainSkillId(int roleType) { return roleType == 0 ? "sk10001" : "sk10002"; }
constexpr int otherTeam(int team) { return 1 - team; }
bool areNeighbours(int pos, int other);

extern const std::array<rt::Key, 55> g_role_attri;

// Whether a role is stunned, silenced, confused or burning. A state that only spent buffers keep up is as good as over.
double hasState(const rt::Value& role, const rt::Key& state);
inline double isStateVertigo(const rt::Value& role) { return hasState(role, "stateVertigo"); }

class FightRecord
{
public:
    explicit FightRecord(rt::Value record) : f_(std::move(record)) {}

    const rt::Value& record() const { return f_; }
    bool isOver() const { return f_["status"] == "over"; }
    int turn() const { return rt::toInt(f_["turn"]); }

    SideRecord nowTeam(int team) const;
    SideRecord startTeam(int team) const;

    // --- Roles. Where nobody stands there is no record.
    int memberAt(Place place) const; // below 0: none
    bool holds(Place place) const { return memberAt(place) >= 0; }
    FighterRecord role(Place place) const;
    FighterRecord startRole(Place place) const;
    int get_role_pos(int team, int member) const; // -1: he is not on the field
    Targets standing(int team) const;
    bool is_scene_die(int team) const;
    bool is_team_die(int team) const;
    int get_alive_team() const { return !is_scene_die(0) + !is_scene_die(1); }

    // --- Their skills
    rt::Value skillList(Place place) const; // his own of this fight, else the one that he came with
    rt::Value get_skill_at_pos(Place place, int skillPos) const;
    int plainSkillPos(Place place) const; // a wall has no plain attack: its first skill stands for it
    int has_skill_b(Place place, std::string_view skillId) const; // its position, or -1
    rt::Value bufferOf(Place place, std::string_view bufferId) const;

protected:
    rt::Value f_;
};

} // namespace game::rules
