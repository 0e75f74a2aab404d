// Where every part of the client reports what went wrong. Each distinct report goes once a run to the error-log
// endpoint; nothing is kept on the device.
//
//     Log::save(NAME, "the server list cannot be read");
//
// Errors that rt::guarded catches come here too. What cannot be sent, and everything before start(), stands on standard
// error; tests hear it with rt::setReportSink.
#pragma once

#include "utils/ModuleFilter.h"

namespace game {

class Log
{
public:
    static void start(); // once the endpoint is known

    static void save(std::string_view module, std::string_view text); // nothing when either is empty

    // The text as it is. Once more only when it is asked for.
    static void pushLogToNet(std::string_view text, bool again = false);

    // For developers: lines on standard error, and in LogView if it is shown, while run is on. Ask it before building
    // long texts.
    static inline bool run = false;
    static inline ModuleFilter filter{.modules = {"TextureAtlas", "NetLoader"}}; // these two would drown the others
    static void print(std::string_view module, std::string_view text, std::uint32_t color = 0);
};

} // namespace game
