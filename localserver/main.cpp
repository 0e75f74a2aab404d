// localserver --content OUT --state DIR [--port N] [--fresh] [--clock +3d] [--control]
//
// Plays every network service of the game on this machine until it is told to end. DIR/services.json tells clients
// where everything is; it appears when the server is ready.
#include "localserver/LocalServer.h"
#include "runtime/app/ProgramLock.h"
#include "runtime/value/Text.h"

#include <csignal>
#include <iostream>

namespace {

server::LocalServer* running = nullptr;

server::Options readOptions(std::span<char*> arguments)
{
    server::Options options;
    auto next = [&, at = std::size_t(0)]() mutable -> std::optional<std::string> {
        return at < arguments.size() ? std::optional<std::string>(arguments[at++]) : std::nullopt;
    };
    while (const auto name = next()) {
        if (*name == "--fresh" || *name == "--control") {
            (*name == "--fresh" ? options.isFresh : options.isControlled) = true;
            continue;
        }
        const auto value = next();
        if (!value) throw rt::Error(*name + " needs a value");
        const int number = rt::plainIndex(*value);
        const auto span = server::readSpan(*value);
        if (*name == "--content")
            options.content = *value;
        else if (*name == "--state")
            options.state = *value;
        else if (*name == "--port" && number > 0 && number < 65'000)
            options.port = number;
        else if (*name == "--clock" && span)
            options.ahead = *span;
        else
            throw rt::Error("cannot use " + *name + " " + *value);
    }
    if (options.content.empty() || options.state.empty()) throw rt::Error("--content and --state are needed");
    return options;
}

} // namespace

int main(int count, char** arguments)
{
    try {
        const auto options = readOptions(std::span(arguments, std::size_t(count)).subspan(1));
        if (!rt::lockForThisProgram(options.state + "/playing")) // each would write its own realm over the other's
            throw rt::Error("another server keeps the realm in " + options.state);
        server::LocalServer server(options);
        running = &server;
        constexpr std::array ends{SIGINT, SIGTERM, SIGHUP};
        for (const int signal : ends)
            std::signal(signal, [](int) { running->end(); });
        server.run();
        for (const int signal : ends) // a closed terminal sends two, and the second would find no server
            std::signal(signal, SIG_IGN);
        return 0;
    } catch (const rt::Error& error) {
        std::cerr << "localserver: " << error.text() << std::endl;
        return 1;
    }
}
