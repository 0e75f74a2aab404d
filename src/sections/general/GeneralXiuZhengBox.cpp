#include "sections/general/GeneralXiuZhengBox.h"

#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/rules/Training.h"

namespace game {

SheetBox::Look GeneralXiuZhengBox::draw(Sheet& sheet)
{
    const auto& tables = clientTables();
    const int rests = generalAt("gen")->genAct().xiuzhengTimes();
    sheet.text(say("generalXiuZheng_Des"));
    sheet.text(
        say("generalXiuZheng_TimesDes", rt::record({{"curTimes", rests}, {"maxTime", rules::restsADay.in(tables)}})));
    sheet.line();
    sheet.cost(rules::goldCost(rests < rules::freeRests.in(tables) ? 0 : rules::restPrice.in(tables)));
    return {.title = say("generalXiuZheng_Title"), .buttons = ownButtons()};
}

void GeneralXiuZhengBox::confirm()
{
    DoGenAction::resetGenTL(keyAt("genArea"), keyAt("genKey"), price());
    close();
}

} // namespace game
