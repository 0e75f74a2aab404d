// Short notices that need no answer: each rises on a ribbon through the middle of the screen, grows and fades out. New
// ones push from below.
//
//     FlyBox::addFlyMsg(Languages::getLanguage("server_full"), NAME);
#pragma once

#include "basic/component/bar/QmFlyBar.h"
#include "sections/message/DelayedTexts.h"

#include <deque>

namespace game {

class FlyBox final : public rt::Counted
{
public:
    static constexpr auto NAME = "FlyBox";
    static FlyBox& instance() { return rt::singleton<FlyBox>(); }

    // Not while screens are silent. A time lets it wait for about so many seconds less one.
    static void addFlyMsg(const std::string& msg, const rt::Key& module, int time = 0);
    // That a request has no answer yet. Not once the connection is lost, since then none will come.
    static void addUnheardMsg(const std::string& msg, const rt::Key& module);
    bool isFlying() const { return !waiting_.empty() || !bars_.empty(); }
    static double endY(); // where they fade out

private:
    friend FlyBox& rt::singleton<FlyBox>();
    FlyBox() = default;

    void enqueue(const std::string& text);
    void onState(UserDataState state);

    void onFrame();
    void launch();
    void rise() const;
    void fade();
    void spread() const;

    struct Flying
    {
        rt::Borrowed<QmFlyBar> bar;
        bool isFading = false;
    };
    DelayedTexts delayed_{NAME, rt::handler(this, &FlyBox::enqueue)};
    DelayCall::Key frames_ = 0;
    double elapsed_ = 0; // since the last step, which is due when it reaches the frame rate
    std::deque<std::string> waiting_;
    std::vector<Flying> bars_; // the oldest first: it stands highest
};

} // namespace game
