// The classes and functions that scripts can name: the language's own, and those of the program whose description says
// forScripts(). Nothing else exists for a script.
#pragma once

#include "runtime/value/Value.h"

namespace game::script {

// Of a qualified name. A package in front of it is for the reader: classes are known by their last name.
rt::Value findDefinition(const rt::Key& name);

// What every script class knows without an import: "Number", "int", "String", "parseInt", "parseFloat".
const rt::Value& defaultDefinitions();

} // namespace game::script
