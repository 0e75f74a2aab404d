// On battlefields without scenes of skills: a ribbon with the attacker's head and his skill, from his side of the
// stage.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "sections/fightshowA/ui/ControlParts.h"

namespace game {

class SkillAniUi final : public SinglePart<SkillAniUi>
{
public:
    static constexpr auto NAME = "SkillAniUi";

    void show(rt::Sprite& contain, const rt::Ref<General>& general, const rt::Key& skillId, bool isMine);
    void hide() { dispose(); }

private:
    void slide();

    double restX_ = 0;
};

} // namespace game
