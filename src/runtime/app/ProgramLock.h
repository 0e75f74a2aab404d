// One running program for each data folder: two would write into the same files.
#pragma once

#include "runtime/prelude.h"

namespace rt {

// Holds the file until the program ends, however it ends. False when another program holds it.
bool lockForThisProgram(const std::string& file);

} // namespace rt
