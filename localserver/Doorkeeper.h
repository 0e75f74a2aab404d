// Every user of the machine can reach the server's ports. Only its own is let in.
#pragma once

#include <netinet/in.h>

namespace server {

// Whether this client, just accepted from the listening socket "door", runs for the same user as the server, or for
// root. Where the system does not tell, everybody is taken for him.
bool isOfThisUser(const sockaddr_in& client, int door);

} // namespace server
