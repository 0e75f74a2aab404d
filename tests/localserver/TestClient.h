// A client as small as can be: it logs in, sends commands, and keeps the trees that the server pushes by the rules of
// the game's own client.
#pragma once

#include "stream/Frame.h"
#include "stream/message/MessageType.h"

namespace test {

using rt::Value;

class TestClient
{
public:
    explicit TestClient(int port); // connects and takes the keys
    ~TestClient();
    TestClient(const TestClient&) = delete;

    void send(const game::MessageType& type, const Value& fields);
    Value await(const game::MessageType& type); // other messages on the way are dropped, pushes are applied
    Value ask(const game::MessageType& question, const Value& fields, const game::MessageType& answer);

    // --- The way into the game
    Value checkVersion(std::string_view version = "1.3.4");
    std::string join(const std::string& account); // makes account and player, and is in the game
    Value logIn(const std::string& account, int type);
    void play(const std::string& uid);
    void takeOver(const std::string& account, const std::string& password, const std::string& uid); // who plays already
    Value askForBlocks(); // with the stamps that it holds; what came

    // --- In the game
    void command(int number, const Value& ask = rt::record(), std::string_view area = "");
    Value awaitPush(int number); // {dataType, key, value, ...}
    std::vector<int> pushesUntil(int number);

    std::string uid;
    std::map<std::string, Value> areas;
    bool isClosed();

private:
    std::optional<game::Block> next(); // none when the server has ended the connection; throws after some seconds
    void apply(const Value& push);

    int socket_;
    rt::Bytes input_, encryptKey_, decryptKey_;
};

} // namespace test
