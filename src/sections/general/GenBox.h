// The base of the pop-ups about one general. A box draws a sheet from its parameter each time it is started or
// uncovered, and keeps nothing when it is closed.
#pragma once

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/window/DownPubWin.h"
#include "core/ModWinBase.h"
#include "sections/general/GenSheet.h"

namespace game {

class GenBox : public ModWinBase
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
    static constexpr TopBarType::Word WEALTH = TopBarType::GAME_MONEY | TopBarType::USER_MONEY | TopBarType::FOOD;
    static constexpr Bars BARS_STAY{TopBarType::HAS_NO_EFFECT, BotBarType::HAS_NO_EFFECT},
        SHOWS_WEALTH{WEALTH, BotBarType::HAS_NO_EFFECT};
    GenBox(const rt::Key& name, const Bars& bars) : ModWinBase(name), bars_(bars) {}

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
    virtual Look draw(GenSheet& sheet) = 0;
    virtual void decorate(DownPubWin& /*frame*/, GenSheet& /*sheet*/) {} // once the frame stands around the sheet
    virtual void confirm() { close(); }
    virtual void onButton(const std::string& tag) { tag == QmBtnPm::BTN_KEY_CANCEL ? close() : confirm(); }

    void redraw();
    void close();
    rt::Ref<General> generalAt(const rt::Key& field) const { return sectionSwitch()[field].as<General>(); }
    rt::Key keyAt(const rt::Key& field) const { return keyOf(sectionSwitch()[field]); }
    // A button with a text of its own, which scripts find by the box's name and that key.
    rt::Value button(int color, const std::string& text, std::string_view tag, std::string_view key = {},
                     std::string_view sound = {}) const;

    void initUiFun() override;
    void disposeUiFun() override;
    void showFun() override;
    void hideFun() override;
    void runCurModFun() override { redraw(); }

private:
    void onClick(ButtonBase& button) { onButton(rt::toText(button.label())); }

    const Bars bars_;
    rt::Ref<DownPubWin> frame_;
};

} // namespace game
