// The three boxes of the ennoblement war.
#pragma once

#include "basic/component/text/TextBox.h"
#include "core/TopBars.h"
#include "sections/yanwutai/PrizeBox.h"
#include "sections/yanwutai/TeamBox.h"

namespace game {

// An entrant's team, and during the battle how strong an opponent's fights in the player's next round.
class FengHouTeamBox final : public TeamBox
{
public:
    static constexpr auto NAME = "FengHouTeamBox";
    static FengHouTeamBox& instance() { return rt::singleton<FengHouTeamBox>(); }

    static std::string getRoundIdexStr(int round); // 1 to 20 in Chinese numerals; else ""
    static rt::Value nextRound(int roundsWon);     // {roundNum, percent} for a text

private:
    friend FengHouTeamBox& rt::singleton<FengHouTeamBox>();
    FengHouTeamBox() : TeamBox(NAME) {}

    Look draw(Sheet& sheet) override;
};

// The prize of a rank, to look at or to claim.
class FengHouRewardShowView final : public PrizeBox
{
public:
    static constexpr auto NAME = "FengHouRewardShowView";
    static FengHouRewardShowView& instance() { return rt::singleton<FengHouRewardShowView>(); }
    static rt::Value createParam(int index, bool isLingJiang = false)
    {
        return rt::record({{"index", index}, {"isLingJiang", isLingJiang}});
    }

    static rt::Value getRewardIndex(int rank);

private:
    friend FengHouRewardShowView& rt::singleton<FengHouRewardShowView>();
    FengHouRewardShowView() : PrizeBox(NAME, "FengHouMainView") {}

    Look draw(Sheet& sheet) override;
    void onButton(const std::string& tag) override;
};

// The player's slogan. Its price is only shown.
class ModifyGFengHouKouHaoWin final : public FormBox
{
public:
    static constexpr auto NAME = "ModifyGFengHouKouHaoWin";
    static ModifyGFengHouKouHaoWin& instance() { return rt::singleton<ModifyGFengHouKouHaoWin>(); }
    static rt::Value createParam() { return rt::record(); }

private:
    friend ModifyGFengHouKouHaoWin& rt::singleton<ModifyGFengHouKouHaoWin>();
    ModifyGFengHouKouHaoWin()
        : FormBox(NAME, {TopBars::WEALTH | TopBarType::USR_ICON | TopBarType::USR_ICON_NAME, BotBarType::NONE})
    {}

    Look draw(Sheet& sheet) override;
    void confirm() override;

    rt::Weak<TextBox> input_;
};

} // namespace game
