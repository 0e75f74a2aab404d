// A native library that does what the test tells it, and keeps a diary of what it is asked.
//
//     const auto library = ScriptedBinding::put(driver, "com.example.Library", R"({"getId": "7"})");
//     library->report("login_success", R"({"id": "7"})");
//     EXPECT_EQ(library->take(), R"(init("key",true) getId())");
#pragma once

#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Json.h"

struct ScriptedBinding : rt::Extension
{
    static rt::Ref<ScriptedBinding> put(const rt::Driver& driver, const std::string& id,
                                        std::string_view answers = "{}")
    {
        const auto binding = rt::make<ScriptedBinding>();
        binding->answers = rt::json::parse(answers);
        driver.device().extensions[id] = binding;
        return binding;
    }

    // What goes through "callSDK" or "googleCall" counts under the name that is its first argument.
    rt::Value call(const rt::Key& function, const rt::Arguments& given) override
    {
        const bool isPassedThrough = function.text() == "callSDK" || function.text() == "googleCall";
        const std::string name(isPassedThrough ? given.at(0).text() : function.text());
        const auto& arguments = asked[name] = {given.begin() + isPassedThrough, given.end()};
        std::string written;
        for (const rt::Value& argument : arguments)
            written +=
                (written.empty() ? "" : ",") + rt::json::write(argument.isFunction() ? "f" : argument.orElse(nullptr));
        note(name + "(" + written + ")");
        if (meanwhile.contains(name)) meanwhile[name]();
        if (answers[name] == fails) throw rt::Error(name + " has failed");
        return answers[name];
    }
    rt::Value constant(const rt::Key& name) const override { return name.text(); }

    void report(std::string_view code, std::string_view level = "")
    {
        dispatchEvent(status, rt::record({{"code", code}, {"level", level}}));
    }
    void note(const std::string& entry) { diary += (diary.empty() ? "" : " ") + entry; }
    std::string take() { return std::exchange(diary, {}); }

    static constexpr auto fails = "!";                      // as an answer: the call raises an error
    rt::Value answers = rt::record();                       // by name
    std::map<std::string, std::function<void()>> meanwhile; // what it does before it answers
    std::map<std::string, rt::Arguments> asked;             // the last arguments of each
    std::string diary;
};
