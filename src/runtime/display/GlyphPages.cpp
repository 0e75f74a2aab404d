#include "runtime/display/GlyphPages.h"

namespace rt {

namespace {
constexpr int pageSide = 1024, gap = 1; // the gap keeps neighbours out of smoothed edges

Bytes grow(const Glyph& glyph, int pixels)
{
    const int width = glyph.width + 2 * pixels, height = glyph.height + 2 * pixels;
    Bytes grown(std::size_t(width * height));
    for (int down = -pixels; down <= pixels; ++down)
        for (int across = -pixels; across <= pixels; ++across) {
            const double share = std::clamp(pixels + 1 - std::hypot(across, down), 0.0, 1.0); // of a soft round brush
            for (int y = 0; y < glyph.height; ++y)
                for (int x = 0; x < glyph.width; ++x) {
                    auto& pixel = grown[std::size_t((y + pixels + down) * width + x + pixels + across)];
                    const double here = share * glyph.coverage[std::size_t(y * glyph.width + x)];
                    pixel = std::max(pixel, std::uint8_t(here));
                }
        }
    return grown;
}

} // namespace

GlyphPages::Place GlyphPages::add(int width, int height, ByteView coverage)
{
    if (std::min(width, height) < 1 || std::max(width, height) + 2 * gap > GpuTexture::largestSide) return {};
    Shelf& shelf = shelfFor(width + gap, height + gap);
    Page& page = pages_[shelf.page];
    const int x = std::exchange(shelf.x, shelf.x + width + gap), y = shelf.y;
    for (int row = 0; row < height; ++row)
        std::ranges::copy(coverage.subspan(std::size_t(row * width), std::size_t(width)),
                          page.coverage.begin() + (y + row) * page.side + x);
    page.newTop = std::min(page.newTop, y);
    page.newBottom = std::max(page.newBottom, y + height);
    return {page.texture, {double(x), double(y), double(width), double(height)}};
}

const GlyphPages::Place& GlyphPages::find(const Glyph& glyph)
{
    const auto [entry, isNew] = glyphs_.try_emplace(&glyph);
    if (isNew) entry->second = add(glyph.width, glyph.height, glyph.coverage);
    return entry->second;
}

const GlyphPages::Place& GlyphPages::findGrown(const Glyph& glyph, int pixels)
{
    const auto [entry, isNew] = grown_.try_emplace(&glyph);
    if (isNew && glyph.width > 0)
        entry->second = add(glyph.width + 2 * pixels, glyph.height + 2 * pixels, grow(glyph, pixels));
    return entry->second;
}

// Letters of about one height stand side by side.
GlyphPages::Shelf& GlyphPages::shelfFor(int width, int height)
{
    for (Shelf& shelf : shelves_)
        if (height <= shelf.height && shelf.height <= height + height / 4 + 2 &&
            shelf.x + width <= pages_[shelf.page].side)
            return shelf;
    const int rounded = (height + 3) / 4 * 4;
    if (pages_.empty() || pages_.back().filled + rounded > pages_.back().side || width + gap > pages_.back().side) {
        int side = pageSide;
        while (side < std::max(width, rounded) + gap)
            side *= 2;
        pages_.push_back(
            {GpuTexture::glyphPage(side), side, gap, Bytes(std::size_t(side) * std::size_t(side)), side, 0});
        upload(); // so that the page can be named in a drawing that has begun
    }
    Page& page = pages_.back();
    shelves_.push_back({pages_.size() - 1, page.filled, rounded, gap});
    page.filled += rounded;
    return shelves_.back();
}

void GlyphPages::upload()
{
    for (Page& page : pages_) {
        if (page.texture->glName() && page.newTop >= page.newBottom) continue;
        page.texture->uploadCoverage(page.newTop, page.newBottom, page.coverage);
        page.newTop = page.side;
        page.newBottom = 0;
    }
}

} // namespace rt
