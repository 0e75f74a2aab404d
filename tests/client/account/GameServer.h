// A game server that says exactly what a test tells it, and remembers what it was asked. It enciphers nothing.
#pragma once

#include "stream/Frame.h"
#include "stream/message/FrameMessages.h"
#include "stream/message/SessionMessages.h"
#include "tests/runtime/io/TestServer.h"

#include <deque>

class GameServer
{
public:
    GameServer() { answer(game::CGVersion, game::GCVersion, {rt::record({{"data", rt::record()}})}); }

    int port() const { return socket_.port(); }

    // Each is given once, the last one again and again. For null and where there is none it says nothing; an undefined
    // one ends the connection.
    void answer(const game::MessageType& question, const game::MessageType& type, const std::vector<rt::Value>& all)
    {
        std::deque<std::string> frames;
        for (const rt::Value& fields : all)
            frames.push_back(fields.isUndefined() ? hangUp : fields.isNull() ? "" : frame(type, fields));
        const std::lock_guard held(lock_);
        answers_[question.type] = std::move(frames);
    }

    // Unasked, to whoever spoke last.
    void say(const game::MessageType& type, const rt::Value& fields)
    {
        const std::lock_guard held(lock_);
        if (peer_) peer_->send(frame(type, fields));
    }

    // What it was asked since the last time.
    std::vector<rt::Value> asked(const game::MessageType& question)
    {
        const std::lock_guard held(lock_);
        std::vector<rt::Value> all;
        for (const auto& body : std::exchange(asked_[question.type], {}))
            all.push_back(game::readBody(question, body).value());
        return all;
    }

private:
    static inline const std::string hangUp = "hang up";

    static std::string frame(const game::MessageType& type, const rt::Value& fields)
    {
        const auto bytes =
            game::writeFrame({.id = 0, .type = std::uint16_t(type.type), .body = writeBody(type, fields)});
        return std::string(rt::textIn(bytes));
    }

    void serve(Peer& peer)
    {
        peer.send(keys_);
        rt::Bytes input;
        for (std::string more = peer.read(); !more.empty(); more = peer.read()) {
            input.insert(input.end(), more.begin(), more.end());
            while (true) {
                const auto read = game::readFrame(input);
                if (read.length <= 0) break;
                input.erase(input.begin(), input.begin() + read.length);
                const auto reply = replyTo(peer, read.block.value());
                if (reply == hangUp) return forget(peer);
                peer.send(reply);
            }
        }
        forget(peer);
    }

    void forget(const Peer& peer)
    {
        const std::lock_guard held(lock_);
        if (peer_ == &peer) peer_ = nullptr;
    }

    std::string replyTo(Peer& peer, const game::Block& block)
    {
        const std::lock_guard held(lock_);
        peer_ = &peer;
        asked_[block.type].push_back(block.body);
        auto& answers = answers_[block.type];
        if (answers.empty()) return {};
        const std::string next = answers.front();
        if (answers.size() > 1) answers.pop_front();
        return next;
    }

    const std::string keys_ = frame(game::GCCryptKey, rt::record());
    std::mutex lock_;
    std::map<int, std::deque<std::string>> answers_;
    std::map<int, std::vector<rt::Bytes>> asked_;
    Peer* peer_ = nullptr;
    TestServer socket_{[this](Peer& peer) { serve(peer); }};
};
