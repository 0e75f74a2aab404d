#include "sections/leijichongzhi/LeiJiChongZhi.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/rules/RechargeRewards.h"
#include "sections/leijichongzhi/LeiChongUI.h"
#include "utils/user/UserData.h"

namespace game {

void LeiJiChongZhi::initEvtFun()
{
    CoverableWin::initEvtFun();
    watchUserData(rt::handler(this, &LeiJiChongZhi::onData));
}

void LeiJiChongZhi::disposeEvtFun()
{
    LeiChongUI::instance().dispose();
    CoverableWin::disposeEvtFun();
}

void LeiJiChongZhi::runCurModFun()
{
    const int asked = rt::toInt(sectionSwitch()["showType"].orElse(-1));
    const int likely = LeiChongUI::canLeichongLing() ? LeiChongUI::LIFETIME : LeiChongUI::WEEKLY;
    LeiChongUI::instance().show(bottomSprite(), asked == -1 ? likely : asked);
}

void LeiJiChongZhi::onData(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    const rt::Value counters = change.value["any"];
    if (counters[rules::recharge::TIERS_TAKEN].truthy() || counters[rules::recharge::WEEKLY_CLAIMS].truthy())
        LeiChongUI::instance().show(bottomSprite(), LeiChongUI::instance().uiType());
}

} // namespace game
