// The post: how a feature writes to a player or to everybody. He gets it at once, or at his next login.
//
//     sendMail(realm, {.to = uid, .title = "竞拍得手", .text = "……", .rewards = rt::array({lot})});
//
//     sendMail(realm, {.to = uid, .title = "入盟之邀", .sender = master.uid(), .type = Letter::INVITATION,
//                      .buttons = {{.name = "btn_accept"}}, .feature = "guilds", .notes = rt::record({{"id", id}})});
//     const Feature guilds{.name = "guilds", .mailButton = &acceptInvitation};
#pragma once

#include "localserver/Player.h"

namespace server {

struct Letter
{
    enum Type
    {
        PLAIN, // or, with rewards, one whose rewards can be claimed
        INVITATION = 2,
        GUIDE // claimed in the list of guide rewards, and gone then
    };
    struct Button // follows the one that leads back, and the one that claims
    {
        std::string name; // the key of its text
        int actType = 1;
        std::optional<std::string> question = {}; // the key of what he is asked first; "": the usual question
        std::string webUrl = {};                  // with actType 5: opened by the client, and never reported
    };

    std::string to = {}; // a uid; none: everybody who plays on the server by now
    std::string title = {}, text = {};
    std::string sender = {}; // a uid; none: the system. Only the system's texts may hold colours, <#ff0000>so</#>
    rt::Value rewards = {};  // records {type, id, num, data}
    int days = rewards.size() ? 100 : 15; // a gift outlasts a long absence
    Type type = PLAIN;
    std::vector<Button> buttons = {};
    std::string_view feature = {};  // whose mailButton carries them out: one of them, once
    rt::Value notes = {};           // what that is told; no client sees them
    int weight = 0;                 // heavier ones stand first
    rt::Value terms = {};           // {showTime, ver, par, source, sys, gametype}: which clients show it, and from when
    bool isForNewcomersToo = false; // of a letter to everybody: for those who come later it begins with their first day
};

rt::Key sendMail(Realm& realm, const Letter& letter);       // gives its id
void withdrawMail(const Player& player, const rt::Key& id); // one of his own; harmless when it has gone

rt::Value claimGuideMail(Player& player, const rt::Key& id); // gives what it has paid; nothing when there is none
bool isRewardMailWaiting(const Player& player);              // among his own

} // namespace server
