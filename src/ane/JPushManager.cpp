#include "ane/JPushManager.h"

#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace game {

// --- Life

void JPushManager::init()
{
    if (binding_ || rt::lowerCase(rt::Facts::instance().system).find("iphone os 8") != std::string::npos) return;
    binding_.find(LIBRARY);
    auto& app = rt::App::instance();
    app.addEventListener(rt::App::invoke, rt::handler(this, &JPushManager::onInvoke));
    app.addEventListener(rt::App::activate, rt::handler(this, &JPushManager::onActivate));
    app.addEventListener(rt::App::deactivate, rt::handler(this, &JPushManager::onDeactivate));
    app.addEventListener(rt::App::exiting, rt::handler(this, &JPushManager::onDeactivate));
}

void JPushManager::start()
{
    if (!binding_ || (Phone::isIOS() && paramObj.isNothing()) || std::exchange(isInit_, true)) return;
    const bool isProduction = paramObj["isProduction"].truthy();
    binding_.call("init", Phone::isIOS() ? rt::Arguments{!isProduction, paramObj["jpushAppkey"], paramObj["VersionsID"],
                                                         isProduction, paramObj["isIDFA"].truthy()}
                                         : rt::Arguments{isProduction});
}

void JPushManager::stop() const
{
    if (!Phone::isIOS()) binding_.call("stopPush");
}

// Nobody needs pushes while he plays.
void JPushManager::onInvoke()
{
    if (!binding_ || std::exchange(isStarted_, true)) return;
    start();
    stop();
}

void JPushManager::onActivate()
{
    if (isStop) stop();
    isActive = true;
}

void JPushManager::onDeactivate()
{
    resume();
    isActive = false;
}

// --- Requests

std::string JPushManager::getRegistrationID()
{
    if (registrationId_.empty()) registrationId_ = binding_.call("getRegistrationID").text();
    return registrationId_;
}

void JPushManager::addLocalNotification(int delayMs, const std::string& title, const std::string& content,
                                        int notifyId) const
{
    if (content.empty() || content == "undefined") return;
    binding_.call("addLocalNotification",
                  Phone::isIOS() ? rt::Arguments{delayMs / 1000, "开启应用", content, notifyId, rt::textOf(notifyId)}
                                 : rt::Arguments{delayMs, title, content, notifyId, "{uid:XXX}"});
}

void JPushManager::setBadge(int value) const
{
    rt::attempt([&] { return binding_.call("setBadge", {value}); }, rt::Value());
}

} // namespace game
