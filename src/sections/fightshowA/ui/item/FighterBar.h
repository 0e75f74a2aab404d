// The bar over a fighter. It holds the strength that the replay has reached; what he has just lost drains away.
#pragma once

#include "basic/component/processbar/Blood.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class FighterBar final : public rt::Sprite
{
public:
    enum State
    {
        PLAIN,
        NAMED,
        HIDDEN
    };

    void init(rt::Sprite& layer, double maxHp, double hp, const std::string& name, int side); // side 0: the player's
    void dispose() override;
    void remFrameFun(); // what drains is gone at once

    double hp() const { return hp_; }
    void setHp(double hp);
    double maxHp() const { return maxHp_; }
    void setMaxHp(double maxHp) { maxHp_ = maxHp; }

    int barState() const { return state_; }
    void setShowState(int state);

    void setXY(double x, double y) { moveTo(std::round(x), std::round(y)); } // of the middle of its lower edge
    double upY() const { return y() + (state_ == NAMED ? name_->y() : life_->y()); }

private:
    void drain();

    rt::Ref<Blood> lost_, life_;
    rt::Ref<QmTextfield> name_;
    double hp_ = 0, maxHp_ = 0, draining_ = 0;
    int state_ = PLAIN, pause_ = 0;
};

} // namespace game
