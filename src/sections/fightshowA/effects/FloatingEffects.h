// Numbers, words and pictures that rise from a fighter and fade. Those of one kind that would hide each other wait.
#pragma once

#include "sections/fightshowA/effects/BaseEffect.h"

namespace game {

class FloatingEffect : public BaseEffect
{
public:
    void dispose() override;

protected:
    struct Flight
    {
        double rise, fade;   // in each frame: pixels of the design, and alpha
        bool standsOnAnchor; // else it hangs from it
        int wait = 0;
    };
    Outcome launch(const rt::Ref<rt::Node2D>& node, const Flight& flight);
    Outcome step() override;

    std::vector<int> agesOfItsLike() const; // in frames, of those of its class that float over the same fighter

private:
    rt::Ref<rt::Node2D> shown_;
    Flight flight_{};
    int born_ = 0, frames_ = 0;
};

class ELifeChange final : public FloatingEffect // "life": lost, or gained if below 0. The bar follows.
{
    Outcome begin() override;
};

class EPhoto final : public FloatingEffect // "url": the name of a skill, in "color"
{
    Outcome begin() override;
};

class EText final : public FloatingEffect // "text"; some words have a picture
{
    Outcome begin() override;
};

class BufferTxt final : public FloatingEffect // an attribute "attri" rises by the share "value", or falls with "op"
{
    Outcome begin() override;
};

} // namespace game
