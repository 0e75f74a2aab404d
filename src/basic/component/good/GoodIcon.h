// The icon of a good in a shop.
//
//     const auto icon = keep(GoodIcon::borrow());
//     icon->resetGoodIcon(good, IconBase::SIZE_TYPE1);
#pragma once

#include "basic/component/icon/IconBase.h"
#include "basic/usrdtsystem/good/Good.h"

namespace game {

class GoodIcon final : public PooledDisplay<GoodIcon, IconBase>
{
public:
    static constexpr auto NAME = "GoodIcon";

    // Without a good the icon keeps its back and shows no picture.
    void resetGoodIcon(const rt::Ref<Good>& good = {}, int sizeType = 0);
    const rt::Ref<Good>& good() const { return good_; }
    void setGood(const rt::Ref<Good>& good) { resetGoodIcon(good, sizeType()); }

    // A redraw works the signs and the name out from the good again, so calls that change them by
    // hand belong after the reset, as GoodCard does with unsetName().
    void setPreView();
    void unsetPreView() { drop("preview"); }
    void setName(const std::string& name) { putNameLabel(name); }
    void unsetName() { dropNameLabel(); }
    void setLmtEdt() { putSign("limited"); }
    void unsetLmtEdt() { drop("limited"); }

protected:
    void refreshUi() override;
    // Asked for by IconBase::refreshUi() during the reset, when good_ is already the new one.
    std::string getBackSytle() const override;

private:
    bool showsQuality() const;

    rt::Ref<Good> good_;
};

} // namespace game
