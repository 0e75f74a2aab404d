#include "sections/general/GeneralFuMoBox.h"

#include "basic/language/Say.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/rules/Training.h"

namespace game {

SheetBox::Look GeneralFuMoBox::draw(Sheet& sheet)
{
    const bool isFirst = sectionSwitch()["prop"].as<Prop>()->equFm().element() == 0;
    sheet.text(say("equipfomo_Des"));
    sheet.line();
    sheet.cost(rules::goldCost((isFirst ? rules::firstEnchantPrice : rules::enchantAgainPrice).in(clientTables())),
               false, say("equipfomo_costTitle"));
    return {.title = say("equipfomo_Title")};
}

void GeneralFuMoBox::confirm()
{
    GenCellEquCmd::genCellEquipFm(keyAt("genArea"), keyAt("genKey"), keyAt("cellKey"), price());
    close();
}

} // namespace game
