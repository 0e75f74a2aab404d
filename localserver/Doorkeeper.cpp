#include "localserver/Doorkeeper.h"

#include <linux/inet_diag.h>
#include <linux/netlink.h>
#include <linux/sock_diag.h>
#include <netinet/tcp.h>
#include <unistd.h>

namespace server {

namespace {

// What the system knows of the socket at one end of a connection. It costs the same however many there are, unlike the
// list in /proc/net/tcp.
std::optional<inet_diag_msg> socketAt(const sockaddr_in& end, const sockaddr_in& other)
{
    struct
    {
        nlmsghdr header{.nlmsg_len = sizeof(nlmsghdr) + sizeof(inet_diag_req_v2),
                        .nlmsg_type = SOCK_DIAG_BY_FAMILY,
                        .nlmsg_flags = NLM_F_REQUEST};
        inet_diag_req_v2 request{.sdiag_family = AF_INET, .sdiag_protocol = IPPROTO_TCP, .idiag_states = ~0U};
    } question;
    question.request.id = {.idiag_sport = end.sin_port,
                           .idiag_dport = other.sin_port,
                           .idiag_src = {end.sin_addr.s_addr},
                           .idiag_dst = {other.sin_addr.s_addr},
                           .idiag_cookie = {INET_DIAG_NOCOOKIE, INET_DIAG_NOCOOKIE}};
    struct
    {
        nlmsghdr header;
        inet_diag_msg found;
    } answer{};

    const int system = ::socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC, NETLINK_SOCK_DIAG);
    if (system < 0) return {};
    const bool isTold = ::send(system, &question, sizeof question, 0) == sizeof question &&
                        ::recv(system, &answer, sizeof answer, MSG_DONTWAIT) == sizeof answer;
    ::close(system);
    if (!isTold || answer.header.nlmsg_type != SOCK_DIAG_BY_FAMILY) return {};
    return answer.found;
}

} // namespace

bool isOfThisUser(const sockaddr_in& client, int door)
{
    sockaddr_in here{};
    socklen_t length = sizeof here;
    ::getsockname(door, reinterpret_cast<sockaddr*>(&here), &length);
    const auto his = socketAt(client, here);
    if (his && his->idiag_state != TCP_LISTEN && his->idiag_inode)
        return his->idiag_uid == ::geteuid() || his->idiag_uid == 0;
    return !socketAt(here, {}); // he has hung up, and is nobody's any more; or the system tells nothing at all
}

} // namespace server
