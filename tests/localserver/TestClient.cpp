#include "tests/localserver/TestClient.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Merge.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/FrameMessages.h"
#include "stream/message/SessionMessages.h"

#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

namespace test {

using namespace game;

TestClient::TestClient(int port) : socket_(::socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address)) throw rt::Error("no connection");
    const Value keys = await(GCCryptKey);
    send(CGCryptKey, rt::record());
    const auto bytes = [&](const char* name) {
        const auto view = keys[name].as<rt::ByteBuffer>()->view();
        return rt::Bytes(view.begin(), view.end());
    };
    encryptKey_ = bytes("encryptKey");
    decryptKey_ = bytes("decryptKey");
}

TestClient::~TestClient() { ::close(socket_); }

void TestClient::send(const MessageType& type, const Value& fields)
{
    const auto frame = writeFrame(
        {.version = type.version, .id = 0, .type = std::uint16_t(type.type), .body = writeBody(type, fields)},
        encryptKey_);
    if (::send(socket_, frame.data(), frame.size(), MSG_NOSIGNAL) != ssize_t(frame.size())) throw rt::Error("not sent");
}

std::optional<Block> TestClient::next()
{
    while (true) {
        const auto read = readFrame(input_, decryptKey_);
        if (read.length < 0) throw rt::Error("no frame");
        if (read.length) {
            input_.erase(input_.begin(), input_.begin() + read.length);
            return read.block.value();
        }
        pollfd wanted{socket_, POLLIN, 0};
        if (::poll(&wanted, 1, 30'000) <= 0) throw rt::Error("the server says nothing");
        rt::Bytes chunk(4096);
        const auto got = ::recv(socket_, chunk.data(), chunk.size(), 0);
        if (got <= 0) return {};
        input_.insert(input_.end(), chunk.begin(), chunk.begin() + got);
    }
}

bool TestClient::isClosed()
{
    while (next()) {
    }
    return true;
}

Value TestClient::await(const MessageType& type)
{
    while (const auto block = next()) {
        const auto message = block->type == GCArea.type ? readBody(GCArea, block->body) : std::nullopt;
        if (message) apply(*message);
        if (block->type == type.type) return message ? *message : readBody(type, block->body).value();
    }
    throw rt::Error("the server has ended the connection");
}

Value TestClient::ask(const MessageType& question, const Value& fields, const MessageType& answer)
{
    send(question, fields);
    return await(answer);
}

Value TestClient::checkVersion(std::string_view version)
{
    return ask(CGVersion, rt::record({{"client", rt::record({{"ver", version}, {"clientSystem", "mac"}})}}), GCVersion);
}

Value TestClient::logIn(const std::string& account, int type)
{
    return ask(CGLoginAccount, rt::record({{"account", account}, {"password", "secret"}, {"loginType", type}}),
               GCLoginAccount);
}

void TestClient::play(const std::string& player)
{
    uid = player;
    const Value answer = ask(CGLoginPlayer, rt::record({{"uid", uid}}), GCLoginPlayer);
    if (!(answer["result"] == "OK")) throw rt::Error(rt::toText(answer["result"]));
}

void TestClient::takeOver(const std::string& account, const std::string& password, const std::string& player)
{
    checkVersion();
    ask(CGLoginAccount, rt::record({{"account", account}, {"password", password}, {"loginType", 4}}), GCLoginAccount);
    play(player);
}

std::string TestClient::join(const std::string& account)
{
    checkVersion();
    ask(CGRegister, rt::record({{"account", account}, {"password", "secret"}}), GCRegister);
    const Value roles = logIn(account, 8)["uidInfo"];
    for (const auto& [player, role] : roles.entries())
        play(player.text());
    askForBlocks();
    return uid;
}

Value TestClient::askForBlocks()
{
    const Value indexes = rt::array({"11", "9", "7", "4", "3"}), stamps = rt::array();
    for (const Value index : indexes.items())
        stamps.push(areas["personal" + uid][index]["timeStamp"].orElse(0));
    command(1000, rt::record({{"indexArr", indexes}, {"timeStampArr", stamps}}));
    return awaitPush(1000);
}

void TestClient::command(int number, const Value& ask, std::string_view area)
{
    const std::string about = area.empty() ? "qmPve" + uid : std::string(area);
    send(CGArea, rt::record({{"dataType", number}, {"area", about}, {"info", ask}, {"cver", "1.3.4"}}));
}

Value TestClient::awaitPush(int number)
{
    while (true)
        if (const Value push = await(GCArea); push["dataType"] == number) return push;
}

std::vector<int> TestClient::pushesUntil(int number)
{
    std::vector<int> numbers;
    while (numbers.empty() || numbers.back() != number)
        numbers.push_back(rt::toInt(await(GCArea)["dataType"]));
    return numbers;
}

void TestClient::apply(const Value& push)
{
    const int number = rt::toInt(push["dataType"]);
    Value& area = areas[rt::toText(push["area"])];
    if (area.isUndefined()) area = rt::record();
    for (int i = 0; i < push["key"].size(); ++i) {
        const std::string key = rt::toText(push["key"][i]);
        const Value value = push["value"][i];
        const auto put = [&](const Value& container, const std::string& name, const Value& now) {
            if (now.isNothing())
                container.erase(name);
            else
                container.set(name, now);
        };
        if (number == 1 || number == 2) put(area.ensure(number == 1 ? "citys" : "users"), key, value);
        if (number == 124) {
            const auto point = key.find('.');
            put(area.ensure("roles", key.substr(0, point)), key.substr(point + 1), value);
        }
        if (number == 1000) put(area, key, value);
        if (number == 3 || number > 10000) put(area, key, rt::merge(area[key], value));
    }
}

} // namespace test
