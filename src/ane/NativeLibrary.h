// A native library that a build may lack, and the kinds of device that can have one.
//
//     if (library_.find("com.kiv.ane.tavin.TavinExtension")) library_.listen(rt::handler(this, &Wrapper::onStatus));
//     library_.callSDK("login");
#pragma once

#include "runtime/app/Device.h"

namespace game {

struct Phone
{
    static bool isIOS();
    static bool isAndroid();
    static bool isSupported() { return isIOS() || isAndroid(); }
};

class NativeLibrary
{
public:
    bool find(std::string_view name); // true when it was missing and is there now
    bool findOnPhone(std::string_view id) { return Phone::isSupported() && find(id); }
    void release();
    explicit operator bool() const { return bool(extension_); }

    void listen(const rt::EventHandler& handler, const rt::Key& type = rt::Extension::status) const;
    rt::Value constant(const rt::Key& name) const { return extension_->constant(name); }

    // Without the library these do nothing and give undefined. Its own errors reach the caller.
    rt::Value call(const rt::Key& name, const rt::Arguments& arguments = {}) const;
    rt::Value callSDK(const rt::Key& name, rt::Arguments arguments = {}) const; // its one entry, which takes a name

private:
    rt::Ref<rt::Extension> extension_;
};

} // namespace game
