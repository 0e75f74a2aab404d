// The main block of the player of this client.
//
//     if (changesMainBlock(change) && change.value.has("mission")) show(mainBlock().missions());
#pragma once

#include "basic/usrdtsystem/rules/records/MainBlock.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

inline rules::MainBlock mainBlock() { return UserData::getPersonalData(RootKey::DATA_INDEX9); } // null without a login
inline bool changesMainBlock(const DataChange& change) { return change.rootKey == RootKey::DATA_INDEX9; }

} // namespace game
