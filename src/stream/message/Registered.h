// The messages that only the server sends and that are known by their event names alone: chat, and all that happens in
// online levels.
//
//     StreamManager::instance().addEventListener("scTeamEnter", rt::handler(this, &Team::onEnter));
#pragma once

#include "stream/message/MessageType.h"

namespace game {

std::span<const MessageType> chatMessages();
std::span<const MessageType> levelMessages();
std::span<const MessageType> fightWorldMessages();
std::span<const MessageType> teamMessages();

// A role's attributes come under other names than the level has for them. This moves them.
void renameAttributes(const rt::Value& role);

} // namespace game
