// All of the game's own traffic: a command about an area, and a push of keys with their values.
#pragma once

#include "stream/message/MessageType.h"

namespace game {

constexpr MessageType CGArea{
    1601,
    "CGArea",
    "cgArea",
    {{"dataType", Field::int32}, {"area", Field::text}, {"info", Field::json}, {"cver", Field::text}}};
constexpr MessageType GCArea{1602,
                             "GCArea",
                             "gcArea",
                             {{"dataType", Field::int32},
                              {"timeStamp", Field::int32},
                              {"area", Field::text},
                              {"key", Field::json, Field::array},
                              {"value", Field::json, Field::array},
                              {"cver", Field::text}}};

} // namespace game
