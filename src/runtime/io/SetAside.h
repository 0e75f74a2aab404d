// A damaged file that would otherwise be overwritten may still be worth something to whoever can mend it.
#pragma once

#include "runtime/io/File.h"

namespace rt {

// Keeps the bytes as NAME.damaged1, 2, ... beside the roots. False when that fails: the file must stay as it is then.
bool setAside(const File& file, const Bytes& bytes);

} // namespace rt
