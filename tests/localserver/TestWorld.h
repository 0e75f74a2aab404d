// A server in a process of its own with a tiny content, and what a test needs to talk to it. Everything ends with the
// test, and no wait lasts for ever.
#pragma once

#include "localserver/ServerProcess.h"

namespace test {

using rt::Value;

// What the content build would have made: two editions of a few tables and resources.
void writeContent(const std::string& folder);

class TestWorld
{
public:
    explicit TestWorld(const std::vector<const server::Feature*>& features = server::allFeatures());
    ~TestWorld();

    void start() { server_.start(); }
    void stop();                          // as ./play would, with everything saved
    bool end() { return server_.stop(); } // the same, and tells whether it ended well
    void kill() { server_.kill(); }

    const Value& services() const { return server_.services(); }
    std::string content() const { return folder_ + "/out"; }
    std::string state() const { return folder_ + "/state"; }

    // --- The web. Throws when the connection ends without a whole answer.
    struct Answer
    {
        int status;
        std::string body;
    };
    Answer get(const std::string& address, const std::string& range = "", int patience = 60) const; // seconds
    Answer post(const std::string& address, const std::map<std::string, std::string>& form) const;
    Value control(const Value& verbs) const;
    Value log(std::string_view what) const; // entries of the control log
    int portOf(int server) const;           // of the server list

private:
    std::string address(std::string_view path) const;

    std::string folder_;
    server::ServerProcess server_;
};

} // namespace test
