/*
 * Lays out incoming chat messages as one table and hands it out as a span. The order of the fields
 * in an entry is their order in the body, so moving one changes how the bytes are read. Only the
 * chat record needs a last change, which readBody makes once its fields are in.
 */
#include "stream/message/Registered.h"

namespace game {

using enum Field::Kind;
using enum Field::Rule;
using enum Field::Place;

namespace {

// Without this a listener would get an empty text for a record that has no target, and not a
// missing field.
void forgetEmptyTarget(const rt::Value& message)
{
    if (message["target"] == "") message.erase("target");
}

// A respond body of 4 bytes gives allowTime 0, one of 8 gives the number sent, and one of 6 is
// dropped, as bytes remain but too few for a uint32.
constexpr MessageType types[] = {
    {102, "gcChatWorld", {{"playerID", text}, {"playerName", text, filled}, {"vip", byte}, {"message", text}}},
    {103, "gcChatWorldRespond", {{"result"}, {"allowTime", uint32, present, ifMore}}},
    {105, "gcChatGroup", {{"playerID", text}, {"playerName", text}, {"vip", byte}, {"message", text}}},
    {106, "gcChatGroupRespond", {{"result"}, {"allowTime", uint32, present, ifMore}}},
    {108,
     "gcChatPerson",
     {{"sourceID", text},
      {"sourceName", text},
      {"sourceVip", byte},
      {"targetID", text},
      {"targetName", text},
      {"targetVip", byte},
      {"message", text}}},
    {109, "gcChatPersonRespond", {{"targetID", text, filled}, {"result"}, {"allowTime", uint32, present, ifMore}}},
    {138, "gcChatTeam", {{"playerID", text}, {"playerName", text}, {"vip", byte}, {"message", text}}},
    {139, "gcChatTeamRespond", {{"result"}, {"allowTime", uint32, present, ifMore}}},
    {.type = 452,
     .event = "gcChatRecord",
     .fields = {{"channel", byte}, {"target", text}, {"record", json}},
     .adapt = &forgetEmptyTarget},
    {453, "gcChatRecordRespond", {{"result"}}},
};

} // namespace

std::span<const MessageType> chatMessages() { return types; }

} // namespace game
