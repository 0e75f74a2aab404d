// The box at the foot of a selection: a line of text above a row of buttons. It springs up when it is shown.
//
//     confirm_ = keep(BtnListBox::borrow());
//     confirm_->resetBtnListBox(title, {}, rt::handler(this, &Picker::onButton), width);      cancel and confirm
//     confirm_->setY(UiBaseConfig::stageH() - confirm_->height());                            the text stands above
#pragma once

#include "basic/component/back/BackGround.h"
#include "basic/component/bar/MsgFlyTip.h"
#include "basic/component/button/QmBtnList.h"
#include "component/base/SpringOpen.h"

namespace game {

class BtnListBox final : public PooledDisplay<BtnListBox>
{
public:
    static constexpr auto NAME = "BtnListBox";
    static constexpr auto BTN_KEY_CANCEL = "cancel", BTN_KEY_CONFIRM = "confirm",
                          BTN_KEY_BATCH_TO_FIGHT = "batchToFight";
    using Click = rt::Handler<void(const std::string& tag)>;

    std::string extKey; // before the tag in the keys of its own buttons: scripts find "extKeyconfirm_buttonBk"

    // The buttons are a row of QmBtnPm. Without a width it is as wide as the stage.
    void resetBtnListBox(std::string_view title = {}, const rt::Value& buttonList = {}, const Click& click = {},
                         double modStageW = -1);
    void resetBatchToFightBox(std::string_view title = {}, const Click& click = {}, double modStageW = -1,
                              bool oneKeyToFight = false); // with a third button between the two
    void setUpText(std::string_view text);                 // none: no bar for it
    void setBtnClickEnable(int index, bool isEnabled);
    void setClickBtnCallBack(const Click& click) { click_ = click; }
    void forcePlayAni();

    double width() const override { return width_; }
    double height() const override;

protected:
    void initUiFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    rt::Value button(int color, const std::string& name, const char* tag) const;
    rt::Value cancelButton() const;
    rt::Value confirmButton() const;
    void onButton(ButtonBase& button);

    double width_ = 0;
    Click click_;
    rt::Ref<rt::Sprite> spring_, main_; // the first stands on the lower edge, from which the box grows
    rt::Borrowed<BackGround> ground_;
    rt::Borrowed<MsgFlyTip> titleBar_;
    rt::Borrowed<QmBtnList> buttons_;
    SpringOpen opening_;
};

using DownConfirmBox = BtnListBox;

} // namespace game
