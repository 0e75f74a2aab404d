// Single commands to the web side of the current game server. Each carries what all have in common, its type and its
// signed argument; the reply is one record.
//
//     ShortConnection::addRequest(9999, rt::record({{"vers", versions}}), rt::handler(this, &Configures::onReply));
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

class ShortConnection
{
public:
    // The reply record; if it did not come, the reason as a text, or nothing when it could not be read.
    using Handler = rt::Handler<void(bool ok, const rt::Value& data)>;

    static void setPhp(const std::string& script);                            // commands are taken from now on
    static void setNetParam(const std::string& name, const rt::Value& value); // goes with every command

    // Sent one at a time, in the order of the calls. Gives the id, or 0 when nothing is sent.
    static std::uint32_t addRequest(int type, const rt::Value& info, const Handler& handler = {},
                                    const rt::Value& urlParam = {}, double timeOut = 10'000, int style = 0);
    static bool dltRequest(std::uint32_t id); // nobody hears of it any more; false for an unknown one
};

} // namespace game
