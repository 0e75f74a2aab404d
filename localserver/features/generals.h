// What other features do with a player's generals.
#pragma once

#include "localserver/Player.h"

namespace server {

// The one way in which he gets a general: untrained, rested and unarmed, in his main city, but for what the fields say
// that he brings along. Gives the new key, which none of his generals has ever had. Refuses an id that the table lacks.
rt::Key recruit(Player& player, const rt::Key& genId, const rt::Value& fields = {});
int freePlaces(const Player& player);                                                   // for how many more he has room
rt::Value newGeneral(const Player& player, const rt::Key& genId, const rt::Value& row); // the record alone

// Why this general of his own world cannot be sent away now; null when he can.
const char* obstacleToLeaving(const Player& player, const rt::Key& genKey);

// From among his generals of one area. What he wore goes back into the bag, and nobody goes on serving him or counting
// on him.
void removeGeneral(Player& player, const rt::Value& fellows, const rt::Key& genKey);

// Of one of his generals at home who is to go for good: what keeps him, or none.
const char* whyHeIsNeeded(const Player& player, const rt::Key& genKey);

// {genArea, masterId, genKey}: if he stands in a city that is not his owner's, he is sent to one that is.
void checkOwnerOfCity(Player& player, const rt::Value& ask);

// The area of {genArea, genKey} is one that he sees, and the general is his own; or else it refuses.
rt::Value ownGeneral(Player& player, const rt::Value& ask);

// A new piece of that quality, in the cell: of the first kind that the general may put there.
void equip(Player& player, const rt::Value& general, const rt::Key& cell, int quality, int level = 0);
void wear(Player& player, const rt::Value& general, const rt::Key& cell, const rt::Key& propId, int level = 0);

// For the terms of missions, for good and for the day. The list is Roster::COMPOSED or Roster::DISMISSED.
void noteInRoster(Player& player, const rt::Key& list, const rt::Value& genId);

} // namespace server
