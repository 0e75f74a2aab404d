// A server on this machine that does exactly what a test tells it, the wrong things included.
#pragma once

#include "runtime/prelude.h"

#include <mutex>
#include <openssl/ssl.h>
#include <thread>

// One accepted connection.
class Peer
{
public:
    Peer(int socket, SSL* tls) : socket(socket), tls_(tls) {}

    std::string read();               // what has come; empty at the end
    std::string readRequest();        // the head and the announced body
    void send(std::string_view text); // whole, unless the other side has gone
    void waitForEnd();                // until the other side has closed

    const int socket;

private:
    SSL* tls_;
};

// A certificate for localhost that is its own authority.
class Certificate
{
public:
    Certificate();
    ~Certificate();
    const std::string& file() const { return file_; } // for those who shall trust it

    SSL_CTX* const context;

private:
    std::string file_;
};

class TestServer
{
public:
    // Runs once for each connection, in a thread of its own. The connection is closed behind it.
    using Script = std::function<void(Peer&)>;
    explicit TestServer(Script script, const Certificate* certificate = nullptr);
    ~TestServer();

    int port() const { return port_; }
    std::string address(std::string_view path) const;

private:
    void accept();
    void serve(int socket);

    const Script script_;
    const Certificate* const certificate_;
    int listener_, port_;
    std::mutex lock_;
    std::vector<int> open_; // under the lock
    std::vector<std::thread> threads_;
    std::thread accepting_;
};
