#include "sections/yanwutai/YanWuTaiTopFiveBox.h"

#include "basic/component/player/PlayerHead.h"
#include "basic/language/Say.h"
#include "sections/user/UsrDetail.h"

namespace game {

SheetBox::Look YanWuTaiTopFiveBox::draw(Sheet& sheet)
{
    constexpr int seats = 5;
    const double pitch = (sheet.right() - sheet.left()) / seats;
    for (int i = 0; i < seats; ++i) {
        const std::string uid = rt::toText(sectionSwitch()["uids"][i].orElse(PlayerHead::ANO_ID));
        const auto head = sheet.add(PlayerHead::borrow(uid, CirIconBase::SIZE_TYPE0));
        head->setMouseEvtFun(rt::handler(
            this, [uid] { Sections::actSection(UsrDetail::NAME, UsrDetail::createNormalParam(uid), NAME); }));
        head->moveTo(sheet.left() + i * pitch + (pitch - head->width()) / 2, UiBaseConfig::verSpace1());
        sheet.end = head->y() + head->height() + UiBaseConfig::verSpace2();
    }
    sheet.text(say("ywt_ranList_topFiveDes"));
    return {.title = say("ywt_ranList_topFiveTitle2"),
            .buttons = QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, say("ywt_ranList_topFiveClose"), "close"))};
}

} // namespace game
