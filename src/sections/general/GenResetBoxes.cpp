#include "sections/general/GenResetBoxes.h"

#include "basic/component/button/TipHelpBtn.h"
#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GenWords.h"

namespace game {

using rt::Key;
using Ui = UiBaseConfig;

SheetBox::Look GenResetBox::draw(Sheet& sheet)
{
    const rules::Reset& reset = kind_.reset;
    const auto words = [&](const char* ending) { return say(rt::textOf(kind_.words, ending)); };
    const auto with = [](const std::string& text, const char* name, std::int64_t number) {
        return rt::replaceFirst(text, name, rt::textOf(number));
    };
    if (isFirstStep()) {
        sheet.text(with(words("_des"), "[percent]", rules::percentGivenBack));
        sheet.text(with(with(words("_genNum"), "[curNum]", UAny::instance().getDayAny(reset.counter)), "[maxNum]",
                        reset.timesADay.in(clientTables())));
    } else {
        sheet.text(words("_des2"));
        sheet.text(words("_des3"));
    }
    sheet.line();
    sheet.cost(rules::resetCost(clientTables(), reset, UPropList::instance().getPropNum(reset.itemId)));
    return {.title = words(isFirstStep() ? "_title" : "_title2")};
}

void GenResetBox::confirm()
{
    const Key area = keyAt("genArea"), genKey = keyAt("genKey");
    const bool asksAgain = isFirstStep();
    close();
    if (!asksAgain) return kind_.send(area, genKey, price());
    Sections::actSection(name(), createParam(area, genKey, 1), name());
}

GeneralSkillGuiYuanBox::GeneralSkillGuiYuanBox()
    : GenResetBox(NAME, {"generalSkillGuiYuan", rules::skillReset, &DoGenAction::resetGenSkill})
{}

GeneralGuiYuanBox::GeneralGuiYuanBox()
    : GenResetBox(NAME, {"generalGuiYuan", rules::levelReset, &DoGenAction::resetGenLvAndGrade})
{}

// The question mark leads to the long help, so the box takes its touches.
void GeneralGuiYuanBox::decorate(DownPubWin& frame, Sheet& sheet)
{
    const auto help = sheet.add(TipHelpBtn::borrow());
    help->resetHelpTipBtn("GuiYuan");
    help->setClickEnabled(false);
    frame.topMainSpr()->addChild(help);
    help->moveTo(frame.startX() + Ui::leftGap3(), Ui::px(30) - help->height() / 2);
    onTap(*help, NAME, "tipHelpClick", [] { showHelpAt("GuiYuan", NAME); });
}

} // namespace game
