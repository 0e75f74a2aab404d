// Fights, for the features that begin them. One function opens any; the fight is then played turn by turn, and its end
// is handed to the feature by name, so that one that was saved ends rightly after a restart.
//
//     Side garrison = sideOfCity(realm, player.area, cityKey);
//     addWall(realm, garrison, cityId, 1.5);
//     openFight(realm, {.area = player.area, .city = cityKey, .fightType = "PVE", .feature = "cities"},
//               sideOfGenerals(realm, player.area, player.uid(), ask), garrison);
//
//     const Feature cities{.name = "cities", .fightEnded = &takeOrKeep};
#pragma once

#include "basic/usrdtsystem/rules/fight/FightRules.h"
#include "localserver/Player.h"

namespace server {

// Its roles may be changed before the fight opens: they are copies.
struct Side
{
    std::string uid;
    rt::Value roleArr = rt::array();
    rt::Value scene = rt::array(); // for each wave the eight positions, of which a filled one holds an index of roleArr
    rt::Value master = {};         // the leader, who does not fight for being it
    std::string generalsArea = {}; // where the generals live who get their experience and wounds; none for others
};

rt::Value seatedInOrder(int count); // a scene in which so many take their seats four by four

// The seats of a scene that a client has sent, and nothing else of it. Refuses one in which not each of so many has
// one.
rt::Value seated(const rt::Value& scene, int count);
// The team is {roleArr: keys of generals, scene, masterId}; without a scene they take their seats four by four. Refuses
// one that is empty, not his own, or names anybody twice.
Side sideOfGenerals(Realm& realm, const std::string& area, const std::string& uid, const rt::Value& team);
// All that its holder has there, if any, but for those who are out on an attack of his. Its star leads the others.
Side sideOfCity(Realm& realm, const std::string& area, const rt::Key& cityKey);

// The group is {member: [{id, basicRatio, hpRatio}], scene, master}: rows of "roleAttribute", or of the source given.
Side sideOfFighters(Realm& realm, const rt::Value& group, const rt::Value& source = {});
rt::Value fighterRow(const Realm& realm, const rt::Value& id);                      // refuses when there is none
void addWall(Realm& realm, Side& side, const std::string& cityId, double strength); // as a last wave of its own

// Wounds heal by themselves in an hour, or with a medic in half of it, also of somebody who is away: those of a side
// are seen to before it fights.
void healWounds(Realm& realm, const std::string& area, const std::string& uid);

// What the chances of a realm's fights follow from: the same fights of the same players for the same seed, whatever
// else happens there.
void seedFights(Realm& realm, double seed);

struct Opening
{
    std::string area;
    rt::Key city = {};
    std::string fightType = "PVE";
    std::string scene = {};   // of the battlefield, where it is not the city's
    int maxTurn = 0;          // after so many rounds the attacker has lost; 0: the usual number
    std::string feature = {}; // whose fightEnded hands out the outcome
    rt::Value notes = {};     // for that; no client sees them
    rt::Value fields = {};    // more for the record: storyId, missionId, isWorldBoss, fightTopTip, rememHP
    bool leavesWounds = true;
};

// Gives the record. Refuses an attacker who is in a fight already.
rt::Value openFight(Realm& realm, const Opening& opening, const Side& attacker, const Side& defender);

// An entry of "activefight", against its "enemy0". What the opening leaves open is taken from the entry.
rt::Value openStoryFight(Player& player, const rt::Key& fightId, const rt::Value& team, Opening opening);

rt::Value fightOfAttacker(Realm& realm, const std::string& uid); // that is still running; nothing without one
bool isOnAttack(Realm& realm, const std::string& uid, const rt::Key& genKey); // of a city in the shared world

// One that is open, for the commands that steer it.
class Fight : public game::rules::FightRules
{
public:
    Fight(Realm& realm, std::string area, const rt::Value& id); // refuses when there is none

    int teamOf(const std::string& uid) const; // -1: he has none here
    std::string controllerOf(int team) const; // "": the computer
    void setController(int team, const std::string& uid);
    bool allows(const rt::Key& rule) const; // "canQuit", "canAotu", "canSwitch"

    void play(std::vector<game::rules::Input> inputs); // refuses what the rules refuse
    void playAlone();                                  // the computer chooses
    void giveUp(int team);
    void askForInput(const std::string& uid) const;

private:
    void tell(int number, const rt::Value& value, const std::string& uid) const;
    void tellAll(int number, const rt::Value& value) const;
    void playBy(const std::function<std::vector<game::rules::Input>()>& choose);
    void announce();
    void close();

    Realm& realm_;
    std::string area_;
};

void leaveFights(Player& player);                       // all that he watches or defends
void watchClock(Realm& realm, const std::string& area); // moves for those whose time is up, and clears old fights away

} // namespace server
