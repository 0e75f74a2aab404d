/*
 * Keeps compiled script classes by key and makes instances of them by class name. AddCode() and
 * GetClassName() also remember the tree they found, and find() tries that one before it searches
 * the others.
 */
#include "world/lib/ScriptClassManager.h"

#include "utils/Log.h"

namespace game::world {

std::string ScriptClassManager::AddCode(std::string_view source, const std::string& key)
{
    // The old class goes first, so a source that fails leaves the key empty.
    DelCode(key);
    try {
        const auto tree = script::GenTree::parse(source);
        if (tree->name) classes_[key] = tree;
    } catch (const rt::Error& error) {
        Log::save("ScriptClassManager", rt::textOf(key, " line ", error.id(), ": ", error.text()));
    }
    return GetClassName(key);
}

std::string ScriptClassManager::GetClassName(const std::string& key) const
{
    const auto found = classes_.find(key);
    if (found == classes_.end()) return {};
    latest_ = found->second;
    return found->second->name.text();
}

void ScriptClassManager::DelCode(const std::string& key)
{
    const auto entry = classes_.extract(key);
    if (!entry) return;
    const auto& tree = entry.mapped();
    // A class of the same name may have come under another key, so the tree is released only if
    // its name still leads to it.
    if (script::GenTree::find(tree->name) == tree) tree->release();
    if (latest_.lock() == tree) latest_ = {};
}

rt::Ref<script::DY> ScriptClassManager::NewClass(const std::string& className, const std::string& otherName) const
{
    // An empty or unknown second name finds nothing, and the first one decides.
    auto tree = find(otherName);
    if (!tree) tree = find(className);
    return tree ? script::DY::make(tree) : nullptr;
}

void ScriptClassManager::ReleaseClass(const rt::Ref<script::DY>& object) const
{
    if (object && !object->isReleased()) object->dispose();
}

rt::Ref<script::GenTree> ScriptClassManager::find(const std::string& className) const
{
    if (const auto tree = latest_.lock(); tree && tree->name.text() == className) return tree;
    for (const auto& [key, tree] : classes_)
        if (tree->name.text() == className) return tree;
    return {};
}

} // namespace game::world
