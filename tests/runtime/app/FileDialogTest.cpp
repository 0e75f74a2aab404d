// Choosing a picture on a desktop: through a portal on a bus of the test's own, or a script in place of zenity.
#include "runtime/app/FileDialog.h"
#include "tests/runtime/io/Folders.h"

#include <csignal>
#include <future>
#include <systemd/sd-bus.h>
#include <thread>

namespace {

using rt::ChosenPicture;

struct FileDialog : testing::Test, Folders
{
    void SetUp() override
    {
        setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + (path / "bus").string()).c_str(), 1);
        put("my head.png", "picture");
    }
    void TearDown() override { setenv("PATH", programs.c_str(), 1); }

    void putZenity(const std::string& commands)
    {
        put("zenity", "#!/bin/sh\n" + commands + "\n");
        std::filesystem::permissions(path / "zenity", std::filesystem::perms::owner_all);
    }
    std::string choose(const std::stop_token& stop = {})
    {
        setenv("PATH", path.c_str(), 1);
        const ChosenPicture answer = rt::FileDialog::choosePicture("Head", stop);
        constexpr const char* names[]{"chosen ", "cancelled", "refused", "unavailable", "failed"};
        return names[answer.outcome] + std::string(rt::textIn(answer.file));
    }

    void expectToStop(std::chrono::seconds within) // while it waits for an answer
    {
        std::stop_source stop;
        auto waiting = std::async(std::launch::async, [&] { return choose(stop.get_token()); });
        EXPECT_EQ(waiting.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
        stop.request_stop();
        EXPECT_EQ(waiting.wait_for(within), std::future_status::ready);
    }

    const std::string programs = std::getenv("PATH");
};

// Answers one request, after a response to another one.
void playPortal(sd_bus* bus, std::uint32_t code, const std::string& address)
{
    for (bool isAsked = false; !isAsked;) {
        sd_bus_message* call = nullptr;
        if (sd_bus_process(bus, &call) == 0 && sd_bus_wait(bus, 20'000'000) <= 0) return;
        isAsked = call && sd_bus_message_is_method_call(call, "org.freedesktop.portal.FileChooser", "OpenFile") > 0;
        if (isAsked) sd_bus_reply_method_return(call, "o", "/request/ours");
        sd_bus_message_unref(call);
    }
    constexpr auto requests = "org.freedesktop.portal.Request";
    sd_bus_emit_signal(bus, "/request/other", requests, "Response", "ua{sv}", 2, 0);
    sd_bus_emit_signal(bus, "/request/ours", requests, "Response", "ua{sv}", code, 2, "writable", "b", 0, "uris", "as",
                       1, address.c_str());
    sd_bus_flush(bus);
}

} // namespace

TEST_F(FileDialog, FallsBackOnZenity)
{
    EXPECT_EQ(choose(), "unavailable");
    const std::pair<std::string, const char*> cases[]{
        {"echo '" + (path / "my head.png").string() + "'", "chosen picture"},
        {"echo /dev/zero", "chosen "},
        {"exit 1", "cancelled"},
        {"exit 5", "failed"}};
    for (const auto& [commands, outcome] : cases) {
        putZenity(commands);
        EXPECT_EQ(choose(), outcome) << commands;
    }

    putZenity("exec /bin/sleep 1000");
    expectToStop(std::chrono::seconds(20));
}

TEST_F(FileDialog, AsksThePortalFirst)
{
    put("bus.conf", "<busconfig><listen>unix:path=" + (path / "bus").string() +
                        "</listen><policy context='default'><allow send_destination='*'/><allow receive_sender='*'/>"
                        "<allow own='*'/></policy></busconfig>");
    FILE* started =
        popen(("dbus-daemon --fork --print-pid --config-file=" + (path / "bus.conf").string()).c_str(), "r");
    int daemon = 0;
    ASSERT_EQ(fscanf(started, "%d", &daemon), 1);
    pclose(started);
    putZenity("exit 5");

    sd_bus* bus = nullptr;
    EXPECT_GE(sd_bus_open_user(&bus), 0);
    EXPECT_GE(sd_bus_request_name(bus, "org.freedesktop.portal.Desktop", 0), 0);
    const std::string file = "file://" + path.string() + "/my%20head.png";
    const std::tuple<int, std::string, const char*> cases[]{
        {0, file, "chosen picture"}, {0, "https://example.org/etc/hostname", "chosen "}, {1, file, "cancelled"}};
    for (const auto& [code, address, outcome] : cases) {
        const std::jthread portal(playPortal, bus, code, address);
        EXPECT_EQ(choose(), outcome);
    }
    expectToStop(std::chrono::seconds(3)); // though the portal, still starting, has not even taken the question
    sd_bus_close_unref(bus);
    kill(daemon, SIGKILL); // asked to end, it would take away its socket while the folder is being removed
}
