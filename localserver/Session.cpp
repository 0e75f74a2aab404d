#include "localserver/Session.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Random.h"
#include "stream/message/FrameMessages.h"

#include <cerrno>
#include <sys/socket.h>
#include <unistd.h>

namespace server {

namespace {
struct Limits
{
    std::size_t message; // unpacked
    std::size_t waiting; // for a client that no longer reads
};
constexpr Limits ofStrangers{16 << 10, 1 << 20}, ofPlayers{2 << 20, 64 << 20};

rt::Value randomKey() { return rt::make<rt::ByteBuffer>(rt::secureBytes(std::size_t(16 + rt::secureIndex(17)))); }

rt::Bytes copyOf(const rt::Value& key)
{
    const auto view = key.as<rt::ByteBuffer>()->view();
    return {view.begin(), view.end()};
}
} // namespace

Session::Session(int socket, Realm& realm) : socket_(socket), realm_(realm)
{
    const rt::Value encryptKey = randomKey(), decryptKey = randomKey();
    send(game::GCCryptKey, rt::record({{"algorithm", 0}, {"encryptKey", encryptKey}, {"decryptKey", decryptKey}}));
    writeKey_ = copyOf(decryptKey); // in force at once; what the client sends is in clear until it has answered
    readKey_ = copyOf(encryptKey);
}

Session::~Session() { ::close(socket_); }

void Session::read(const std::function<void(const game::Block&)>& take)
{
    if (isHeld) return;
    std::array<std::uint8_t, 64 << 10> chunk;
    const auto got = ::recv(socket_, chunk.data(), chunk.size(), 0);
    const bool hasEnded = got == 0 || (got < 0 && errno != EAGAIN && errno != EINTR);
    if (got > 0) input_.insert(input_.end(), chunk.begin(), chunk.begin() + got);

    std::size_t taken = 0;
    while (taken < input_.size() && !isOver_ && !isHeld) {
        const auto frame =
            game::readFrame(std::span(input_).subspan(taken), stage == connected ? rt::Bytes() : readKey_,
                            (stage == player ? ofPlayers : ofStrangers).message);
        if (frame.length == 0) break;
        if (frame.length < 0) return hangUp(); // no client of ours
        taken += std::size_t(frame.length);
        if (!frame.block) continue;
        if (frame.block->type == game::CGCryptKey.type && stage == connected)
            stage = ready;
        else
            take(*frame.block);
    }
    input_.erase(input_.begin(), input_.begin() + std::ptrdiff_t(taken));
    isOver_ |= hasEnded && !isHeld;
}

void Session::write()
{
    const auto sent = ::send(socket_, output_.data(), output_.size(), MSG_NOSIGNAL);
    if (sent < 0)
        isOver_ |= errno != EAGAIN && errno != EINTR;
    else
        output_.erase(output_.begin(), output_.begin() + sent);
}

void Session::send(const game::MessageType& type, const rt::Value& fields)
{
    const auto body = rt::guarded(type.event, [&] { return std::optional(writeBody(type, fields)); });
    if (!body) return; // what cannot be written is only missed by this client
    const auto frame = game::writeFrame(
        {.version = type.version, .id = lastId_++, .type = std::uint16_t(type.type), .body = *body}, writeKey_);
    if (output_.size() + frame.size() > (stage == player ? ofPlayers : ofStrangers).waiting) return hangUp();
    output_.insert(output_.end(), frame.begin(), frame.end());
}

} // namespace server
