// Beside the general: his plates, and the buttons for details, grade and post with a hint at what he can do now.
#pragma once

#include "basic/component/bar/AnimationBarBase.h"
#include "sections/message/Sheet.h"

namespace game {

class GenStatusBlock final : public rt::Sprite
{
public:
    GenStatusBlock();
    ~GenStatusBlock() override { hint_->dispose(); }

    // It stacks upwards from the bottom, within so much room.
    void refresh(const rt::Ref<General>& general, const rt::Value& gains, double right, double bottom, double room);

private:
    void placeButtons(double right, double bottom);
    void refreshShowTupoShengGuanTio();
    bool canGrade() const { return general_ && general_->genGrade().canGradeUp(); }
    bool canGovPstLvUp() const { return general_ && general_->govPst().canGovPstLvUp(); }

    rt::Ref<General> general_;
    const rt::Ref<rt::Sprite> plates_ = rt::make<rt::Sprite>();
    const rt::Ref<Sheet> buttons_ = rt::make<Sheet>();
    const rt::Ref<QmImage> details_, grade_, post_;
    const rt::Ref<AnimationBarBase> hint_ = rt::make<AnimationBarBase>();
};

} // namespace game
