#include "runtime/app/ProgramLock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace rt {

bool lockForThisProgram(const std::string& file)
{
    const int descriptor = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600); // a browser must not inherit it
    if (descriptor < 0 || flock(descriptor, LOCK_EX | LOCK_NB) == 0) return true;  // it stays open, and so locked
    const bool isHeld = errno == EWOULDBLOCK;                                      // some network folders know no locks
    close(descriptor);
    return !isHeld;
}

} // namespace rt
