// Hashes passwords beside the loop: each takes a twentieth of a second, and the game goes on meanwhile. However many
// new accounts somebody makes, logins do not wait for them.
#pragma once

#include "localserver/Password.h"
#include "runtime/app/Worker.h"
#include "runtime/value/Bytes.h"

#include <atomic>
#include <list>
#include <set>

namespace server {

class Hashing
{
public:
    explicit Hashing(std::function<void()> ring); // called on other threads whenever something is done
    ~Hashing();

    using Then = std::function<void(const Passwords&)>;
    void add(Passwords asked, Then then); // at once where nothing is to be hashed
    void tell();                          // those whose answers are there
    void finish();                        // tells all, and whatever they add
    bool isIdle() const { return jobs_.empty(); }

private:
    struct Job
    {
        Passwords passwords;
        Then then; // stays on the loop
        std::atomic<bool> isDone = false;
    };
    std::string proofOf(const Passwords& asked) const;

    std::function<void()> ring_;
    std::atomic<bool> isEnding_ = false;
    std::list<Job> jobs_;

    // Clients that lost their connection come back again and again: what was right once is known by a quick digest, in
    // this process only.
    rt::Bytes secret_;
    std::set<std::string> proven_;

    rt::Worker ofLogins_, ofNewPasswords_; // last, so that they end first
};

} // namespace server
