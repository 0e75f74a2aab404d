// A server in a process of its own, for tests that play against it. Start it before any thread of the test's own: the
// process begins as a copy of this one. It ends with this object, and never outlives the test.
//
// Its time begins on the same Monday with the same dice, so that neither the day nor the hour of a run makes a
// difference. `GTEST_RANDOM_SEED=7 ./test play/` plays at another time, with other dice.
#pragma once

#include "localserver/LocalServer.h"

namespace server {

class ServerProcess
{
public:
    explicit ServerProcess(Options options, std::vector<const Feature*> features = allFeatures(),
                           std::int64_t begin = firstMorning());
    ~ServerProcess();
    ServerProcess(const ServerProcess&) = delete;

    void start(); // waits until it is ready; the constructor has done it once
    bool stop();  // with everything saved; false when it did not end well
    void kill();  // as a crash does

    const rt::Value& services() const { return services_; }

    static constexpr std::int64_t monday = 2'065'132'800; // 2035-06-11, 8:00 in the game; UTC, in seconds
    static std::int64_t firstMorning();                   // that Monday, unless a seed chooses another time

private:
    Options options_;
    std::vector<const Feature*> features_;
    rt::Value services_;
    int process_ = 0, starts_ = 0;
};

} // namespace server
