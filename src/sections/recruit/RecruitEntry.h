// The gate of the recruiting hall, where three hosts wait: for vouchers, for gold and for copper.
#pragma once

#include "ani2d/Ani.h"
#include "core/BotBarType.h"
#include "core/ModWinBase.h"
#include "core/TopBarType.h"
#include "core/TopBars.h"

namespace game {

// There is one gate, made by rt::singleton, which is a friend because the constructor is private.
// The animations exist only between initUiFun and disposeUiFun.
class RecruitEntry final : public ModWinBase
{
public:
    static constexpr auto NAME = "RecruitEntry", NAMECN = "招贤馆入口";
    static RecruitEntry& instance() { return rt::singleton<RecruitEntry>(); }

    static rt::Value createParam(int type = 0, bool isShowReward = false, const rt::Value& rewardList = nullptr)
    {
        return rt::record({{"type", type}, {"isShowReward", isShowReward}, {"rewardList", rewardList}});
    }

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::ZHAOXIANGUAN; }

private:
    friend RecruitEntry& rt::singleton<RecruitEntry>();
    RecruitEntry() : ModWinBase(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void showFun() override;

    // The backdrop's animation comes first, then the hosts from left to right. The list is empty
    // outside the life of the window's contents, and showFun then plays nothing.
    std::vector<rt::Ref<Ani>> anis_;
};

} // namespace game
