// The letters of all texts, and other small shapes without a colour of their own, in shared one-channel textures.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/display/Typeface.h"

namespace rt {

// One letter where it stands: what texts hand to Renderer2D::glyphs. The texture is a glyph page, or the picture of a
// bitmap font.
struct GlyphQuad
{
    Ref<GpuTexture> texture;
    Rect source; // in pixels of the texture
    Rect where;  // in the text's coordinates
    std::uint32_t color = 0xFFFFFF;
};

class GlyphPages
{
public:
    static GlyphPages& instance() { return singleton<GlyphPages>(); }

    struct Place
    {
        Ref<GpuTexture> page;
        Rect source; // in pixels of the page
    };
    // Takes a byte of coverage for each pixel, row by row. The place is good for ever, also after a loss of the GPU
    // context. A shape larger than a texture, or without pixels, has no page.
    Place add(int width, int height, ByteView coverage);
    const Place& find(const Glyph& glyph); // of the vector font; added when it is first asked for
    // The same letter grown on all sides, by as many pixels as when it was first asked for. Beneath the letter it is an
    // outline.
    const Place& findGrown(const Glyph& glyph, int pixels);

    void upload(); // before each drawing: what was added since the last one

private:
    friend GlyphPages& singleton<GlyphPages>();
    GlyphPages() = default;

    struct Shelf
    {
        std::size_t page;
        int y, height, x;
    };
    struct Page
    {
        Ref<GpuTexture> texture;
        int side, filled; // shelves stand down to here
        Bytes coverage;
        int newTop, newBottom; // rows that the GPU does not have yet
    };
    Shelf& shelfFor(int width, int height);

    std::vector<Page> pages_;
    std::vector<Shelf> shelves_;
    std::unordered_map<const Glyph*, Place> glyphs_, grown_;
};

} // namespace rt
