/*
 * Keeps an icon in step with the user info of one uid. The constructor draws what is known, then
 * subscribes; news, changes of the own data and a timer all lead to the same refresh, and sclear
 * ends these before it lets go of icon and info.
 */
#include "basic/component/player/PlayerHead.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

constexpr int ownInterval = 5000; // ms: the number of his cities changes without a word to the head

} // namespace

PlayerHead::PlayerHead(std::string uid, int sizeType, Changed changed)
    : uid_(std::move(uid)),
      sizeType_(sizeType),
      changed_(std::move(changed)),
      info_(UsrInfoList::instance().getUsrInfo(NAME, uid_))
{
    addChild(icon_.ref());
    refresh();
    const UsrInfoList::Callback onChange = rt::handler(this, &PlayerHead::onInfo);
    UsrInfoList::instance().registUsrInfoChanged(uid_, onChange);
    atEnd([uid = uid_, onChange] { UsrInfoList::instance().deleteUsrInfoChanged(uid, onChange); });
    // Heads of other players stop here and rely on the list's callback alone.
    if (uid_ != UserData::uid()) return;
    watchUserData(rt::handler(this, &PlayerHead::onOwnData));
    timer_.emplace(ownInterval, 0, rt::handler(this, &PlayerHead::refresh)).start();
}

void PlayerHead::showOrHideUsrName(bool isShown)
{
    showsName_ = isShown;
    // Without info or a nickname the label is removed; showsName_ keeps the wish, and the next
    // refresh tries again.
    const std::string name = isShown && info_ ? info_->nickName() : "";
    name.empty() ? icon_->unsetUsrName() : icon_->setUsrName(name);
}

void PlayerHead::refresh()
{
    icon_->resetUseIcon(info_, sizeType_);
    showOrHideUsrName(showsName_);
}

void PlayerHead::onInfo(const std::string& uid)
{
    if (uid != uid_) return;
    refresh();
    // Cleared before the callback, so that a listener asking idDef() gets false.
    isDefault_ = false;
    changed_(uid);
}

void PlayerHead::onOwnData(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    // The first field found redraws the whole head, so several changed fields cost one refresh.
    for (const char* field : {"vipIntegral", "iconId", "iconData", "nickName"})
        if (!change.value[field].isUndefined()) return refresh();
}

void PlayerHead::sclear()
{
    // Subscriptions and timer end before the icon goes, because refresh uses icon_ without a
    // check.
    endSubscriptions();
    timer_.reset();
    icon_.reset();
    if (info_) UsrInfoList::instance().disposeUsrInfo(NAME, std::exchange(info_, nullptr));
    Sprite::sclear();
}

} // namespace game
