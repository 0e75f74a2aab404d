// Asks the server to send a security code to a telephone, as soon as there is a connection, and tells its answer.
#pragma once

#include "runtime/value/Event.h"

namespace game {

class SecurityCode final : public rt::Counted
{
public:
    using Say = rt::Handler<void(const std::string& text)>;
    explicit SecurityCode(Say say);

    void request(const std::string& phone, bool mustBeNew);

private:
    void onVersion(rt::Event& event);
    void send() const;
    void onAnswer(rt::Event& event) const;

    const Say say_;
    std::string phone_;
    bool mustBeNew_ = false;
};

} // namespace game
