#include "utils/ApplicationError.h"

#include "runtime/app/App.h"
#include "utils/Cookie.h"

namespace game {

namespace {

const rt::Key loginState{"loginState"}, clearCash{"clearCash"};

rt::Value guardRecord() { return Cookie::basic().ensure("appCheck"); }

void markAsWiped()
{
    guardRecord().set(clearCash, 1);
    guardRecord().set(loginState, ApplicationError::LOGINSTATEE);
    Cookie::forceFlush();
}

void onOrderlyEnd()
{
    if (guardRecord()[loginState] != ApplicationError::LOGINSTATES) return;
    guardRecord().set(loginState, ApplicationError::LOGINSTATEE);
    Cookie::forceFlush();
}

} // namespace

void ApplicationError::addLoginState(LoginState state)
{
    guardRecord().set(loginState, state);
    if (state == LOGINSTATEE) guardRecord().set(clearCash, 0);
    if (state == LOGINSTATES) rt::App::instance().atEnd(&onOrderlyEnd);
    Cookie::flush();
}

void ApplicationError::openCheck(const Shell& shell)
{
    if (guardRecord()[loginState] != LOGINSTATES) return;
    if (guardRecord()[clearCash].truthy()) return shell.tell("app_error_reget");
    shell.ask("app_error_clearCach", rt::handler(&rt::App::instance(), [shell] {
                  markAsWiped(); // the wipe itself may be cut short
                  shell.wipe();
                  markAsWiped(); // it took the settings with it
                  shell.exit();
              }));
}

} // namespace game
