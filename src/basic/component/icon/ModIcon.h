// The icon of a feature of the game.
//
//     const auto icon = keep(ModIcon::borrow());
//     icon->resetModIcon(ModIcon::JIUDAN_DANLU, IconBase::SIZE_TYPE1);
//     icon->setLv(level + 1);
#pragma once

#include "basic/component/icon/IconBase.h"

namespace game {

class ModIcon final : public PooledDisplay<ModIcon, IconBase>
{
public:
    static constexpr auto NAME = "ModIcon";

    enum Feature // any other has no picture
    {
        ZHAOXIAN_QIUXIAN,
        ZHAOXIAN_WEICAI,
        ZHAOXIAN_SANGU,
        JIUDAN_JIUFANG,
        JIUDAN_DANLU,
        YAN_WU_TAI
    };
    void resetModIcon(int modType = 0, int sizeType = 0)
    {
        modType_ = modType;
        resetIconBase(sizeType);
        setIconImg(getModIconImgUrl());
    }
    void setModType(int modType) { resetModIcon(modType, sizeType()); }
    std::string getModIconImgUrl() const
    {
        return std::size_t(modType_) < pictures.size() ? pictures[std::size_t(modType_)] : "";
    }

private:
    static constexpr std::array pictures{
        "icon_zhaoxian_qiuxian", "icon_zhaoxian_weicai", "icon_zhaoxian_sangu", "jiu", "dan", "icon_mainbtn_pvp"};

    int modType_ = -1;
};

} // namespace game
