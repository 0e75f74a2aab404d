#include "sections/dianmao/Dm_Card.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/DailyRewards.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

using Ui = UiBaseConfig;
using rules::RollCall;

bool Dm_Card::isHeld(int kind) { return bool(UPropList::instance().getPropKeyFromId(RollCall::cards[kind].propId)); }

bool Dm_Card::isTaken(int kind) { return UMission::instance().isMissComplete(RollCall::cards[kind].missId); }

void Dm_Card::resetCard(int kind, const Action& takeReward, const Action& renew, const rt::Point& size)
{
    kind_ = kind;
    takeReward_ = takeReward;
    renew_ = renew;
    size_ = size;
    refreshOn(UMission::instance(), rt::handler(this, &Dm_Card::refresh));
    refreshOn(UPropList::instance(), rt::handler(this, &Dm_Card::refresh));
    refresh();
}

void Dm_Card::refresh()
{
    widgets_.giveBackAll();
    removeAll();
    const RollCall::Card& card = RollCall::cards[kind_];
    const auto band = [&](double from, double share) {
        return rt::Rect{Ui::leftGap4(), from * size_.y, size_.x - 2 * Ui::leftGap4(), share * size_.y};
    };
    addChild(makeImage("fk_card0_1", NAME, {0, 0, size_.x, size_.y}));
    addLine(*this, QmTFStyle::Atv_Title, say(rt::textOf(card.tag, "_Tip")), band(0.02, 0.11), OnPaper::WINE);
    const auto picture = widgets_.keep(ObjIcon::borrow(), NAME);
    picture->resetObjIcon(GRwdCost::addPropToParam(card.propId, 1)[0], IconBase::SIZE_TYPE1);
    picture->unsetNum();
    centreIn(*picture, band(0.14, 0.31));
    addChild(picture);

    const rules::Standing player = MissCondition::standing();
    const int days = rules::Holdings(player).cardDays(card.propId, player.now);
    addLine(*this, QmTFStyle::Atv_Mainbody, say("Dm_CardDaily") + ConRwdListBase::instance().getStrById(card.rwdId),
            band(0.48, 0.1));
    addLine(*this, QmTFStyle::Atv_Mainbody,
            isHeld(kind_) ? say("Dm_CardDays", rt::record({{"num", days}})) : say("Dm_CardNone"), band(0.58, 0.1),
            isHeld(kind_) ? OnPaper::WINE : OnPaper::GREY);

    const char* state = !isHeld(kind_) ? "Dm_CardLook" : isTaken(kind_) ? "mail_rwdGetComplete" : "pay_claim";
    widgets_.keep(borrowButton(*this, QmButtonStyle::BtnE_V2, rt::textOf(card.tag, "_reward"), say(state),
                               band(0.7, 0.13), rt::handler(this, [this] { takeReward_(kind_); })),
                  NAME);
    widgets_.keep(borrowButton(*this, QmButtonStyle::BtnE_V2, rt::textOf(card.tag, "_renew"),
                               say(isHeld(kind_) ? "Dm_CardRenew" : "Dm_CardOpen"), band(0.84, 0.13),
                               rt::handler(this, [this] { renew_(kind_); }), QmBtnPm::COLOR_YELLOW),
                  NAME);
}

void Dm_Card::sclear()
{
    endSubscriptions();
    widgets_.giveBackAll();
    PooledSprite::sclear();
}

} // namespace game
