// What is heard follows from the screens that are open.
//
// The music is that of the highest open screen that has one, or else the ground's, as the map's is; it goes on where it
// was last heard. Fights, board games and levels play their own, and no screen disturbs them.
//
// A screen may also have a sound, which begins when the screen is opened. Until it is left the music is lower.
//
// Both stand in the tables of music and of effects, as "sec_" and the screen's name.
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

    // The names of the open screens, the lowest first. The screen manager stands above this class and puts it in.
    static inline std::function<std::vector<rt::Key>()> openScreens = [] { return std::vector<rt::Key>(); };

    void playGround(const rt::Value& music); // of what lies below all screens
    void goOn();                             // for whoever has ended a music of his own

private:
    friend ModuleSoundManager& rt::singleton<ModuleSoundManager>();
    ModuleSoundManager() = default;

    void activeModule(const rt::Key& notice, const rt::Value& name);
    void unactiveModule(const rt::Key& notice, const rt::Value& name);
    void clearCurModule();
    void followScreens();
    void playCom(const rt::Key& event);

    SoundBase::Key soundKey_ = 0;
    rt::Value moduleName_;
    rt::Value ground_, chosen_; // music
};

} // namespace game
