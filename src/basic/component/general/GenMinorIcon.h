// A slot of any size: for the holder of a post in a city, or for a piece of equipment.
//
//     const auto slot = keep(GenMinorIcon::borrow());
//     slot->init(GenMinorIcon::GEN, side);
//     holder ? slot->refreshCityGeneralNew(holder) : slot->refreshCityUnGeneralNew(kind);
#pragma once

#include "basic/component/icon/IconBase.h"
#include "component/base/PooledSprite.h"

namespace game {

class GenMinorIcon final : public PooledSprite<GenMinorIcon>
{
public:
    static constexpr auto NAME = "GenMinorIcon", GEN = "gen", EQU = "equ";
    static rt::Ref<GenMinorIcon> getGeneralMinorIcon() { return take(); }
    static void disGeneralMinorIcon(const rt::Ref<GenMinorIcon>& icon) { giveBack(icon); }

    static std::string equipTextName(int extType, int equType = 0); // the picture of an empty slot for such a piece

    void init(std::string_view kind, double side, const rt::Key& cellKey = {}); // it is empty then

    void refreshCityGeneralNew(const rt::Ref<General>& general);
    void refreshCityUnGeneralNew(int post); // 0 business, 1 agriculture, 2 medic, 3 star, 4 adviser
    void refreshEquProp(const rt::Ref<Prop>& prop);
    void refreshIconName(const std::string& name); // empty, with that name

    double width() const override { return side_; }
    double height() const override { return side_; }

    void sclear() override;

private:
    void showIcon(const rt::Ref<IconBase>& icon);

    double side_ = 0;
    std::string emptyPicture_;
    rt::Ref<IconBase> icon_;
};

} // namespace game
