// The sound that belongs to a screen: it begins when the screen is opened, and until the screen is left the music is
// lower. Its row in the table of effects is called "sec_" and the screen's name. If that row stands in the table of
// music, it takes the music's place instead, and the former one goes on afterwards.
#pragma once

#include "utils/sound/SoundBase.h"

namespace game {

class ModuleSoundManager final : public rt::Counted
{
public:
    static const rt::Key NAME;
    static ModuleSoundManager& instance() { return rt::singleton<ModuleSoundManager>(); }

    void init(); // listens to the screens
    void dispose();

private:
    friend ModuleSoundManager& rt::singleton<ModuleSoundManager>();
    ModuleSoundManager() = default;

    void activeModule(const rt::Key& notice, const rt::Value& name);
    void unactiveModule(const rt::Key& notice, const rt::Value& name);
    void clearCurModule();
    void playMusic(const rt::Value& name, const std::string& music);
    void giveMusicBack();
    void playCom(const rt::Key& event);

    SoundBase::Key soundKey_ = 0;
    rt::Value moduleName_;
    rt::Value musicalModule_, formerMusic_;
    int formerPlace_ = 0; // ms
};

} // namespace game
