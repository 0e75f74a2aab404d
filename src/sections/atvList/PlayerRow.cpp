#include "sections/atvList/PlayerRow.h"

#include "basic/component/player/PName.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/component/player/RankMedal.h"
#include "utils/user/UserData.h"

namespace game {

using Ui = UiBaseConfig;

rt::Rect putPlayerRow(AtvPage& page, const rt::Rect& row, int place, const std::string& uid)
{
    page.putCard(row, uid == UserData::uid() ? "quest_ownRow" : "fk_card0_1");
    const rt::Rect number{row.x + Ui::leftGap3(), row.y, Ui::px(78), row.height};
    centreIn(*page.put(makeRankMedal(place, 0.85)), number);

    const double side = row.height - Ui::verSpace1();
    const auto head = page.put(PlayerHead::borrow(uid, CirIconBase::SIZE_TYPE1));
    centreIn(*head, {number.right(), row.y, side, row.height});

    const double left = number.right() + side + Ui::leftGap3();
    page.put(PName::borrow(), left, row.y + Ui::px(13))->resetPlayerName(uid, PName::STYLE_RANK_LIST_BAR_NAME);
    return {left, row.y + row.height / 2, row.right() - Ui::leftGap2() - left, row.height / 2 - Ui::verSpace1()};
}

} // namespace game
