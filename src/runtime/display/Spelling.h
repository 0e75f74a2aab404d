// Shows texts in another script than they are written in, sign for sign. Only what is drawn changes, never the text:
//
//     setSpelling("发 头发", "發 頭髮");     "发头发" is drawn as "發頭髮"
#pragma once

#include "runtime/prelude.h"

namespace rt {

// Two lists of words, parted by blanks. A word has one sign or two, and its counterpart as many. Where a word of two
// signs fits, it is taken before those of one. A sign of both scripts changes alone only beside one that the first
// script does not share: else somebody may have typed a name as he wants to read it.
void setSpelling(std::string_view from, std::string_view to, std::string_view ofBothScripts = {});

std::u32string respelled(std::u32string text);
std::string respelled(std::string_view text);

} // namespace rt
