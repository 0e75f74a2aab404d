// A few words of help in a bubble above everything, until the next tap. Short ones leave by themselves too, since
// nobody has asked for them:
//
//     const rt::Point top = button->localToStage(button->width() / 2, 0);
//     SmallHelp::showCustSmallTipHelp(Languages::getLanguage("xiuzhengTip"), top.x, top.y);
#pragma once

#include "basic/component/msg/WordBubble.h"
#include "utils/DelayCall.h"

namespace game {

class SmallHelp final : public rt::Counted
{
public:
    static constexpr auto NAME = "SmallHelp";
    static SmallHelp& instance() { return rt::singleton<SmallHelp>(); }

    // The place is on the stage. A second bubble takes the place of the first. With leftBy it stands so far to the left
    // of the place, where others stand above that.
    static void showCustSmallTipHelp(const std::string& text, double x, double y)
    {
        instance().show(text, x, y, false);
    }
    static void showLongSmallTipHelp(const std::string& text, double x, double y, double leftBy = 0)
    {
        instance().show(text, x, y, true, leftBy);
    }
    bool showing() const { return bool(bubble_); }
    void hide();

private:
    friend SmallHelp& rt::singleton<SmallHelp>();
    SmallHelp() = default;

    void show(const std::string& text, double x, double y, bool isWide, double leftBy = 0);
    void onTouch(const rt::Key& key, const rt::Key& type);

    rt::Borrowed<WordBubble> bubble_;
    DelayCall::Key leaving_ = 0;
};

} // namespace game
