// Writing in the game's typeface: titles with edges that a brush left rough, and the seal that closes them.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

// All that this thread writes while it lives can be spelled otherwise. So a picture is drawn for a second language, and
// only if its words look different there.
class Spelling
{
public:
    using Respell = std::string (*)(const std::string&);
    Spelling(Respell respell, bool isUsed);
    ~Spelling();
    Spelling(const Spelling&) = delete;
    Spelling& operator=(const Spelling&) = delete;

    bool isDifferent() const { return isDifferent_; } // for something that was written

private:
    friend std::string spelled(std::string_view text);
    Respell respell_;
    bool isUsed_, isDifferent_ = false;
    Spelling* outer_;
};

struct Letters
{
    double size = 40;
    Color color = palette::ink;
    bool bold = false;
    bool upright = false; // one below the other
    double spacing = 0;   // between two characters, added
    double rough = 0;     // how many pixels the edges wander
    double dry = 0;       // how much the brush left out, 0 to 1
};
std::string typefaceFile(bool bold = false); // where this system keeps it
void write(Canvas& canvas, std::string_view text, Spot middle, const Letters& letters);
void lettersPath(Canvas& canvas, std::string_view text, Spot middle, const Letters& letters); // to fill or stroke
double widthOf(std::string_view text, const Letters& letters);

// Cut in stone: the characters are left out of the red. Lines are parted with "/", the first one on the right.
struct Seal
{
    bool round = false;
    double wear = 0.5; // how much of the print is missing
    Color color = palette::vermilion;
    double letters = 0.92;       // how much of its room a character fills
    Color ground = {0, 0, 0, 0}; // what shows through the characters
};
void seal(Canvas& canvas, const Box& box, std::string_view text, const Seal& kind = {});

} // namespace content::art
