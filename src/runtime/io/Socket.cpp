/*
 * Runs a TCP connection in two halves: Socket holds what its owner sees on the main thread, and
 * Connection moves the bytes on the network thread. Orders cross through start(), tell() and
 * close() of Network. Results come back through post() as jobs that find their Socket by the
 * connection's number, so news of a connection that was closed or replaced finds nobody. The map
 * of sockets is used on the main thread alone and needs no lock.
 */
#include "runtime/io/Socket.h"

#include "runtime/app/App.h"
#include "runtime/io/Network.h"

#include <deque>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

namespace rt {

namespace {

// The sockets with an attempt or a connection, by its number.
std::unordered_map<std::uint32_t, Socket*>& sockets()
{
    static auto& all = *new std::unordered_map<std::uint32_t, Socket*>;
    return all;
}

// A reset or a broken pipe counts as closed by the other side, anything else, such as ETIMEDOUT,
// as broken.
SocketEnd endOf(int error) { return error == ECONNRESET || error == EPIPE ? SocketEnd::closed : SocketEnd::broken; }

} // namespace

const Key Socket::open{"open"}, Socket::data{"data"}, Socket::silent{"silent"}, Socket::ended{"ended"};

// libcurl looks the name up, chooses the address and connects; from then on the bytes are moved here.
class Socket::Connection final : public NetworkTask
{
public:
    Connection(std::string_view host, int port);
    ~Connection() override
    {
        // This descriptor is the duplicate made in finished(), so closing it is up to this object.
        if (isOpen()) ::close(socket.fd);
    }

    void send(Bytes bytes) { queue_.push_back(std::move(bytes)); }

    bool finished(CURLcode result) override;
    bool work() override;
    bool leave() override;

private:
    // Enough to keep a fast sender from holding up everybody else.
    static constexpr std::size_t mostAtOnce = 1 << 20;
    using Clock = std::chrono::steady_clock;

    bool isOpen() const { return socket.fd != CURL_SOCKET_BAD; }
    bool isAllConfirmed() const;
    void watchForSilence();
    std::optional<SocketEnd> receive();
    void sendQueue();
    void reportEnd(SocketEnd reason);
    template <class Change>
    void post(Change change);

    // These three are read while the object is made, on the main thread, so the network thread
    // need not touch the settings.
    const std::chrono::milliseconds patience_{Network::instance().settings.lingerMs};
    const unsigned unheardMs_ = unsigned(Network::instance().settings.unheardMs);
    const std::chrono::milliseconds mostSilence_{Network::instance().settings.silentLineMs};
    // The last time work() found nothing outstanding; silence is never counted from before it.
    Clock::time_point lastConfirmed_; // when all was
    bool isSilent_ = false;
    std::deque<Bytes> queue_;
    // How much of the first block the system has already taken.
    std::size_t sentOfFirst_ = 0;
    bool isLeaving_ = false;
};

Socket::Connection::Connection(std::string_view host, int port)
{
    // A colon means a numeric IPv6 address, which a URL wants in brackets: ::1 becomes [::1].
    const bool isNumeric6 = host.find(':') != std::string_view::npos;
    const std::string name = isNumeric6 ? '[' + std::string(host) + ']' : std::string(host);
    const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl().url(), curl().url_cleanup);
    char* address = nullptr;
    // Without an address the attempt fails, as it should.
    if (!curl().url_set(url.get(), CURLUPART_SCHEME, "http", 0) &&
        !curl().url_set(url.get(), CURLUPART_HOST, name.c_str(), 0) &&
        !curl().url_set(url.get(), CURLUPART_PORT, std::to_string(port).c_str(), 0) &&
        !curl().url_get(url.get(), CURLUPART_URL, &address, 0))
        curl().easy_setopt(easy, CURLOPT_URL, address);
    // libcurl has its own copy of the URL by now. After a failed step this is null, which is
    // allowed.
    curl().free(address);

    // libcurl stops once it is connected and sends no request; the http scheme above only
    // completes the URL.
    curl().easy_setopt(easy, CURLOPT_CONNECT_ONLY, 1L);
    curl().easy_setopt(easy, CURLOPT_FRESH_CONNECT, 1L); // never one that HTTP has left open
    curl().easy_setopt(easy, CURLOPT_PROXY, "");
    curl().easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, long(Network::instance().settings.socketConnectMs));
}

