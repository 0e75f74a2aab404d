#include "basic/PlayVerbs.h"

#include "basic/PlayScript.h"
#include "core/Sections.h"
#include "runtime/value/Text.h"

#include <iostream>

namespace game {

namespace {

using Words = PlayScript::Words;

constexpr int patience = 600;

void untilScreen(rt::Driver& driver, const Words& words)
{
    const auto current = [] {
        const auto section = Sections::nearActSection();
        return section ? section->name().text() : "none";
    };
    const int frames = words.size() > 1 ? rt::plainIndex(words[1]) : patience;
    if (!driver.stepUntil([&] { return current() == words[0]; }, frames))
        throw rt::Error("the current screen is " + current());
}

void printStack(rt::Driver&, const Words&)
{
    std::cout << "stack";
    for (const auto& section : Sections::curSecVec())
        std::cout << ' ' << section->name().text();
    std::cout << std::endl;
}

} // namespace

void enterPlayVerbs()
{
    PlayScript::add("until screen", 1, &untilScreen);
    PlayScript::add("print stack", 0, &printStack);
}

} // namespace game
