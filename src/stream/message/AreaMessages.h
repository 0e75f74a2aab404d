// All of the game's own traffic: a command about an area, and a push of keys with their values.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

inline constexpr MessageType CGArea{1601,
                                    "cgArea",
                                    {{"dataType", Field::int32},
                                     {"area", Field::text},
                                     {"info", Field::json, Field::emptyTree},
                                     {"cver", Field::text}}};
inline constexpr MessageType GCArea{1602,
                                    "gcArea",
                                    {{"dataType", Field::int32},
                                     {"timeStamp", Field::int32},
                                     {"area", Field::text},
                                     {"key", Field::json, Field::array},
                                     {"value", Field::json, Field::array},
                                     {"cver", Field::text}}};

} // namespace game
