// A player's round head by his uid. It fills when the server has told of him, and follows his changes.
//
//     const auto head = keep(PlayerHead::borrow(uid, CirIconBase::SIZE_TYPE1));
//     head->showOrHideUsrName(true);
//     head->setMouseEvtFun(rt::handler(this, &Ranking::showPlayer));
#pragma once

#include "basic/component/player/PlayerIcon.h"
#include "component/base/PooledSprite.h"
#include "runtime/app/Timer.h"
#include "utils/Subscriptions.h"

namespace game {

// Uid and size are fixed at construction, so another player needs another head. It holds its user
// info and its icon until sclear.
class PlayerHead final : public PooledSprite<PlayerHead>, private Subscriptions
{
public:
    static constexpr auto NAME = "PlayerHead", SYS_ID = "Sys", ANO_ID = "Anonymous";
    using Changed = rt::Handler<void(const std::string& uid)>;

    static rt::Ref<PlayerHead> getObject(const std::string& uid, int sizeType = 0, const Changed& changed = {})
    {
        return take(uid, sizeType, changed);
    }
    static void disObject(const rt::Ref<PlayerHead>& head) { giveBack(head); }
    explicit PlayerHead(std::string uid, int sizeType = 0, Changed changed = {});

    const std::string& uid() const { return uid_; }
    const rt::Ref<UsrInfo>& usrInfo() const { return info_; }
    bool idDef() const { return isDefault_; } // no news of him has come since it was made
    // Usable only until sclear, which empties icon_; the setters below that forward to the icon
    // have the same limit.
    PlayerIcon& icon() const { return *icon_; }

    using Handler = CirIconBase::Handler;
    void setMouseEvtFun(const Handler& click = {}, const Handler& down = {}, const Handler& up = {})
    {
        icon_->setMouseEvtFun(click, down, up);
    }
    void showOrHideUsrName(bool isShown);
    void setNamePosType(int type) { icon_->setNamePosType(type); }
    void setShowCityNum(bool isShown) { icon_->setShowCityNum(isShown); }
    void setForceShowVip(bool isForced) { icon_->setForceShowVip(isForced); }

    // Asking for the size stays possible after sclear and then gives 0.
    double width() const override { return icon_ ? icon_->width() : 0; }
    double height() const override { return width(); }

    void sclear() override;

private:
    void refresh();
    void onInfo(const std::string& uid);
    void onOwnData(const DataChange& change);

    const std::string uid_;
    const int sizeType_;
    // Called after a redraw caused by news from the list, not after one caused by the timer or the
    // own data.
    const Changed changed_;
    // Taken under NAME in the constructor and given back under the same NAME in sclear; null from
    // then on.
    rt::Ref<UsrInfo> info_;
    rt::Borrowed<PlayerIcon> icon_ = PlayerIcon::borrow();
    // showsName_ outlasts each redraw, so a name asked for before the info is known appears once
    // it comes.
    bool isDefault_ = true, showsName_ = false;
    // Filled only for the head of the user's own uid.
    std::optional<rt::Timer> timer_;
};

} // namespace game
