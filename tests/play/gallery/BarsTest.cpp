// What counts and tells: bars, counters, countdowns, strips and bubbles.
#include "basic/component/bar/AnimationBarBase.h"
#include "basic/component/bar/GuideBar.h"
#include "basic/component/bar/MoneyFoodEtcBar.h"
#include "basic/component/bar/MsgFlyTip.h"
#include "basic/component/bar/QmFlyBar.h"
#include "basic/component/bar/TipBar.h"
#include "basic/component/bar/TxtBar.h"
#include "basic/component/otherclass/ArrowAni.h"
#include "basic/component/processbar/CompPrcBar.h"
#include "basic/component/processbar/ProcessBar.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "component/text/CustSignText.h"
#include "component/text/KivCDText.h"
#include "tests/play/gallery/Page.h"

using namespace page;

namespace {

void named(Part& part, const char* name, const rt::Ref<rt::Node2D>& widget)
{
    const auto label = text(QmTFStyle::Tip_TF, name, 4);
    const auto line = rt::make<rt::Sprite>();
    widget->setX(columnWidth - widget->width());
    label->setY((widget->height() - label->height()) / 2);
    line->addChild(label);
    line->addChild(widget);
    part.layout.add(line);
}

rt::Ref<rt::Sprite> progress()
{
    Part part("ProcessBar");
    const auto add = [&](const char* name, const rt::Ref<ProcessBar>& bar, double cur, double max) {
        bar->setMax(max);
        bar->setCur(cur);
        named(part, name, bar);
    };
    add("Pay", keep(ProcessBar::borrow(ProcessBarStyle::Pay)), 3, 4);
    add("QmBloodBar", keep(QmBloodBar::borrow()), 860, 2400);
    add("Blood_1", keep(ProcessBar::borrow(ProcessBarStyle::Blood_1)), 2400, 2400);
    add("QmWineDurgBar", keep(QmWineDurgBar::borrow()), 150, 100);
    add("winedurg", keep(ProcessBar::borrow(ProcessBarStyle::winedurg)), 45, 100);
    add("QmExpBar", keep(QmExpBar::borrow()), 0, 500);
    part.layout.verSpace = 40;
    add("QmGangExpBar", keep(QmGangExpBar::borrow()), 1234, 5000);
    return part.sprite;
}

rt::Ref<rt::Sprite> collections()
{
    Part part("CompPrcBar");
    const auto share = keep(CompPrcBar::borrow()), count = keep(CompPrcBar::borrow());
    share->resetYellowPrcBar(0.62, "列传进度");
    count->resetYellowPrcBarNumProportion(4, 4, "已点亮");
    part.layout.add(share);
    part.layout.add(count);
    return part.sprite;
}

rt::Ref<rt::Sprite> counters()
{
    Part part("MoneyFoodEtcBar");
    const auto counter = [](int type, const char* id, int amount, bool isFull = false) {
        const auto bar = keep(MoneyFoodEtcBar::borrow());
        bar->resetMoneyFoodEtcBar(type, id, amount, isFull, true, type == 9, id);
        return bar;
    };
    part.line({counter(9, "userMoney", 680), counter(9, "food", 50000, true), counter(9, "gameMoney", 1'285'000)}, 40);
    part.line({counter(3, "prop1000", 12), counter(3, "prop1320", 2500), counter(3, "prop1319", 0)}, 6);
    named(part, "CustSignText", text(QmTFStyle::Price_TF, rt::textOf(CustSignText::HUOYUE_MONEY, " 300")));
    return part.sprite;
}

rt::Ref<rt::Sprite> countdowns()
{
    Part part("KivCDText");
    const auto clock = keep(KivCDText::borrow()), brief = keep(KivCDText::borrow()), days = keep(CDTimeTF::borrow());
    clock->init(QmTFStyle::CD_TF0, 3723);
    brief->init(QmTFStyle::CD_TF3, 95, true);
    brief->setPostfixText(" 后刷新");
    days->resetCDTime(CDTimeTF::TYPE_YELLOW_TF0, "d天h小时m分s秒", 180'245, {}, "点化还需：");
    part.line({clock, brief}, 60);
    part.layout.add(days);
    return part.sprite;
}

rt::Ref<rt::Sprite> strips()
{
    Part part("TextStrip TipBar");
    const double width = UiBaseConfig::bottomBarWid();
    const auto title = keep(KivTopTextBar::borrow());
    title->init("KivTopTextBar 请选择武将", width);
    part.layout.add(title);
    const auto brown = keep(TxtBar::borrow());
    brown->resetBrownTxtBar("TxtBar 左右滑动，查看别的队伍");
    part.layout.add(brown);
    const auto flying = keep(QmFlyBar::borrow());
    flying->reset("QmFlyBar 粮草不足");
    part.layout.add(flying);
    const auto waiting = keep(MsgFlyTip::borrow());
    waiting->init("MsgFlyTip 对方思考中", width);
    part.layout.add(waiting);
    const auto tips = keep(TipBar::borrow());
    tips->reset(TipBar::ON_RIBBON, {"TipBar 本期第三日，诸城皆可攻取"}, {"守住城池，期末论功"}, width);
    part.layout.add(tips);
    return part.sprite;
}

rt::Ref<rt::Sprite> pointers()
{
    Part part("指引");
    const auto room = rt::make<rt::Sprite>();
    rt::make<AnimationBarBase>()->show("可以突破", room.get(), 0, 0);
    named(part, "AnimationBarBase", room);
    const auto arrows = rt::make<rt::Sprite>();
    for (const int kind : {ArrowAni::UP, ArrowAni::DOWN, ArrowAni::LEFT, ArrowAni::RIGHT}) {
        const auto arrow = keep(ArrowAni::borrow(kind));
        arrow->setX(kind * arrow->width());
        arrows->addChild(arrow);
    }
    named(part, "ArrowAni", arrows);
    return part.sprite;
}

rt::Ref<rt::Sprite> guide()
{
    Part part("GuideBar");
    const auto room = rt::make<rt::Sprite>();
    GuideBar::instance().show("主公，今日的赏赐还没有领取。", {}, room.get(), 100, 240);
    part.layout.add(room, columnWidth, 240);
    return part.sprite;
}

// Each card fades in two frames after the one before it.
rt::Ref<rt::Sprite> timeline()
{
    Part part("BattlePlayer");
    auto entries = PAniPms::getEmptyArray();
    std::vector<rt::Ref<rt::Node2D>> cards;
    for (int i = 0; i < 5; ++i) {
        const auto card = cards.emplace_back(image("genback_gold", 90, 90));
        card->setAlpha(0);
        for (int step = 1; step <= 12; ++step)
            entries.push_back(PAniPms::getSetAttVal(2 * i + step - 1, card, "alpha", step / 12.0, step == 12));
    }
    BattlePlayer::getBattlePlayer(std::move(entries), NAME);
    part.line(cards);
    return part.sprite;
}

Parts bars()
{
    return {progress(), strips(), guide(), counters(), collections(), countdowns(), pointers(), timeline()};
}

} // namespace

TEST(Gallery, BarsWide) { showWide("bars", bars); }

TEST(Gallery, BarsTall) { showTall("bars", bars); }
