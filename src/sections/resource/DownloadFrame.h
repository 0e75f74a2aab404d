// The window of a download: what is fetched, a bar, and a text that scrolls when it is long. It stands for as long as
// this lives, and the player cannot close it.
#pragma once

#include "basic/component/processbar/CompPrcBar.h"
#include "basic/component/window/DownPubWin.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class DownloadFrame final : public rt::Counted
{
public:
    struct Texts
    {
        std::string title, tip, text, note = {};
    };
    DownloadFrame(rt::Sprite& contain, const Texts& texts);

    void setTip(const std::string& tip) const { tip_->setText(tip); }
    void setText(const std::string& text) const { text_->setText(text); } // of the same height
    void setShare(double share) const { bar_->setProcessVal(share); }

private:
    rt::Ref<QmTextfield> paragraph(const std::string& text);
    rt::Ref<rt::Node2D> inScrollIfLong(const rt::Ref<QmTextfield>& text);

    BorrowedGroups parts_;
    rt::Ref<QmTextfield> tip_, text_;
    rt::Ref<CompPrcBar> bar_;
};

} // namespace game
