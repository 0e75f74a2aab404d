// What the answers of chat, teams and duels mean by their "result".
#pragma once

namespace game {

// The numbers have a meaning only within their own struct, so a result must be compared with the
// constants of the message it came in. RESULT_BLOCK is 1 here but 2 for groups and teams.
struct GCChatWorldRespond
{
    static constexpr int RESULT_OK = 0, RESULT_BLOCK = 1, RESULT_BUSY = 2, RESULT_LIMIT = 3, RESULT_ERROR = 4;
};
// Counts like GCChatTeamRespond from 0 to 5, though the names for 1 and 5 differ.
struct GCChatGroupRespond
{
    static constexpr int RESULT_OK = 0, RESULT_NOGROUP = 1, RESULT_BLOCK = 2, RESULT_BUSY = 3, RESULT_LIMIT = 4,
                         RESULT_ERROR = 5;
};
struct GCChatTeamRespond
{
    static constexpr int RESULT_OK = 0, RESULT_NO_TEAM = 1, RESULT_BLOCK = 2, RESULT_BUSY = 3, RESULT_LIMIT = 4,
                         RESULT_INTERNAL_ERROR = 5;
};
// Here 4 is RESULT_SELF, where the world chat has its RESULT_ERROR.
struct GCChatPersonRespond
{
    static constexpr int RESULT_OK = 0, RESULT_BLOCK = 1, RESULT_BUSY = 2, RESULT_LIMIT = 3, RESULT_SELF = 4,
                         RESULT_OFFLINE = 5, RESULT_BLACKLIST = 6, RESULT_ERROR = 7;
};

// From 7 on the codes agree with SCTeamSendSubmit; 1 to 6 are ordered differently, so the two
// cannot share one switch.
struct SCTeamSendInvite
{
    static constexpr int RESULT_OK = 0, RESULT_NOT_CAPTAIN = 1, RESULT_FULL = 2, RESULT_OFFLINE = 3, RESULT_SELF = 4,
                         RESULT_ERROR = 5, RESULT_REFUSE = 6, RESULT_WAIT = 7, RESULT_IN = 8, RESULT_BUSY = 9,
                         RESULT_BUSY_SELF = 10, RESULT_BLACKLIST = 11, RESULT_REFUSE_TOOMUCH = 12;
};
// Dismissed is 2 and full is 3, the reverse of SCTeamReceiveSubmitR.
struct SCTeamReceiveInviteR
{
    static constexpr int RESULT_OK = 0, RESULT_OFFLINE = 1, RESULT_DISMISS = 2, RESULT_FULL = 3;
};
struct SCTeamSendSubmit
{
    static constexpr int RESULT_OK = 0, RESULT_OFFLINE = 1, RESULT_SELF = 2, RESULT_REFUSE = 3, RESULT_FULL = 4,
                         RESULT_DISMISS = 5, RESULT_ERROR = 6, RESULT_WAIT = 7, RESULT_IN = 8, RESULT_BUSY = 9,
                         RESULT_BUSY_SELF = 10, RESULT_BLACKLIST = 11, RESULT_REFUSE_TOOMUCH = 12;
};
struct SCTeamReceiveSubmitR
{
    static constexpr int RESULT_OK = 0, RESULT_OFFLINE = 1, RESULT_FULL = 2, RESULT_DISMISS = 3,
                         RECEIVE_SUBMIT_ERROR = 3;
};
struct SCTeamDismissR
{
    static constexpr int RESULT_OK = 0, RESULT_NOT_CAPTAIN = 1;
};
// Has the same names and numbers as SCTeamCaptainR.
struct SCTeamExpelR
{
    static constexpr int RESULT_OK = 0, RESULT_CAPTAIN = 1, RESULT_SELF = 2, RESULT_OFFLINE = 3;
};
struct SCTeamCaptainR
{
    static constexpr int RESULT_OK = 0, RESULT_CAPTAIN = 1, RESULT_SELF = 2, RESULT_OFFLINE = 3;
};
struct SCTeamExpandR
{
    static constexpr int RESULT_OK = 0, RESULT_CAPTAIN = 1, RESULT_NUMBER = 2;
};

// Several reasons come in pairs, one with SELF in its name and one without. The order within a
// pair varies: RESULT_BUSY is 3 and RESULT_SELF_BUSY 7, but RESULT_SELF_NO_WEAPON is 14 and
// RESULT_NO_WEAPON 15.
struct SCSendPVP
{
    static constexpr int RESULT_OK = 0, RESULT_FIGHT_SELF = 1, RESULT_NOT_EXIST = 2, RESULT_BUSY = 3,
                         RESULT_NO_RESPOND = 4, RESULT_REFUSE = 5, RESULT_ERROR = 6, RESULT_SELF_BUSY = 7,
                         RESULT_AUTOMATE = 8, RESULT_SELF_AUTOMATE = 9, RESULT_BLACKLIST = 10, RESULT_BUSY_AGAIN = 11,
                         RESULT_SELF_BUSY_AGAIN = 12, RESULT_REFUSE_AGAIN = 13, RESULT_SELF_NO_WEAPON = 14,
                         RESULT_NO_WEAPON = 15, RESULT_TEAM_SELF = 16, RESULT_TEAM = 17, RESULT_REFUSE_TOOMUCH = 18;
};
// There is no constant for success, and the numbers are not those of SCSendPVP: RESULT_TEAM is 4
// here and 17 there.
struct SCReceivePVPR
{
    static constexpr int RESULT_NOT_EXISTS = 1, RESULT_ERROR = 2, RESULT_TEAM_SELF = 3, RESULT_TEAM = 4;
};
// These are kinds of ending, not errors, so 0 has no special standing among them.
struct WCPVPOver // its "winType"
{
    static constexpr int WIN_TYPE_FIGHT = 0, WIN_TYPE_FIGHT_TIMEOUT = 1, WIN_TYPE_TIMEOUT = 2, WIN_TYPE_ESCAPE = 3;
};

} // namespace game
