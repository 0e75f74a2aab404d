// The gates that open on the game, and their gong.
#pragma once

#include "ani2d/Ani.h"
#include "utils/DelayCall.h"

namespace game {

class EnterGameMove final : public rt::Counted
{
public:
    static constexpr auto NAME = "EnterGameMove";
    static EnterGameMove& instance() { return rt::singleton<EnterGameMove>(); }

    void show();
    void hide(); // before the gong, it is not struck
    bool isShow() const { return bool(moveAni_); }
    const rt::Ref<Ani>& moveAni() const { return moveAni_; }

private:
    friend EnterGameMove& rt::singleton<EnterGameMove>();
    EnterGameMove() = default;
    void keepStill();
    void dropStill();
    void onOpen();

    rt::Ref<Ani> moveAni_;
    rt::Ref<rt::Image> still_; // of the stage, until the gates are shut
    DelayCall::Key timeKey_ = 0, stillKey_ = 0;
};

} // namespace game
