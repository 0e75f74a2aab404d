/*
 * Tells the kind of device from the system's name and passes calls to an extension, if one was
 * found.
 */
#include "ane/NativeLibrary.h"

#include "runtime/app/Facts.h"

namespace game {

bool Phone::isIOS() { return rt::Facts::instance().system.find("iPhone") != std::string::npos; }

bool Phone::isAndroid() { return rt::Facts::instance().system.find("Linux") != std::string::npos; }

bool NativeLibrary::find(std::string_view name)
{
    // Searches only while none is held: true on the call that finds it, false on later ones.
    return !extension_ && (extension_ = rt::Device::instance().findExtension(name));
}

void NativeLibrary::release()
{
    if (extension_) std::exchange(extension_, nullptr)->dispose();
}

void NativeLibrary::listen(const rt::EventHandler& handler, const rt::Key& type) const
{
    // Needs an earlier find() that succeeded; unlike call(), it does not check.
    extension_->addEventListener(type, handler);
}

rt::Value NativeLibrary::call(const rt::Key& name, const rt::Arguments& arguments) const
{
    return extension_ ? extension_->call(name, arguments) : rt::Value();
}

rt::Value NativeLibrary::callSDK(const rt::Key& name, rt::Arguments arguments) const
{
    // callSDK("login") becomes call("callSDK", {"login"}).
    arguments.insert(arguments.begin(), name.text());
    return call("callSDK", arguments);
}

} // namespace game
