/*
 * Carries the session with the game server. onData cuts the received bytes into frames, take finds
 * the message type by its number and reads the fields, react moves the status and the session's
 * data, and then listeners hear the event. Sending goes through SendMessage, with whatever key is
 * in force. A type must be registered before its messages are heard; the constructor does so for
 * the known ones. A connection closed here and one lost from outside both pass through end, which
 * clears what belonged to it.
 */
#include "stream/StreamManager.h"

#include "runtime/value/Convert.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/FrameMessages.h"
#include "stream/message/LevelMessages.h"
#include "stream/message/Registered.h"
#include "stream/message/SessionMessages.h"

namespace game {

using rt::Value;

namespace {

constexpr double HEART_BEAT_TIME = 20'000;

constexpr const MessageType* received[] = {
    &GCCryptKey, &GCLoginAccount, &GCLoginPlayer, &GCRegister,       &GCSecurityCodeRespond, &GCResetPassword,
    &GCVersion,  &GCServerInfo,   &GCArea,        &GCModifyPassword, &GCPlayerOnline,
};

rt::Bytes bytesIn(const Value& value)
{
    const auto bytes = value.as<rt::ByteBuffer>();
    return bytes ? rt::Bytes(bytes->view().begin(), bytes->view().end()) : rt::Bytes();
}

bool isOk(const Value& result) { return result == "OK" || result == Value(0); }

// The rest moves to the front of the same buffer; copying forwards is right for the overlap
// because the target does not lie behind the source.
void dropRead(rt::ByteBuffer& buffer)
{
    const auto rest = buffer.rest();
    std::ranges::copy(rest, buffer.data());
    buffer.setLength(rest.size());
    buffer.setPosition(0);
}

} // namespace

Message::Message(const MessageType& type, Value fields) : type(type), fields(std::move(fields))
{
    // The ids count up across all messages and go back to 0 after 65535.
    static std::uint16_t lastId = 0;
    id = lastId++;
}

// What an answer means for the session. It is done before anybody else hears of the answer.
struct StreamManager::Reaction
{
    std::string_view event;
    Status ifOk, otherwise;                                      // STATUS_CLOSE: stays as it is
    void (StreamManager::*take)(const Value& message) = nullptr; // for an "OK"; with no status for any result
};

const StreamManager::Reaction StreamManager::reactions[] = {
    {"gcCryptKey", STATUS_CLOSE, STATUS_CLOSE, &StreamManager::takeKeys},
    {"gcVersion", STATUS_CHECK, STATUS_CLOSE},
    {"gcLoginAccount", STATUS_LOGIN_ACCOUNT, STATUS_CHECK},
    {"gcLoginPlayer", STATUS_LOGIN_PLAYER, STATUS_CLOSE},
    {"scInitPlayer", STATUS_NORMAL, STATUS_CLOSE, &StreamManager::takeLevel},
    {"scLockLevel", STATUS_LOCK_LEVEL, STATUS_CLOSE, &StreamManager::takeLock},
    {"wcGameDriver", STATUS_CLOSE, STATUS_CLOSE, &StreamManager::takeDriver},
    {"scEnterLevel", STATUS_ENTER_LEVEL, STATUS_CLOSE},
    {"scLeaveLevel", STATUS_NORMAL, STATUS_CLOSE},
};

StreamManager& StreamManager::instance() { return rt::singleton<StreamManager>(); }

StreamManager::StreamManager() : heartbeat_(HEART_BEAT_TIME, 0, rt::handler(this, &StreamManager::beat))
{
    for (const MessageType* type : received)
        RegisterMessage(*type);
    for (const auto types : {chatMessages(), levelMessages(), fightWorldMessages(), teamMessages()})
        for (const MessageType& type : types)
            RegisterMessage(type);

    socket_->addEventListener(rt::Socket::open, rt::handler(this, &StreamManager::onOpen));
    socket_->addEventListener(rt::Socket::data, rt::handler(this, &StreamManager::onData));
    socket_->addEventListener(rt::Socket::silent, rt::handler(this, &StreamManager::onSilent));
    socket_->addEventListener(rt::Socket::ended, rt::handler(this, &StreamManager::onEnded));
}

void StreamManager::RegisterMessage(const MessageType& type)
{
    // A number outside 0 to 1699 makes at() throw.
    Slot& slot = registry_.at(std::size_t(type.type));
    if (slot.type) throw rt::Error("消息已经存在！");
    // The reaction is looked up once here, so an arriving block needs only its number; a type
    // without one just has its event dispatched.
    const auto reaction = std::ranges::find(reactions, type.event, &Reaction::event);
    slot = {&type, rt::Key(type.event), reaction == std::end(reactions) ? nullptr : &*reaction};
}

void StreamManager::UnregisterMessage(const MessageType& type) { registry_.at(std::size_t(type.type)) = {}; }

// --- The connection

void StreamManager::Connect(const std::string& host, int at)
{
    // Listeners of this "close" still see the old domain and port.
    if (connected()) Close();
    domain = host;
    port = at;
    socket_->connect(domain, port);
}

void StreamManager::Close()
{
    socket_->close();
    end(false);
}

void StreamManager::end(bool isResetByPeer)
{
    // The next connection begins without keys, so the old ones must go along with the unread
    // bytes. The event comes last, so that a listener who connects again at once has nothing
    // cleared behind him.
    heartbeat_.reset();
    received_->clear();
    encryptKey_.clear();
    decryptKey_.clear();
    status_ = STATUS_CLOSE;
    initLevelID.clear();
    dispatchEvent("close", rt::record({{"resetByPeer", isResetByPeer ? 1 : 0}}));
}

void StreamManager::onEnded() { end(true); }
void StreamManager::onSilent() { dispatchEvent("silent"); }

void StreamManager::onOpen()
{
    status_ = STATUS_CONNECTED;
    dispatchEvent("connect");
    if (!connected()) return; // a listener did not want it
    heartbeat_.reset();
    heartbeat_.start();
}

void StreamManager::beat() { SendMessage(CGHeartBeat); }

int StreamManager::SendMessage(const Message& message)
{
    if (!connected()) return 1;
    // Asking for a lock gives up the driver's role until wcGameDriver sets it again.
    if (message.type.type == CSLockLevel.type) gameDriver = false;
    const Block block{.version = message.type.version,
                      .id = message.id,
                      .type = std::uint16_t(message.type.type),
                      .body = writeBody(message.type, message.fields)};
    socket_->write(writeFrame(block, encryptKey_));
    socket_->flush();
    return 0;
}

// --- What arrives

// Listeners may close the connection at any frame: then the buffer is empty, and the loop ends.
void StreamManager::onData()
{
    // New bytes go behind those left over from an incomplete frame.
    socket_->read(*received_, received_->length());
    while (received_->available()) {
        const std::size_t begin = received_->position();
        const ReadFrame frame = readFrame({received_->data() + begin, received_->available()}, decryptKey_);
        // Without the beginning of a frame nothing tells where the next one starts, so all
        // buffered bytes are dropped.
        if (frame.length < 0) received_->clear();
        if (frame.length <= 0) break;
        // The position moves on before listeners run: set afterwards, it would point into a buffer
        // that a Close() has emptied.
        received_->setPosition(begin + std::size_t(frame.length));
        if (frame.block) take(*frame.block);
    }
    dropRead(*received_);
}

void StreamManager::take(const Block& block)
{
    if (block.type >= registry_.size()) return;
    // A copy, so that the event keeps its name even if a listener unregisters the type while the
    // message is handled.
    const Slot slot = registry_[block.type];
    if (!slot.type) return;
    const auto message = readBody(*slot.type, block.body);
    if (!message) return;
    if (slot.reaction) react(*slot.reaction, *message);
    dispatchEvent(slot.event, *message);
}

void StreamManager::react(const Reaction& reaction, const Value& message)
{
    const bool isGood = isOk(message["result"]);
    const Status next = isGood ? reaction.ifOk : reaction.otherwise;
    // A refused gcLoginAccount falls back to STATUS_CHECK, while a refused scLockLevel leaves the
    // status as it was, and takeLock is not called.
    if (next != STATUS_CLOSE) status_ = next;
    if (reaction.take && (isGood || reaction.ifOk == STATUS_CLOSE)) (this->*reaction.take)(message);
}

// The server hears that its keys have come before they are in force.
void StreamManager::takeKeys(const Value& message)
{
    SendMessage(CGCryptKey);
    encryptKey_ = bytesIn(message["encryptKey"]);
    // onData hands decryptKey_ to each frame anew, so a frame right behind this one in the buffer
    // is already deciphered with it.
    decryptKey_ = bytesIn(message["decryptKey"]);
    status_ = STATUS_READY;
    dispatchEvent("ready");
}

void StreamManager::takeLevel(const Value& message) { initLevelID = message["levelID"].text(); }

void StreamManager::takeLock(const Value& message)
{
    copyID = rt::toInt(message["copyID"]);
    lockLevelPlayerNum = rt::toInt(message["onlineNum"]);
    lockLevelParam = message["param"];
}

// Its reaction has no status, so this runs whatever the result says.
void StreamManager::takeDriver(const Value& message)
{
    gameDriver = true;
    gameParam = message["info"];
}

} // namespace game
