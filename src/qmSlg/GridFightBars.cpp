/*
 * Draws the two bars of a grid fight on the top sprite of the fight's screen: the round and the
 * side to move above, a hint and the buttons below. showTurn() and showOrders() each give back
 * what their last call drew and build it anew; parts_ keeps the two bars apart as the groups
 * "turn" and "orders". The lower bar is read from the plan in QmSLGFtCtrl, so a plan must exist
 * when showOrders() is called. A pressed button goes back to QmSLGFtCtrl::press().
 */
#include "qmSlg/GridFightBars.h"

#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "qmSlg/QmSLGExtFtItf.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGFtDt.h"
#include "qmSlg/QmSLGFtStage.h"

namespace game {

using Ui = UiBaseConfig;
using rules::GridFight;

namespace {

constexpr double plateWidth = 330, plateHeight = 60, hintHeight = 44; // in pixels of the design

constexpr int mostButtons = 4;

const QmSLGFtCtrl::Plan& plan() { return *QmSLGFtCtrl::instance().plan(); }

// STRIKE is offered only while the plan aims at a foe, REST at all times, so the list is never
// empty. At its longest it holds strike, fire, guard and rest, the four for which mostButtons
// leaves room.
std::vector<GridFight::Deed> choices()
{
    const GridFight::Who who{QmSLGFtDt::instance().fight().turnOf(), plan().order.member};
    auto all = QmSLGFtSkill::instance().skillsOf(who);
    if (plan().order.deed == GridFight::STRIKE) all.insert(all.begin(), GridFight::STRIKE);
    all.push_back(GridFight::REST);
    return all;
}

const char* hint()
{
    return plan().laysFire ? "grid_fireHint" : plan().order.deed == GridFight::STRIKE ? "grid_strikeHint" : "grid_hint";
}

} // namespace

void GridFightBars::showTurn(int round, bool isOwn)
{
    parts_.giveBackAll("turn");
    const auto plate = parts_.keep(rt::make<rt::Sprite>(), "turn");
    const double x =
        Ui::isHorVersionClient() ? Ui::leftGap1() : (Ui::stageW() - Ui::px(plateWidth)) / 2; // off the board
    const rt::Rect box{x, Ui::topY1() + Ui::verSpace1(), Ui::px(plateWidth), Ui::px(plateHeight)};
    // The round counts from zero, so 0 is read as 1. Should it have reached GridFight::rounds, the
    // min keeps the text at the last round.
    const auto words =
        makeText(QmTFStyle::Fight_genName_TF,
                 say(isOwn ? "grid_ownTurn" : "grid_foeTurn",
                     rt::record({{"num", std::min(round, GridFight::rounds - 1) + 1}, {"most", GridFight::rounds}})),
                 isOwn ? 2 : 0);
    shrinkTo(*words, box.width - Ui::px(40));
    centreIn(*words, box);
    plate->addChild(makeImage("lzdi_biaotidi", NAME, box));
    plate->addChild(words);
    QmSLGFtStage::screen->topSprite()->addChild(plate);
}

void GridFightBars::showOrders(const std::string& name)
{
    // This has to come before makeButton(), which keeps its buttons in the same group: later it
    // would give back the new ones too.
    hideOrders();
    std::vector<rt::Ref<QmButton>> buttons;
    // It starts one gap below zero because n buttons have n - 1 gaps: three of width 100 with gaps
    // of 10 make -10 + 3 * 110 = 320.
    double wide = -Ui::leftGap3();
    for (const auto deed : choices())
        wide += buttons.emplace_back(makeButton(deed))->width() + Ui::leftGap3();

    const double top = Ui::stageH() - buttons.front()->height() - Ui::verSpace1();
    const rt::Rect strip{0, top - Ui::px(hintHeight), Ui::stageW(), Ui::px(hintHeight)};
    const auto words = makeText(QmTFStyle::Fight_genName_TF, say(hint(), rt::record({{"name", name}})), 2);
    shrinkTo(*words, Ui::stageW() - Ui::leftGap1());
    centreIn(*words, strip);

    const auto bar = parts_.keep(rt::make<rt::Sprite>(), "orders");
    bar->addChild(makeImage("back_wait", NAME, {0, strip.y, strip.width, Ui::stageH() - strip.y}));
    bar->addChild(words);
    double x = (Ui::stageW() - wide) / 2;
    for (const auto& button : buttons) {
        button->moveTo(x, top);
        x += button->width() + Ui::leftGap3();
        bar->addChild(button);
    }
    QmSLGFtStage::screen->topSprite()->addChild(bar);
}

rt::Ref<QmButton> GridFightBars::makeButton(GridFight::Deed deed)
{
    const std::string key = QmSLGFtSkill::keyOf(deed);
    const auto button = parts_.keep(QmButton::borrow(QmButtonStyle::BtnB_V1, "GridFight_" + key), "orders");
    const bool isChosen = deed == GridFight::FIRE ? plan().laysFire : deed == GridFight::STRIKE;
    button->setType(isChosen);
    button->setBkWidth(std::min(button->width(), Ui::stageW() / mostButtons - Ui::leftGap2()));
    button->setText(say(rt::textOf("grid_", key)));
    button->setMouseEvtFun(rt::handler(&QmSLGFtCtrl::instance(), [deed] { QmSLGFtCtrl::instance().press(deed); }));
    return button;
}

} // namespace game