template <class Change>
void Socket::Connection::post(Change change)
{
    if (isLeaving_) return;
    // The job takes a copy of the number and not the task, which may be gone when the job runs.
    Network::instance().post([number = number, change = std::move(change)] {
        const auto found = sockets().find(number);
        if (found == sockets().end()) return;
        const Ref<Socket> socket(found->second); // a handler may drop the last other holder
        change(*socket);
    });
}

bool Socket::Connection::finished(CURLcode result)
{
    curl_socket_t connected = CURL_SOCKET_BAD;
    const char* address = nullptr;
    if (result == CURLE_OK) {
        curl().easy_getinfo(easy, CURLINFO_ACTIVESOCKET, &connected);
        curl().easy_getinfo(easy, CURLINFO_PRIMARY_IP, &address);
        // libcurl closes its own when it lets go of the connection.
        socket = {fcntl(connected, F_DUPFD_CLOEXEC, 0), CURL_WAIT_POLLIN, 0};
        // When sent bytes stay unconfirmed for this long, the system gives the connection up and
        // recv() reports an error.
        setsockopt(socket.fd, IPPROTO_TCP, TCP_USER_TIMEOUT, &unheardMs_, sizeof unheardMs_);
    }
    // Holds for a failed attempt and for a failed duplicate alike, as fcntl() then gives -1.
    if (!isOpen()) {
        reportEnd(result == CURLE_OPERATION_TIMEDOUT ? SocketEnd::timedOut : SocketEnd::unreachable);
        return false;
    }
    // The address is copied into the job because libcurl's text lives no longer than its handle.
    // The state is set before the event, so a handler can write at once.
    post([address = std::string(address ? address : "")](Socket& socket) {
        socket.isConnected_ = true;
        socket.remoteAddress_ = address;
        socket.dispatchEvent(open);
    });
    return true;
}

bool Socket::Connection::work()
{
    // receive() posts its bytes before it returns an end, so the owner gets the last data ahead of
    // "ended".
    if (const auto end = receive()) {
        reportEnd(*end);
        return false;
    }
    // This has to come before sendQueue(): bytes sent just now are unconfirmed and would hide that
    // all earlier ones had arrived.
    if (isAllConfirmed()) {
        lastConfirmed_ = Clock::now();
        isSilent_ = false;
    }
    sendQueue();
    watchForSilence();
    // The other side has everything when it has read to the end. Closing before would throw away what is on its way.
    if (isLeaving_ && queue_.empty()) shutdown(socket.fd, SHUT_WR);
    // Room to write is asked for only while something is queued. An idle socket nearly always has
    // room and would wake the thread again and again.
    socket.events = short(queue_.empty() ? CURL_WAIT_POLLIN : CURL_WAIT_POLLIN | CURL_WAIT_POLLOUT);
    return true;
}

std::optional<SocketEnd> Socket::Connection::receive()
{
    Bytes bytes;
    std::optional<SocketEnd> end;
    std::array<std::uint8_t, 65536> piece;
    // The limit is tested before each piece: 16 full pieces of 64 KiB reach it. The rest waits in
    // the system's buffer, and the next poll reports it.
    while (!end && bytes.size() < mostAtOnce) {
        // The duplicate shares the non-blocking mode that libcurl gave its socket, so an empty one
        // answers EAGAIN instead of waiting.
        const auto count = recv(socket.fd, piece.data(), piece.size(), 0);
        if (count > 0)
            bytes.insert(bytes.end(), piece.begin(), piece.begin() + count);
        else if (count == 0)
            end = SocketEnd::closed;
        else if (errno == EAGAIN)
            break;
        else if (errno != EINTR)
            end = endOf(errno);
    }
    if (!bytes.empty()) {
        post([bytes = std::move(bytes)](Socket& socket) {
            socket.received_.insert(socket.received_.end(), bytes.begin(), bytes.end());
            socket.dispatchEvent(data);
        });
    }
    return end;
}

