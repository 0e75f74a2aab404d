// The banner after a conquest: the king slides in above a scroll on which the number of his cities is stamped.
#pragma once

#include "ani2d/Ani.h"
#include "component/battlePlayer/BattlePlayer.h"

namespace game {

class DeiTianXiaMove final : public rt::Sprite
{
public:
    static constexpr auto NAME = "DeiTianXiaMove";
    static DeiTianXiaMove& instance() { return rt::singleton<DeiTianXiaMove>(); }

    void showMove(); // not while it shows
    void hideMove();
    bool isShowing() const { return bool(player_); }
    void dispose() override { hideMove(); }

private:
    friend DeiTianXiaMove& rt::singleton<DeiTianXiaMove>();
    DeiTianXiaMove() = default;

    double addKing(); // gives his height
    void addStamp(const rt::Rect& banner);
    void play(double restX, double bannerWidth);
    void stamp() const;

    rt::Ref<Ani> king_, stamp_;
    rt::Ref<BattlePlayer> player_;
};

} // namespace game
