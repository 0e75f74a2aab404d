// The horde on horseback: one of a few generals rides, and the prize has a mission of its own.
#pragma once

#include "sections/huangjinwushuang/WuShuangWin.h"

namespace game {

class HorseWuShuang final : public WuShuangWin
{
public:
    static constexpr auto NAME = rules::Horde::ON_HORSE;
    static HorseWuShuang& instance() { return rt::singleton<HorseWuShuang>(); }

    rt::Key missId() const override;
    std::string getTopTip() const override;

    void stop(bool /*dispose*/) override { release(); }
    bool clipRectRightSide() const override { return true; }

private:
    friend HorseWuShuang& rt::singleton<HorseWuShuang>();
    HorseWuShuang()
        : WuShuangWin(NAME, {.title = "tgzgsjjt_tgzgtitle",
                             .rules = "hhws_start_info",
                             .button = "tgzgsjjt_btn_start",
                             .buttonKey = "HjwsStart_tgzgsjjt_btn_start"})
    {}
};

} // namespace game
