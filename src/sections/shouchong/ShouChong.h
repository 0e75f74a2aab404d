// What the first recharge brings. Its one button claims it, or leads to the catalogue.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "core/CoverableWin.h"

namespace game {

class BannerWindow;

class ShouChong final : public CoverableWin
{
public:
    static constexpr auto NAME = "ShouChong";
    static ShouChong& instance() { return rt::singleton<ShouChong>(); }
    static rt::Value createParam() { return rt::record(); }

    static bool isTaken();
    static bool canClaim();

    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend ShouChong& rt::singleton<ShouChong>();
    ShouChong() : CoverableWin(NAME) {}

    void initUiFun() override;
    void addBanner(const BannerWindow& window);
    void onSure(ButtonBase& button);
};

} // namespace game
