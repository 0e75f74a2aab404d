// What the windows of the settings are made of.
#pragma once

#include "basic/component/opt/OptionButtonQMR.h"
#include "runtime/app/App.h"

namespace game {

// Scripts tap it as "OptionButton::KEY_option".
inline rt::Borrowed<OptionButtonQMR> makeOption(const std::string& key, const std::string& text, const rt::Key& group)
{
    auto option = OptionButtonQMR::borrow(key);
    option->resetOptButton(text, 1);
    option->setGroupName(group);
    return option;
}

// A stored choice. What is no whole number gives way to the usual one, in the store too.
inline int storedChoice(const rt::Value& section, const rt::Key& key, int usual)
{
    const rt::Value stored = section[key];
    if (!stored.isNumber() || stored.number() != rt::toInt(stored)) section.set(key, usual);
    return rt::toInt(section[key]);
}

// Stores what is chosen when the program ends or goes to the background, from where it may never return. Gives what
// ends this.
inline std::function<void()> whenLeaving(const rt::Handler<void(rt::Event&)>& store)
{
    auto& app = rt::App::instance();
    app.addEventListener(rt::App::deactivate, store);
    return [&app, store] { app.removeEventListener(rt::App::deactivate, store); };
}

} // namespace game
