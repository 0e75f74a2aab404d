// The night sky with the seven stars. A tap on one shows the generals who were born under it, and the three lamps at
// the bottom lead to lighting, raising and clearing.
#pragma once

#include "core/BotBarType.h"
#include "core/ModWinBase.h"
#include "core/TopBarType.h"
#include "core/TopBars.h"

namespace game {

class GenStarView final : public ModWinBase
{
public:
    static constexpr auto NAME = "GenStarView", NAMECN = "将星";
    static GenStarView& instance() { return rt::singleton<GenStarView>(); }
    static rt::Value createParam() { return rt::record(); }

    void stop(bool /*dispose*/) override { release(); }
    bool clipRectRightSide() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend GenStarView& rt::singleton<GenStarView>();
    GenStarView() : ModWinBase(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;

    rt::Rect whole() const;
    void addEntries();
    void addStars();
    void clickQiXinAniFun(int type);
    rt::Ref<rt::Sprite> makePortrait(const rt::Key& genId, int place);
    void showIntro(rt::Sprite& holder, const rt::Key& genId);
    void hideQiXinAniFun();
};

} // namespace game
