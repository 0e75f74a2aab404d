// The maker's extension for local notifications on iOS. Where it is missing or fails, nothing happens.
#pragma once

#include "ane/NativeLibrary.h"
#include "runtime/value/Convert.h"

namespace game {

class KivNotification final
{
public:
    static constexpr auto EXTENSION_ID = "com.kiv.ane.kivNotification";
    static KivNotification& manager() { return rt::singleton<KivNotification>(); }
    // The only search: the manager is made once, so an extension not found here stays missing
    // until the program ends. Off iOS and Android it is not looked for at all.
    KivNotification() { context_.findOnPhone(EXTENSION_ID); }

    void showNotification(const std::string& message, double fireDate, const std::string& infoName,
                          const std::string& infoKey, int badge, const std::string& lounchButtonLabel = "Launch",
                          const rt::Value& soundURL = nullptr) const
    {
        // The extension takes the button's label second, unlike this method, where it has a
        // default and so must stand near the end.
        ask("showNotification", {message, lounchButtonLabel, fireDate, infoName, infoKey, badge, soundURL});
    }
    void cancelLocalNotification(const std::string& key) const { ask("cancelLocalNotification", {key}); }
    void cancelAllLocalNotifications() const { ask("cancelAllLocalNotifications"); }
    int getBadge() const { return rt::toInt(ask("getBadge")); }
    void setBadge(int badge) const { ask("setBadge", {badge}); }

private:
    // Two kinds of failure give the same undefined: a missing extension, through
    // NativeLibrary::call(), and an error of its own, which attempt() catches.
    rt::Value ask(const rt::Key& function, const rt::Arguments& arguments = {}) const
    {
        return rt::attempt([&] { return context_.call(function, arguments); }, rt::Value());
    }

    NativeLibrary context_;
};

} // namespace game
