// Runs downloaded scripts by name: "GameInitDY" at the start, "UserDtInitDY" after the login.
//
//     GScripts::instance().runScript("GameInitDY");
//
// A script that is missing, is not as the makers of the game delivered it, or does not parse does nothing. The first
// values of its fields and class files that came with the program may still throw, so the start-up calls this under
// rt::guarded.
#pragma once

#include "basic/usrdtsystem/base/DataBase.h"
#include "script/DY.h"

namespace game {

class GScripts final : public DataBase // each start makes the script language anew; what was loaded stays
{
public:
    static constexpr auto NAME = "GScripts";
    static GScripts& instance();

    // Calls the script's "init". Its text is read once, and one instance of it serves every run.
    void runScript(const rt::Key& name, const rt::Arguments& arguments = {});

protected:
    void initFun() override;

private:
    template <class T>
    friend T& rt::singleton();
    GScripts() = default;

    std::unordered_map<rt::Key, rt::Ref<script::DY>> scripts_; // an empty one was missing when it was looked for
};

} // namespace game
