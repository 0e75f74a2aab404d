// The way of a command to the feature that takes it.
#pragma once

#include "localserver/Feature.h"

namespace server {

// As a handler does: it changes the trees, or refuses. Of a refusal aloud the player is told with its answer.
void obey(const std::vector<const Feature*>& features, Player& player, int number, const std::string& area,
          const rt::Value& ask);

} // namespace server
