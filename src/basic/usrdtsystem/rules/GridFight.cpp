/*
 * Plays a fight by changing the record that it was made from, so a fight can be taken up again
 * from its record alone. An order goes through allows, then play walks, strikes or uses the skill,
 * burns the one who acted, stores the order and lets passOn find the next turn or the winner.
 * Estimates such as blow, burn and costOf change nothing, and play starts from the same numbers
 * before harm adds luck. That luck depends on the seed, the number of stored orders and the number
 * of events so far, so the order of these steps is part of the result.
 */
#include "basic/usrdtsystem/rules/GridFight.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

namespace game::rules {

using rt::Key;
using rt::Value;
using Board = SLGFtObj;

namespace {

const Key cell{"cell"}, hp{"hp"}, agi{"agi"}, str{"str"}, dfs{"dfs"}, ats{"ats"}, adf{"adf"}, state{"state"},
    team{"team"}, member{"member"}, deed{"deed"}, target{"target"}, fires{"fires"}, burning{"cells"};

constexpr int fewestSteps = 2, usualSteps = 5, mostSteps = 6;
constexpr double blowShare = 0.2, burnShare = 0.12; // of the full health of one who is as strong
constexpr double leastRatio = 0.5, mostRatio = 2;   // of attack to defence
constexpr double supportBonus = 0.25, woodCover = 0.25;
// Marks cells not reached; it must stay above mostSteps, so that the first way found to a cell
// always counts as shorter.
constexpr int outOfReach = 1000;

std::vector<int> besides(int from)
{
    std::vector<int> all;
    // One step left or right can slip into another row: 9 + 1 is cell 10, at the far left of the
    // next row. Its distance from 9 is 10, so it is dropped.
    for (const int next : {from - Board::maxCol, from - 1, from + 1, from + Board::maxCol})
        if (GridFight::isCell(next) && GridFight::distance(from, next) == 1) all.push_back(next);
    return all;
}

int stepsInto(int cell) { return GridFight::groundOf(cell) == GridFight::WOOD ? 2 : 1; }

double shareOf(double share, double attack, double defence)
{
    // A defence below 1 counts as 1, which rules out division by zero. Attack 300 against defence
    // 100 gives 3, cut to 2, so a blow's share of 0.2 becomes 0.4; it never falls below 0.1.
    return share * std::clamp(attack / std::max(defence, 1.0), leastRatio, mostRatio);
}

// The same for the same seed, order and draw.
std::uint64_t chance(std::uint64_t seed, int order, std::size_t draw)
{
    // Every order has 64 numbers to itself: order 2 with draw 3 takes number 132. A draw of 64 or
    // more would run into those of the next order.
    return rt::nthNumber(seed, std::uint64_t(order) * 64 + draw + 1);
}

} // namespace

// --- Who takes part

GridFight::GridFight(const Value& record) : record_(record)
{
    for (int t = 0; t < rt::toInt(record["nowTeamNum"]); ++t) {
        const Value all = record["nowTeams"][Board::getTKey(t)];
        auto& members = teams_.emplace_back();
        // The smaller of the two counts holds, so a memNum that is too large does not lead past
        // the entries.
        for (int m = 0; m < std::min(rt::toInt(all["memNum"]), all.size()); ++m)
            members.push_back(all[Board::getMKey(m)]);
    }
    // The fallen count as well, so the average, and with it everyone's reach, stays the same when
    // the fight is rebuilt from its record halfway. It is at least 1 because stepsFrom divides by
    // it.
    double sum = 0, count = 0;
    for (const auto& members : teams_)
        for (const Value& one : members)
            sum += one[agi].number(), ++count;
    agility_ = std::max(sum / std::max(count, 1.0), 1.0);
}

std::vector<GridFight::Who> GridFight::standing(int ofTeam) const
{
    std::vector<Who> all;
    // A negative team turns into a huge number here and is refused too.
    if (std::size_t(ofTeam) >= teams_.size()) return all;
    for (int m = 0; m < int(teams_[std::size_t(ofTeam)].size()); ++m)
        if (health({ofTeam, m}) > 0) all.push_back({ofTeam, m});
    return all;
}

int GridFight::cellOf(Who who) const { return rt::toInt(of(who)[cell]); }
int GridFight::health(Who who) const { return rt::toInt(of(who)[hp]); }

int GridFight::fullHealth(Who who) const
{
    return std::max(rt::toInt(record_["startTeams"][Board::getTKey(who.team)][Board::getMKey(who.member)][hp]), 1);
}

GridFight::Who GridFight::at(int place) const
{
    // Only the standing are searched, so the cell of a fallen member is free to walk on.
    for (int t = 0; t < int(teams_.size()); ++t)
        for (const Who who : standing(t))
            if (cellOf(who) == place) return who;
    return {};
}

int GridFight::stateOf(Who who) const { return rt::toInt(of(who)[state]); }
// Bits are cleared before others are set, so a bit named in both ends up set.
void GridFight::change(Who who, int set, int clear) const { of(who).set(state, (stateOf(who) & ~clear) | set); }
bool GridFight::isGuarded(Who who) const { return stateOf(who) & GUARDED; }

// --- Whose turn it is

int GridFight::round() const { return rt::toInt(record_["rndIndex"]); }
int GridFight::turnOf() const { return rt::toInt(record_["atvTeamIndex"]); }
int GridFight::winner() const { return rt::toInt(record_["winner"].orElse(-1)); }

bool GridFight::mayAct(Who who) const
{
    // The bounds are tested before health and stateOf, which index the teams unchecked; an order
    // may name any member.
    return winner() < 0 && who.team == turnOf() && std::size_t(who.team) < teams_.size() &&
           std::size_t(who.member) < teams_[std::size_t(who.team)].size() && health(who) > 0 &&
           !(stateOf(who) & HAS_ACTED);
}

// --- What he may do

const char* GridFight::nameOf(Deed skill) { return skill == FIRE ? "huogong" : skill == GUARD ? "kanghuo" : nullptr; }

std::array<int, GridFight::cells> GridFight::stepsFrom(Who who) const
{
    std::array<int, cells> steps{};
    steps.fill(outOfReach);
    // The root softens differences: a quarter of the average agility gives 0.5, and 2.5 steps
    // round to 3; four times the average gives 10, cut to 6.
    const double quickness = std::sqrt(std::max(of(who)[agi].number(), 0.0) / agility_); // 1 for the average
    const int most = std::clamp(rt::toInt(std::round(usualSteps * quickness)), fewestSteps, mostSteps);
    std::vector<int> open{cellOf(who)};
    steps[std::size_t(open.front())] = 0;
    // The last cell found is taken first, so a longer way may reach a cell before a shorter one. A
    // shorter way lowers the number and opens the cell again, so the final numbers are the least.
    // It ends because numbers only fall.
    while (!open.empty()) {
        const int from = open.back();
        open.pop_back();
        for (const int next : besides(from)) {
            const int needed = steps[std::size_t(from)] + stepsInto(next);
            if (groundOf(next) == WATER || at(next) || needed > most || needed >= steps[std::size_t(next)]) continue;
            steps[std::size_t(next)] = needed;
            open.push_back(next);
        }
    }
    return steps;
}

std::vector<int> GridFight::wayTo(Who who, int goal) const
{
    const auto steps = stepsFrom(who);
    if (!isCell(goal) || steps[std::size_t(goal)] == outOfReach) return {};
    std::vector<int> way{goal};
    while (way.back() != cellOf(who)) {
        // Goes back from the goal to a neighbour whose number is less by the cost of this cell: a
        // wood at 4 was entered from a cell at 2. Such a neighbour exists for each reached cell,
        // so the search below cannot fail. Among equals the first in the order of besides is
        // taken.
        const int left = steps[std::size_t(way.back())] - stepsInto(way.back());
        const auto around = besides(way.back());
        way.push_back(*std::ranges::find(around, left, [&](int before) { return steps[std::size_t(before)]; }));
    }
    std::ranges::reverse(way);
    return way;
}

std::vector<int> GridFight::reach(Who who) const
{
    const auto steps = stepsFrom(who);
    std::vector<int> all;
    for (int place = 0; place < cells; ++place)
        if (steps[std::size_t(place)] < outOfReach) all.push_back(place);
    return all;
}

bool GridFight::hasSkill(Who who, Deed skill) const
{
    // Deeds without a name leave here, so whatever is not FIRE in the choice of bits is GUARD. The
    // used bits are the member's own, while the list of skills belongs to the whole fight.
    if (!nameOf(skill) || stateOf(who) & (skill == FIRE ? USED_FIRE : USED_GUARD)) return false;
    for (const Value known : record_["skills"].items())
        if (known == nameOf(skill)) return true;
    return false;
}

bool GridFight::allows(const Order& order) const
{
    const Who who{turnOf(), order.member};
    // Without mayAct first, wayTo could index a member who does not exist. His own cell is a way
    // of length one, so staying put is allowed.
    if (!mayAct(who) || wayTo(who, order.cell).empty()) return false;
    if (order.deed == REST) return true;
    if (order.deed == GUARD) return hasSkill(who, GUARD);
    if (!isCell(order.target)) return false;
    if (order.deed == FIRE)
        return hasSkill(who, FIRE) && distance(order.cell, order.target) <= fireReach &&
               groundOf(order.target) != WATER;
    const Who foe = at(order.target);
    // Distance counts from the cell he walks to, not from where he stands now. A deed number
    // outside the enum ends here as false.
    return order.deed == STRIKE && foe && foe.team != who.team && distance(order.cell, order.target) == 1;
}

// --- What it would do

int GridFight::blow(Who by, Who to, int toCell) const
{
    double strength = 1 - (groundOf(toCell) == WOOD ? woodCover : 0);
    // The striker himself is left out, since in an estimate he may still stand on his old cell.
    // One helper makes up for a wood: 1 - 0.25 + 0.25.
    for (const Who friendOf : standing(by.team))
        if (friendOf != by && distance(cellOf(friendOf), toCell) == 1) strength += supportBonus;
    return std::max(
        rt::toInt(fullHealth(to) * strength * shareOf(blowShare, of(by)[str].number(), of(to)[dfs].number())), 1);
}

std::vector<int> GridFight::flames(int from) const
{
    // The starting cell goes in untested; allows has ruled out water. From cell 3 the fire takes
    // 2, 4 and the wood 13, then the woods 23 and 24, but no meadow beyond the first four.
    std::vector<int> all{from};
    for (std::size_t i = 0; i < all.size(); ++i) // the list grows
        for (const int next : besides(all[i]))
            if (groundOf(next) != WATER && (i == 0 || groundOf(next) == WOOD) && !std::ranges::count(all, next))
                all.push_back(next);
    return all;
}

int GridFight::burnBy(double strength, Who to) const
{
    return isGuarded(to) ? 0
                         : std::max(rt::toInt(fullHealth(to) * shareOf(burnShare, strength, of(to)[adf].number())), 1);
}

int GridFight::burn(Who by, Who to) const { return burnBy(of(by)[ats].number(), to); }

int GridFight::burnOn(int place, Who who) const
{
    // Where fires overlap only the worst one burns; they do not add up.
    int worst = 0;
    for (const Value fire : record_[fires].items())
        for (const Value burns : fire[burning].items())
            if (burns == place) worst = std::max(worst, burnBy(fire[ats].number(), who));
    return worst;
}

// Reckons with the worst luck: a harm of 55 counts as 49 and does not surely fell one who has 50.
bool GridFight::surelyFells(Who who, int harm) const { return harm * (100 - luckPercent) / 100 >= health(who); }

int GridFight::costOf(const Order& order) const
{
    const Who who{turnOf(), order.member};
    // The order must be one that allows accepts, or the foe below may be nobody. His own new fire
    // is compared, not added, as burnOn would do once it is laid.
    int cost = burnOn(order.cell, who);
    if (order.deed == FIRE && std::ranges::count(flames(order.target), order.cell))
        cost = std::max(cost, burn(who, who));
    if (order.deed == STRIKE)
        if (const Who foe = at(order.target); !surelyFells(foe, blow(who, foe, order.target)))
            cost += answer(foe, who, order.cell);
    return cost;
}

// --- Playing

std::vector<GridFight::Event> GridFight::play(const Order& order)
{
    events_.clear();
    if (!allows(order)) return {};
    const Who who{turnOf(), order.member};
    // The way has to be found before his cell changes, since it starts from there.
    if (const auto way = wayTo(who, order.cell); way.size() > 1)
        events_.push_back({.kind = Event::WALK, .by = who, .cells = way});
    of(who).set(cell, order.cell);

    if (order.deed == STRIKE) {
        const Who foe = at(order.target);
        harm({.kind = Event::BLOW, .by = who, .to = foe}, blow(who, foe, order.target));
        if (health(foe) > 0) harm({.kind = Event::ANSWER, .by = foe, .to = who}, answer(foe, who, order.cell));
    }
    if (order.deed == FIRE) setFire(who, order.target);
    // He is at distance 0 and so guards himself, in time for the burning below.
    if (order.deed == GUARD) {
        change(who, USED_GUARD);
        for (const Who friendOf : standing(who.team))
            if (distance(cellOf(friendOf), order.cell) <= 1) {
                change(friendOf, GUARDED);
                events_.push_back({.kind = Event::GUARD, .by = who, .to = friendOf});
            }
    }
    if (const int burnt = burnOn(order.cell, who); burnt && health(who) > 0)
        harm({.kind = Event::BURN, .by = who, .to = who}, burnt);

    // Storing the order raises orders(), which feeds the luck, so it waits until all harm is done.
    // passOn comes last because it looks at HAS_ACTED.
    change(who, HAS_ACTED);
    record_.ensure("orders").set(rt::textOf(orders()), recordOf(order));
    passOn();
    return std::move(events_);
}

void GridFight::harm(Event event, int usual)
{
    const int luck =
        int(chance(std::uint64_t(rt::toInt64(record_["seed"])), orders(), events_.size()) % (2 * luckPercent + 1)) -
        luckPercent;
    // Whoever is harmed must still stand, or the upper bound would drop below 1. Even a usual harm
    // of 0 costs 1: an answer halved to 0 still hurts, and callers must leave out the guarded
    // themselves.
    event.harm = std::clamp(rt::toInt(usual * (100 + luck) / 100.0), 1, health(event.to));
    event.left = health(event.to) - event.harm;
    of(event.to).set(hp, event.left);
    events_.push_back(std::move(event));
}

// He who lays it is burnt by the end of his action, if at all.
void GridFight::setFire(Who by, int place)
{
    const auto all = flames(place);
    const Value list = rt::array();
    for (const int burns : all)
        list.push(burns);
    change(by, USED_FIRE);
    if (!record_[fires].isArray()) record_.set(fires, rt::array());
    // Keeps the strength and the team, so the fire burns on without asking for its layer, and
    // beginTurn knows when it ends.
    record_[fires].push(rt::record({{team, by.team}, {ats, of(by)[ats]}, {burning, list}}));
    events_.push_back({.kind = Event::FIRE, .by = by, .cells = all});
    for (const int burns : all)
        if (const Who there = at(burns); there && there != by && !isGuarded(there))
            harm({.kind = Event::BURN, .by = by, .to = there}, burn(by, there));
}

double GridFight::kept(int ofTeam) const
{
    double left = 0, all = 0;
    for (int m = 0; m < int(teams_[std::size_t(ofTeam)].size()); ++m) {
        left += health({ofTeam, m});
        all += fullHealth({ofTeam, m});
    }
    return all > 0 ? left / all : 0;
}

void GridFight::passOn() const
{
    const Value order = record_["teamOrders"];
    std::vector<int> left; // teams that still stand, in their order
    for (const Value index : order.items())
        if (!standing(rt::toInt(index)).empty()) left.push_back(rt::toInt(index));
    // If nobody stands, the first team in the order wins.
    if (left.size() < 2) return record_.set("winner", left.empty() ? rt::toInt(order[0]) : left.front());
    for (const Who who : standing(turnOf()))
        if (mayAct(who)) return;

    const auto now = std::ranges::find(left, turnOf());
    const bool isLast = now == left.end() || now + 1 == left.end();
    if (!isLast) return beginTurn(*(now + 1));
    if (round() + 1 < rounds) {
        record_.set("rndIndex", round() + 1);
        return beginTurn(left.front());
    }
    // max_element returns the first of equals, hence the reversal.
    std::ranges::reverse(left); // of two that are level the later one, who had to wait
    record_.set("winner", *std::ranges::max_element(left, {}, [&](int one) { return kept(one); }));
}

void GridFight::beginTurn(int next) const
{
    record_.set("atvTeamIndex", next);
    // The bits for used skills stay, which keeps each skill to once in a fight.
    for (const Who who : standing(next))
        change(who, 0, HAS_ACTED | GUARDED);
    const Value burnsOn = rt::array();
    for (const Value fire : record_[fires].items())
        if (!(fire[team] == next)) burnsOn.push(fire);
    record_.set(fires, burnsOn);
}

Value GridFight::recordOf(const Order& order)
{
    return rt::record({{member, order.member}, {cell, order.cell}, {deed, int(order.deed)}, {target, order.target}});
}

GridFight::Order GridFight::orderOf(const Value& record)
{
    return {rt::toInt(record[member]), rt::toInt(record[cell]), Deed(rt::toInt(record[deed])),
            rt::toInt(record[target])};
}

} // namespace game::rules
