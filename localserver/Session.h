// One client on the game socket: keys, frames and bytes on their way. It greets with its keys as soon as it exists.
#pragma once

#include "localserver/Player.h"
#include "stream/Frame.h"
#include "stream/message/MessageType.h"

namespace server {

class Session
{
public:
    // How far a client has come. Each message needs a certain stage.
    enum Stage
    {
        connected,
        ready,   // it has taken the keys
        checked, // its version is accepted
        account,
        player
    };

    Session(int socket, Realm& realm);
    ~Session();
    Session(const Session&) = delete;

    int socket() const { return socket_; }
    Realm& realm() const { return realm_; }
    bool isOver() const { return isOver_; }
    bool hasOutput() const { return !output_.empty(); }

    void read(const std::function<void(const game::Block&)>& take);
    void write();
    void send(const game::MessageType& type, const rt::Value& fields);
    void hangUp() { isOver_ = true; }

    Stage stage = connected;
    bool isHeld = false;             // it takes no more messages before one has its answer
    std::string accountName, device; // the account, and the device that opened it
    game::rules::PhoneType phoneType = game::rules::PhoneType::NONE; // of that account
    bool wasCutOff = false;    // the login is that of a client who was in the game already
    std::optional<Player> who; // once the player is logged in
    rt::Value client;          // what it said of itself

private:
    int socket_;
    Realm& realm_;
    rt::Bytes input_, output_;
    rt::Bytes readKey_, writeKey_;
    std::uint16_t lastId_ = 0;
    bool isOver_ = false;
};

} // namespace server
