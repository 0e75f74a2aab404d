// The service that delivers pushes to a phone. It also shows the game's own reminders on iOS, and clears them
// everywhere. Without its library nothing happens, and the answers are empty.
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

class JPushManager final : public rt::Counted
{
public:
    static constexpr auto LIBRARY = "com.kiv.jpush.JPushSdkMananger";
    static JPushManager& instance() { return rt::singleton<JPushManager>(); }

    rt::Value paramObj; // the channel's configuration, before init()
    bool isActive = false;
    bool isStop = false; // delivery is stopped whenever the game comes to the front

    void init(); // the service starts when the program is next invoked
    void start();
    void resume() const { binding_.call("resumePush"); }
    void stop() const; // never on iOS

    std::string getRegistrationID();
    bool isPushStopped() const { return binding_.call("isPushStopped").truthy(); }
    void setAlias(const std::string& name) const { binding_.call("setAlias", {name}); }
    void setTags(const rt::Value& tags) const { binding_.call("setTags", {tags}); }

    void addLocalNotification(int delayMs, const std::string& title, const std::string& content, int notifyId) const;
    void removeLocalNotification(int notifyId) const { binding_.call("removeLocalNotification", {notifyId}); }
    void clearLocalNotifications() const { binding_.call("clearLocalNotifications"); }
    void clearAllNotifications() const { binding_.call("clearAllNotifications"); }
    void setBadge(int value = 0) const;

private:
    friend JPushManager& rt::singleton<JPushManager>();
    JPushManager() = default;

    void onInvoke();
    void onActivate();
    void onDeactivate();

    NativeLibrary binding_;
    bool isStarted_ = false, isInit_ = false;
    std::string registrationId_;
};

} // namespace game
