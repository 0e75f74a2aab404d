// What the generals say before a story fight. "fightTalk" of the basic settings has "delayTime", for which a line
// stays unless the player taps, and by story a list of lines:
//
//     gid, team          who speaks; without a team he is sought in both
//     tip                his words
//     action, sound      played with them
//     toTeam, toPos      to whom he turns; with "walk" he also steps forward
#pragma once

#include "basic/component/msg/WordBubble.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/Places.h"
#include "sections/fightshowA/role/Fighter.h"

namespace game {

class TalkManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "TalkManager";
    static TalkManager& instance() { return rt::singleton<TalkManager>(); }

    void start(const std::string& talkId, const rt::Handler<void()>& ended); // at once, if there is no such talk
    void stop();                                                             // without the call

private:
    friend TalkManager& rt::singleton<TalkManager>();
    TalkManager() = default;

    rt::Ref<Fighter> speaker() const; // of the next line
    void showNext();
    void showPicture(const std::string& picture);
    void moveCamera(const field::Shot& shot);
    void turn(const rt::Ref<Fighter>& role, const rt::Value& line);
    void walk();
    void onCameraFrame();
    void showLine(const rt::Ref<Fighter>& role);
    void placeBubble();

    rt::Value talkData_;
    int wordIndex_ = 0, walkFrameIndex_ = 0;
    rt::Handler<void()> callBack_;
    field::Shot default_, target_;
    bool talkFinish_ = false;
    rt::Ref<Fighter> wordRole_, walkRole_;
    Appointment moving_{NAME}, walking_{NAME}, movingOn_{NAME}, following_{NAME};

    rt::Borrowed<WordBubble> wordBubble_;
    std::string words_;  // in it
    rt::Point bubbleAt_; // to which its tip points
    rt::Borrowed<QmImage> talkBackImg_;
    rt::Ref<rt::Quad> quad_; // takes the taps
};

} // namespace game
