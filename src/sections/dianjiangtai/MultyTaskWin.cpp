#include "sections/dianjiangtai/MultyTaskWin.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "component/AutoTypeSet.h"
#include "core/Sections.h"
#include "sections/general/GenCommands.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/message/FlyBox.h"
#include "utils/configure/Configures.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto roleGroup = "MultyTaskWinroleType", taskGroup = "MultyTaskWintask";

rt::Value tasksOf(int roleType) { return Configures::getConfigure("taskCon", MultyTaskWin::NAME)["genTask"][roleType]; }

// The blanks put the hours of all tasks one below the other.
std::string labelOf(const rt::Value& task)
{
    return rt::textOf(task["name"], rt::toNumber(task["cost"]) < 10 ? "   " : " ", task["cost"], say("time_xiaoshi"),
                      "    ", task["tipText"]);
}

} // namespace

rt::Value MultyTaskWin::createParam(const Generals& generals)
{
    return rt::record({{"gens", GenCardCell::itemsOf(generals)}});
}

// --- The window

void MultyTaskWin::initUiFun()
{
    roleType_ = taskIndex_ = 0;
    const auto content = keep(rt::make<rt::Sprite>());
    AutoTypeSet lines(content, {DownPubWin::normalStartX(), 0, DownPubWin::normalContainWidth(), 0});
    lines.verSpace = Ui::verSpace2();
    lines.horSpace = Ui::leftGap0();

    addTitle(lines, "GenRoleType");
    const rt::Value roleNames = ConGenBase::instance().getGenRoleTypeArr();
    lines.forceLineFeed();
    lines.lineFeedType = AutoTypeSet::WHEN_FULL;
    for (int roleType = 0; roleType < roleNames.size(); ++roleType)
        if (tasksOf(roleType).size() >= std::max(tasksOf(0).size(), 1))
            lines.add(makeOption(roleGroup, roleType, textOrEmpty(roleNames[roleType])));
    lines.lineFeedType = AutoTypeSet::ALWAYS;

    addTitle(lines, "TaskTitle");
    for (int index = 0; index < tasksOf(0).size(); ++index)
        lines.add(taskOptions_.emplace_back(makeOption(taskGroup, index, labelOf(tasksOf(0)[index]))));
    OptionButton::addGroupCallBack(roleGroup, rt::handler(this, &MultyTaskWin::onRoleType));
    OptionButton::addGroupCallBack(taskGroup, rt::handler(this, &MultyTaskWin::onTask));

    keep(DownPubWin::borrow())
        ->open(*topSprite(), {.title = say("MultyTask"),
                              .close = rt::handler(this, &MultyTaskWin::close),
                              .content = content,
                              .buttons = QmBtnPm::getCancelConfirmBtns(NAME),
                              .click = rt::handler(this, &MultyTaskWin::onButton)});
}

void MultyTaskWin::disposeUiFun()
{
    taskOptions_.clear();
    DownPopWinMod::disposeUiFun();
}

void MultyTaskWin::addTitle(AutoTypeSet& lines, const rt::Key& text)
{
    const auto title = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
    title->setText(say(text));
    lines.add(title, 0, 0, (DownPubWin::normalContainWidth() - title->width()) / 2);
}

rt::Ref<OptionButtonQMR> MultyTaskWin::makeOption(const rt::Key& group, int tag, const std::string& text)
{
    const auto option = keep(OptionButtonQMR::borrow(rt::textOf(group, tag)));
    option->resetOptButton(text, 1);
    option->setGroupName(group);
    option->tag = tag;
    option->setSelected(false);
    return option;
}

// --- Choices

void MultyTaskWin::onRoleType(const rt::Key& group)
{
    roleType_ = rt::toInt(OptionButton::getSltTags(group)[0]);
    for (const auto& option : taskOptions_)
        option->setText(labelOf(tasksOf(roleType_)[rt::toInt(option->tag)]));
}

void MultyTaskWin::onTask(const rt::Key& group) { taskIndex_ = rt::toInt(OptionButton::getSltTags(group)[0]); }

void MultyTaskWin::onButton(ButtonBase& button)
{
    button.label() == QmBtnPm::BTN_KEY_CANCEL ? close() : pickGenerals();
}

void MultyTaskWin::close() { Sections::clearSection(NAME, true); }

// --- Who goes

void MultyTaskWin::pickGenerals()
{
    const rt::Value task = tasksOf(roleType_)[taskIndex_], generals = sectionSwitch()["gens"];
    if (!task.isRecord() || !GModuleOpen::instance().isModuleOpened(keyOf(task["tag"]), true)) return;
    if (!generals.isArray()) return;
    Generals idle;
    for (const rt::Value item : generals.items())
        if (const auto general = item.as<General>();
            general && general->isUsrMaster() && general->roleType() == roleType_ && !general->genTask().isExecuting())
            idle.push_back(general);
    close();
    if (idle.empty()) return FlyBox::addFlyMsg(say("Gen_Task_NoGen"), NAME);

    const rt::Value param =
        GenSltWindow::createParam({.topText = say("genSelect_taskTip_1", rt::record({{"taskName", task["name"]}})),
                                   .confirmText = say("genSelect_taskConfirm"),
                                   .genVec = idle,
                                   .confirmFun = rt::handler(this, &MultyTaskWin::startTasks),
                                   .cancelFun = rt::handler(&GenSltWindow::closes),
                                   .changeFun = rt::handler(this, &MultyTaskWin::estimateCost),
                                   .showAllSltOpt = true});
    Sections::actSection(GenSltWindow::NAME, param, NAME);
}

int MultyTaskWin::foodFor(const Generals& selection) const
{
    int food = 0;
    for (const auto& general : selection)
        food += rules::taskFood(general->lv(), rules::taskSeconds(clientTables(), general->roleType(), taskIndex_));
    return food;
}

void MultyTaskWin::estimateCost(const Generals& selection) const
{
    const int food = foodFor(selection);
    const rt::Value cost = rt::record({{"num0", food}, {"num1", food * rules::taskMoneyPerFood}});
    GenSltWindow::instance().resetDownText(selection.empty() ? say("genSelect_taskConfirm")
                                                             : say("Gen_TaskCostTip", cost));
}

// The server would refuse a batch that he cannot pay without a word, so he is told here and may tick fewer.
bool MultyTaskWin::startTasks(const Generals& selection) const
{
    if (selection.empty()) {
        FlyBox::addFlyMsg(say("genSelect_none"), NAME);
        return false;
    }
    const int food = foodFor(selection);
    if (food &&
        !GRwdCost::isUsrWealthEnough(GRwdCost::getMoneyFoodParam(food * rules::taskMoneyPerFood, 0, food), true))
        return false;
    GenCommands::multyTaskStart(selection, taskIndex_);
    return true;
}

} // namespace game
