// What every channel can be asked, and the one kind of event in which it answers.
#pragma once

#include "runtime/value/Event.h"

namespace game {

struct AneEvent : rt::Event
{
    static constexpr auto ANE_HANDLER = "ane_handler"; // the type of all

    using Kind = std::string_view;
    static constexpr Kind ANE_INIT_SUCESS = "ane_init_sucess", ANE_INIT_FAIL = "ane_init_fail";
    static constexpr Kind ANE_LOGIN_SUCESS_NOSIGN = "ane_login_sucess_nosign"; // the check has begun
    static constexpr Kind ANE_LOGIN_SUCESS = "ane_login_sucess";               // {uin, session, userName}
    static constexpr Kind ANE_LOGIN_FAIL = "ane_login_fail";                   // perhaps {msg}
    static constexpr Kind ANE_LOGIN_CANCEL = "ane_login_cancel", ANE_LOGIN_SIGNFAIL = "ane_login_signfail";
    static constexpr Kind ANE_LOGINOUT = "ane_logout"; // perhaps {isStartLogin}
    static constexpr Kind ANE_ACCOUNT_SWITCH = "ane_account_switch", ANE_UI_CLOSE = "ane_ui_close";
    static constexpr Kind ANE_USERCENTER_NO = "ane_usercenter_no", ANE_FORUMCENTER_NO = "ane_ForumCenter_no";
    static constexpr Kind ANE_LOGOUT_NO = "ane_logout_no", ANE_EXIT_NO = "ane_exit_no"; // the game does it by itself
    static constexpr Kind ANE_SHARE_SUCESS = "ane_share_sucess", ANE_SHARE_FAIL = "ane_share_fail";
    static constexpr Kind ANE_ERROR = "ane_error"; // {name} of what was asked without a configuration
    static constexpr Kind ANE_STARTLOADING = "start_loading", ANE_ENDLOADING = "end_loading"; // perhaps {delayTime}

    AneEvent(Kind aneType, std::string_view aneName, const rt::Value& data = {})
        : Event(ANE_HANDLER, data),
          aneType(aneType),
          aneName(aneName)
    {}

    Kind aneType;
    std::string_view aneName; // of who reports
};

struct AneConstants
{
    static constexpr auto USER_URL = "userURL"; // where a sign-in is checked
};

class IAne : public rt::Counted, public rt::EventDispatcher
{
public:
    virtual void initSDK(const rt::Value& item) = 0; // the channel's configuration, which is kept and not copied
    virtual void login() = 0;
    virtual void enterForumCenter() = 0;
    virtual void enterUserCenter() = 0;
    virtual void logout() = 0;
    virtual void exit() = 0;
    virtual void setData(const rt::Value& /*role*/, int /*type*/) {}
};

} // namespace game
