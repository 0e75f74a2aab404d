/*
 * Turns characters into coverage pictures with advances. glyph() looks for the strike of the
 * wanted size and weight, adds one if there is none, and calls draw() only for a character that
 * strike lacks. draw() sets the size on the one shared face, loads the outline, thickens and
 * shifts it, then renders it. The face and its glyph slot are overwritten by the next drawing, so
 * what is kept is copied out before draw() returns.
 */
#include "runtime/display/Typeface.h"

#include "runtime/value/Error.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace rt {

namespace {

// By how much strokes are thickened, in 1/64 pixels. Small characters are too faint without a little of it.
int thickening(int size, bool bold) { return std::max(10 - size / 4, 0) + (bold ? size * 64 / 28 : 0); }

// What joins, separates or marks other characters and is never seen itself.
bool isInvisible(char32_t c)
{
    return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0xAD || (c >= 0x200B && c <= 0x200F) ||
           (c >= 0x2028 && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

} // namespace

int Typeface::endFace(FT_FaceRec_* face) { return FT_Done_Face(face); }
int Typeface::endLibrary(FT_LibraryRec_* library) { return FT_Done_FreeType(library); }

Typeface::Typeface(const std::string& path) : path_(path)
{
    FT_Library library = nullptr;
    if (FT_Init_FreeType(&library)) throw Error("FreeType did not start");
    // Owned before the next step can throw, so a failed constructor still frees it. The face is
    // declared after the library and therefore ends before it.
    library_.reset(library);
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), 0, &face)) throw Error("no font can be read from " + path);
    face_.reset(face);
    if (!FT_IS_SCALABLE(face)) throw Error("not a vector font: " + path);
}

int Typeface::ascent(int size) const { return int(std::lround(double(face_->ascender) * size / face_->units_per_EM)); }
int Typeface::lineHeight(int size) const
{
    return int(std::lround(double(face_->height) * size / face_->units_per_EM));
}

const Glyph& Typeface::glyph(char32_t character, int size, bool bold)
{
    auto strike =
        std::ranges::find_if(strikes_, [&](const auto& one) { return one->size == size && one->bold == bold; });
    // Strikes sit behind pointers and map nodes stay put, so references handed out earlier survive
    // growth of either container.
    if (strike == strikes_.end()) strike = strikes_.insert(strike, std::make_unique<Strike>(Strike{size, bold, {}}));
    auto& glyphs = (*strike)->glyphs;
    const auto known = glyphs.find(character);
    return known != glyphs.end() ? known->second : glyphs.emplace(character, draw(character, size, bold)).first->second;
}

bool Typeface::has(char32_t character) const
{
    return isInvisible(character) || FT_Get_Char_Index(face_.get(), character);
}

Glyph Typeface::draw(char32_t character, int size, bool bold) const
{
    Glyph glyph;
    if (isInvisible(character)) return glyph;

    const auto face = face_.get();
    FT_Set_Pixel_Sizes(face, 0, FT_UInt(size));
    // A character the font lacks has index 0 and is drawn as the font's substitute glyph.
    if (FT_Load_Glyph(face, FT_Get_Char_Index(face, character), FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return glyph;

    const auto slot = face->glyph;
    const double advance = double(slot->linearHoriAdvance) / 65536;
    glyph.advance = int(std::lround(advance));
    // Up and down by whole pixels only: horizontal strokes stand on pixel edges, which keeps them sharp.
    const int thicker = thickening(size, bold);
    FT_Outline_Embolden(&slot->outline, thicker);
    // Half the rounding of the advance goes to each side: 7.6 becomes 8, so the outline moves 0.4
    // * 32, about 13/64, to the right. Thickening grows it right and up, so half is taken back,
    // downwards only in whole pixels: 128 gives 64, 20 gives 0.
    FT_Outline_Translate(&slot->outline, FT_Pos(std::lround((glyph.advance - advance) * 32)) - thicker / 2,
                         -((thicker / 2 + 32) & ~63));
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return glyph;

    const auto& picture = slot->bitmap;
    glyph.width = int(picture.width);
    glyph.height = int(picture.rows);
    glyph.left = slot->bitmap_left;
    glyph.top = -slot->bitmap_top;
    for (int row = 0; row < glyph.height; ++row) {
        // Rows may be padded, so pitch leads from row to row and only width bytes are copied.
        const auto* from = picture.buffer + row * picture.pitch;
        glyph.coverage.insert(glyph.coverage.end(), from, from + glyph.width);
    }
    return glyph;
}

} // namespace rt
