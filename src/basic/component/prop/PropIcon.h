// The icon of an item: its picture and count, and for equipment its quality, its level and what has been done to it.
//
//     const auto icon = keep(PropIcon::borrow());
//     icon->resetPropIcon(prop, IconBase::SIZE_TYPE1);        none leaves it empty
#pragma once

#include "basic/component/icon/IconBase.h"

namespace game {

class PropIcon : public PooledDisplay<PropIcon, IconBase>
{
public:
    static constexpr auto NAME = "PropIcon";

    void resetPropIcon(const rt::Ref<Prop>& prop = {}, int sizeType = 0);
    const rt::Ref<Prop>& prop() const { return prop_; }
    void setProp(const rt::Ref<Prop>& prop) { resetPropIcon(prop, sizeType()); }

    void setLeftUpVTF(std::string_view text); // from top to bottom
    void unsetLeftUpVTF() { drop("leftUp"); }
    void setYLSign() { putSign("yl"); }
    void unsetYLSign() { drop("yl"); }

protected:
    void refreshUi() override;

    rt::Ref<Prop> prop_;
};

} // namespace game
