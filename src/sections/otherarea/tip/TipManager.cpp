#include "sections/otherarea/tip/TipManager.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"

namespace game {

namespace {

constexpr std::pair<rules::Season::State, const char*> tipsOfStates[]{
    {rules::Season::NO_LIMIT_FIGHT, "pvpPeriodTip1_0"}, {rules::Season::NO_LIMIT_FIGHT, "pvpPeriodTip1_1"},
    {rules::Season::REWARD, "pvpPeriodTip2_0"},         {rules::Season::REWARD, "pvpPeriodTip2_1"},
    {rules::Season::REWARD, "pvpPeriodTip2_2"},
};
constexpr int helpTips = 7;

} // namespace

void TipManager::show(rt::Sprite& container, double y)
{
    if (!bar_) bar_ = rt::make<TipBar>();
    std::vector<std::string> help;
    for (int i = 0; i < helpTips; ++i)
        help.push_back(say(rt::textOf("pvpHelp_tip", i)));
    bar_->reset(TipBar::ON_RIBBON, periodTips(), help);
    container.insertChild(bar_, 0); // behind the buttons that it crosses
    bar_->setY(y);
}

void TipManager::hide()
{
    if (!bar_) return;
    bar_->clear();
    bar_->removeFromParent();
}

std::vector<std::string> TipManager::periodTips()
{
    const auto& season = UPvpNewPeriodBase::instance();
    std::vector tips{season.getPvpPeriodTip()};
    for (const auto& [state, textKey] : tipsOfStates)
        if (state == season.getNewPvpPeriodState()) tips.push_back(say(textKey));
    return tips;
}

} // namespace game