void Socket::Connection::sendQueue()
{
    while (!queue_.empty()) {
        const auto rest = ByteView(queue_.front()).subspan(sentOfFirst_);
        // MSG_NOSIGNAL turns a lost connection into an error; otherwise SIGPIPE could end the
        // program.
        const auto count = ::send(socket.fd, rest.data(), rest.size(), MSG_NOSIGNAL);
        if (count < 0 && errno == EINTR) continue;
        // No more room. The place in the first block is kept: after 4 of 10 bytes, the next call
        // starts with the fifth.
        if (count < 0 && errno == EAGAIN) return;
        // Nobody is there. Reading finds the end, behind what has still come.
        sentOfFirst_ = count < 0 ? queue_.front().size() : sentOfFirst_ + std::size_t(count);
        // After an error the place is at the block's end, so the block is dropped, and the others
        // follow as their sends fail too.
        if (sentOfFirst_ < queue_.front().size()) continue;
        queue_.pop_front();
        sentOfFirst_ = 0;
    }
}

bool Socket::Connection::isAllConfirmed() const
{
    int bytes = 0;
    // TIOCOUTQ counts the bytes not yet confirmed. If it cannot be asked, nothing counts as
    // outstanding and no silence is reported.
    return ioctl(socket.fd, TIOCOUTQ, &bytes) != 0 || bytes == 0;
}

// On a slow line confirmations are late, but they come one after the other.
void Socket::Connection::watchForSilence()
{
    next.reset();
    if (isSilent_ || isAllConfirmed()) return;
    tcp_info line{};
    socklen_t size = sizeof line;
    getsockopt(socket.fd, IPPROTO_TCP, TCP_INFO, &line, &size);
    const auto now = Clock::now();
    // The later of the two starts the count. With the last confirmation 1 second ago and 4
    // allowed, it is due in 3. After a long idle time lastConfirmed_ is the later one, so a first
    // new write is not called silent at once.
    const auto due = std::max(lastConfirmed_, now - std::chrono::milliseconds(line.tcpi_last_ack_recv)) + mostSilence_;
    if (due > now) {
        next = due;
        return;
    }
    // Keeps the event to one for each silence, until work() finds everything confirmed.
    isSilent_ = true;
    post([](Socket& socket) { socket.dispatchEvent(silent); });
}

void Socket::Connection::reportEnd(SocketEnd reason)
{
    // The old connection is forgotten before the event goes out, so a handler may call connect()
    // and its new number is not overwritten.
    post([reason, number = number](Socket& socket) {
        sockets().erase(number);
        socket.number_ = 0;
        socket.isConnected_ = false;
        SocketEnded event(ended, reason);
        socket.dispatchEvent(event);
    });
}

bool Socket::Connection::leave()
{
    // An attempt that is not connected yet ends at once. An open connection stays to send its
    // queue, until the other side ends it or the deadline passes.
    if (!isOpen()) return false;
    if (!isLeaving_) deadline = std::chrono::steady_clock::now() + patience_;
    isLeaving_ = true;
    return true;
}

// --- The main thread's half

Socket::~Socket() { close(); }

void Socket::connect(std::string_view host, int port)
{
    close();
    number_ = Network::instance().start(std::make_unique<Connection>(host, port));
    // In time for the first news, which comes in a later turn of this same thread.
    sockets().emplace(number_, this);
}

void Socket::close()
{
    // Must come first, while number_ still names the connection, so that the last bytes are
    // ordered ahead of the close.
    flush();
    // erase() gives 0 when nothing is registered, so a second close() sends no order.
    if (sockets().erase(number_)) Network::instance().close(number_);
    number_ = 0;
    isConnected_ = false;
    remoteAddress_.clear();
    received_.clear();
}

void Socket::read(ByteBuffer& target, std::size_t offset)
{
    // The target grows only when it has to: 5 bytes at offset 8 make a length of 10 into 13. What
    // lies before the offset stays.
    if (target.length() < offset + received_.size()) target.setLength(offset + received_.size());
    std::ranges::copy(received_, target.data() + offset);
    received_.clear();
}

void Socket::write(ByteView bytes)
{
    if (isConnected_) written_.insert(written_.end(), bytes.begin(), bytes.end());
}

void Socket::flush()
{
    if (written_.empty()) return;
    // The bytes move into the order, which leaves written_ empty for the next write. The cast
    // below holds because number_ comes only from starting a Connection.
    Network::instance().tell(number_, [bytes = std::exchange(written_, {})](NetworkTask& task) mutable {
        static_cast<Connection&>(task).send(std::move(bytes));
        return true;
    });
}

} // namespace rt
