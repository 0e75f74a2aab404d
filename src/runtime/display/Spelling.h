// Texts can be shown in another script than they are written in, sign for sign. They themselves stay as they are.
#pragma once

#include "runtime/prelude.h"

namespace rt {

// Words between blanks, each as long as its counterpart. One of two signs comes before those of one.
void setSpelling(std::string_view from, std::string_view to);

std::u32string respelled(std::u32string text);
std::string respelled(std::string_view text);

} // namespace rt
