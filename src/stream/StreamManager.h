// The one connection to the game server. It exchanges the keys, sends and receives whole messages, says every 20
// seconds that the client lives, and knows how far the session has come.
//
//     auto& stream = StreamManager::instance();
//     stream.addEventListener("gcLoginPlayer", rt::handler(this, &Account::onPlayer)); // event.data: its fields
//     stream.SendMessage({CGLoginPlayer, rt::record({{"uid", uid}})});
//
// Events are named by the message that came, and besides:
//     "connect"  the connection is open
//     "ready"    the keys are in force: now the version can be sent
//     "silent"   for seconds nothing that was sent has arrived, as far as anybody knows
//     "close"    data {resetByPeer}: 1 when the connection ended or failed from outside, 0 after an own Close()
#pragma once

#include "runtime/app/Timer.h"
#include "runtime/io/Socket.h"
#include "stream/Frame.h"
#include "stream/message/MessageType.h"

namespace game {

// One that is sent. Sent again, it keeps its id.
struct Message
{
    Message(const MessageType& type, rt::Value fields = rt::record());

    const MessageType& type;
    rt::Value fields;
    std::uint16_t id;
};

class StreamManager final : public rt::Counted, public rt::EventDispatcher
{
public:
    static StreamManager& instance();

    enum Status
    {
        STATUS_INIT = -1, // never connected
        STATUS_CLOSE = 0,
        STATUS_CONNECTED = 1,
        STATUS_READY = 2,
        STATUS_CHECK = 20, // the version is accepted, or an account was refused
        STATUS_LOGIN_ACCOUNT = 3,
        STATUS_LOGIN_PLAYER = 4,
        STATUS_NORMAL = 6, // in the online levels, but in none of them
        STATUS_LOCK_LEVEL = 7,
        STATUS_ENTER_LEVEL = 8
    };
    Status status() const { return status_; }
    bool connected() const { return socket_->isConnected(); }
    std::string remoteAddress() const { return socket_->remoteAddress(); }

    void Connect(const std::string& domain, int port); // closes an open connection first
    void Close();                                      // "close" follows at once, even when nothing was open
    int SendMessage(const Message& message);           // 1 when there is no connection and nothing was sent, else 0

    void RegisterMessage(const MessageType& type); // throws when its number is taken
    void UnregisterMessage(const MessageType& type);

    std::string domain; // of the last Connect()
    int port = 0;

    // --- Of the online levels, as the server told them last
    std::string initLevelID; // empty: none
    int copyID = 0, lockLevelPlayerNum = 0;
    rt::Value lockLevelParam, gameParam;
    bool gameDriver = false; // this client drives the level

private:
    friend StreamManager& rt::singleton<StreamManager>();
    StreamManager();
    ~StreamManager() override = default;

    struct Reaction;
    static const Reaction reactions[];
    struct Slot
    {
        const MessageType* type = nullptr;
        rt::Key event;
        const Reaction* reaction = nullptr;
    };

    void onOpen();
    void onData();
    void onSilent();
    void onEnded();
    void end(bool isResetByPeer);
    void beat();

    void take(const Block& block);
    void react(const Reaction& reaction, const rt::Value& message);
    void takeKeys(const rt::Value& message);
    void takeLevel(const rt::Value& message);
    void takeLock(const rt::Value& message);
    void takeDriver(const rt::Value& message);

    const rt::Ref<rt::Socket> socket_ = rt::make<rt::Socket>();
    rt::Timer heartbeat_;
    Status status_ = STATUS_INIT;
    std::array<Slot, TypeMax> registry_;                                  // by number
    rt::Bytes encryptKey_, decryptKey_;                                   // empty until the server hands them out
    const rt::Ref<rt::ByteBuffer> received_ = rt::make<rt::ByteBuffer>(); // from the first frame that is not whole yet
};

} // namespace game
