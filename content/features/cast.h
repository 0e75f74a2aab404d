// The generals of the game, one row each: who he is, what he is good at, and what he looks like.
#pragma once

#include "content/art/Looks.h"
#include "runtime/value/Value.h"

namespace content {

struct General
{
    enum Sex
    {
        man,
        woman
    };
    enum Age
    {
        young,
        grown,
        old
    };
    enum Kind
    {
        warrior,
        scholar
    };
    struct Talents
    {
        int cmd, frc, iq, agi;
    }; // of a hundred

    std::string_view id, xing, ming, zi;
    Sex sex;
    Age age;
    int quality;
    Kind kind;
    Talents talents;
    std::array<int, 3> skills; // their numbers
    art::Looks looks;
    std::string_view intro;
    bool isKing = false;

    bool isBoss() const { return id.starts_with("g19"); }
    bool isInNoPool() const { return isBoss() || id == "g1210" || id == "g1211"; } // the sisters have their event
    Talents limits() const; // the most that his attributes can reach
    std::vector<std::string> skillIds() const;
    std::vector<int> weaponTypes() const; // of main weapons, his own first
    std::string iconId() const { return "gh" + std::string(id.substr(1)); }
    art::Sitter sitter() const { return {looks, sex == woman, age, quality}; }
};

std::span<const General> cast();
const General& generalNamed(std::string_view id); // throws when there is none

// The faces among which a player chooses his own king: ids "g2001" and on, which no table of generals has. The last
// is that of a king who is made without the wizard.
std::span<const General> kingFaces();

std::map<int, art::Sitter> playerHeads(); // by id: the stock ones from 1000 on, and the faces of kings
int playerHeadOf(const General& kingFace);

std::string modelOf(const General& general); // his own

constexpr int experienceFor(int level) { return 60 * level * level + 40 * level; } // all that it takes

// For a reward that brings him at the top level: the fields of his record. Each attribute has reached its limit, or at
// least what is given.
constexpr int nothingToLearn = 100'000;
rt::Value veteranRecord(const General& general, int grade, int trainedTo = nothingToLearn);

} // namespace content
