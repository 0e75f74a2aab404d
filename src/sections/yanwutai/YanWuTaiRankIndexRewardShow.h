// What a place in the list of scores earns each day, and how its holder's score is made up.
#pragma once

#include "sections/yanwutai/PrizeBox.h"

namespace game {

class YanWuTaiRankIndexRewardShow final : public PrizeBox
{
public:
    static constexpr auto NAME = "YanWuTaiRankIndexRewardShow";
    static YanWuTaiRankIndexRewardShow& instance() { return rt::singleton<YanWuTaiRankIndexRewardShow>(); }
    static rt::Value createParam(int index, const rt::Value& rankObj)
    {
        return rt::record({{"index", index}, {"rankObj", rankObj}});
    }

    static std::string compositionOf(const rt::Value& rankObj);

private:
    friend YanWuTaiRankIndexRewardShow& rt::singleton<YanWuTaiRankIndexRewardShow>();
    YanWuTaiRankIndexRewardShow();

    Look draw(Sheet& sheet) override;
    void onButton(const std::string& tag) override;
};

} // namespace game
