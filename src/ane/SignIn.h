// What the sign-ins through other people's accounts share.
#pragma once

#include "runtime/app/Device.h"

namespace game {

class SignIn : public rt::Counted
{
public:
    // 0 with the player's id there, or -1 with a text for him in its place.
    using Callback = rt::Handler<void(int code, const std::string& idOrText, const std::string& nickname,
                                      const std::string& loginType)>;

protected:
    // Looks for it until it is there; from then on its reports are heard. A later name goes before an earlier one.
    bool findExtension(std::initializer_list<std::string_view> classIds)
    {
        if (extension_) return true;
        for (const auto classId : classIds)
            if (const auto found = rt::Device::instance().findExtension(classId)) extension_ = found;
        if (extension_) extension_->addEventListener(rt::Extension::status, rt::handler(this, &SignIn::onEvent));
        return bool(extension_);
    }
    virtual void onStatus(std::string_view code, const std::string& level) = 0;

    rt::Value call(const rt::Key& name, const rt::Arguments& arguments = {}) const // undefined when it fails
    {
        return rt::attempt([&] { return extension_->call(name, arguments); }, rt::Value());
    }
    void fail(const std::string& text = "登录失败") const { callback_(-1, text, "", ""); }

    rt::Ref<rt::Extension> extension_;
    Callback callback_;

private:
    void onEvent(rt::Event& event) { onStatus(event.data["code"].text(), std::string(event.data["level"].text())); }
};

} // namespace game
