// Where every part of the client reports what went wrong. Each distinct report goes once a run to the error-log
// endpoint; nothing is kept on the device.
//
//     Log::save(NAME, "the server list cannot be read");
//
// Errors that rt::guarded catches come here too. Until start() all of it stands on standard error, and tests hear it
// with rt::setReportSink.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Log
{
public:
    static void start(); // once the endpoint is known

    static void save(std::string_view module, std::string_view text); // nothing when either is empty

    // The text as it is. Once more only when it is asked for.
    static void pushLogToNet(std::string_view text, bool again = false);
};

} // namespace game
