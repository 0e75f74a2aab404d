// Where each character of a text stands. Everything is in whole pixels from the top left of the box, so that glyphs
// stay sharp. Positions in the text count UTF-16 units, as everywhere; markup has none.
//
//     TextLayout layout(readColors("<#ff0000>5</#>/9", {"", 20}), {.width = 200, .wraps = true});
#pragma once

#include "runtime/display/FontBook.h"
#include "runtime/display/TextMarkup.h"

namespace rt {

enum class Align
{
    left,
    center,
    right
};
Align alignOf(std::string_view name); // "center", "right"; anything else is left

struct TextBox
{
    std::optional<double> width; // none: as wide as the text
    bool wraps = false;          // at that width
    Align align = Align::left;
    double leading = 0; // more room between lines, or less
};

class TextLayout
{
public:
    TextLayout() = default;
    TextLayout(const TextRuns& runs, const TextBox& box);

    int width() const { return width_; } // of the text, not of its box
    int height() const { return height_; }
    bool isCurrent() const { return version_ == FontBook::instance().version(); } // else lay it out again

    // --- What is drawn
    struct PlacedGlyph
    {
        const Glyph* glyph;
        int x, y; // of its picture's corner
        std::uint32_t color;
    };
    struct PlacedSign // a part of a bitmap font's picture
    {
        Ref<BitmapFont> font;
        Rect source, target;
        std::uint32_t color; // white for signs that keep their own
    };
    const std::vector<PlacedGlyph>& glyphs() const { return glyphs_; }
    const std::vector<PlacedSign>& signs() const { return signs_; }

    // --- Where it stands
    struct Line
    {
        int begin, end; // positions in the text
        int x, y, width, height;
        int baseline; // from the top of the box
    };
    const std::vector<Line>& lines() const { return lines_; }
    int length() const { return int(places_.size()) - 1; }
    Rect charRect(int position) const; // as high as its line; behind the last character: no width

private:
    struct Char;
    class Composer;
    struct Place
    {
        int line, x, width;
    };

    std::vector<PlacedGlyph> glyphs_;
    std::vector<PlacedSign> signs_;
    std::vector<Line> lines_;
    std::vector<Place> places_; // one for each position and one for the end
    int width_ = 0, height_ = 0;
    std::uint32_t version_ = 0;
};

} // namespace rt
