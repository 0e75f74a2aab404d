/*
 * Shows the statements as a group of option buttons in a pop-up and reports which one was picked.
 * createParam wraps the caller's callback into the section's parameters, and runCurModFun builds
 * the buttons, each tagged with its statement's number. Confirm, cancel and close all end in
 * finish, which answers the caller and then clears the section.
 */
#include "sections/yuedanping/ShowJudge.h"

#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/rules/Rating.h"
#include "runtime/value/Random.h"
#include "sections/atvList/QuestWin.h"

#include <numeric>

namespace game {

namespace {

using rules::Rating;
using Ui = UiBaseConfig;
constexpr int none = -1;

std::array<int, Rating::statements> shuffled()
{
    std::array<int, Rating::statements> order;
    std::iota(order.begin(), order.end(), 0);
    // Only swaps are made, so each number stays in the list exactly once.
    for (int& index : order)
        std::swap(index, order[std::size_t(rt::randomIndex(Rating::statements))]);
    return order;
}

} // namespace

rt::Value ShowJudge::createParam(const rt::Value& judgeData, const rt::Handler<void(int)>& callBack)
{
    const auto tell = [callBack](const std::vector<rt::Value>& given) {
        return callBack(rt::toInt(given.at(0))), rt::Value();
    };
    return rt::record({{"judgeData", judgeData}, {"callBack", rt::Function(rt::handler(&instance(), tell))}});
}

std::string ShowJudge::statement(int index)
{
    // Statements go in pairs, two for each virtue: 7 is the second one of virtue 3, counted from
    // 0.
    return say(rt::textOf("ydp_judge_", Rating::virtues[index / 2], index % 2));
}

void ShowJudge::runCurModFun()
{
    giveBackAll(NAME);
    const auto content = keep(rt::make<AtvPage>(), NAME);
    rt::Rect column{DownPubWin::normalStartX(), Ui::verSpace1(), DownPubWin::normalContainWidth(), 0};
    content->addText(column, say("ydp_judge_chose"), 0, QmTFStyle::Proper_TF2);
    for (int place = 0; const int index : shuffled()) {
        const auto option = content->put(OptionButtonQMR::borrow(rt::textOf(NAME, place)));
        option->resetOptButton(
            rt::textOf(statement(index), "   ", Rating::timesSaid(sectionSwitch()["judgeData"], index)), 1, 1);
        option->moveTo(column.x + place % 2 * column.width / 2, column.y + place / 2 * Ui::px(72));
        // The tag is the number of the statement and not its place on the page, so the shuffled
        // order has no effect on the answer.
        option->tag = index;
        option->setGroupName(NAME);
        option->setSelected(false);
        ++place;
    }
    keep(DownPubWin::borrow(), NAME)
        ->open(*topSprite(), {.title = say("ydp_judge_title"),
                              .close = rt::handler(this, [this] { finish(none); }),
                              .content = content,
                              .buttons = QmBtnPm::getCancelConfirmBtns(),
                              .click = rt::handler(this, &ShowJudge::onButton)});
}

void ShowJudge::onButton(ButtonBase& button)
{
    // Confirming without a selection gives -1, the same as cancelling.
    finish(button.label() == QmBtnPm::BTN_KEY_CANCEL ? none
                                                     : rt::toInt(OptionButton::getSltTags(NAME)[0].orElse(none)));
}

void ShowJudge::finish(int index)
{
    // The callback is taken from the section's parameters, so this has to come before the section
    // is cleared.
    sectionSwitch()["callBack"].function()({index});
    Sections::clearSection(NAME);
}

} // namespace game
