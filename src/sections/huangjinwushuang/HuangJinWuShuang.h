// The horde on foot: fights on six days of the week, and on the seventh a prize for the week's kills.
#pragma once

#include "basic/language/Say.h"
#include "sections/huangjinwushuang/WuShuangWin.h"

namespace game {

class HuangJinWuShuang final : public WuShuangWin
{
public:
    static constexpr auto NAME = rules::Horde::ON_FOOT;
    static HuangJinWuShuang& instance() { return rt::singleton<HuangJinWuShuang>(); }

    int getHuodongState(const rt::Key& = {}, const rt::Key& = {}) const override
    {
        return horde().isPrizeTime() && horde().isMouthPrize();
    }
    std::string getTimeOpenStr(const rt::Key&, const rt::Key&) const override { return say("hjws_show_info"); }
    std::string getTopTip() const override { return say("hjws_fight_sltTop"); }

private:
    friend HuangJinWuShuang& rt::singleton<HuangJinWuShuang>();
    HuangJinWuShuang()
        : WuShuangWin(NAME, {.title = "hjws_start_title",
                             .rules = "hjws_start_info",
                             .button = "atv_pub_btn_start",
                             .buttonKey = "HjwsStart_start"})
    {}
};

} // namespace game
