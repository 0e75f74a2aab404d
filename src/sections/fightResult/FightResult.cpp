#include "sections/fightResult/FightResult.h"

#include "ani2d/AniManager.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "component/Placing.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Banner
{
    const char *clip, *sound;
};
constexpr Banner banners[] = {{"fight_fail", "fail"},  {"fight_win_0", "win1"}, {"fight_win_1", "win1"},
                              {"fight_win_2", "win1"}, {"fight_win", "win1"},   {"fight_huihe", "fail"}}; // by grade
constexpr auto adviser = "g1340", filling = "filling";

rt::Rect content()
{
    const double width = Ui::isHorVersionClient() ? Ui::bottomBarWid() : Ui::stageW();
    return {(Ui::stageW() - width) / 2, 0, width, Ui::stageH()};
}

rt::Ref<QmTextfield> paragraph(const rt::Key& style, const std::string& text, int variant, double width)
{
    const auto words = makeText(style, text, variant);
    if (words->width() > width) {
        words->setMultiLine(true);
        words->setWidth(width);
    }
    return words;
}

// One cause, and under it its cure.
class ResultTip final : public rt::Sprite
{
public:
    void setShowType(const rt::Key& key, double width)
    {
        const auto tip = ConBasicPubBase::instance().getFightResultTip(key);
        const double side = Ui::px(60), left = side + Ui::px(14);
        const auto mark = makeImage("fight_tip_mark", FightResult::NAME, {0, Ui::px(4), side, side});
        const auto sign = makeText(QmTFStyle::Title_TF1, tip["sign"].text(), 2);
        const auto cause = makeText(QmTFStyle::Proper_TF2, tip["cause"].text(), 3);
        const auto cure = paragraph(QmTFStyle::ExpBar_TF, tip["cure"].text(), 2, width - left);
        centreIn(*sign, boxOf(*mark));
        cause->setX(left);
        cure->moveTo(left, cause->height());
        for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{mark, sign, cause, cure})
            addChild(part);
    }
};

} // namespace

void FightResult::initUiFun()
{
    const auto backdrop = keep(makeImage("@color@0x55000000", NAME, {0, 0, Ui::stageW(), Ui::stageH()}));
    const auto sure = keep(QmButton::borrow(QmButtonStyle::BtnA_V2, "FightResult_reward_get_SureBtn"));
    const auto divider = keep(SplitComponent::borrow(SplitStyle::LINE_H1));
    sure->setText(say("reward_get_SureBtn"));
    sure->setMouseEvtFun(rt::handler(this, &FightResult::tryDoEscapeEvtFun));
    sure->moveTo((Ui::stageW() - sure->width()) / 2, Ui::stageH() - Ui::verSpace2() - sure->height());
    divider->moveTo((Ui::stageW() - divider->width()) / 2, sure->y() - Ui::verSpace2());
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{backdrop, divider, sure})
        topSprite()->addChild(part);
    TouchObjects::add(backdrop.get(), NAME, "backdrop", boxOf(*backdrop));
}

void FightResult::runCurModFun()
{
    const auto fight = sectionSwitch()["fight"];
    const auto type = sectionSwitch()["type"].text();
    const double bottom = showBanner(FightVerdict::getWinType(fight, type));
    if (const auto tips = FightVerdict::tipsFor(fight, type); !tips.keys.empty()) showTips(tips, bottom);
}

void FightResult::stopCurModFun()
{
    AniManager::disposeAni(std::exchange(banner_, nullptr));
    giveBackAll(filling);
}

double FightResult::showBanner(int grade)
{
    const auto& banner = banners[std::size_t(grade) < std::size(banners) ? grade : FightVerdict::LOST];
    banner_ = AniManager::playAni(banner.clip, {}, false);
    setScale(*banner_, 0.6 * content().width / banner_->realWidth());
    SoundManager::instance().PlaySound(banner.sound);

    const double height = Ui::px(150);
    const auto bar = keep(
        makeImage("back_wait", NAME, {content().x, 0.28 * (Ui::stageH() - height), content().width, height}), filling);
    bar->setColor(grade == FightVerdict::LOST ? 0x555555 : 0xFFFFFF);
    banner_->moveTo((Ui::stageW() - banner_->realWidth()) / 2, bar->y() + (height - banner_->realHeight()) / 2);
    topSprite()->addChild(bar);
    topSprite()->addChild(banner_);
    return boxOf(*bar).bottom();
}

void FightResult::showTips(const FightVerdict::Tips& tips, double top)
{
    const auto all = keep(rt::make<rt::Sprite>(), filling);
    const double margin = Ui::leftGap2(), width = content().width - 2 * margin, side = Ui::px(200) * 0.65,
                 pad = Ui::px(20);
    const auto head = makeImage(General::ofId(adviser)->iconUrl(), NAME, {pad / 2, 0, side, side});
    const auto remark = paragraph(QmTFStyle::Fenghou_TF, tips.remark, 9, width - side - 4 * pad);
    const double high = remark->height() + 1.5 * pad;
    const auto bubble = makeImage("js_dhk", NAME, {side + pad, (side - high) / 2, remark->width() + 2.6 * pad, high});
    remark->moveTo(bubble->x() + 1.6 * pad, bubble->y() + 0.75 * pad);
    const auto panel = makeImage("js_bg", NAME, {0, side, width, 0});
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{head, bubble, remark, panel})
        all->addChild(part);

    double y = side + pad;
    for (const auto& key : tips.keys) {
        const auto row = rt::make<ResultTip>();
        row->setShowType(key, width - 2 * pad);
        row->moveTo(pad, y);
        all->addChild(row);
        y += row->height() + pad;
    }
    panel->setHeight(y - side);
    all->moveTo(content().x + margin, top + Ui::verSpace1());
    topSprite()->addChild(all);
}

bool FightResult::tryDoEscapeEvtFun()
{
    const auto callBack = sectionSwitch()["callBack"].function();
    Sections::hide(NAME, NAME, true);
    callBack({});
    return true;
}

} // namespace game
