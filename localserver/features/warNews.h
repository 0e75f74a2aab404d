// What is told of the war in the shared world: to everybody in the chat, to whom it befalls at once, and once more when
// he comes back.
#pragma once

#include "localserver/Arena.h"

namespace server {

void tellOfAttack(const Player& attacker, const std::string& holder, const std::string& city);

struct CityFight // that has ended
{
    const Player& attacker;
    std::string holder; // "": it was nobody's
    rt::Key cityKey;
    std::string city;
    Outcome outcome;
    rt::Value fight; // its record
    int tribute;     // that each tax of the city would bring
};
void tellOfFight(const CityFight& ended);

// He has moved into a city that was nobody's, or called all his generals home from his: SETTLED or GIVEN_UP.
void tellOfMove(const Player& holder, Outcome outcome, const rt::Key& cityKey, const std::string& city);

struct Force // at the beginning of a fight
{
    double power; // of all generals together, which says nothing of their wounds
    int generals, troops;
    int lacking = 0; // troops, for wounds that have not healed yet
    int skills = 0;  // all their levels
    bool strikesFirst = false;
};
// The key of the text that tells what has decided it.
const char* reasonFor(const Force& winner, const Force& loser, bool isHeld);

// {taken, held}: how the city changed hands last, and the last attack that it has withstood, as in the war log. Only to
// be read.
rt::Value fightsFor(const Realm& realm, const rt::Key& cityKey);
std::string dayAndTime(const Player& reader, std::int64_t ts); // "昨日14:05"

} // namespace server
