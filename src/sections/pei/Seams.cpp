#include "basic/Logout.h"
#include "basic/component/otherclass/AniMovie.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/Screens.h"
#include "sections/btlDengLuLiBao/BtlDengLuLiBao.h"
#include "sections/dianmao/DianMao.h"
#include "sections/leijichongzhi/LeiChongUI.h"
#include "sections/leijichongzhi/LeiJiChongZhi.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/pei/PeiList.h"
#include "sections/shengxia/ShengXia.h"
#include "sections/shouchong/ShouChong.h"
#include "utils/Notice.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

// What the server has granted on a claim is sealed, above whatever is open by then.
struct ClaimSeal final : rt::Counted
{
    void onGain(const rt::Key&, const rt::Value& gain)
    {
        if (!gain["sealed"].truthy()) return;
        movie = AniMovie::borrow();
        atNextLogout(rt::handler(this, &ClaimSeal::drop));
        movie->resetAniMovie("claim_seal");
        setScale(*movie, UiBaseConfig::standardScale());
        movie->moveTo(UiBaseConfig::stageW() -
                          (UiBaseConfig::rightSideModStageW() + UiBaseConfig::px(movie->realWidth())) / 2,
                      0.58 * UiBaseConfig::stageH());
        Sections::getSecContian(SectionType::TIP).topSprite->addChild(movie.ref());
        SoundManager::instance().PlaySound("claim_bell");
    }
    void drop() { movie.reset(); }

    rt::Borrowed<AniMovie> movie;
};

} // namespace

void fillRechargeSeams()
{
    Notice::addEventListener(PeiList::NAME, "Logic208EditorEvent",
                             rt::handler(&rt::singleton<ClaimSeal>(), &ClaimSeal::onGain));
    MainBtn::add({.key = "chongzhi", .param = [] { return PeiList::createParam(); }, .redPoint = &PeiList::hasVipRwd});
    MainBtn::add({.key = "leichong",
                  .param = [] { return LeiJiChongZhi::createParam(); },
                  .redPoint = &LeiChongUI::isAnyWaiting});
    MainBtn::add({.key = "shouchong", .shown = [] { return !ShouChong::isTaken(); }, .redPoint = &ShouChong::canClaim});

    MainBtn::add(
        {.key = "btlRwd", .shown = [] { return BtlDengLuLiBao::getMissionState() != BtlDengLuLiBao::BTL_NO_MISSION; }});
    MainBtn::add({.key = "dianmao", .redPoint = [] { return DianMao::instance().getHuodongState() == 1; }});
    MainBtn::add({.key = "shengxia",
                  .redPoint = [] { return ShengXia::instance().getHuodongState() == 1; },
                  .countdown = &ShengXia::getLeftZhanbuTime});
}

} // namespace game
