// What the two small boxes on the map have in common: somebody speaks above a point, without a frame and without a
// shade, and nothing else opens until he is done.
#pragma once

#include "core/RunningWin.h"
#include "sections/message/MsgParam.h"

namespace game {

class MapMsgBox : public RunningWin
{
public:
    static constexpr auto BTN_CONFIRM = MsgParam::BTN_CONFIRM, BTN_CANCEL = MsgParam::BTN_CANCEL;

    TopBarType::Word getTopBarValue() const final { return Section::getTopBarValue() | TopBarType::BTN_HELP_HIDE; }
    BotBarType::Word getBottomBarValue() const final { return BotBarType::NONE; }
    bool dormant(const rt::Key&) final { return false; }
    bool screenMaskEnable() const final { return false; }
    bool onlyTells() const final { return param_ && param_->onlyTells(); }

protected:
    using RunningWin::RunningWin;

    MsgParam& param() const { return *param_; }
    static bool isOnTheMap(const rt::Key& cityKey); // the map would never arrive at another

    // --- All that it shows hangs on the anchor, and goes when the box stops.
    const rt::Ref<rt::Sprite>& anchor() const { return globalSpr_; }
    rt::Ref<rt::Sprite> makeSpeaker(double foot = 0); // his card, or without a text his head; or none
    int addAnimation();                               // if the record has one; gives its length in frames, else -1

    rt::Handler<void()> whileThisOneShows(std::function<void()> work) const; // for what the map calls back
    void closeAfter(int frames);                                             // with "confirm"
    void answer(const std::string& tag) const { param_->closeWith(tag, name(), true); }

    void runCurModFun() override;
    void stopCurModFun() override;

private:
    rt::Ref<MsgParam> param_;
    rt::Ref<rt::Sprite> globalSpr_;
};

} // namespace game
