#include "runtime/media/AudioDevice.h"

#include "runtime/app/App.h"

#include <SDL.h>
#include <dlfcn.h>
#include <future>
#include <sndfile.h>
#include <thread>

namespace rt {

namespace {

constexpr int bufferFrames = 1024;

// How libsndfile reads what SDL does.
SF_VIRTUAL_IO reading{
    [](void* source) { return sf_count_t(SDL_RWsize(static_cast<SDL_RWops*>(source))); },
    [](sf_count_t to, int from, void* source) {
        return sf_count_t(SDL_RWseek(static_cast<SDL_RWops*>(source), to, from));
    },
    [](void* to, sf_count_t size, void* source) {
        return sf_count_t(SDL_RWread(static_cast<SDL_RWops*>(source), to, 1, std::size_t(size)));
    },
    nullptr,
    [](void* source) { return sf_count_t(SDL_RWtell(static_cast<SDL_RWops*>(source))); },
};

void ignore(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/, ...) {}

// Where there is no sound card, ALSA fills standard error with pages. SDL knows the reason, and we tell it once.
void silenceAlsa()
{
    void* const alsa = dlopen("libasound.so.2", RTLD_LAZY); // which SDL 3 loads only later
    auto* const listen = reinterpret_cast<int (*)(decltype(&ignore))>(dlsym(alsa, "snd_lib_error_set_handler"));
    if (listen) listen(&ignore);
}

// SDL first waits until the sound card has taken all, but one that is suspended takes nothing.
void closeInTime(SDL_AudioDeviceID device)
{
    std::packaged_task<void()> close([=] { SDL_CloseAudioDevice(device); });
    const auto closed = close.get_future();
    std::thread(std::move(close)).detach();
    closed.wait_for(std::chrono::seconds(1));
}

} // namespace

AudioDevice& AudioDevice::instance() { return singleton<AudioDevice>(); }

AudioDevice::AudioDevice()
{
    silenceAlsa();
    // SDL chooses its converters with the first stream. Where two threads make that at the same time, one may get none.
    SDL_FreeAudioStream(SDL_NewAudioStream(AUDIO_F32SYS, 2, rate, AUDIO_S16SYS, 2, rate));
    open();
    App::instance().atEnd([this] { closeInTime(device_); });
}

void AudioDevice::open()
{
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = bufferFrames;
    wanted.userdata = static_cast<Mixer*>(this);
    wanted.callback = [](void* mixer, Uint8* out, int bytes) {
        static_cast<Mixer*>(mixer)->mix({reinterpret_cast<std::int16_t*>(out), std::size_t(bytes) / 2});
    };
    const auto isOpen = [&] {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        return device_ != 0;
    };
    if (!isOpen()) {
        note("Sound", std::string("nothing will be heard: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        isOpen();
    }
    const char* driver = SDL_GetCurrentAudioDriver();
    isSilent_ = !driver || driver == std::string_view("dummy");
    if (driver) SDL_SetHint(SDL_HINT_AUDIODRIVER, driver); // later another one could take the card from a sound server
    SDL_PauseAudioDevice(device_, 0);
}

void AudioDevice::reopen()
{
    SDL_CloseAudioDevice(std::exchange(instance().device_, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    instance().open();
}

std::shared_ptr<const Samples> AudioDevice::decode(ByteView bytes) const
{
    if (bytes.empty()) return {};
    const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(SDL_RWFromConstMem(bytes.data(), int(bytes.size())),
                                                                 &SDL_RWclose);
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&reading, SFM_READ, &info, source.get()),
                                                           &sf_close);
    constexpr int lowestRate = 1000; // a damaged file may claim less, and would take more memory than there is
    if (!file || info.samplerate < lowestRate) return {};
    if (isSilent_ && info.frames < SF_COUNT_MAX) // which stands for an unknown length, as of a damaged file
        return std::make_shared<Samples>(Samples{{}, nullptr, std::size_t(info.frames * rate / info.samplerate)});

    const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> converter(
        SDL_NewAudioStream(AUDIO_F32SYS, Uint8(info.channels), info.samplerate, AUDIO_S16SYS, 2, rate),
        &SDL_FreeAudioStream);
    if (!converter) return {};
    constexpr sf_count_t some = 1 << 16;
    std::vector<float> wave(std::size_t(some * info.channels));
    sf_count_t frames = 0;
    while (const auto more = sf_readf_float(file.get(), wave.data(), some)) {
        SDL_AudioStreamPut(converter.get(), wave.data(), int(more * info.channels) * int(sizeof(float)));
        frames += more;
    }
    SDL_AudioStreamFlush(converter.get());
    const auto sound = std::make_shared<Bytes>(std::size_t(frames * rate / info.samplerate) * frameBytes);
    SDL_AudioStreamGet(converter.get(), sound->data(), int(sound->size()));
    const auto* first = reinterpret_cast<const std::int16_t*>(sound->data());
    return std::make_shared<Samples>(Samples{sound, first, sound->size() / frameBytes});
}

} // namespace rt
