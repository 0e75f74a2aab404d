#include "utils/sound/SoundManager.h"

#include "basic/verifying/Verifying.h"
#include "deviceInformation/DeviceInformation.h"
#include "utils/ApplicationState.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"
#include "utils/sound/ModuleSoundManager.h"

namespace game {

const rt::Key SoundManager::NAME{"SoundManager"};
const rt::Key SoundManager::Type_Bgm{"bgm"}, SoundManager::Type_Sound{"sound"};

namespace {

constexpr double usualVolume = 0.7;
constexpr int moduleFade = 1000; // ms

double storedVolume(const rt::Key& type)
{
    const auto stored = Cookie::getBasePathVal("volume", type);
    if (stored.isNumber()) return std::clamp(rt::finiteOr(stored, usualVolume), 0.0, 1.0);
    Cookie::setBasePathVal(usualVolume, "volume", type);
    return usualVolume;
}

} // namespace

SoundManager::SoundManager()
    : soundCfg_(Configures::getConfigure("fightSoundEffect", NAME)),
      bgm_{storedVolume(Type_Bgm)},
      sound_{storedVolume(Type_Sound)}
{
    onApplicationState(ApplicationState::ACTIVATE); // the first sound already follows a phone's switch for silence
    ApplicationState::addHandler(rt::handler(this, &SoundManager::onApplicationState));
    if (soundCfg_.truthy()) ModuleSoundManager::instance().init();
}

rt::Value SoundManager::rowOf(const char* table, const rt::Value& name) const
{
    return name.isText() ? soundCfg_[table][name] : rt::Value();
}

// --- Music

void SoundManager::PlayBgm(const rt::Value& res, std::string_view soundNode, int startShade, double volume,
                           int startTime)
{
    if (Verifying::isVerNoMusic()) return;
    const rt::Value wanted = res.truthy() ? res : bgmRes_;
    const bool isSame = wanted == bgmRes_ && soundNode.empty();
    if (!wanted.truthy() || (isSame && bgmKey_)) return;
    if (!isSame) StopBgm(true);
    bgmRes_ = wanted;

    const auto row = rowOf("bgm", wanted);
    nowBgmVolume_ = rt::finiteOr(row["volume"], volume);
    const auto onEvent = [this, count = ++bgmCount_](const rt::Key& event) {
        if (event == Play::OVER && count == bgmCount_) bgmKey_ = 0; // else what cannot be heard could not be asked for
    };
    bgmKey_ =
        engine_.play(row.isNothing() ? wanted : row["sound"], {.loops = 0,
                                                               .volume = musicVolume(),
                                                               .start = double(startTime ? startTime : bgmCurTime_),
                                                               .callBack = rt::handler(this, onEvent),
                                                               .fadeIn = startShade});
}

int SoundManager::StopBgm(bool release, int startShade)
{
    if (const auto key = std::exchange(bgmKey_, 0)) {
        bgmCurTime_ = engine_.stop(key, startShade, release);
        if (bgmRes_.isText()) places_.set(rt::Key(bgmRes_.text()), bgmCurTime_);
    }
    if (release) {
        bgmCurTime_ = 0;
        bgmRes_ = {};
    }
    return bgmCurTime_;
}

void SoundManager::setModuleVolume(double share)
{
    moduleVolume_ = share;
    engine_.setVolume(bgmKey_, musicVolume(), moduleFade);
}

// --- Effects

SoundManager::Key SoundManager::PlaySound(const rt::Value& sou, Play how, bool isBgmVolume)
{
    const auto row = rowOf("yinxiao", sou);
    how.delay = rt::toInt(row["delay"]);
    how.volume = rt::finiteOr(row["volume"], how.volume) * (isBgmVolume ? bgm_ : sound_).volume;
    how.loopReset = false;
    return engine_.play(row.isNothing() ? sou : row["sound"], how);
}

int SoundManager::StopSound(Key key, bool release) { return engine_.stop(key, 0, release); }

void SoundManager::setVolume(Key key, double volume, int delay)
{
    engine_.setVolume(key, volume * sound_.volume, delay);
}

// --- The player's volumes

void SoundManager::SetSoundVolume(const rt::Key& type, double volume, int delay, bool recordVlu)
{
    if ((type != Type_Bgm && type != Type_Sound) || volume == GetSoundVolume(type)) return;
    Volume& changed = type == Type_Bgm ? bgm_ : sound_;
    changed.volume = std::clamp(rt::finiteOr(volume, 0), 0.0, 1.0);
    if (recordVlu) changed.recorded = changed.volume;
    if (type == Type_Bgm) engine_.setVolume(bgmKey_, musicVolume(), delay);
    Cookie::setBasePathVal(changed.volume, "volume", type);
    Cookie::flush();
}

double SoundManager::GetSoundVolume(const rt::Key& type) const
{
    return type == Type_Bgm ? bgm_.volume : type == Type_Sound ? sound_.volume : 0;
}

// --- Silence

void SoundManager::Mute(bool state, const rt::Key& key)
{
    const bool wasMuted = pauseState();
    std::erase(reasons_, key);
    if (state) reasons_.push_back(key);
    if (pauseState() != wasMuted) engine_.setMute(!wasMuted);
}

void SoundManager::onApplicationState(const rt::Key& state)
{
    if (state == ApplicationState::ACTIVATE) rt::attempt([] { return DeviceInformation::apply(), true; }, false);
    if (state == ApplicationState::DEACTIVATE || state == ApplicationState::ACTIVATE)
        Mute(state == ApplicationState::DEACTIVATE, ApplicationState::DEACTIVATE);
}

} // namespace game
