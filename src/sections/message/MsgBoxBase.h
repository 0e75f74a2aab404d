// What the two modal boxes have in common: they let nothing but the detail of an item open above them, and they put
// the parts of MsgPm together in the same way. Each has its own frame.
#pragma once

#include "basic/component/msg/MsgOptions.h"
#include "basic/component/msg/MsgText.h"
#include "basic/component/window/WinFrame.h"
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

protected:
    using Running::Running;

    virtual void refreshUi() = 0; // puts the frame into the top sprite; what it keeps goes with the box

    // --- For refreshUi
    MsgParam& param() const { return *param_; }
    bool hasFigure() const;
    struct Look
    {
        MsgText::Look text;
        bool titlesOptions = false;
    };
    FrameContents frameContents(const Look& look); // with the icon, unless there is a figure
    bool endsWithScrollingText() const { return endsWithScrollingText_; }

    void clickKeyBtnEvent(const std::string& tag) const { param_->closeWith(tag, name()); }

    void doSecAutoStart() final;
    void runCurModFun() final;
    void stopCurModFun() final;

private:
    rt::Ref<rt::Node2D> makeIcon();
    rt::Ref<MsgOptions> makeOptions();
    void onSelectedOption();

    rt::Ref<MsgParam> param_; // while it shows
    ResumeMark mark_;
    rt::Weak<MsgOptions> options_;
    bool endsWithScrollingText_ = false;
};

} // namespace game
