#include "script/Script.h"

#include "runtime/value/Text.h"
#include "script/Definitions.h"
#include "script/Operators.h"
#include "script/Parser.h"
#include "script/ProxyFunc.h"
#include "script/Run.h"
#include "script/Services.h"
#include "utils/Log.h"

namespace game::script {

namespace {

const rt::Key globalClassName("____globalclass");

struct State
{
    rt::Value root;
    rt::Ref<GenTree> globalClass;
    rt::Ref<DY> global;
    std::map<std::pair<std::string, bool>, rt::Ref<Method>> texts; // parsed for eval() and execute(), one or all
};

State& state()
{
    static auto& one = *new State;
    return one;
}

// The parsed text, which belongs to the global class that is there now.
rt::Ref<Method> parsed(const std::string& text, bool isWhole)
{
    auto& texts = state().texts;
    if (const auto known = texts.find({text, isWhole}); known != texts.end()) return known->second;
    GenTree& tree = *state().globalClass;
    return texts[{text, isWhole}] = isWhole ? tree.declares(text) : tree.declare(text);
}

std::string asMethod(std::string_view code) { return "function __niming(args){" + std::string(code) + "}"; }

rt::Value runAsMethod(const std::string& text, Values arguments)
{
    const rt::Value list = rt::array({arguments.begin(), arguments.end()});
    const auto method = parsed(text, false);
    return state().global->run(*method, std::array{list});
}

void append(std::string& text, const rt::Value& value, int depth)
{
    constexpr int maxDepth = 100;
    if (depth > maxDepth) throw rt::Error("a value is nested too deeply to be written");
    const bool isArray = value.isArray();
    if (value.isText()) {
        text += '"';
        for (const char c : value.text()) {
            constexpr std::string_view signs = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
            const auto place = signs.find(c);
            if (place != std::string_view::npos) text += '\\';
            text += place == std::string_view::npos ? c : letters[place];
        }
        text += '"';
    } else if (value.isNothing()) {
        text += "null";
    } else if (value.kind() < rt::Kind::Array) {
        text += rt::toText(value);
    } else if (DY::in(value)) {
        throw rt::Error("the members of a script's instance cannot be listed");
    } else {
        text += isArray ? '[' : '{';
        for (const auto& [key, item] : value.entries()) {
            if (!isArray) text += key.text() + ":";
            if (!isArray || !item.isNothing()) append(text, item, depth + 1);
            text += ',';
        }
        if (text.back() == ',') text.pop_back();
        text += isArray ? ']' : '}';
    }
}

} // namespace

void Script::init(const rt::Value& root, std::string_view globalClass)
{
    openServices();
    State& now = state();
    now.root = root;
    now.texts.clear();
    now.globalClass = GenTree::parse(globalClass.empty() ? "class ____globalclass{}" : globalClass);
    GenTree::enter(globalClassName, now.globalClass);
    now.global = DY::make(now.globalClass);
}

const rt::Value& Script::root() { return state().root; }

rt::Value Script::getDef(const rt::Key& name) { return findDefinition(name); }

rt::Ref<DY> Script::make(const rt::Key& className, Values arguments)
{
    if (!GenTree::hasScript(className)) throw rt::Error("there is no script class " + className.text());
    return DY::make(GenTree::find(className), arguments);
}

rt::Value Script::getFunc(const rt::Key& method) { return ProxyFunc::getAFunc(*state().global, method); }

void Script::disposeFunc(const rt::Key& method) { ProxyFunc::disposeAFunc(*state().global, method); }

// --- Texts

rt::Value Script::declare(std::string_view code, const rt::Key& className)
{
    if (!GenTree::hasScript(className)) return {};
    const auto list = GenTree::find(className)->declares(code);
    return state().global->runOutside(*list);
}

rt::Value Script::eval(std::string_view expression, Values arguments)
{
    const std::string text = "return " + std::string(expression) + ";";
    if (!arguments.empty()) return runAsMethod(asMethod(text), arguments);
    const auto method = parsed(text, false);
    return state().global->runOutside(*method);
}

rt::Value Script::execute(std::string_view code, Values arguments)
{
    if (!arguments.empty()) return runAsMethod(asMethod(code), arguments);
    const auto method = parsed(std::string(code), true);
    return state().global->runOutside(*method);
}

void Script::disposeForExecute(std::string_view code, Values arguments)
{
    state().texts.erase({arguments.empty() ? std::string(code) : asMethod(code), arguments.empty()});
}

rt::Value Script::decode(std::string_view text)
{
    GenTree nowhere;
    return Parser(nowhere, text, Syntax::literals).literal();
}

std::string Script::encode(const rt::Value& value)
{
    std::string text;
    append(text, value, 0);
    return text;
}

// --- Reports

void Script::debug(std::string_view text)
{
    const std::string name = state().globalClass ? state().globalClass->name.text() : "";
    const std::string running = state().global ? state().global->toText() : "";
    Log::save("Script", rt::textOf("Script===", name, " = ", running, "===", text, " ", Run::whereabouts()));
}

void Script::trace(Values arguments)
{
    if (!Log::run) return;
    std::string line;
    for (std::size_t i = 0; i < arguments.size(); ++i)
        line += (i ? "," : "") + asText(arguments[i]);
    Log::print("Script", line);
}

// --- For the interpreter

DY* Script::global() { return state().global.get(); }

void Script::addDefaults(GenTree& tree)
{
    static const rt::Key rootKey("_root");
    tree.api.set(rootKey, state().root);
    for (const auto& [name, value] : defaultDefinitions().entries())
        tree.api.set(name, value);
}

void Script::import(GenTree& tree, const rt::Key& name)
{
    const std::string& path = name.text();
    tree.api.set(rt::Key(path.substr(path.rfind('.') + 1)), findDefinition(name));
}

} // namespace game::script
