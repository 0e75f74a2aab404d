// The script classes of levels and cameras, each under the key of whoever brought its source. It runs whatever it is
// given: the caller makes sure that a text came from the makers of the game.
#pragma once

#include "script/DY.h"

namespace game::world {

class ScriptClassManager
{
public:
    static ScriptClassManager& instance() { return rt::singleton<ScriptClassManager>(); }

    // Both give the name of the class, or "". A source that does not compile is logged.
    std::string AddCode(std::string_view source, const std::string& key);
    std::string GetClassName(const std::string& key) const;
    void DelCode(const std::string& key); // its instances live on

    // Of the second class if that is named and known, else of the first. None for an unknown one.
    rt::Ref<script::DY> NewClass(const std::string& className, const std::string& otherName = {}) const;
    void ReleaseClass(const rt::Ref<script::DY>& object) const;

private:
    friend ScriptClassManager& rt::singleton<ScriptClassManager>();
    ScriptClassManager() = default;

    rt::Ref<script::GenTree> find(const std::string& className) const;

    // Two levels may give their classes one name, so the key that was asked for last counts first.
    std::map<std::string, rt::Ref<script::GenTree>> classes_;
    mutable rt::Weak<script::GenTree> latest_;
};

} // namespace game::world
