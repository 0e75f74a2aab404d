#include "sections/gang/ui/mod/LetterWindows.h"

#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/splitComponent/SplitStyle.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/logic/ReturnedTexts.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "sections/message/FlyBox.h"

namespace game {

namespace {

constexpr GangPopupRow welfare{
    .name = WelfareWindow::NAME, .title = "Title_Welfare", .confirmText = "btn_Welfare", .line = SplitStyle::LINE_H2},
    mail{EmailWindow::NAME, "Title_Email", "btn_Email", SplitStyle::LINE_H2, true, true};
constexpr int gifts = 3;

} // namespace

// --- A gift

WelfareWindow::WelfareWindow() : GangPopup(welfare) {}

void WelfareWindow::addContent(AutoTypeSet& rows)
{
    addText(rows, say("Win_Welfare_Tip0"));
    box_ =
        addBox(rows, "Gang_Welfare_DefTip", {.maxChars = rules::guilds::longestWelfareMessage, .onlyReadable = true});
    box_->setText(ReturnedTexts::take("msg"));
    for (int i = 0; i < gifts; ++i) {
        const auto option = keep(OptionButtonQMR::borrow(rt::textOf(NAME, i)));
        option->resetOptButton(rt::textOf(GGangList::gangCfg()["welfarePriceArr"][i], "¤"), 1);
        option->setGroupName(NAME);
        option->tag = i;
        rows.add(option);
        option->setX(box_->x());
    }
}

void WelfareWindow::confirm()
{
    if (!gang::checkWords(box_->text(), NAME)) return;
    const rt::Value chosen = OptionButton::getSltTags(NAME);
    if (chosen.size() > 0) DoGangAction::sendWelfare(rt::toInt(chosen[0]), true, box_->text());
    close();
}

// --- A mail

EmailWindow::EmailWindow() : GangPopup(mail) {}

void EmailWindow::addContent(AutoTypeSet& rows)
{
    addText(rows, say("Win_GangEmail_Tip"));
    box_ = addBox(rows, "Win_GangEmail_Tip", {.onlyReadable = true, .multiline = true});
    box_->setText(ReturnedTexts::take("mailMsg"));
}

rt::Value EmailWindow::cost() const { return gold(rules::guilds::mailPrice(GGangList::gangCfg())); }

void EmailWindow::confirm()
{
    if (box_->text().empty()) return FlyBox::addFlyMsg(say("Fly_GangEmail_Tip"), NAME);
    if (!gang::checkWords(box_->text(), NAME)) return;
    DoGangAction::sendMailToAllMem(box_->text());
    close();
}

} // namespace game
