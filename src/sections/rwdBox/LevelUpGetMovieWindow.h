// A small ceremony for what the player has achieved: a film as high as the stage, a line of text, and a button.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "sections/rwdBox/RwdWindow.h"

namespace game {

class LevelUpGetMovieWindow final : public RwdWindow
{
public:
    static constexpr auto NAME = "LevelUpGetMovieWindow";

    // {type, msg, extPar, general, nowTujianNum}
    LevelUpGetMovieWindow(const rt::Value& data, const Confirmed& onComplete);

private:
    // --- What the films of two kinds leave room for
    AniParam gradeSlots(const rt::Value& changes);
    AniParam citySlots(const rt::Value& extra);

    void addGeneral(const rt::Ref<General>& general);
    void addMessage(const std::string& text, double bottom);
};

} // namespace game
