// Plays the story by the server's rules alone, without a client, as somebody does who follows it. Each of its fights is
// first fought many times without any effect, so that one can see how hard it is for him.
#pragma once

#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "localserver/World.h"
#include "tests/runtime/io/Folders.h"

namespace test {

// How one fight goes for whoever leads it in that way, over many times.
struct Course
{
    double won = 0, rounds = 0; // share of all times; on average
    double lost = 0;            // the share of his troops, where he has won
    double felled = 0;          // the share of the enemy's, on average
    int power = 0;              // of his team
};

enum class Lead
{
    oneKey,    // seated by the picker's one key, and left to themselves
    strongest, // as many as may go, and none of them leads; left to themselves
    planned,   // placed round by round as the story teaches it
};
inline constexpr int leads = 3;

struct Ordeal
{
    std::string fight; // a key of "activefight", or of a city
    int chapter;
    int enemysPower; // added up
    std::array<Course, leads> courses;

    const Course& by(Lead lead) const { return courses[std::size_t(lead)]; }
};

inline constexpr auto piper = "g1014"; // of whom a new player has all pieces

// A new player of the server, with his king.
class Novice : Folders
{
public:
    explicit Novice(int seed);

protected:
    std::string join(); // one more, without a king; gives his uid
    server::Player player() const;
    bool owns(const rt::Key& city) const;
    void act(const std::function<void(server::Player&)>& deed);
    void send(int command, const rt::Value& ask);
    void compose(const rt::Key& genId);
    void runErrand(std::string_view task); // what one does for it beside taking cities
    void letTimePass(int seconds);

    std::optional<server::World> world_;
    server::Realm* realm_;
    std::string uid_;
};

class StoryPlayer : Novice
{
public:
    enum Fare // of the feasts that he gives his generals, as their command counts it
    {
        pills = 1,
        wineAndPills
    };
    struct Habit
    {
        Fare fare = wineAndPills;
        int fightsToAFeast = 1;
        int times = 50;           // that each fight is fought on trial
        bool goesOn = false;      // past a city that he cannot take
        bool meetsEvents = false; // he looks at the calendar's in each chapter
        bool meetsLords = false;  // after each chapter, those beside the cities in which newcomers settle
        rt::Value changes = {};   // to try out, before the content is made anew: see changeEnemies()
    };
    StoryPlayer(const Habit& habit, int seed);

    bool play(); // false when there is a fight that he cannot win

    std::vector<Ordeal> ordeals, events, lords; // in order

private:
    void changeEnemies() const;
    bool playMission(const std::string& id);
    void meetEvents();
    void meetLords();

    std::vector<rt::Key> strongestFirst(const rt::Value& city = {}) const;
    void prepare();
    rt::Value teamOf(int most, const rt::Value& city = {}, const rt::Value& needed = {}) const;
    rt::Value teamOfOneKey() const;

    using Opening = std::function<rt::Value(server::Player&, const rt::Value& team)>;
    rt::Value teamFor(const rt::Key& fightId, int most) const;
    bool winFight(const rt::Key& id);
    bool take(const rt::Key& city);
    Ordeal tryOut(const std::string& name, const Opening& open, const std::array<rt::Value, leads>& teams);
    void fight(const Opening& open, const rt::Value& team, bool isPlanned = false);

    const Habit habit_;
    const std::uint64_t seed_;
    std::uint64_t triedOut_ = 0; // fights, each with a chance of its own
    int chapter_ = 0, prepared_ = 0;
};

} // namespace test
