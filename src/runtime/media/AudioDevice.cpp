#include "runtime/media/AudioDevice.h"

#include "runtime/app/App.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace rt {

namespace {

constexpr int bufferFrames = 1024;
constexpr std::size_t moreVoices = 16;

int loudness(double volume) { return int(std::lround(volume * MIX_MAX_VOLUME)); }

AudioDevice::Samples samplesOf(SDL_RWops* source)
{
    const auto chunk = Mix_LoadWAV_RW(source, 0);
    return chunk ? AudioDevice::Samples(chunk, Mix_FreeChunk) : nullptr;
}

// Samples that have nothing but their length, which an Ogg file tells without being decoded.
AudioDevice::Samples lengthOf(SDL_RWops* source)
{
    const std::unique_ptr<Mix_Music, void (*)(Mix_Music*)> music(Mix_LoadMUS_RW(source, 0), Mix_FreeMusic);
    const double seconds = music ? Mix_MusicDuration(music.get()) : 0;
    if (!(seconds > 0)) return {};
    const auto bytes = Uint32(std::lround(seconds * AudioDevice::rate)) * AudioDevice::frameBytes;
    return std::make_shared<Mix_Chunk>(Mix_Chunk{0, nullptr, bytes, 0});
}

} // namespace

AudioDevice& AudioDevice::instance() { return singleton<AudioDevice>(); }

AudioDevice::AudioDevice()
{
    // Both are loaded now, so that decoding on two threads finds them there.
    Mix_Init(MIX_INIT_MP3 | MIX_INIT_OGG);
    if (!open()) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        if (!open()) note("Sound", std::string("no sound can be decoded: ") + SDL_GetError());
    }
    const char* driver = SDL_GetCurrentAudioDriver();
    isSilent_ = driver && driver == std::string_view("dummy");
    App::instance().atEnd([] { Mix_CloseAudio(); });
}

bool AudioDevice::open()
{
    return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
           Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, bufferFrames, nullptr, 0) == 0;
}

AudioDevice::Samples AudioDevice::decode(ByteView bytes)
{
    if (bytes.empty()) return {};
    auto* source = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    const bool isOgg = textIn(bytes).starts_with("OggS");
    const auto samples = isSilent_ && isOgg ? lengthOf(source) : samplesOf(source);
    SDL_RWclose(source); // the mixer would forget to close what is too short
    return samples;
}

int AudioDevice::play(const Samples& samples, std::size_t firstFrame, int passes, double volume)
{
    std::size_t free = voices_.size();
    for (std::size_t i = 0; i < voices_.size(); ++i) {
        if (voices_[i].isTaken || Mix_Playing(int(i))) continue;
        voices_[i] = {};
        free = i;
    }
    if (free == voices_.size()) {
        voices_.resize(voices_.size() + moreVoices);
        Mix_AllocateChannels(int(voices_.size()));
    }

    const auto skipped = Uint32(firstFrame * frameBytes);
    auto& voice = voices_[free];
    voice.isTaken = true;
    if (!samples->abuf) return int(free);
    voice = {samples, {Mix_QuickLoad_RAW(samples->abuf + skipped, samples->alen - skipped), Mix_FreeChunk}, true};
    setVolume(int(free), volume);
    Mix_PlayChannel(int(free), voice.part.get(), passes - 1);
    return int(free);
}

void AudioDevice::setVolume(int voice, double volume) { Mix_Volume(voice, loudness(volume)); }

void AudioDevice::giveBack(int voice, End end)
{
    auto& given = voices_[std::size_t(voice)];
    given.isTaken = false;
    if (end == End::whenDone) return;
    Mix_HaltChannel(voice);
    given = {};
}

void AudioDevice::setOutputVolume(double volume) { Mix_MasterVolume(loudness(volume)); }

} // namespace rt
