// Texts whose looks change on the way, in two ways of writing. Text fields read colours, CanvasText reads font tags:
//
//     <#ff0000>red</#>    <#0xff0000>red</#>
//     <font color="#ff0000" size="20" face="pingfang">red</font>
#pragma once

#include "runtime/prelude.h"

namespace rt {

struct TextLook
{
    std::string font;
    double size = 12;
    std::uint32_t color = 0; // 0xRRGGBB
    bool bold = false;
    bool asTyped = false; // in no other spelling, see Spelling.h
    bool operator==(const TextLook&) const = default;
};

struct TextRun
{
    std::string text;
    TextLook look;
    bool operator==(const TextRun&) const = default;
};
using TextRuns = std::vector<TextRun>; // never empty: a text without characters is one empty run

// A tag without its partner is plain text, as is any other "<".
TextRuns readColors(std::string_view text, const TextLook& look);
std::string plainText(std::string_view text); // makes a foreign text, say a player's name, harmless in such a field

// Other tags are skipped and surplus ones do no harm, since texts are cut anywhere to be measured.
TextRuns readFontTags(std::string_view text, const TextLook& look);
std::string escapeMarkup(std::string_view text); // the same for foreign texts here

} // namespace rt
