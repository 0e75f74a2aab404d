// The marquee: a dark band slides in below the top bar, the notices run through it one after the other, and it leaves.
//
//     WorldNotice::instance().addNotice(text, NAME);
//
// It is never opened as a screen. stop(true) takes it away at once.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "core/ModWinBase.h"
#include "runtime/display/Quad.h"
#include "sections/message/DelayedTexts.h"

#include <deque>

namespace game {

class WorldNotice final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static WorldNotice& instance() { return rt::singleton<WorldNotice>(); }

    // Nothing without a text or a module. A time lets it wait for about so many seconds less one.
    void addNotice(const std::string& msg, const rt::Key& module, int time = 0);

    void takeBack(const std::string& msg); // also while it runs; others run on

    static double bottomEdge(); // of the band: what lies above is covered for a while

    void stop(bool dispose) override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeFun() override;

private:
    friend WorldNotice& rt::singleton<WorldNotice>();
    WorldNotice() : ModWinBase(NAME) {}

    void showMsg(const std::string& msg);
    void doFrameFun();
    void slideIn();
    void slideOut();
    void beginText();

    DelayedTexts delayed_{NAME, rt::handler(this, &WorldNotice::showMsg)};
    std::deque<std::string> textArr_;
    rt::Ref<rt::Quad> back_;
    rt::Ref<QmTextfield> notice_; // empty between two texts
    double elapsed_ = 0;          // since the last step
    int curFrame_ = 0;            // of the slide
    bool backIsReady_ = false;
};

} // namespace game
