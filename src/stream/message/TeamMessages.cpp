#include "stream/message/Registered.h"

namespace game {

using enum Field::Kind;
using enum Field::Rule;
using enum Field::Place;

namespace {

void keepOnlyList(const rt::Value& message)
{
    if (!message["arr"].isArray()) message.erase("arr");
}

constexpr MessageType types[] = {
    // --- Duels
    {629, "scSendPVP", {{"result"}}},
    {631, "scReceivePVP", {{"source", text, filled}, {"index", byte}}},
    {633, "scEnterPVP", {{"levelID", text}, {"targetID", text, filled}, {"automate", byte}, {"index", byte}}},
    {635, "scCountdownPVP", {{"time"}}},
    {636, "scStartPVP", {{"time"}}},
    {637, "scOfflinePVP", {{"offlineID", text, filled}, {"waitTime", int32, present, ifFour, 30}}},
    {638, "scTimeoutPVP", {{"timeoutID", text, filled}, {"wait", byte}}},
    {641, "scAutomatePVPRespond", {{"result"}}},
    {643, "scStopAutomatePVP", {{"result"}}},
    {644, "scReceivePVPR", {{"result"}}},
    {651, "scAutomatePVP", {{"targetID", text, filled}, {"info", ownJson, filled}}},
    {677, "scStartPVPWeb", {{"info", text, filled}}},
    {693, "scAddTimePVP", {{"time"}}},
    {1243, "wcPVPOver", {{"winID", text}, {"prize", text}, {"winType", int32, present, ifFour}}},
    // --- Teams
    {655, "scTeamSendInvite", {{"result"}, {"playerID", text, present, ifMore}}},
    {657, "scTeamReceiveInvite", {{"playerID", text}, {"playerName", text}}},
    {658, "scTeamReceiveInviteR", {{"result"}}},
    {660, "scTeamSendSubmit", {{"result"}, {"playerID", text, present, ifMore}}},
    {662, "scTeamReceiveSubmit", {{"playerID", text}, {"playerName", text}}},
    {663, "scTeamReceiveSubmitR", {{"result"}}},
    {665, "scTeamLeave", {{"playerID", text}}},
    {666, "scTeamEnter", {{"playerID", text}, {"playerName", text}}},
    {.type = 667, .event = "scTeamEnterSelf", .fields = {{"arr", ownJson, tree}}, .adapt = &keepOnlyList},
    {669, "scTeamDismiss"},
    {670, "scTeamDismissR", {{"result"}}},
    {672, "scTeamExpel", {{"playerID", text}}},
    {673, "scTeamExpelR", {{"result"}}},
    {675, "scTeamCaptain", {{"playerID", text}}},
    {676, "scTeamCaptainR", {{"result"}}},
    {691, "scTeamCreateR", {{"result"}}},
    {695, "scTeamExpandR"},
    {696, "scTeamExpand", {{"teamNum"}}},
};

} // namespace

std::span<const MessageType> teamMessages() { return types; }

} // namespace game
