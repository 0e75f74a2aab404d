// Writes the game for everybody who needs it:
//
//     OUT/app/              the application folder of the client
//         config.obj, the splash, start/, fonts/     plain files
//         cfgs/LANGUAGE/allSrv/NAME                  configurations, AMF3
//         res/resList.obj, res/pack0 ...             the shipped index and all resources that do not wait for a screen
//     OUT/web/1/            the first edition, for the servers
//         cfgs/NAME, cfgs/traditional/NAME           every configuration with its "ver"
//         res/KEY, res/NAME.zip                      every resource as it travels
//     OUT/web/2/            the next edition: only what is new in it
//     OUT/plain/            an application folder with readable names, res/public/PATH, and without an index
//     OUT/keys/public       the key that signed "resDigests"; keys/secret stays where it was made
#pragma once

#include "content/make/Lists.h"

namespace content {

struct Keys
{
    std::string secret, open;
};
Keys keysIn(const std::string& folder); // made on first use

// Replaces what an earlier build wrote there, and refuses a folder that holds anything else.
void publish(const Game& game, const std::vector<Edition>& editions, const std::string& folder);

// Adds a part of the game to OUT/plain, to try pictures; the lists there learn its names.
void publishPlain(const Game& part, const std::string& folder);

} // namespace content
