// What the player's own profile lists, from top to bottom, as it stands now.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct ProfileFacts // what the window has found out by itself
{
    std::string account;
    int genNum = 0;
    bool areGuildsKnown = false;
};

struct ProfileLine
{
    enum Kind
    {
        ROW,
        HEADING,
        DIVIDER
    };
    std::string name = {}, value = {};
    std::string_view control = {}; // the label of a button beside it, or its own touch key
    rt::Key helpId = {};
    Kind kind = ROW;
    int countdown = 0; // seconds, which run down in place of a value

    static constexpr auto BIND = "_idbindText", COPY = "_idEditCopy", SWITCH = "_serviceChangeText",
                          GENERALS = "_generalAPText", TRUCE = "_endTruce";
};

std::vector<ProfileLine> profileLines(const ProfileFacts& facts);
std::vector<std::string> diagnosticLines(); // of screen and device

int mostGenerals(); // by his VIP level and the handbook

// What stands for his account; none where that is the account's own name.
std::optional<std::string> accountAlias();

} // namespace game
