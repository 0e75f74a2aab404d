// The game's second language. Nobody writes it: its texts are made from the simplified ones, sign for sign.
#pragma once

#include "runtime/value/Value.h"

namespace content {

std::string inTraditional(const std::string& text);

// Where the client looks for the form of one of its files that it prefers in the traditional game.
std::string traditionalPath(std::string_view path);

// A copy. Keys stay as they are, and so do the words that code compares: Traditional.cpp lists their places.
rt::Value inTraditional(std::string_view name, const rt::Value& table);

// {from, to, ofBothScripts}: by these words the client shows simplified texts that stand in no table. They change no
// traditional one. See runtime/display/Spelling.h.
rt::Value traditionalSpelling();

} // namespace content
