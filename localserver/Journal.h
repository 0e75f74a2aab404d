// What happened, for tests and for whoever builds on the game: commands, refusals, payments, and the errors that
// clients report.
#pragma once

#include "runtime/value/Value.h"

namespace server {

class Journal
{
public:
    explicit Journal(bool keeps) : keeps_(keeps) {}

    void add(std::string_view what, rt::Value entry); // a record; "what" is added to it
    bool isKept() const { return keeps_; }
    const rt::Value& entries() const { return entries_; }

private:
    static constexpr int most = 10'000;

    bool keeps_;
    rt::Value entries_ = rt::array();
};

} // namespace server
