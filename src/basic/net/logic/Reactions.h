// What the client does on the pushes that do more than change its data: texts, sounds, films, and calls of managers.
// LogicImport.cpp gives them their numbers.
#pragma once

#include "runtime/value/Value.h"

namespace game {

// One pair of a push, and the ways to tell the player of it.
struct Pushed
{
    const rt::Key& key;
    const rt::Value& value;
    const rt::Key& requester; // never the name of a screen, so what it opens waits until the present one gives way

    void fly(const std::string& text) const;
    void open(const rt::Key& screen, const rt::Value& parameter) const; // nothing while nobody makes the parameter
    void showFilm(const rt::Key& film, const std::string& text) const;
};

// A text of the game, in which each name replaces the first of its kind in brackets, one after the other.
class Wording
{
public:
    explicit Wording(const rt::Key& textKey);
    Wording& with(std::string_view name, const rt::Value& value);
    operator const std::string&() const { return text_; }

private:
    std::string text_;
};

namespace reactions {

// --- Generals grow: GrowthReactions.cpp
void newGenerals(const Pushed& push);
void wine(const Pushed& push);
void pills(const Pushed& push);
void feast(const Pushed& push);
void skillActivated(const Pushed& push);
void skillsRefreshed(const Pushed& push);
void skillRaised(const Pushed& push);
void skillsChosen(const Pushed& push);
void postGiven(const Pushed& push);
void gradeRaised(const Pushed& push);
void equipmentRaised(const Pushed& push);

// --- On the map: MapReactions.cpp
void marched(const Pushed& push);
void taxes(const Pushed& push);
void sharedWorld(const Pushed& push);
void cityTaken(const Pushed& push);
void cityPowers(const Pushed& push);
void rewards(const Pushed& push);
// The server knows the end of a fight before he has seen it, so he hears of that and its spoils when he leaves it.
void afterFight(const std::function<void()>& tell);

// --- All else: Reactions.cpp
void bought(const Pushed& push);
void rebellion(const Pushed& push);
void battleEntered(const Pushed& push);
void forcedOut(const Pushed& push);
void serverCount(const Pushed& push);
void gridFightMade(const Pushed& push);
void workshop(const Pushed& push);
void ennoblementWar(const Pushed& push);
void ingotDraw(const Pushed& push);
void transformation(const Pushed& push);

} // namespace reactions

} // namespace game
