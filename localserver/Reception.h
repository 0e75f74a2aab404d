// What the messages of a client do: its version is looked at, its account opened, its player let in, and from then on
// its commands go to the features.
#pragma once

#include "localserver/Allowance.h"
#include "localserver/Hashing.h"
#include "localserver/World.h"

namespace server {

class Reception
{
public:
    Reception(World& world, std::function<void()> ring) : hashing(std::move(ring)), world_(world) {}

    void take(Session& session, const game::Block& block);
    void leave(Session& session); // the connection has ended

    // What tells a client that a newer one exists; without content for it an empty record.
    rt::Value updateFor(const Session& session) const;
    std::string downloads; // the address under which packages stand
    Hashing hashing;       // of the passwords that the messages bring

private:
    struct Reaction;
    static const Reaction reactions[];

    void hash(Session& session, Passwords asked, Hashing::Then then);

    void version(Session& session, const rt::Value& message);
    void loginAccount(Session& session, const rt::Value& message);
    void openAccount(Session& session, const rt::Value& message, const rt::Value& account);
    void loginPlayer(Session& session, const rt::Value& message);
    void registerAccount(Session& session, const rt::Value& message);
    void noteBinding(Session& session, const std::string& name);
    void securityCode(Session& session, const rt::Value& message);
    void resetPassword(Session& session, const rt::Value& message);
    void modifyPassword(Session& session, const rt::Value& message);
    void command(Session& session, const rt::Value& message);

    rt::Value rolesOf(const rt::Value& account) const;
    void release(const std::string& uid);

    World& world_;

    Allowance codesTo_{5, 3600}; // a telephone, whoever asks
};

} // namespace server
