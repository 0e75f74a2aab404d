// The running script language: the global class that every script falls back on, texts that are run from C++, the
// written form of values, and the reports of what went wrong.
#pragma once

#include "script/DY.h"

namespace game::script {

class Script
{
public:
    // Starts the language, or starts it anew with a new global class: an empty one, or the one of the text. Scripts
    // know the root as "_root".
    static void init(const rt::Value& root, std::string_view globalClass = {});
    static const rt::Value& root();

    static rt::Value getDef(const rt::Key& name); // a class or function that scripts may use, else undefined

    static rt::Ref<DY> make(const rt::Key& className, Values arguments = {}); // throws for an unknown class

    // Methods of the global class as functions, the same one each time until it is disposed.
    static rt::Value getFunc(const rt::Key& method);
    static void disposeFunc(const rt::Key& method);

    // --- Texts that run on the global instance. Each text is parsed once. With arguments it runs as a method that
    // knows them as the array "args", and its errors are reported; without, they reach the caller.
    static rt::Value declare(std::string_view code, const rt::Key& className = "____globalclass");
    static rt::Value eval(std::string_view expression, Values arguments = {});
    static rt::Value execute(std::string_view code, Values arguments = {});
    static void disposeForExecute(std::string_view code, Values arguments = {});

    // --- Values as texts: numbers, texts, true, false, null, [1,2] and {key:value}. Nothing else is read.
    static rt::Value decode(std::string_view text);
    static std::string encode(const rt::Value& value);

    static void debug(std::string_view text); // reports a failure, with the methods that were running

    // --- For the interpreter
    static DY* global(); // none before init()
    static void addDefaults(GenTree& tree);
    static void import(GenTree& tree, const rt::Key& name);
    static void trace(Values arguments); // a line for developers
};

} // namespace game::script
