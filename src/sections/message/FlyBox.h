// Short notices that need no answer: each rises on a ribbon through the middle of the screen, grows and fades out. New
// ones push from below.
//
//     FlyBox::addFlyMsg(Languages::getLanguage("server_full"), NAME);
#pragma once

#include "basic/component/bar/QmFlyBar.h"
#include "utils/DelayCall.h"
#include "utils/user/UserData.h"

#include <deque>

namespace game {

class FlyBox final : public rt::Counted
{
public:
    static constexpr auto NAME = "FlyBox";
    static FlyBox& instance() { return rt::singleton<FlyBox>(); }

    // Not while screens are silent. A time lets it wait for about so many seconds less one.
    static void addFlyMsg(const std::string& msg, const rt::Key& module, int time = 0);

private:
    friend FlyBox& rt::singleton<FlyBox>();
    FlyBox() = default;

    struct Delayed
    {
        std::string text;
        int ticks;
    };
    void delay(const std::string& text, int ticks);
    void onSecond();
    void enqueue(const std::string& text);
    void onState(UserDataState state);

    void onFrame();
    void launch();
    void rise() const;
    void fade();
    void spread() const;

    std::vector<Delayed> delayed_;
    DelayCall::Key clock_ = 0, frames_ = 0;
    std::deque<std::string> waiting_;
    std::vector<rt::Borrowed<QmFlyBar>> bars_; // the oldest first: it stands highest
};

} // namespace game
