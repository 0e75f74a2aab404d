// What the two modal boxes have in common: they let nothing but the detail of an item open above them, and they note
// what the player chooses. Each has its own frame; a MsgPage fills them both.
#pragma once

#include "basic/component/msg/MsgPage.h"
#include "core/DownPopWinMod.h"
#include "core/ResumeMark.h"
#include "core/RunningWin.h"
#include "sections/message/MsgParam.h"

namespace game {

class MsgBoxBase : public Running<DownPopWinMod>
{
public:
    static constexpr auto BTN_CONFIRM = MsgParam::BTN_CONFIRM, BTN_CANCEL = MsgParam::BTN_CANCEL;
    static constexpr auto MSG_OPTION_GROUP_NAME = "MsgBoxOptions";

    // Of the box that is open, which is drawn anew; nothing while there is none.
    void resetCostPm(const MsgPm::Cost& costPm);
    void resetRwdPm(const MsgPm::Rwd& rwdPm);

    bool dormant(const rt::Key& nextSecName) override;
    bool tryDoEscapeEvtFun() override;
    bool onlyTells() const final { return param_ && param_->onlyTells(); }

protected:
    using Running::Running;

    virtual void refreshUi() = 0; // puts the frame into the top sprite; what it keeps goes with the box
    virtual void unsetUi() = 0;   // gives back the rest

    // --- For refreshUi
    MsgParam& param() const { return *param_; }
    bool hasTextOnly() const; // which is larger then
    rt::Ref<MsgOptions> makeOptions();
    rt::Value numberedButtons() const; // scripts find them as "MsgBox_0" and so on, unless they have keys of their own

    void clickKeyBtnEvent(const std::string& tag) const { param_->closeWith(tag, name()); }

    void doSecAutoStart() final;
    void runCurModFun() final;
    void stopCurModFun() final;

private:
    void onSelectedOption();

    rt::Ref<MsgParam> param_; // while it shows
    ResumeMark mark_;
    rt::Weak<MsgOptions> options_;
};

} // namespace game
