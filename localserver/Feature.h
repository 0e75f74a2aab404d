// What a feature of the game adds to the server: one file in features/ and one line in features/features.inc.
//
//     static void sell(Player& player, const rt::Value& ask);
//
//     const Feature items{.name = "items", .join = &startingItems, .commands = {{40, &buy}, {41, &sell}}};
//
// A handler changes the trees and nothing else, or refuses. What changed is stamped, sent and saved behind its back.
#pragma once

#include "localserver/Player.h"

namespace server {

struct Feature
{
    using Command = void (*)(Player& player, const rt::Value& ask);
    using Verb = void (*)(Realm& realm, const rt::Value& ask);

    std::string_view name;
    void (*begin)(Realm& realm) = nullptr;    // adds its part to a new realm
    void (*join)(Player& player) = nullptr;   // and to a new player
    void (*second)(Player& player) = nullptr; // once a second for a player in the game
    std::vector<std::pair<int, Command>> commands = {};
    std::vector<std::pair<std::string_view, Verb>> verbs = {}; // for tests, through /control
};

const std::vector<const Feature*>& allFeatures();

} // namespace server
