#include "sections/general/ModifyGenNameWin.h"

#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "utils/user/UserData.h"

namespace game {

SheetBox::Look ModifyGenNameWin::draw(Sheet& sheet)
{
    sheet.text(say("nickName_des"));
    const auto input = sheet.field(NAME, {.maxChars = rules::longestGeneralName(clientTables())});
    input->setText(
        textOrEmpty(UGenList::instance().getGenObj(keyAt("genArea"), UserData::uid(), keyAt("genKey"))["reName"]));
    input_ = input;
    if (!input->text().empty()) sheet.text(say("genName_restore"));
    sheet.line();
    if (UAny::instance().getNormalAny(rules::renameCounter) >= 1)
        sheet.cost(rules::goldCost(rules::renamePrice.in(clientTables())));
    else
        sheet.text(say("nickName_firstFree"));
    return {.title = say("nickName_set")};
}

void ModifyGenNameWin::confirm()
{
    const auto input = input_.lock();
    const auto wanted = decentWords(*input, input->text(), "nickName_invalidName_gen");
    if (!wanted) return;
    if (!rules::isPlainName(*wanted)) return refuse("nickName_invalid1_gen");
    DoGenAction::changeGenNameFun(keyAt("genArea"), keyAt("genKey"), *wanted);
    close();
}

} // namespace game
