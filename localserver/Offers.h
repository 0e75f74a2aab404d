// What the makers of the game put before players on their way in, and a plain world has none of. Tests ask for it.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Value.h"

namespace server {

struct Offers
{
    rt::Value billboard;                                    // fields that go with the list of servers
    rt::Value update;                                       // the record of a newer client
    std::map<std::string, rt::Bytes, std::less<>> packages; // by name
    std::map<std::string, std::string> tickets;             // what a channel has given its users: their ids, by token

    // A small archive with the content's signature. The fields are written over those of the record.
    void offerUpdate(const rt::Value& fields, const std::string& secretKey);
    void offerExpansion(const std::string& name); // a pack of resources, as a store holds it
};

} // namespace server
