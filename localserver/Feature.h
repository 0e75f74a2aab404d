// What a feature of the game adds to the server: one file in features/ and one line in features/features.inc.
//
//     static void sell(Player& player, const rt::Value& ask);
//
//     const Feature items{.name = "items", .join = &startingItems, .commands = {{40, &buy}, {41, &sell}}};
//
// A handler changes the trees and nothing else, or refuses. What changed is stamped, sent and saved behind its back.
#pragma once

#include "localserver/Asked.h"
#include "localserver/Gains.h"
#include "localserver/Notices.h"

namespace server {

// A fight that has just ended. Wounds and experience are written back already.
struct FightEnd
{
    std::string area;
    rt::Value fight, notes; // its record, and what the feature noted when it opened it
    rt::Value result;       // which all who are there will be sent: the feature may add to it
};

struct Feature
{
    using Command = void (*)(Player& player, const rt::Value& ask);
    using Verb = void (*)(Realm& realm, const rt::Value& ask);

    // What a window sends with DoAtvAction under this name. The mission that it names is running, and is one that opens
    // the screen. What act gives goes back as {atvId: name, data}.
    struct Event
    {
        std::string_view name;
        rt::Value (*act)(Player& player, const rt::Value& data, const rt::Key& missId);
        std::string_view screen = {};                         // where that is not the name
        bool needsMission = true;                             // else it may also come without one
        bool (*mayComeLate)(const rt::Value& data) = nullptr; // whether it is answered when its mission is over
        int push = 0; // a number of its own, under which the answer travels bare
    };

    std::string_view name;
    // begin and join never come to what an older program has stored: see Realm::bringUpToDate.
    void (*begin)(Realm& realm) = nullptr;                           // adds its part to a new realm
    void (*join)(Player& player) = nullptr;                          // and to a new player
    void (*second)(Player& player) = nullptr;                        // once a second for a player in the game
    void (*fightEnded)(Realm& realm, const FightEnd& end) = nullptr; // one that it has opened; it must not refuse
    void (*mailButton)(Player& player, int index, const rt::Value& notes) = nullptr; // of a letter of its own: mail.h
    std::vector<std::pair<int, Command>> commands = {};
    std::vector<Event> events = {};
    std::vector<std::pair<std::string_view, Verb>> verbs = {}; // for tests, through /control
};

const std::vector<const Feature*>& allFeatures();

} // namespace server
