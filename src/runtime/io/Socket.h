// A TCP connection. One object serves any number of them, one after the other.
#pragma once

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Event.h"

namespace rt {

enum class SocketEnd
{
    unreachable, // no such host, no way to it, or nobody listens there
    timedOut,    // the attempt took too long
    closed,      // by the other side
    broken,      // the network or the other side failed in the middle
};

struct SocketEnded : Event
{
    SocketEnded(Key type, SocketEnd reason) : Event(std::move(type)), reason(reason) {}
    SocketEnd reason;
};

class Socket final : public Counted, public EventDispatcher
{
public:
    static const Key open;
    static const Key data;   // more has arrived; read() takes it
    static const Key silent; // for seconds nobody has confirmed what was sent; it may still arrive, or the end come
    static const Key ended;  // SocketEnded: once for each attempt or connection, never for an own close()

    // Silently drops the connection or attempt that there is. The outcome is an event in a later turn.
    void connect(std::string_view host, int port);
    void close(); // what was written still goes out, for up to two seconds; harmless when nothing is open

    bool isConnected() const { return isConnected_; } // from before "open" until before "ended"
    const std::string& remoteAddress() const { return remoteAddress_; }

    std::size_t available() const { return received_.size(); }
    void read(ByteBuffer& target, std::size_t offset = 0); // all that has arrived, from the target's offset on

    // Neither ever waits for the network. Without a connection they do nothing.
    void write(ByteView bytes); // gathers
    void flush();               // sends what was gathered; close() does so too

private:
    class Connection; // its half on the network thread
    ~Socket() override;

    std::uint32_t number_ = 0; // of the present attempt or connection
    bool isConnected_ = false;
    std::string remoteAddress_;
    Bytes received_, written_;
};

} // namespace rt
