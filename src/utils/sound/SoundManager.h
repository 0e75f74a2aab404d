// Music and sound effects for every screen, by the names of the table "fightSoundEffect" or by their paths:
//
//     SoundManager::instance().PlayBgm("sec_login");
//     key_ = SoundManager::instance().PlaySound("sou_guangshu_1", {.loops = 0});
//
// There is one music at a time. It fades, and goes on where it was stopped. The player's two volumes outlive the run.
#pragma once

#include "utils/sound/SoundBase.h"

namespace game {

class SoundManager final : public rt::Counted
{
public:
    static const rt::Key NAME;
    static const rt::Key Type_Bgm, Type_Sound; // the two volumes
    static SoundManager& instance() { return rt::singleton<SoundManager>(); }

    using Key = SoundBase::Key;

    // --- Music. Without a resource: the last one again. The music that is playing goes on undisturbed, unless a node
    // is named. A start of 0 is where it was stopped.
    void PlayBgm(const rt::Value& res = {}, std::string_view soundNode = {}, int startShade = 3000, double volume = 1,
                 int startTime = 0);
    void continueBgm(const rt::Value& res) // also when another one was heard meanwhile
    {
        PlayBgm(res, {}, 3000, 1, rt::toInt(places_[res]));
    }
    int StopBgm(bool release = false, int startShade = 3000); // released: it will begin anew. Gives where it will go on
    Key bgmKey() const { return bgmKey_; }
    const rt::Value& bgmResource() const { return bgmRes_; } // to give back to PlayBgm later

    // --- Effects, at their volume times the player's. The table's volume and delay count before the caller's.
    Key PlaySound(const rt::Value& sou, Play how = {}, bool isBgmVolume = false);
    int StopSound(Key key, bool release = false);
    void setVolume(Key key, double volume, int delay = 3000);

    // --- The player's volumes, 0 to 1. Effects that are being played keep theirs.
    void SetSoundVolume(const rt::Key& type, double volume = 1, int delay = 3000, bool recordVlu = true);
    void setBackSoundVolume(double volume = 1, int delay = 3000) { SetSoundVolume(Type_Bgm, volume, delay, false); }
    void setEffectSoundVolume(double volume = 1, int delay = 3000) { SetSoundVolume(Type_Sound, volume, delay, false); }
    double GetSoundVolume(const rt::Key& type) const;
    double getBackSoundVolume() const { return bgm_.recorded.value_or(bgm_.volume); }
    double getEffectSoundVolume() const { return sound_.recorded.value_or(sound_.volume); }

    // --- Silence, for as long as anybody has a reason for it
    void Mute(bool state = true, const rt::Key& key = "sys");
    bool pauseState() const { return !reasons_.empty(); }
    void setPauseState(bool state) { Mute(state); }

    // What a screen with a sound of its own leaves of the music.
    double moduleVolume() const { return moduleVolume_; }
    void setModuleVolume(double share);

private:
    friend SoundManager& rt::singleton<SoundManager>();
    SoundManager();

    struct Volume
    {
        double volume;
        std::optional<double> recorded{};
    };
    rt::Value rowOf(const char* table, const rt::Value& name) const;
    double musicVolume() const { return bgm_.volume * nowBgmVolume_ * moduleVolume_; }
    void onApplicationState(const rt::Key& state);

    SoundBase& engine_ = SoundBase::instance();
    rt::Value soundCfg_;
    Volume bgm_, sound_;
    rt::Value bgmRes_, places_ = rt::record(); // where each was stopped, in ms
    Key bgmKey_ = 0;                           // 0 while no music is playing
    int bgmCount_ = 0, bgmCurTime_ = 0;
    double nowBgmVolume_ = 1, moduleVolume_ = 1;
    std::vector<rt::Key> reasons_; // for silence
};

} // namespace game
