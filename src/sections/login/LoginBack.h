// The living painting behind the login screen. The loading screen shows the same one, so that it goes on undisturbed.
#pragma once

#include "ani2d/Ani.h"

namespace game {

class LoginBack final : public rt::Counted
{
public:
    static constexpr auto NAME = "LoginBack";
    static LoginBack& instance() { return rt::singleton<LoginBack>(); }

    void init(rt::Sprite& container); // shows it there, behind everything
    void remove();                    // takes it away and keeps it
    void dispose();

private:
    friend LoginBack& rt::singleton<LoginBack>();
    LoginBack() = default;

    rt::Ref<Ani> ani_;
};

} // namespace game
