#include "runtime/app/Device.h"

#include "runtime/app/App.h"
#include "runtime/app/FileDialog.h"
#include "runtime/value/Text.h"

#include <SDL.h>
#include <spawn.h>
#include <thread>
#include <unistd.h>

namespace rt {

const Key Extension::status{"status"};

namespace {

Device*& current()
{
    static auto& desktop = *new Device;
    static auto* device = &desktop;
    return device;
}

std::jthread& dialog() // another one in its place ends it
{
    static auto& one = []() -> std::jthread& {
        App::instance().atEnd([] { dialog() = {}; });
        return *new std::jthread;
    }();
    return one;
}

// What no address may hold is written as %XX, so that nothing on the way can read it as more than one.
std::string safeAddress(std::string_view address)
{
    constexpr std::string_view digits = "0123456789ABCDEF", forbidden = "\"'<>\\^`{|}";
    std::string safe;
    for (const char sign : address) {
        const auto byte = std::uint8_t(sign);
        if (byte > ' ' && byte < 0x7F && forbidden.find(sign) == std::string_view::npos)
            safe += sign;
        else
            safe += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return safe;
}

} // namespace

Device& Device::instance() { return *current(); }

void Device::use(Device& device) { current() = &device; }

Ref<Extension> Device::findExtension(std::string_view) { return {}; }

void Device::setIdleMode(std::string_view mode)
{
    mode == "keepAwake" ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Device::copy(std::string_view text) { SDL_SetClipboardText(std::string(text).c_str()); }

std::string Device::paste() const
{
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? toUtf8(text.get()) : std::string();
}

bool Device::openAddress(std::string_view address)
{
    const auto start = lowerCase(address.substr(0, 8));
    return (start.starts_with("http://") || start.starts_with("https://")) && openInBrowser(safeAddress(address));
}

bool Device::openInBrowser(const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; }

bool Device::startProgram(const std::string& file, const std::vector<std::string>& arguments)
{
    std::vector<char*> words{const_cast<char*>(file.c_str())};
    for (const auto& argument : arguments)
        words.push_back(const_cast<char*>(argument.c_str()));
    words.push_back(nullptr);

    // It gets none of our files: with the lock in its hands, no newer game could start.
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    pid_t process = 0;
    const bool isStarted = posix_spawn(&process, file.c_str(), &actions, nullptr, words.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    return isStarted;
}

bool Device::hasPictures(PictureSource source) const
{
    return source == PictureSource::library && FileDialog::mayExist();
}

void Device::choosePicture(PictureSource source, const std::string& title,
                           const Handler<void(const ChosenPicture&)>& answer)
{
    stopChoosingPicture();
    pictureAnswer_ = answer;
    openPicker(source, title, [this, request = pictureRequests_](ChosenPicture picture) {
        App::instance().post([this, request, picture = std::move(picture)] {
            if (request == pictureRequests_) std::exchange(pictureAnswer_, {})(picture);
        });
    });
}

void Device::stopChoosingPicture()
{
    ++pictureRequests_;
    pictureAnswer_ = {};
    dialog().request_stop();
}

void Device::openPicker(PictureSource source, const std::string& title, Chosen chosen)
{
    if (source != PictureSource::library) return chosen({ChosenPicture::unavailable});
    dialog() = std::jthread([=](const std::stop_token& stop) { chosen(FileDialog::choosePicture(title, stop)); });
}

bool Device::savePicture(const Bitmap&) { return false; }

Ref<Extension> ScriptedDevice::findExtension(std::string_view name)
{
    const auto extension = extensions.find(name);
    return extension == extensions.end() ? Ref<Extension>() : extension->second;
}

void ScriptedDevice::openPicker(PictureSource source, const std::string&, Chosen chosen)
{
    pickers.push_back(source);
    chosen(picture);
}

bool ScriptedDevice::openInBrowser(const std::string& address)
{
    openedAddresses.push_back(address);
    return true;
}

} // namespace rt
