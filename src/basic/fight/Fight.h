// The way into a fight and back. Whoever has a fight's record from the player's data shows it so:
//
//     Fight::start(area, cityKey, UserData::getAreaData(area, "fightDataAll")[fightId]);
//
// The other screens are stopped meanwhile, but stay on the stack; afterwards the player is on the one that he left.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Fight
{
public:
    static constexpr auto NAME = "Fight";
    static void init(); // at each login

    // The screen that is named goes on running. The background is one of ProgressBar; -1 leaves the choice to the show.
    static void start(const rt::Key& area, const rt::Key& city, const rt::Value& fight,
                      const rt::Key& exceptModName = {}, int bkType = -1);
    static void clearListForFight(const std::vector<rt::Key>& keptNames, int background = -1, int frames = 15);
    static void giveUpFight(const rt::Key& area, const rt::Key& cityKey, const rt::Key& fightId, int team = 0,
                            bool inFight = true);
    static void over();
    static void overFight();

    // What the world map takes from the list when he is back there, however late: {type: "city_get", str, area,
    // cityKey}, {type: "tianxia_get"} or {type: "story_play", storyId, words}.
    static void addBackMapDo(const rt::Value& action);
    static const rt::Value& backMapDo();

    // --- Levels, in which the player steers one hero
    static void startArpg(const rt::Value& other, const rt::Value& master, const std::string& resource);
    static void overArpg();
    static void overArpgFight();

    // --- A film in place of everything else. The call comes at its end, or when it is skipped.
    static void playVideo(const std::string& path, const rt::Handler<void()>& ended = {});
};

} // namespace game
