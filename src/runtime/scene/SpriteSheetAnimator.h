// Shows one picture of a sheet at a time on its mesh.
#pragma once

#include "runtime/scene/Animator.h"
#include "runtime/scene/SpriteSheet.h"
#include "runtime/value/Counted.h"

namespace rt::scene {

class SpriteSheetAnimator final : public Animator
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit SpriteSheetAnimator(const Ref<SpriteSheet>& sheet) : sheet_(sheet) {}

    void play(std::string_view clip); // from its first picture on, over and over; an unknown one is noted
    void gotoAndStop(int frame);      // counted from 1; outside the clip: its first or last
    double frameMs = 66.6667;

    void clear() override;
    Ref<Animator> clone() const override;

protected:
    void updateDeltaTime(double ms) override;
    void attach(Mesh* mesh) override;

private:
    void show(int frame); // from 0

    Ref<SpriteSheet> sheet_;
    const SpriteSheet::Clip* clip_ = nullptr;
    Mesh* mesh_ = nullptr;
    double time_ = 0;
    int frame_ = 0;
};

} // namespace rt::scene
