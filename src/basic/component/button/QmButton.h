// The button of all screens. Its style gives it picture, size and words; variants of the style are its colours:
//
//     const auto ok = keep(QmButton::borrow(QmButtonStyle::BtnC_V2, "Shop_ok"));     in a window, which gives it back
//     ok->setText(Languages::getLanguage("btn_sure"));
//     ok->setMouseEvtFun(rt::handler(this, &Shop::onOk));
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/button/ButtonBase.h"
#include "basic/component/button/QmButtonStyle.h"

namespace game {

class QmButton final : public ButtonBase
{
public:
    static constexpr auto NAME = "QmButton";

    // Scripts and guides find it as "extKey_buttonBk", without a key as "buttonBk", in the module "ButtonBase".
    static rt::Ref<QmButton> getQmButton(const rt::Key& style, std::string_view extKey = {});
    static void disQmButton(const rt::Ref<QmButton>& button);
    static rt::Borrowed<QmButton> borrow(const rt::Key& style, std::string_view extKey = {});

    int curType() const { return curType_; }
    void setType(int type);                   // one that the style does not have is 0
    void resetBtnStyle(const rt::Key& style); // in the same variant

    // A small cap waves beside the button if there is something to do now. Judged once; without a judge it goes.
    void showAniFun(const rt::Handler<bool()>& judge);

    void sclear() override;

protected:
    rt::Key touchKey() const override;

private:
    void apply(const rt::Value& element);
    void applyVariant();

    int curType_ = 0;
    rt::Value style_;
    rt::Ref<Ani> hint_;
};

} // namespace game
