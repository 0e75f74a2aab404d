// The small joy of being paid: icons spring from where a reward came from, hang for a moment and fly in an arc to their
// counter in the top bar, or to the bottom edge. They never take a touch.
#pragma once

#include "basic/component/img/QmImage.h"
#include "utils/DelayCall.h"

namespace game {

class SmallRwdFly final : public rt::Counted
{
public:
    static constexpr auto NAME = "SmallRwdFly";
    static SmallRwdFly& instance() { return rt::singleton<SmallRwdFly>(); }

    // Rewards are {type, id, num}; in the mode RewardShell::FROM_CITY each also names its cityId. The list is not kept.
    void playSmallRwd(const rt::Value& rewards, int mode = 0);
    bool isFlying() const { return !icons_.empty(); }

private:
    friend SmallRwdFly& rt::singleton<SmallRwdFly>();
    SmallRwdFly() = default;

    struct Icon
    {
        rt::Borrowed<QmImage> image;
        rt::Point from, hanging, to;
        std::int64_t begins;
    };
    void launch(const rt::Value& reward, rt::Point from);
    void onFrame();
    static void place(const Icon& icon, double ms);

    std::vector<Icon> icons_;
    int launched_ = 0; // gives each another direction
    DelayCall::Key frames_ = 0;
};

} // namespace game
