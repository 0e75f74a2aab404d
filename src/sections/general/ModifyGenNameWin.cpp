#include "sections/general/ModifyGenNameWin.h"

#include "basic/StringFilterUtils.h"
#include "basic/language/Languages.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "sections/message/FlyBox.h"
#include "utils/user/UserData.h"

namespace game {

using Ui = UiBaseConfig;

GenBox::Look ModifyGenNameWin::draw(GenSheet& sheet)
{
    sheet.text(Languages::getLanguage("nickName_des"));
    const auto input = sheet.add(TextBox::borrow());
    input->resetBox(NAME, QmTFStyle::Gang_OptTF, Ui::px(360), 2 * Ui::fontSize2(),
                    {.maxChars = rules::longestGeneralName(clientTables())});
    input->setText(
        textOrEmpty(UGenList::instance().getGenObj(keyAt("genArea"), UserData::uid(), keyAt("genKey"))["reName"]));
    sheet.centre(*input, Ui::verSpace2());
    input_ = input;
    sheet.line();
    if (UAny::instance().getNormalAny(rules::renameCounter) >= 1)
        sheet.cost(rules::goldCost(rules::renamePrice.in(clientTables())));
    else
        sheet.text(Languages::getLanguage("nickName_firstFree"));
    return {.title = Languages::getLanguage("nickName_set")};
}

void ModifyGenNameWin::confirm()
{
    const auto input = input_.lock();
    const std::string wanted = StringFilterUtils::instance().stringFilter(input->text());
    input->setText(wanted);
    if (wanted.find('*') != wanted.npos)
        return FlyBox::addFlyMsg(Languages::getLanguage("nickName_invalidName_gen"), NAME);
    if (!rules::isPlainName(wanted)) return FlyBox::addFlyMsg(Languages::getLanguage("nickName_invalid1_gen"), NAME);
    DoGenAction::changeGenNameFun(keyAt("genArea"), keyAt("genKey"), wanted);
    close();
}

} // namespace game
