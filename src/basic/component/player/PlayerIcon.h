// The round head of a player, from what is known of him now. A PlayerHead holds one and keeps it up to date.
#pragma once

#include "basic/component/player/UidIcon.h"
#include "basic/usrdtsystem/otherclass/UsrInfo.h"

namespace game {

class PlayerIcon final : public PooledDisplay<PlayerIcon, UidIcon>
{
public:
    static constexpr auto NAME = "PlayerIcon";
    enum NamePos
    {
        NAME_BELOW,
        NAME_RIGHT
    };

    void resetUseIcon(const rt::Ref<UsrInfo>& info, int sizeType = 0);

    // --- All of these outlast a reset.
    void setUsrName(const std::string& name);
    void unsetUsrName() { unsetNickName(); }
    void setNamePosType(int type);
    void setShowCityNum(bool isShown) { change(showCityNum_, isShown); }
    void setVipVisible(bool isVisible) { change(vipVisible_, isVisible); } // if he himself shows it
    void setForceShowVip(bool isForced) { change(forceShowVip_, isForced); }

private:
    using UidIcon::refreshNickName;
    void change(bool& option, bool isOn);

    rt::Ref<UsrInfo> info_;
    int namePosType_ = NAME_BELOW;
    bool showCityNum_ = true, vipVisible_ = true, forceShowVip_ = false;
};

} // namespace game
