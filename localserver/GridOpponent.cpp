#include "localserver/GridOpponent.h"

namespace server {

using game::rules::GridFight;
using Order = GridFight::Order;
using Who = GridFight::Who;

namespace {

// In shares of a member's full health
constexpr double fall = 0.5, answerCounts = 0.8, friendlyFire = 1.5, fireIsRare = 0.3, guardIsRare = 0.1;
constexpr double woodHelps = 0.03, stepCloser = 0.03, stepFromFriends = 0.01;
constexpr double caution = 0.12, boldness = 0.03; // for each foe who could strike him there, and less in each round

double lossOf(const GridFight& fight, Who who, int harm)
{
    const int left = fight.health(who);
    return double(std::min(harm, left)) / fight.fullHealth(who) + (harm >= left ? fall : 0);
}

int nearest(const GridFight& fight, const std::vector<Who>& others, Who but, int cell)
{
    int least = GridFight::cells;
    for (const Who other : others)
        if (other != but) least = std::min(least, GridFight::distance(cell, fight.cellOf(other)));
    return least;
}

// Beside the best cell to strike from he may also find the best one to lay a fire from.
class Choice
{
public:
    explicit Choice(const GridFight& fight) : fight_(fight), friends_(fight.standing(fight.turnOf()))
    {
        for (const auto& index : fight.record()["teamOrders"].items())
            if (const int team = int(index.number()); team != fight.turnOf())
                for (const Who foe : fight.standing(team)) {
                    foes_.push_back(foe);
                    threats_.push_back(fight.reach(foe));
                }
    }

    Order best()
    {
        for (const Who who : friends_)
            if (fight_.mayAct(who)) weigh(who);
        return best_;
    }

private:
    void weigh(Who who)
    {
        std::vector<double> fires; // by foe, on whom it is laid
        for (const Who foe : foes_)
            fires.push_back(fight_.hasSkill(who, GridFight::FIRE) ? fireOn(who, fight_.cellOf(foe)) : 0);

        for (const int cell : fight_.reach(who)) {
            const double place = placeOf(who, cell), burnt = lossOf(fight_, who, fight_.burnOn(cell, who));
            take({who.member, cell}, place - burnt);
            if (fight_.hasSkill(who, GridFight::GUARD))
                take({who.member, cell, GridFight::GUARD}, place + guardAt(who, cell));
            for (std::size_t i = 0; i < foes_.size(); ++i) {
                const int target = fight_.cellOf(foes_[i]), away = GridFight::distance(cell, target);
                if (away == 1)
                    take({who.member, cell, GridFight::STRIKE, target}, place - burnt + strike(who, cell, foes_[i]));
                if (away <= GridFight::fireReach && fires[i] > 0)
                    take({who.member, cell, GridFight::FIRE, target}, place - burnt + fires[i]);
            }
        }
    }

    void take(const Order& order, double worth)
    {
        if (worth > most_) most_ = worth, best_ = order;
    }

    double placeOf(Who who, int cell) const
    {
        return (GridFight::groundOf(cell) == GridFight::WOOD) * woodHelps -
               stepCloser * nearest(fight_, foes_, {}, cell) -
               (friends_.size() > 1) * stepFromFriends * nearest(fight_, friends_, who, cell) -
               std::max(caution - boldness * fight_.round(), 0.0) * threatsTo(cell);
    }

    int threatsTo(int cell) const
    {
        return int(std::ranges::count_if(threats_, [&](const std::vector<int>& reach) {
            return std::ranges::any_of(reach, [&](int from) { return GridFight::distance(from, cell) == 1; });
        }));
    }

    double strike(Who who, int cell, Who foe) const
    {
        const int harm = fight_.blow(who, foe, fight_.cellOf(foe));
        const int back = harm < fight_.health(foe) ? fight_.answer(foe, who, cell) : 0;
        return lossOf(fight_, foe, harm) - answerCounts * lossOf(fight_, who, back);
    }

    double fireOn(Who who, int target) const
    {
        double worth = -fireIsRare;
        for (const int cell : fight_.flames(target))
            if (const Who there = fight_.at(cell); there && there != who)
                worth += lossOf(fight_, there, fight_.burn(who, there)) * (there.team == who.team ? -friendlyFire : 1);
        return worth;
    }

    double guardAt(Who who, int cell) const
    {
        double worth = -guardIsRare;
        for (const Who one : friends_) {
            const int place = one == who ? cell : fight_.cellOf(one);
            if (fight_.mayAct(one) && GridFight::distance(place, cell) <= 1)
                worth += lossOf(fight_, one, fight_.burnOn(place, one));
        }
        return worth;
    }

    const GridFight& fight_;
    const std::vector<Who> friends_;
    std::vector<Who> foes_;
    std::vector<std::vector<int>> threats_; // where each of them can come
    Order best_;
    double most_ = -INFINITY;
};

} // namespace

Order bestOrder(const GridFight& fight) { return Choice(fight).best(); }

} // namespace server
