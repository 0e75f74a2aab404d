#include "sections/jiemeiguiyuan/HaoganBox.h"

#include "basic/component/button/QmBoxButton.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "sections/jiemeiguiyuan/JieMeiGuiYuan.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
constexpr int columns = 4;

std::string nameOf(const rt::Value& task) { return Mission::ofId(task["taskId"].text())->name(); }

} // namespace

std::string HaoganBox::getNowDes() const
{
    const rt::Value task = JieMeiGuiYuan::getMisisonTaskList()[baoxiangIndex_];
    return say("jmgy_boxDes", rt::record({{"name", ConGenBase::instance().getGenName(task["gid"].text())},
                                          {"task", nameOf(task)},
                                          {"num", task["val"]}}));
}

void HaoganBox::compose()
{
    const int count = JieMeiGuiYuan::getMisisonTaskList().size();
    putCard(room());
    const rt::Rect inside = beginScroll(shrunk(room(), Ui::verSpace1()));
    const double width = inside.width / columns, height = std::max(inside.height / 2, Ui::px(180));
    for (int i = 0; i < count; ++i)
        drawBox(i, {i % columns * width, i / columns * height, width, height});
    endScroll((count + columns - 1) / columns * height);
}

void HaoganBox::drawBox(int index, rt::Rect cell)
{
    const rules::Sisters sisters = JieMeiGuiYuan::sisters();
    const rt::Value task = sisters.tasks()[index];
    const auto state = sisters.isDone(task)    ? QmBoxButton::OPENED
                       : sisters.isReady(task) ? QmBoxButton::READY
                                               : QmBoxButton::CLOSED;
    const double side = Ui::px(116), line = Ui::px(30), glow = Ui::px(170);
    cut(cell, (cell.height - side - 2 * line) / 2);
    const rt::Rect place = cut(cell, side);
    if (state == QmBoxButton::READY) putInto(makeImage("quest_glow", NAME, {0, 0, glow, glow}), place);

    auto box = QmBoxButton::borrow(rt::textOf("HaoganBox", index));
    box->resetBtn(state);
    box->callBackFun(rt::handler(this, [this, index](ButtonBase&) {
        baoxiangIndex_ = index;
        callBackFun_();
    }));
    putInto(std::move(box), place);

    cell = {cell.x + Ui::verSpace0(), cell.y, cell.width - Ui::verSpace1(), cell.height};
    const bool isDone = state == QmBoxButton::OPENED;
    putLine(nameOf(task), cut(cell, line), {.variant = isDone ? grey : 0});
    putLine(sayNum("jmgy_gain", task["val"]), cut(cell, line), {.variant = isDone ? grey : wine});
}

} // namespace game
