#include "sections/general/GeneralJiaChengPXBox.h"

#include "basic/component/general/GenIcon.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Key;
using Ui = UiBaseConfig;

std::vector<std::string> GeneralJiaChengPXBox::getStatusArr(int type, int bias)
{
    std::vector<std::string> names;
    for (const Key key : {"cmd", "agi", "frc", "iq"})
        if (ConGenAsstBase::instance().getCheifStAddScale(type, key, bias) > 0)
            names.push_back(ConGenStatusBase::instance().getStatusName(key, 1));
    return names;
}

void GeneralJiaChengPXBox::initUiFun()
{
    SheetBox::initUiFun();
    lines_.fill({"+统率", "+智力"});
}

void GeneralJiaChengPXBox::initEvtFun()
{
    SheetBox::initEvtFun();
    refreshOn(*generalAt("gen"), rt::handler(this, &GeneralJiaChengPXBox::redraw));
}

SheetBox::Look GeneralJiaChengPXBox::draw(Sheet& sheet)
{
    const auto chief = generalAt("gen");
    sheet.text("妻妾可附加武将的敏捷、武力与智力属性，选择合适的属性附加方式可令武将综合属性更高！");
    const double top = sheet.end, half = sheet.middle() - sheet.left();
    for (std::size_t side = 0; const int type : {rules::wifeType, rules::concubineType}) {
        const double middle = sheet.left() + half * (0.5 + double(side));
        const auto head = sheet.add(GenIcon::borrow());
        const auto wife = chief->genAsstList().getAsstGeneral(type);
        head->resetGenIcon(wife, IconBase::SIZE_TYPE2);
        if (!wife) head->setAnonymousIcon();
        sheet.end = top;
        sheet.put(*head, middle - head->width() / 2, Ui::verSpace2());
        const auto names = getStatusArr(type, chief->genAsstList().asstStType());
        for (std::size_t row = 0; std::string & line : lines_[side++]) {
            if (row < names.size()) line = "+" + names[row++];
            const auto words = sheet.label(line, 0, 0, 0, QmTFStyle::Intro_TF);
            sheet.put(*words, middle - words->width() / 2, Ui::verSpace0());
        }
    }
    sheet.line();
    sheet.cost(rules::goldCost(rules::biasPrice.in(clientTables())));
    return {.title = "妻妾附加属性偏向", .general = chief};
}

void GeneralJiaChengPXBox::confirm()
{
    const auto change = [chief = generalAt("gen")] { DoGenAction::changeQiQiePXFun(chief->area(), chief->genKey()); };
    MsgBox::ask(NAME, {.text = "确认要修改", .confirm = {rt::handler(this, change)}});
}

} // namespace game
