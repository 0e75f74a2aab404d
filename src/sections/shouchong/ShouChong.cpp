#include "sections/shouchong/ShouChong.h"

#include "basic/component/button/QmBtnList.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/sani/AnimHalfIcon.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "sections/pei/BannerWindow.h"
#include "sections/pei/PeiList.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

rt::Key setting(const rt::Key& key)
{
    return textOrEmpty(ConBasicPubBase::instance().getBasicPubKeyVal("shouchong")[key]);
}

} // namespace

bool ShouChong::isTaken() { return UMission::instance().isMissComplete(setting("taskId")); }

bool ShouChong::canClaim() { return !isTaken() && UMission::instance().canMissFinish(setting("taskId")); }

void ShouChong::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom(5);
    const auto divider = keep(SplitComponent::borrow(SplitStyle::TITLE4_STYLE));
    divider->setText(say("shouchong_title1"));
    const auto rewards = keep(RwdCmpt::borrow());
    rewards->resetRwdCmpt(RwdCmpt::LINE);
    rewards->resetItemsById(setting("rwdId_show"));
    const auto buttons = keep(QmBtnList::borrow());
    const char* label = isTaken() ? "genStar_cFm_BtnClose" : canClaim() ? "jmgy_rwdGet" : "btn_goChongzhi";
    buttons->resetQmBtnList(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say(label), "sure")),
                            rt::handler(this, &ShouChong::onSure));

    const double gap = 2 * Ui::verSpace2(), rewardsTop = gap + divider->height();
    const double buttonsTop = rewardsTop + Ui::getIconHeight(IconBase::SIZE_TYPE4) + Ui::px(65);
    const auto window = keep(
        rt::make<BannerWindow>(BannerWindow::Plan{.module = NAME,
                                                  .animation = "shouchong_bg",
                                                  .foot = buttonsTop + buttons->height() + gap,
                                                  .spare = Ui::px(65),
                                                  .close = rt::handler(this, [] { Sections::backSection(true); })}));
    window->setTitle(say("shouchong_title0"));
    topSprite()->addChild(window);
    addBanner(*window);
    centreIn(*divider, window->below(gap - Ui::standardGap1(), divider->height()));
    centreIn(*rewards, window->below(rewardsTop, rewards->height()));
    centreIn(*buttons, window->below(buttonsTop, buttons->height()));
    topSprite()->addChild(divider);
    topSprite()->addChild(rewards);
    topSprite()->addChild(buttons);
}

// The general stands before the painting, and the lettering before both.
void ShouChong::addBanner(const BannerWindow& window)
{
    const rt::Rect& box = window.banner();
    const auto stage = keep(rt::make<rt::Sprite>());
    stage->moveTo(box.x, box.y);
    stage->setClipRect(rt::Rect{0, 0, box.width, box.height});
    topSprite()->addChild(stage);

    const auto general = keep(AnimHalfIcon::borrow());
    general->resetAnimId(ConGenBase::instance().getGenIconId(setting("genId")));
    general->resetWH(0.9 * box.height * general->ratio(), 0.9 * box.height);
    general->moveTo(0.09 * (box.width - general->width()), box.height - Ui::px(20) - general->height());
    stage->addChild(general);

    const auto lettering = keep(AniMovie::borrow());
    lettering->resetAniMovie("shouchong_zi");
    setScale(*lettering, window.bannerScale());
    stage->addChild(lettering);
}

void ShouChong::onSure(ButtonBase&)
{
    Sections::backSection(true);
    if (canClaim())
        DoMissionAction::dispatchMissCompleteCmd(setting("taskId"));
    else if (!isTaken())
        Sections::show(PeiList::NAME, NAME, PeiList::createParam());
}

} // namespace game
