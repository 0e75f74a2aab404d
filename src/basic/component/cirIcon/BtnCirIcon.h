// A round button with a caption, as they stand around a city.
//
//     const auto button = keep(BtnCirIcon::borrow());
//     button->extKey = "CityMini";                                     scripts find it as "CityMini_BtnCirIcon_touchBk"
//     button->resetBtnCirIcon(BtnCirIcon::TYPE_SPY, Languages::getLanguage("city_spy"));
//     button->setMouseEvtFun(rt::handler(this, &CityMini::spy));
#pragma once

#include "basic/component/cirIcon/CirIconBase.h"

namespace game {

class BtnCirIcon final : public PooledDisplay<BtnCirIcon, CirIconBase>
{
public:
    static constexpr auto NAME = "BtnCirIcon";

    enum Type // any other has no picture
    {
        TYPE_BTN_FIGHT,
        TYPE_BTN_GENERAL,
        TYPE_SPY,
        TYPE_SOURCE,
        TYPE_BTN_DIAOBING,
        TYPE_BTN_BANJIA,
        TYPE_BTN_GUANZHAN,
        TYPE_BTN_BANGZHAN,
        TYPE_BTN_XUANZHAN,
        TYPE_BTN_QIXI,
        TYPE_BTN_REFRESH,
        TYPE_BTN_YANWUTAI,
        TYPE_BTN_FENGHOU
    };
    std::string extKey; // before the first reset
    void resetBtnCirIcon(int type, const std::string& caption, int sizeType = 0);

    void setUpRightText(const std::string& text); // it outlasts a reset
    void unsetUpRightText() { setUpRightText(""); }

private:
    rt::Key touchKey() const override { return rt::Key(rt::textOf(extKey, "_", NAME, "_touchBk")); }

    std::string upRightText_;
};

} // namespace game
