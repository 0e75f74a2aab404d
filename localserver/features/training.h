// What the files of a general's growth share: feeding, skills, tasks, and all that he wears and commands.
#pragma once

#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "localserver/Feature.h"
#include "localserver/Player.h"

namespace server {

// One of the player's own generals, by default in the area of the present command. Refuses anybody else.
struct Trainee
{
    Trainee(Player& player, const rt::Value& genKey) : Trainee(player, genKey, player.area) {}
    Trainee(Player& player, const rt::Value& genKey, const std::string& area);
    static Trainee of(Player& player, const rt::Value& ask); // {genArea, genKey}

    Player& player;
    const game::rules::Tables& tables;
    const std::int64_t now;
    const std::string area;
    const rt::Key key;
    const game::rules::GeneralRecord record;
    const rt::Value cfg;

    int number(const rt::Key& field) const { return rt::toInt(record[field]); }
    void add(const rt::Key& field, int more) const { record.set(field, number(field) + more); }
    int roleType() const { return rt::toInt(cfg["roleType"]); }
    std::string name() const;
    bool holdsOffice() const;

    game::rules::Stamina stamina() const;
    void spendStamina(int points) const;

    // What he has cost is noted by the reset that gives the greater part of it back.
    void payFor(const game::rules::Reset& reset, const rt::Value& cost) const;
    void refund(const game::rules::Reset& reset) const; // counts it, takes its price, and refuses one too many
};

// --- Skills that a wife or a concubine lends
void lendSkill(const Trainee& chief, const Trainee& spouse, int type, const rt::Key& notThis = {});
rt::Key takeLentSkillBack(const Trainee& chief, const Trainee& spouse, int type); // none when she had lent none

// --- Requests about one general that travel by their names
void rest(Player& player, const rt::Value& ask);
void rename(Player& player, const rt::Value& ask);
void resetLevel(Player& player, const rt::Value& ask);
void resetSkills(Player& player, const rt::Value& ask);
void changeBias(Player& player, const rt::Value& ask);
void redrawLentSkill(Player& player, const rt::Value& ask);

} // namespace server
