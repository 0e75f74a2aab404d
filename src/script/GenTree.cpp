/*
 * Keeps the parsed script classes in one register by name, which find() reads. parse() has a
 * Parser fill a new tree and enters it only afterwards. hasScript() does the same with the file of
 * a class that is not registered yet.
 */
#include "script/GenTree.h"

#include "runtime/io/File.h"
#include "runtime/value/Text.h"
#include "script/Parser.h"

namespace game::script {

namespace {

std::unordered_map<rt::Key, rt::Ref<GenTree>>& branch()
{
    // Never freed, so the register can still be used while other static objects are destroyed.
    static auto& all = *new std::unordered_map<rt::Key, rt::Ref<GenTree>>;
    return all;
}

} // namespace

rt::Ref<GenTree> GenTree::parse(std::string_view text)
{
    auto tree = rt::make<GenTree>();
    if (text.empty()) return tree;
    Parser(*tree, text).classText();
    enter(tree->name, tree);
    return tree;
}

rt::Ref<GenTree> GenTree::find(const rt::Key& name)
{
    const auto found = branch().find(name);
    return found == branch().end() ? nullptr : found->second;
}

bool GenTree::hasScript(const rt::Key& name)
{
    if (find(name)) return true;
    const auto file = rt::File::application().inside("script/" + name.text() + ".as");
    if (!file.exists()) return false;
    const auto bytes = file.read();
    if (!bytes) throw rt::Error("the script " + file.path() + " cannot be read");
    parse(rt::toUtf8(*bytes));
    // Asked again, since the file may declare another name than its own.
    return bool(find(name));
}

void GenTree::enter(const rt::Key& name, const rt::Ref<GenTree>& tree) { branch()[name] = tree; }

void GenTree::release()
{
    const auto found = branch().find(name);
    // A class parsed anew under this name has replaced the entry, which then must stay.
    if (found != branch().end() && found->second == this) branch().erase(found);
}

rt::Ref<Method> GenTree::declares(std::string_view text) { return Parser(*this, text).declares(); }

rt::Ref<Method> GenTree::declare(std::string_view text) { return Parser(*this, text).declare(); }

bool GenTree::hasField(const rt::Key& name) const
{
    return std::ranges::any_of(fields->body.children, [&](const Node& field) { return field.name == name; });
}

} // namespace game::script
