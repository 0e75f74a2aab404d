#include "localserver/Hashing.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Error.h"
#include "runtime/value/Random.h"

namespace server {

Hashing::Hashing(std::function<void()> ring) : ring_(std::move(ring)), secret_(rt::secureBytes(32)) {}

Hashing::~Hashing() { isEnding_ = true; } // so that what still waits ends at once

void Hashing::add(Passwords asked, Then then)
{
    asked.fits = !asked.kept.empty() && proven_.contains(proofOf(asked));
    if (!asked.isWork()) return then(asked);
    Job& job = jobs_.emplace_back(std::move(asked), std::move(then));
    rt::Worker& worker = job.passwords.fresh.empty() ? ofLogins_ : ofNewPasswords_;
    worker.add([this, &job] {
        if (!isEnding_) rt::guarded("passwords", [&] { job.passwords.work(); });
        job.isDone = true;
        ring_();
    });
}

void Hashing::tell()
{
    for (auto job = jobs_.begin(); job != jobs_.end();) {
        if (!job->isDone) {
            ++job;
            continue;
        }
        const Passwords found = std::move(job->passwords);
        const Then then = std::move(job->then);
        job = jobs_.erase(job);
        if (found.fits) proven_.insert(proofOf(found));
        then(found);
    }
}

void Hashing::finish()
{
    while (!isIdle()) {
        ofLogins_.finish();
        ofNewPasswords_.finish();
        tell();
    }
}

std::string Hashing::proofOf(const Passwords& asked) const
{
    return rt::digest::sha256(rt::bytesOf(rt::digest::hex(secret_) + asked.kept + asked.tried));
}

} // namespace server
