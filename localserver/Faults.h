// What is to go wrong on purpose, so that a client's own recovery can be tried.
#pragma once

#include "runtime/value/Value.h"

#include <mutex>

namespace server {

enum class Fault
{
    none,
    // --- of a web answer, where an address begins as given; see WebServer
    refuse,      // the connection ends without an answer
    status,      // error 500
    cut,         // half of the body, then the connection ends
    stall,       // no answer until the client gives up
    wrongLength, // an answer that counts as whole and lacks its second half
    garble,      // some bytes of the body are others
    noRange,     // the whole file where a part was asked for
    // --- of a command with the given number, or of whatever comes next on the "socket"; the last three also of the
    // next "payment", which is whatever changes a purse or a bag
    silence, // it is taken and nothing happens
    drop,    // the connection ends
    lose,    // it is carried out, and its first push is lost
    twice,   // its first push comes twice
    unheard  // it is carried out, and the connection ends before any push
};

class Faults // may be used by any thread
{
public:
    // {where, kind, times}: kinds by their names above, once unless times says more. Throws for an unknown one.
    void add(const rt::Value& fault);
    void clear();

    Fault ofAddress(std::string_view path);
    Fault ofCommand(int number);
    Fault ofPayment();
    Fault ofMessage(); // any other message can only be passed over or end the connection

private:
    struct Row
    {
        std::string where;
        Fault kind;
        int times;
    };
    Fault take(const std::function<bool(const Row&)>& isMeant);

    std::mutex lock_;
    std::vector<Row> rows_;
};

} // namespace server
