// The store of script classes: keeps their texts, parses each class once, hands out instances, and lets go of a class
// some time after its last instance came back.
#pragma once

#include "basic/usrdtsystem/base/DataBase.h"
#include "script/DY.h"

namespace game {

class GScriptDyCtrl final : public DataBase
{
public:
    static constexpr auto NAME = "UScriptDyCtrl";
    static GScriptDyCtrl& instance();

    // The first text of a class counts. One that does not parse is reported, and the class is missing.
    void loadScriptFromString(const rt::Key& className, const std::string& text);
    bool isScriptStrLoaded(const rt::Key& className) const { return texts_.contains(className); }

    rt::Ref<script::DY> getCustAsClass(const rt::Key& className, const std::string& text = {}); // may be none
    void returnCustAsClass(const rt::Ref<script::DY>& instance, const rt::Key& className, bool force = false);
    void disposeGenTree(const std::string& className); // while no instance is out

private:
    template <class T>
    friend T& rt::singleton();
    GScriptDyCtrl() = default;

    struct Group
    {
        rt::Ref<script::GenTree> tree;
        int times = 0; // instances that are out
    };
    std::unordered_map<rt::Key, std::string> texts_;
    std::unordered_map<rt::Key, Group> groups_;
};

} // namespace game
