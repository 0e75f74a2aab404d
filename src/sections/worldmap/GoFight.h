// An attack on a city, from the choice of its other end and of the team to the rider who sets off; and what every fight
// needs to know of a team.
//
// A team is its leader or none, and then four seats for each wave, of which any may be empty.
#pragma once

#include "sections/worldmap/upper/ChoseCity.h"
#include "utils/DelayCall.h"

namespace game {

class City;

class GoFight final : public rt::Counted
{
public:
    using Team = std::vector<rt::Ref<General>>;
    static constexpr auto NAME = "GoFight";
    static GoFight& instance() { return rt::singleton<GoFight>(); }

    // --- Teams
    static int getArrNum(const Team& team, bool withLeader = true);
    static int getGameMoney(const Team& team, const City& city);
    static int getFood(int money);
    static std::string getCostText(const Team& team, const City& city); // for the picker's lower line

    // They are free, rested and joined to the source, if there is one, and he can pay; or else he is told.
    static bool cheackCanFight(const Team& team, const City& target, const rt::Ref<City>& source, bool isFree = false,
                               int points = 2);

    // {masterId, roleArr, scene} for a command, into the given record if there is one; and back again.
    static rt::Value getGoFightPar(const Team& team, const rt::Value& into = {});
    static Team getTeamArr(const rt::Value& roleArr, const rt::Value& scene, const rt::Key& starKey,
                           const Team& generals);

    // --- The attack. The city is of the map that shows: the target, or one of his own to set out from.
    void fight(const rt::Key& cityKey);
    void releasePar();

private:
    friend GoFight& rt::singleton<GoFight>();
    GoFight() = default;

    void soon(void (GoFight::*step)());
    void begin();
    void choose(ChoseCity::Mode mode, std::vector<rt::Key> candidates);
    void onChoosing(ChoseCity::State state, const rt::Key& cityKey, bool showsMessage, ChoseCity::Mode mode);
    void onChosen(bool isAccepted, const rt::Key& cityKey, ChoseCity::Mode mode);
    bool mayAttack();
    void declareWar();
    void pickTeam();
    void onTeamChanged() const;
    void onTeamConfirmed();
    void setOff(const rt::Value& command);
    rt::Ref<City> cityOf(const rt::Key& cityKey) const;

    rt::Key area_, touched_, source_, target_; // a newcomer to the shared world has no source
    std::vector<rt::Key> candidates_;
    bool hasDeclared_ = false; // war on the target's owner; the news of it may be under way
    DelayCall::Key nextStep_ = 0;
};

} // namespace game
