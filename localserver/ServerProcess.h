// A server in a process of its own, for tests that play against it. Start it before any thread of the test's own: the
// process begins as a copy of this one. It ends with this object, and never outlives the test.
#pragma once

#include "localserver/LocalServer.h"

namespace server {

class ServerProcess
{
public:
    explicit ServerProcess(Options options, std::vector<const Feature*> features = allFeatures());
    ~ServerProcess();
    ServerProcess(const ServerProcess&) = delete;

    void start(); // waits until it is ready; the constructor has done it once
    bool stop();  // with everything saved; false when it did not end well
    void kill();  // as a crash does

    const rt::Value& services() const { return services_; }

private:
    Options options_;
    std::vector<const Feature*> features_;
    rt::Value services_;
    int process_ = 0;
};

} // namespace server
