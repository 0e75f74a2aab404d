#include "deviceInformation/DeviceInformation.h"

#include "runtime/media/Sound.h"
#include "runtime/value/Convert.h"

namespace game {

using rt::Value;

namespace {

// A tenth of a second, as a WAV file of 16-bit stereo.
rt::Ref<rt::Sound> silence()
{
    constexpr std::uint32_t rate = 44100, frameSize = 4, size = rate / 10 * frameSize;
    rt::Bytes file;
    const auto add = [&](std::string_view mark, std::initializer_list<std::uint32_t> words) {
        file.insert(file.end(), mark.begin(), mark.end());
        for (const std::uint32_t word : words)
            for (int shift = 0; shift < 32; shift += 8)
                file.push_back(std::uint8_t(word >> shift));
    };
    add("RIFF", {36 + size});
    add("WAVEfmt ", {16, 1 | 2 << 16, rate, rate * frameSize, frameSize | 16 << 16});
    add("data", {size});
    file.resize(file.size() + size);
    return rt::Sound::fromBytes(file);
}

} // namespace

DeviceInformation::DeviceInformation()
{
    if (!context_.find(EXTENSION_ID)) return;
    context_.listen(rt::handler(this, &DeviceInformation::onStatus));
    showMessage(" contextInit ");
}

// The switch is set up for the sound that is playing, so one has to be.
void DeviceInformation::apply()
{
    const NativeLibrary& context = manager().context_;
    if (!Phone::isSupported()) return;
    if (!context) throw rt::Error("this device tells nothing of itself");
    const auto playing = silence()->play();
    context.call("initSilentSwitch");
    if (playing) playing->stop();
}

Value DeviceInformation::getDeviceInformation()
{
    if (!Phone::isSupported()) return nullptr;
    try {
        return context_.call("getDeviceInformation_device").orElse(nullptr);
    } catch (const rt::Error&) {
        context_.release();
        return nullptr;
    }
}

int DeviceInformation::getIntDeviceOrientation() const { return rt::toInt(ask("getIntDeviceOrientation_device")); }

Value DeviceInformation::getNetWorkInfo() const
{
    const Value network = ask("getNetWorkInfo_device");
    return network.isNothing() ? Value(nullptr) : Value(rt::toText(network));
}

Value DeviceInformation::ask(const rt::Key& function, const rt::Arguments& arguments) const
{
    return Phone::isSupported() ? rt::attempt([&] { return context_.call(function, arguments); }, Value()) : Value();
}

// This extension names the event in the level, and puts what it has to tell into the code.
void DeviceInformation::onStatus(rt::Event& event)
{
    const std::string network = rt::toText(event.data["code"]);
    showMessage(rt::textOf(" handleStatusEvent ", event.data["level"]));
    if (!(event.data["level"] == "netWorkInfoChange") || std::exchange(network_, network) == network) return;
    showMessage("handleStatusEvent netWorkInfoChange >> " + network);
    dispatchEvent(NETWORKINFOCHANGEEVENT, rt::record({{"typeNetwork", network}}));
}

} // namespace game
