// Tells a story over the world map, each part in a box of its own, and notes what the player answers. At the end it
// completes the story's mission, gives it up, or hands back to who began it.
//
//     Sections::actSection(AtvStoryPlayer::NAME, AtvStoryPlayer::createParam({}, storyId), NAME,
//                          {.ifRefused = Opening::HAND_BACK});
//
// basic/usrdtsystem/story/Story.h tells what a story is made of.
#pragma once

#include "basic/usrdtsystem/mission/Mission.h"
#include "basic/usrdtsystem/story/Story.h"
#include "core/ModWinBase.h"
#include "sections/message/MsgPm.h"

namespace game {

class AtvStoryPlayer final : public ModWinBase
{
public:
    static constexpr auto NAME = "AtvStoryPlayer";
    static AtvStoryPlayer& instance() { return rt::singleton<AtvStoryPlayer>(); }

    // A story may belong to no mission. One callback follows an end that goes on, the other one that cancels or gives
    // up; both come when the player has closed.
    using Callback = rt::Handler<void()>;
    static rt::Value createParam(const rt::Key& missId, const rt::Key& storyId, const Callback& mThreeFun = {},
                                 const Callback& cancelFun = {}, int startIndex = 0);
    static rt::Value createParamWith(const rt::Key& storyId, const rt::Value& words); // that its texts ask for
    rt::Ref<Story> story() const;                                                     // none while it tells none

    bool reset(const rt::Value& actPar) override;
    void initComplete() override;
    void disActPar(const rt::Value& actPar) override;
    bool tryDoEscapeEvtFun() override { return true; }
    bool screenMaskEnable() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend AtvStoryPlayer& rt::singleton<AtvStoryPlayer>();
    AtvStoryPlayer();
    ~AtvStoryPlayer() override;

    void disposeFun() override;

    // --- From part to part
    void showStory(int index);
    bool holds(const StPart& branch) const;
    void gotoNextStory();
    void endStory(int code);
    void fail(const std::string& why);

    // --- A message
    void showInfo(StPart& part);
    MsgPm::Option offerChoices(const StPart& part);
    void refreshCmpTimes();
    void msgBoxBtnClickBtnEvt(const std::string& tag);
    void noteAnswer(const StPart& part);

    struct Telling;
    rt::Ref<Telling> telling_;
};

} // namespace game
