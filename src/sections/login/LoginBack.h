// The living painting behind the login screen, with the logo of the channel in it. The loading screen shows the same
// one, so that it goes on undisturbed.
#pragma once

#include "ani2d/Ani.h"
#include "utils/net/Net.h"

namespace game {

class LoginBack final : public rt::Counted
{
public:
    static constexpr auto NAME = "LoginBack";
    static LoginBack& instance() { return rt::singleton<LoginBack>(); }

    void init(rt::Sprite& container, int type = 0); // shows it there, behind everything
    void remove();                                  // takes it away and keeps it
    void dispose();

    // {basicAniID, basicAniBkID, resArr, processbk}, as the settings had it at the last init; there may be none.
    const rt::Value& bkCfgObj() const { return bkCfgObj_; }

private:
    friend LoginBack& rt::singleton<LoginBack>();
    LoginBack();

    void choose(int type);
    void onLogo(const NetAnswer& answer);
    void play();
    void fitLogo(double scale) const;

    rt::Value bkCfgObj_;
    rt::Key tmpName_;
    rt::Weak<rt::Sprite> contain_;
    rt::Ref<Ani> ani_;
    rt::Ref<rt::Image> logoImg_;
    bool isLoading_ = false;
};

} // namespace game
