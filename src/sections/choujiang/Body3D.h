// One box on the board. It looks as precious as what it holds.
#pragma once

#include "basic/fight/BoardScene.h"
#include "basic/usrdtsystem/gcondt/ConChoujiangBase.h"

namespace game {

class Body3D final : public rt::scene::Container
{
public:
    void reset(const rt::Key& displayId)
    {
        if (!model_) model_.emplace("baoxiang", rt::Ref<Container>(this));
        const int worth = std::clamp(ConChoujiangBase::instance().getWorth(displayId), 0, 2);
        model_->show(rt::textOf("fight/section/zhuanpan/baoxiang", worth));
    }
    void Release()
    {
        model_.reset();
        removeFromParent();
    }
    void scaleTo(double scale) { setScale(scale, scale, scale); }

private:
    std::optional<BoardPiece> model_;
};

} // namespace game
