// Skill points, as rows of beads.
#pragma once

#include "sections/fightshowA/ui/ControlParts.h"

namespace game {

// The player's: those that stay, those that his choices will take, those that he lacks for them, and the empty places.
class JinengPointsUI final : public SinglePart<JinengPointsUI>
{
public:
    static constexpr auto NAME = "JinengPointsUI";

    int nowNum = 0, costNum = 0, userMax = 0;
    double pianyiY = 0;

    void init(rt::Sprite& contain, double bottom);
    void refreshUI();
    void setHealpVis(bool isShown);        // a line that tells what is left
    void standAbove(const rt::Rect& list); // of skills, which would cover it; none: {}

private:
    void place();

    rt::Rect list_;
    double bottom_ = 0;
    bool helps_ = false;
};

class EnemyDotUI final : public rt::Sprite // its right end stays at its place
{
public:
    void show(int points);
};

// It would list what the points were spent on; the heads show that.
class SkillDotUI final : public SinglePart<SkillDotUI>
{};

} // namespace game
