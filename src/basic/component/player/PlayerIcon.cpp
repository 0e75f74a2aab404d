/*
 * Draws head, VIP mark and city count from one user info, and keeps that info so that a changed
 * option can redraw them at once.
 */
#include "basic/component/player/PlayerIcon.h"

#include "component/UiBaseConfig.h"

namespace game {

void PlayerIcon::resetUseIcon(const rt::Ref<UsrInfo>& info, int sizeType)
{
    info_ = info;
    showHead(info ? info->iconUrl() : "", info ? info->iconData() : "", sizeType);
    if (!info) return;
    // Forcing overrides both the local switch and the player's own choice, but a level of 0 still
    // shows no mark.
    if (info->vipLv() > 0 && (forceShowVip_ || (vipVisible_ && info->showVip()))) setVIP(info->vipLv());
    if (showCityNum_ && info->cityNum() > 0) setCityNum(info->cityNum());
}

void PlayerIcon::setUsrName(const std::string& name)
{
    showName(name);
    if (namePosType_ == NAME_RIGHT) name_->moveTo(width() + UiBaseConfig::leftGap3(), (height() - name_->height()) / 2);
}

void PlayerIcon::setNamePosType(int type)
{
    namePosType_ = type;
    // The text is copied first, since setUsrName replaces the field it is read from.
    if (name_) setUsrName(std::string(name_->text()));
}

void PlayerIcon::change(bool& option, bool isOn)
{
    // An unchanged option costs no redraw; one changed while hidden waits for the next reset.
    if (std::exchange(option, isOn) != isOn && showing()) resetUseIcon(info_, sizeType());
}

} // namespace game
