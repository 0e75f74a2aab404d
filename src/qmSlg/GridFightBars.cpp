#include "qmSlg/GridFightBars.h"

#include "basic/component/button/QmButton.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGFtStage.h"

namespace game {

using Ui = UiBaseConfig;
using rules::GridFight;

namespace {

constexpr double plateWidth = 330, plateHeight = 60, hintHeight = 44; // in pixels of the design

struct Row
{
    GridFight::Deed deed;
    const char* text;
};
constexpr Row deeds[]{{GridFight::STRIKE, "grid_strike"},
                      {GridFight::FIRE, "grid_huogong"},
                      {GridFight::GUARD, "grid_kanghuo"},
                      {GridFight::REST, "grid_rest"}};

} // namespace

void GridFightBars::showTurn(int round, bool isOwn)
{
    parts_.giveBackAll("turn");
    const auto plate = parts_.keep(rt::make<rt::Sprite>(), "turn");
    const double x =
        Ui::isHorVersionClient() ? Ui::leftGap1() : (Ui::stageW() - Ui::px(plateWidth)) / 2; // off the board
    const rt::Rect box{x, Ui::topY1() + Ui::verSpace1(), Ui::px(plateWidth), Ui::px(plateHeight)};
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

void GridFightBars::showOrders(const std::string& name, const GridFight& fight)
{
    hideOrders();
    const auto& plan = *QmSLGFtCtrl::instance().plan();
    const GridFight::Who who{fight.turnOf(), plan.order.member};
    const auto bar = parts_.keep(rt::make<rt::Sprite>(), "orders");
    QmSLGFtStage::screen->topSprite()->addChild(bar);

    std::vector<rt::Ref<QmButton>> buttons;
    double wide = 0;
    for (const auto& [deed, text] : deeds) {
        const bool isSkill = GridFight::nameOf(deed);
        if (isSkill ? !fight.hasSkill(who, deed) : deed == GridFight::STRIKE && plan.order.deed != deed) continue;
        const auto button =
            parts_.keep(QmButton::borrow(QmButtonStyle::BtnB_V1, rt::textOf("GridFight_", text + 5)), "orders");
        const bool isChosen = plan.order.deed == deed && deed != GridFight::REST;
        button->setType(isChosen || (deed == GridFight::FIRE && plan.laysFire) ? 1 : 0);
        button->setBkWidth(std::min(button->width(), (Ui::stageW() - 5 * Ui::leftGap3()) / std::ssize(deeds)));
        button->setText(say(text));
        button->setMouseEvtFun(
            rt::handler(&QmSLGFtCtrl::instance(), [deed = deed] { QmSLGFtCtrl::instance().press(deed); }));
        wide += button->width() + (buttons.empty() ? 0 : Ui::leftGap3());
        buttons.push_back(button);
    }
    const double top = Ui::stageH() - buttons.front()->height() - Ui::verSpace1();
    double x = (Ui::stageW() - wide) / 2;
    const char* hint = plan.laysFire                          ? "grid_fireHint"
                       : plan.order.deed == GridFight::STRIKE ? "grid_strikeHint"
                                                              : "grid_hint";
    const rt::Rect strip{0, top - Ui::px(hintHeight), Ui::stageW(), Ui::px(hintHeight)};
    const auto words = makeText(QmTFStyle::Fight_genName_TF, say(hint, rt::record({{"name", name}})), 2);
    shrinkTo(*words, Ui::stageW() - Ui::leftGap1());
    centreIn(*words, strip);
    bar->addChild(makeImage("back_wait", NAME, {0, strip.y, strip.width, Ui::stageH() - strip.y}));
    bar->addChild(words);
    for (const auto& button : buttons) {
        button->moveTo(x, top);
        x += button->width() + Ui::leftGap3();
        bar->addChild(button);
    }
}

} // namespace game
