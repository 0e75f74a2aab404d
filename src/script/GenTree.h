// A class of the script language as it was parsed, and the register of all of them. Whoever was made from a tree holds
// it: a class may be released or parsed anew while its instances live on.
#pragma once

#include "script/Node.h"

namespace game::script {

class GenTree final : public rt::Counted
{
public:
    // Parses the text of one class and registers it under the name that it declares. An error registers nothing; its id
    // is the line. An empty text gives an empty class without a name.
    static rt::Ref<GenTree> parse(std::string_view text);

    static rt::Ref<GenTree> find(const rt::Key& name);
    // Whether the class is registered. One that is not is looked for among the scripts that came with the program; the
    // errors of such a file reach the caller.
    static bool hasScript(const rt::Key& name);
    static void enter(const rt::Key& name, const rt::Ref<GenTree>& tree);
    void release(); // out of the register

    // Into this class: all declarations and statements of a text, or its first one only.
    rt::Ref<Method> declares(std::string_view text);
    rt::Ref<Method> declare(std::string_view text);

    Method* method(const rt::Key& name) const
    {
        const auto found = methods.find(name);
        return found == methods.end() ? nullptr : found->second.get();
    }
    bool hasField(const rt::Key& name) const;

    rt::Key name;
    std::unordered_map<rt::Key, rt::Ref<Method>> methods;
    rt::Ref<Method> fields = rt::make<Method>(); // their declarations, run once for each instance
    rt::Value api = rt::record();                // what the class imports, by its short name
};

} // namespace game::script
