#include "sections/tongqianbaocang/TongqianBaocang.h"

#include "basic/component/back/BackGround.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/rules/RechargeRewards.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/pei/BannerWindow.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

namespace recharge = rules::recharge;
using Ui = UiBaseConfig;

constexpr auto page = "page";

rt::Value settings() { return ConBasicPubBase::instance().getBasicPubKeyVal(recharge::TREASURE); }

} // namespace

int TongqianBaocang::getShowState() { return recharge::treasureStage(settings(), ULogin::instance().getPlayDays()); }

void TongqianBaocang::initUiFun()
{
    CoverablePopWin::initUiFun();
    const auto veil = keep(BackGround::borrow());
    veil->resetBackGround(5);
    topSprite()->addChild(veil);
    TouchObjects::add(veil.get(), NAME, "back", boxOf(*veil));
}

void TongqianBaocang::initEvtFun()
{
    CoverablePopWin::initEvtFun();
    watchUserData(rt::handler(this, &TongqianBaocang::onData));
}

void TongqianBaocang::runCurModFun()
{
    giveBackAll(page);
    const double hint = BanHaoVerifying::isNoLeichong() ? Ui::verSpace4() : 0;
    const auto window = keep(rt::make<BannerWindow>(BannerWindow::Plan{
                                 .module = NAME,
                                 .animation = rules::keyOf(settings()["baocangAnis"][getShowState()]),
                                 .foot = hint + 2 * Ui::verSpace2(),
                                 .spare = Ui::px(20),
                                 .close = rt::handler(this, [] { Sections::clearSection(NAME, true); })}),
                             page);
    window->setTitle(say("baocang_title0"));
    topSprite()->addChild(window);

    const rt::Rect& box = window->banner();
    const double scale = window->bannerScale();
    const auto count = addLeftLine(*window, QmTFStyle::Title_TF3, "0/0",
                                   {box.x + 190 * scale, box.bottom() - 70 * scale, box.width, 60 * scale});
    count_ = count;
    refreshCount();
    if (hint)
        addLine(*window, QmTFStyle::Pay_tipTF,
                Languages::isLanguageExist("pay_lixing") ? say("pay_lixing") : "请理性消费",
                window->below(Ui::px(5), hint));
    if (getShowState() > 0) return;
    const int left = std::max(rt::toInt(settings()["baocangGaps"][1]) - ULogin::instance().getPlayDays(), 0);
    addLine(*window, QmTFStyle::Pay_tipTF, say("tqbc_leftDays", rt::record({{"num", left}})),
            {box.x, box.y + Ui::px(20), box.width, Ui::fontSize1()}, OnLacquer::PALE);
}

void TongqianBaocang::onData(const DataChange& change)
{
    if (changesMainBlock(change) && change.value["any"]["day"][recharge::TREASURES_TODAY].truthy()) refreshCount();
}

void TongqianBaocang::refreshCount() const
{
    if (const auto count = count_.lock())
        count->setText(rt::textOf(UAny::instance().getDayAny(recharge::TREASURES_TODAY), "/",
                                  recharge::treasuresADay(settings())));
}

} // namespace game
