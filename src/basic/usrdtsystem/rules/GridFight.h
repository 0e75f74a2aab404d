// The fight on a grid: two teams of generals on a board of 10 by 10 cells.
//
// The teams take turns. In his team's turn each member acts once, in any order: he walks, and then strikes, uses a
// skill or rests.
//
//   Walking    Over free cells, a step each, but two into a wood; never through water. The quicker he is, measured by
//              all who take part, the further.
//   Striking   Whoever stands beside him; a corner is not beside. One who is still standing strikes back half as hard.
//              A blow is a quarter harder for each other foe beside the one it meets, and a quarter weaker in a wood.
//   "huogong"  Sets fire to a cell, to the four beside it, and to every wood that the flames touch; water stops them.
//              It harms whoever stands there, friend or foe, and whoever ends his action there while it burns: until
//              the team that laid it has its next turn.
//   "kanghuo"  Fire does no harm to him and to the friends beside him until their next turn.
//   Skills     Each serves a member once in a fight.
//   Winning    A team has lost when all its members have fallen. After the last round the one wins that has kept more
//              of its health.
//
// A blow or a fire is up to a tenth harder or weaker by chance. Chance comes from the fight's seed, so the same orders
// make the same fight: the client plays what the server has played.
#pragma once

#include "runtime/value/Value.h"
#include "slg/SLGFtObj.h"

namespace game::rules {

class GridFight
{
public:
    static constexpr int rounds = 12, fireReach = 3, luckPercent = 10;

    // --- The board: the same from either side
    enum Ground : char
    {
        MEADOW = '.',
        WOOD = 'w',
        WATER = '~'
    };
    // clang-format off
    static constexpr std::array<std::string_view, SLGFtObj::maxRow> field{
        "..........",
        "...w.ww...",
        "...ww..~..",
        ".......~w.",
        "....w.....",
        ".....w....",
        ".w~.......",
        "..~..ww...",
        "...ww.w...",
        ".........."};
    // clang-format on
    static constexpr int cells = SLGFtObj::maxCol * SLGFtObj::maxRow;
    static constexpr int columnOf(int cell) { return cell % SLGFtObj::maxCol; }
    static constexpr int rowOf(int cell) { return cell / SLGFtObj::maxCol; }
    static constexpr bool isCell(int cell) { return cell >= 0 && cell < cells; }
    static constexpr Ground groundOf(int cell) { return Ground(field[rowOf(cell)][columnOf(cell)]); }
    static constexpr int distance(int from, int to) // in steps; 1: beside each other
    {
        const int across = columnOf(from) - columnOf(to), down = rowOf(from) - rowOf(to);
        return (across < 0 ? -across : across) + (down < 0 ? -down : down);
    }

    // --- Who takes part. The fight changes the record that it is given (slg/SLGFtObj.h).
    struct Who
    {
        int team = -1, member = -1;
        bool operator==(const Who&) const = default;
        explicit operator bool() const { return team >= 0; }
    };
    explicit GridFight(const rt::Value& record);
    std::vector<Who> standing(int team) const;
    int cellOf(Who who) const;
    int health(Who who) const;
    int fullHealth(Who who) const; // at the beginning
    Who at(int cell) const;        // none when nobody stands there
    bool isGuarded(Who who) const; // from fire

    // --- Whose turn it is
    int round() const; // from 0
    int turnOf() const;
    int winner() const; // -1 while it goes on
    bool mayAct(Who who) const;

    // --- What he may do
    enum Deed : int
    {
        REST,
        STRIKE,
        FIRE, // "huogong"
        GUARD // "kanghuo"
    };
    static const char* nameOf(Deed skill);
    struct Order
    {
        int member = 0, cell = 0; // where he walks first
        Deed deed = REST;
        int target = -1; // a cell, for a blow and for fire
    };
    std::vector<int> wayTo(Who who, int cell) const; // with both ends; none when he cannot come there
    std::vector<int> reach(Who who) const;           // all cells where he may end his walk, his own too
    bool hasSkill(Who who, Deed skill) const;        // and has not used it yet
    bool allows(const Order& order) const;

    // --- What it would do, with neither good nor bad luck
    int blow(Who by, Who to, int toCell) const; // to whoever stands there by then
    int answer(Who by, Who to, int toCell) const { return blow(by, to, toCell) / 2; }
    std::vector<int> flames(int cell) const;
    int burn(Who by, Who to) const;
    int burnOn(int cell, Who who) const; // if he ends his action there; 0 without fire, and while he is guarded
    bool surelyFells(Who who, int harm) const;
    int costOf(const Order& order) const; // to him who carries it out: the answer, and the fire in which he stands

    // --- Playing. It tells what happened, in its order. An order that is not allowed does nothing.
    struct Event
    {
        enum Kind
        {
            WALK,   // over these cells
            BLOW,   // by one on another
            ANSWER, // the same, back
            FIRE,   // on these cells
            BURN,
            GUARD
        };
        Kind kind;
        Who by, to = {};
        int harm = 0, left = 0; // of the health of the other one
        std::vector<int> cells = {};
    };
    std::vector<Event> play(const Order& order);

    static rt::Value recordOf(const Order& order); // {member, cell, deed, target}
    static Order orderOf(const rt::Value& record);
    int orders() const { return record_["orders"].size(); } // that it has played; they stand there by their number
    const rt::Value& record() const { return record_; }

private:
    enum State // bits of a member's "state"
    {
        HAS_ACTED = 1,
        GUARDED = 2,
        USED_FIRE = 4,
        USED_GUARD = 8
    };
    const rt::Value& of(Who who) const { return teams_[std::size_t(who.team)][std::size_t(who.member)]; }
    int stateOf(Who who) const;
    void change(Who who, int set, int clear = 0) const;
    std::array<int, cells> stepsFrom(Who who) const;
    int burnBy(double strength, Who to) const;
    void harm(Event event, int usual);
    void setFire(Who by, int cell);
    void passOn() const;
    void beginTurn(int team) const;
    double kept(int team) const; // of its health, from 0 to 1

    const rt::Value record_;
    std::vector<std::vector<rt::Value>> teams_; // the members' own records
    double agility_ = 1;                        // of them all, on average
    std::vector<Event> events_;                 // of the order that is played
};

} // namespace game::rules
