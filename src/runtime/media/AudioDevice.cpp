#include "runtime/media/AudioDevice.h"

#include "runtime/app/App.h"
#include "runtime/app/Worker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>
#include <future>
#include <thread>

namespace rt {

namespace {

constexpr int bufferFrames = 1024;

// SDL_mixer pulls in thirty other libraries, so it is loaded with the first sound and not with the program.
struct SdlMixer
{
    static const SdlMixer& get()
    {
        static const SdlMixer loaded;
        return loaded;
    }

// clang-format off
#define RT_MIXER_FUNCTIONS(F) \
    F(Mix_Init) F(Mix_OpenAudioDevice) F(Mix_SetPostMix) F(Mix_CloseAudio) \
    F(Mix_LoadWAV_RW) F(Mix_FreeChunk) F(Mix_LoadMUS_RW) F(Mix_MusicDuration) F(Mix_FreeMusic)
// clang-format on
#define RT_MEMBER(name) decltype(&::name) name = nullptr;
    RT_MIXER_FUNCTIONS(RT_MEMBER)
#undef RT_MEMBER

private:
    SdlMixer() // without functions where it is not installed
    {
        void* library = dlopen("libSDL2_mixer-2.0.so.0", RTLD_LAZY | RTLD_LOCAL);
        if (!library) return;
#define RT_FIND(name) name = reinterpret_cast<decltype(name)>(dlsym(library, #name));
        RT_MIXER_FUNCTIONS(RT_FIND)
#undef RT_FIND
    }
};

std::shared_ptr<const Samples> samplesOf(SDL_RWops* source)
{
    const auto& mixer = SdlMixer::get();
    const std::shared_ptr<Mix_Chunk> chunk(mixer.Mix_LoadWAV_RW(source, 0), mixer.Mix_FreeChunk);
    if (!chunk) return {};
    const auto* first = reinterpret_cast<const std::int16_t*>(chunk->abuf);
    return std::make_shared<Samples>(Samples{chunk, first, chunk->alen / AudioDevice::frameBytes});
}

// Samples that have nothing but their length, which an Ogg file tells without being decoded.
std::shared_ptr<const Samples> lengthOf(SDL_RWops* source)
{
    const auto& mixer = SdlMixer::get();
    const std::unique_ptr<Mix_Music, void (*)(Mix_Music*)> music(mixer.Mix_LoadMUS_RW(source, 0), mixer.Mix_FreeMusic);
    const double seconds = music ? mixer.Mix_MusicDuration(music.get()) : 0;
    if (!(seconds > 0)) return {};
    return std::make_shared<Samples>(Samples{{}, nullptr, std::size_t(std::lround(seconds * AudioDevice::rate))});
}

void ignore(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/, ...) {}

// Where there is no sound card, ALSA fills standard error with pages. SDL knows the reason, and we tell it once.
void silenceAlsa()
{
    void* const alsa = dlopen("libasound.so.2", RTLD_LAZY); // which SDL 3 loads only later
    auto* const listen = reinterpret_cast<int (*)(decltype(&ignore))>(dlsym(alsa, "snd_lib_error_set_handler"));
    if (listen) listen(&ignore);
}

// SDL first waits until the sound card has taken all, but one that is suspended takes nothing.
void closeInTime()
{
    std::packaged_task<void()> close(SdlMixer::get().Mix_CloseAudio);
    const auto closed = close.get_future();
    std::thread(std::move(close)).detach();
    closed.wait_for(std::chrono::seconds(1));
}

} // namespace

AudioDevice& AudioDevice::instance() { return singleton<AudioDevice>(); }

AudioDevice::AudioDevice()
{
    if (!SdlMixer::get().Mix_Init) {
        note("Sound", "nothing will be heard: SDL_mixer is not installed");
        return;
    }
    // Both are loaded now, so that decoding on two threads finds them there.
    SdlMixer::get().Mix_Init(MIX_INIT_MP3 | MIX_INIT_OGG);
    silenceAlsa();
    open();
    App::instance().atEnd(&closeInTime);
}

void AudioDevice::open()
{
    const auto isOpen = [] {
        return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               SdlMixer::get().Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, bufferFrames, nullptr, 0) == 0;
    };
    if (!isOpen()) {
        note("Sound", std::string("nothing will be heard: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        if (!isOpen()) note("Sound", std::string("no sound can be decoded: ") + SDL_GetError());
    }
    const char* driver = SDL_GetCurrentAudioDriver();
    isSilent_ = driver && driver == std::string_view("dummy");
    if (driver) SDL_SetHint(SDL_HINT_AUDIODRIVER, driver); // later another one could take the card from a sound server
    SdlMixer::get().Mix_SetPostMix(
        [](void* mixer, Uint8* out, int bytes) {
            static_cast<Mixer*>(mixer)->mix({reinterpret_cast<std::int16_t*>(out), std::size_t(bytes) / 2});
        },
        static_cast<Mixer*>(this));
}

void AudioDevice::reopen()
{
    Worker::finishAll(); // nothing can be decoded meanwhile
    SdlMixer::get().Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    instance().open();
}

std::shared_ptr<const Samples> AudioDevice::decode(ByteView bytes)
{
    if (bytes.empty() || !SdlMixer::get().Mix_Init) return {};
    auto* source = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    const bool isOgg = textIn(bytes).starts_with("OggS");
    const auto samples = isSilent_ && isOgg ? lengthOf(source) : samplesOf(source);
    SDL_RWclose(source); // the mixer would forget to close what is too short
    return samples;
}

} // namespace rt
