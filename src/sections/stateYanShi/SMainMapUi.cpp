#include "sections/stateYanShi/SMainMapUi.h"

#include "basic/language/Say.h"
#include "component/Placing.h"
#include "sections/stateYanShi/StateYanShi.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::pair<const char*, void (StateYanShi::*)()> commands[]{
    {"stateYanShi_start", &StateYanShi::tryDoModStart},
    {"stateYanShi_goto1", &StateYanShi::tryDoSrvCmdGoto1},
    {"stateYanShi_goto2", &StateYanShi::tryDoSrvCmdGoto2},
    {"stateYanShi_goBack", &StateYanShi::tryDoSrvCmdGoBackTo0},
    {"stateYanShi_timeOut", &StateYanShi::tryDoSrvCmdTimeOutTest},
};

} // namespace

SMainMapUi::SMainMapUi(double width) : width_(width), state_(makeText(QmTFStyle::Title_TF1, ""))
{
    addChild(makeImage("textures/patterns/patterns1.atf", NAME, {0, 0, width, Ui::stageH()}));
    addChild(state_);
    for (double y = 0.3 * Ui::stageH(); const auto& [label, command] : commands) {
        const auto& button = buttons_.emplace_back(QmButton::borrow(QmButtonStyle::BtnB_V2, label));
        button->setText(say(label));
        button->setMouseEvtFun(rt::handler(this, [command = command] {
            if (StateYanShi::instance().isUsrActionEnable()) (StateYanShi::instance().*command)();
        }));
        button->moveTo((width - button->width()) / 2, y);
        y += button->height() + Ui::verSpace3();
        addChild(button.ref());
    }
}

void SMainMapUi::resetMainState()
{
    const rt::Value record = StateYanShi::instance().modObj();
    const bool isStarted = record["state"] == 1;
    state_->setText(sayNum(isStarted ? "stateYanShi_state" : "stateYanShi_notStarted", rt::toInt(record["stage"])));
    centreIn(*state_, {0, 0.22 * Ui::stageH(), width_, 0});
}

} // namespace game
