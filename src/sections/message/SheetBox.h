// The base of small forms and of the pop-ups about one general: a frame that rises from the bottom around a sheet. A
// box draws its sheet from its parameter each time it is started or uncovered, and keeps nothing when it is closed.
#pragma once

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/window/DownPubWin.h"
#include "core/RunningWin.h"
#include "core/TopBars.h"
#include "sections/message/Sheet.h"

namespace game {

class SheetBox : public RunningWin
{
public:
    void stop(bool /*dispose*/) override { release(); }
    TopBarType::Word getTopBarValue() const override { return bars_.top; }
    BotBarType::Word getBottomBarValue() const override { return bars_.bottom; }

protected:
    struct Bars
    {
        TopBarType::Word top;
        BotBarType::Word bottom;
    };
    static constexpr Bars BARS_STAY{TopBarType::HAS_NO_EFFECT, BotBarType::HAS_NO_EFFECT},
        SHOWS_WEALTH{TopBars::WEALTH, BotBarType::HAS_NO_EFFECT},
        SHOWS_PLAYER{TopBars::WEALTH_AND_NAME, BotBarType::NONE};
    SheetBox(const rt::Key& name, const Bars& bars) : RunningWin(name), bars_(bars) {}

    struct Look
    {
        std::string title;
        rt::Value buttons = QmBtnPm::getCancelConfirmBtns();
        rt::Ref<General> general = {}; // whose head crowns the frame
        bool asFigure = false;         // or his half body, if he has one
        rt::Ref<rt::Node2D> icon = {}; // without a general
        rt::Key helpId = {};
        bool showLine = true;
    };
    virtual Look draw(Sheet& sheet) = 0;
    virtual void decorate(DownPubWin& /*frame*/, Sheet& /*sheet*/) {} // once the frame stands around the sheet
    virtual void confirm() { close(); }
    virtual void onButton(const std::string& tag) { tag == QmBtnPm::BTN_KEY_CANCEL ? close() : confirm(); }

    void redraw();
    void close();
    const rt::Value& price() const { return price_; } // that the player sees
    rt::Ref<General> generalAt(const rt::Key& field) const { return sectionSwitch()[field].as<General>(); }
    rt::Key keyAt(const rt::Key& field) const { return keyOf(sectionSwitch()[field]); }
    rt::Value ownButtons(bool withCancel = true) const; // which scripts tap as "NAME_cancel" and "NAME_confirm"
    void refuse(const rt::Key& whyKey) const;
    // Stars out the forbidden words in the field. With any of them it refuses and gives nothing.
    std::optional<std::string> decentWords(TextBox& field, std::string_view typed, const rt::Key& whyKey) const;
    // A button with a text of its own, which scripts find by the box's name and that key.
    rt::Value button(int color, const std::string& text, std::string_view tag, std::string_view key = {},
                     std::string_view sound = {}) const;

    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override { redraw(); }

private:
    void onClick(ButtonBase& button) { onButton(rt::toText(button.label())); }

    const Bars bars_;
    rt::Ref<DownPubWin> frame_;
    rt::Value price_;
};

// A box with fields: what is typed stays while another screen covers it.
class FormBox : public SheetBox
{
protected:
    using SheetBox::SheetBox;

    void runCurModFun() override
    {
        drawn_ = sectionSwitch();
        SheetBox::runCurModFun();
    }
    void doSecAutoStart() override
    {
        if (sectionSwitch().identity() != drawn_.identity()) resetCurModule();
    }

private:
    rt::Value drawn_;
};

} // namespace game
