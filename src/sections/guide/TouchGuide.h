// Runs the guides of TouchGuideManager, whose header tells what they are and how they are started.
#pragma once

#include "sections/guide/GuidePointer.h"
#include "utils/Subscriptions.h"
#include "utils/user/UserData.h"

namespace game {

class Section;

class TouchGuide final : public rt::Counted, private Subscriptions
{
public:
    static constexpr auto NAME = "TouchGuideManager";
    static TouchGuide& instance() { return rt::singleton<TouchGuide>(); }

    void enter(); // into TouchGuideManager

private:
    friend TouchGuide& rt::singleton<TouchGuide>();
    TouchGuide() = default;

    void show(const rt::Key& id);
    void start(const rt::Value& steps);
    void nextStep();
    void stop();

    void onFrame();
    rt::Ref<Section> screen() const;
    bool isClosed(); // since the last frame
    std::optional<rt::Rect> targetOn(Section& screen) const;
    void point(const std::optional<rt::Rect>& target);
    void dropPointer();

    bool touchInfo(const rt::Key& key, const rt::Key& module, int x, int y);
    void onAnyTouch(const rt::Key& key, const rt::Key& type);
    void onState(UserDataState state);

    rt::Value steps_; // those still to come
    rt::Value last_;  // the one before this
    struct Step
    {
        bool hasBegun = false;                 // on its screen
        bool hasTurn = false;                  // there, until he leaves it: others may speak when he is back
        bool wasOpen = false;                  // that screen, in the last frame
        bool isTapped = false, isDone = false; // since the last frame: anywhere, and as it expects
        int waitedMs = 0, missingMs = 0, awayMs = 0, strayTaps = 0;
    } step_;
    bool isRunning_ = false; // also while he is elsewhere
    rt::Ref<GuidePointer> pointer_;
};

} // namespace game
