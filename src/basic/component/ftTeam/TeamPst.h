// A fighting formation, and the name of one of its seats.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

constexpr int MEMBER_NUM_PER_TEAM = 4;

using TeamPm = std::array<rt::Ref<General>, MEMBER_NUM_PER_TEAM>; // the front row, then the back row
struct MultiTeamsPm
{
    rt::Ref<General> starGen; // the leader of all teams
    std::vector<TeamPm> teams;
};

// A formation as one list: the leader, then four places for each team. An empty seat is none.
using FtMembers = std::vector<rt::Ref<General>>;

struct TeamPst
{
    enum Type
    {
        MEMBER,
        STAR,
        NONE
    };
    Type pstType = NONE;
    int tIndex = 0, mIndex = 0; // of a member

    static TeamPst star() { return {STAR}; }
    static TeamPst member(int tIndex, int mIndex) { return {MEMBER, tIndex, mIndex}; }
    static TeamPst atPlace(int place) // in FtMembers
    {
        if (place <= 0) return place == 0 ? star() : TeamPst();
        return member((place - 1) / MEMBER_NUM_PER_TEAM, (place - 1) % MEMBER_NUM_PER_TEAM);
    }

    int pstValKey() const // its place in FtMembers; -1 for none
    {
        return pstType == MEMBER ? 1 + MEMBER_NUM_PER_TEAM * tIndex + mIndex : pstType == STAR ? 0 : -1;
    }
    bool isMember() const { return pstType == MEMBER; }
    bool isStar() const { return pstType == STAR; }
    explicit operator bool() const { return pstType != NONE; }
    bool operator==(const TeamPst& other) const { return pstValKey() == other.pstValKey(); }
};

} // namespace game
