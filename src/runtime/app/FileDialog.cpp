#include "runtime/app/FileDialog.h"

#include "runtime/io/Curl.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <poll.h>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>
#include <systemd/sd-bus.h>
#include <unistd.h>

namespace rt {

namespace {

constexpr int glanceMs = 50;                         // how soon a stop is noticed
constexpr std::uint64_t portalAnswersUs = 5'000'000; // it may have to be started first
constexpr std::uintmax_t largestFile = 256 << 20;

struct Answer
{
    ChosenPicture::Outcome outcome;
    std::string path = {};
};

template <class T, auto release>
using Held = std::unique_ptr<T, decltype([](T* held) { release(held); })>;

// --- The portal

std::string pathOf(const char* address) // "" unless it names a file of this machine
{
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parsed(curl().url(), curl().url_cleanup);
    char* path = nullptr;
    if (!std::string_view(address).starts_with("file:") || curl().url_set(parsed.get(), CURLUPART_URL, address, 0) ||
        curl().url_get(parsed.get(), CURLUPART_PATH, &path, CURLU_URLDECODE))
        return "";
    return std::unique_ptr<char, void (*)(void*)>(path, curl().free).get();
}

// A code (0 chosen, 1 cancelled), and results among which "uris" lists the files.
Answer readResponse(sd_bus_message* response)
{
    std::uint32_t code = 2;
    sd_bus_message_read(response, "u", &code);
    if (code == 1) return {ChosenPicture::cancelled};
    if (code != 0 || sd_bus_message_enter_container(response, 'a', "{sv}") <= 0) return {ChosenPicture::failed};
    while (sd_bus_message_enter_container(response, 'e', "sv") > 0) {
        const char *key = "", *address = nullptr;
        sd_bus_message_read(response, "s", &key);
        if (key == std::string_view("uris") && sd_bus_message_enter_container(response, 'v', "as") > 0 &&
            sd_bus_message_enter_container(response, 'a', "s") > 0 && sd_bus_message_read(response, "s", &address) > 0)
            return {ChosenPicture::chosen, pathOf(address)};
        if (sd_bus_message_skip(response, "v") < 0 || sd_bus_message_exit_container(response) < 0) break;
    }
    return {ChosenPicture::failed};
}

// The dialog ends with the connection.
Answer askPortal(const std::string& title, const std::stop_token& stop)
{
    using Message = Held<sd_bus_message, sd_bus_message_unref>;
    constexpr auto requests = "org.freedesktop.portal.Request";
    constexpr std::uint32_t byType = 1;

    sd_bus* opened = nullptr;
    if (sd_bus_open_user(&opened) < 0) return {ChosenPicture::unavailable};
    const Held<sd_bus, sd_bus_close_unref> bus(opened);
    sd_bus_set_method_call_timeout(opened, portalAnswersUs);
    Message reply;
    const auto keepReply = [](sd_bus_message* message, void* reply, sd_bus_error*) {
        static_cast<Message*>(reply)->reset(sd_bus_message_ref(message));
        return 0;
    };
    if (sd_bus_match_signal(opened, nullptr, nullptr, nullptr, requests, "Response", nullptr, nullptr) < 0 ||
        sd_bus_call_method_async(opened, nullptr, "org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop",
                                 "org.freedesktop.portal.FileChooser", "OpenFile", keepReply, &reply, "ssa{sv}", "",
                                 title.c_str(), 1, "filters", "a(sa(us))", 1, "PNG, JPEG", 2, byType, "image/png",
                                 byType, "image/jpeg") < 0)
        return {ChosenPicture::unavailable};

    // Anybody on the bus may send a signal: only the portal's own about this request counts.
    const char* request = nullptr;
    const auto isResponse = [&](sd_bus_message* signal) {
        return request && sd_bus_message_is_signal(signal, requests, "Response") > 0 &&
               std::string_view(sd_bus_message_get_path(signal)) == request &&
               std::string_view(sd_bus_message_get_sender(signal)) == sd_bus_message_get_sender(reply.get());
    };
    while (!stop.stop_requested()) {
        sd_bus_message* message = nullptr;
        const int progress = sd_bus_process(opened, &message);
        const Message next(message);
        if (reply && !request && sd_bus_message_read(reply.get(), "o", &request) <= 0)
            return {ChosenPicture::unavailable};
        if (progress < 0) return {request ? ChosenPicture::failed : ChosenPicture::unavailable};
        if (next && isResponse(message)) return readResponse(message);
        if (progress == 0) sd_bus_wait(opened, glanceMs * 1000);
    }
    return {ChosenPicture::cancelled};
}

// --- zenity

std::string findZenity()
{
    const char* folders = std::getenv("PATH");
    std::istringstream list(folders ? folders : "");
    for (std::string folder; std::getline(list, folder, ':');)
        if (folder.starts_with('/') && ::access((folder + "/zenity").c_str(), X_OK) == 0) return folder + "/zenity";
    return "";
}

std::string readToEnd(int pipe, const std::stop_token& stop)
{
    std::string all;
    while (!stop.stop_requested()) {
        pollfd watched{.fd = pipe, .events = POLLIN, .revents = 0};
        if (::poll(&watched, 1, glanceMs) <= 0) continue;
        char part[512];
        const auto count = ::read(pipe, part, sizeof part);
        if (count <= 0) break;
        all.append(part, std::size_t(count));
    }
    return all;
}

// It prints the path, and ends with 1 when the player has cancelled.
Answer askZenity(const std::string& title, const std::stop_token& stop)
{
    const std::string program = findZenity(), titled = "--title=" + title;
    int ends[2];
    if (program.empty() || ::pipe2(ends, O_CLOEXEC) != 0) return {ChosenPicture::unavailable};
    const char* words[]{program.c_str(), "--file-selection", titled.c_str(),
                        "--file-filter=PNG, JPEG | *.png *.PNG *.jpg *.JPG *.jpeg *.JPEG", nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    pid_t process = 0;
    const bool isStarted = posix_spawn(&process, words[0], &actions, nullptr, const_cast<char**>(words), environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    ::close(ends[1]);
    std::string path = readToEnd(ends[0], stop);
    ::close(ends[0]);
    if (!isStarted) return {ChosenPicture::unavailable};

    if (stop.stop_requested()) ::kill(process, SIGKILL);
    int status = -1;
    while (::waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    if (!WIFEXITED(status) || WEXITSTATUS(status) > 1) return {ChosenPicture::failed};
    if (path.ends_with('\n')) path.pop_back();
    return {WEXITSTATUS(status) == 0 ? ChosenPicture::chosen : ChosenPicture::cancelled, path};
}

// --- The file

Bytes contentOf(const std::string& path) // none of what is no plain file, or too large for a picture
{
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    if (error || size > largestFile) return {};
    Bytes bytes(size);
    std::ifstream file(path, std::ios::binary);
    return file.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(size)) ? bytes : Bytes();
}

} // namespace

bool FileDialog::mayExist()
{
    return std::getenv("DBUS_SESSION_BUS_ADDRESS") || std::getenv("XDG_RUNTIME_DIR") || !findZenity().empty();
}

ChosenPicture FileDialog::choosePicture(const std::string& title, const std::stop_token& stop)
{
    Answer answer = askPortal(title, stop);
    if (answer.outcome == ChosenPicture::unavailable && !stop.stop_requested()) answer = askZenity(title, stop);
    return {answer.outcome, answer.outcome == ChosenPicture::chosen ? contentOf(answer.path) : Bytes()};
}

} // namespace rt
