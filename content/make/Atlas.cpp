#include "content/make/Atlas.h"

#include "content/make/Parallel.h"
#include "content/make/Shelves.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Amf3.h"

namespace content {

namespace {

constexpr int pageWidth = 1024, pageHeight = 2048; // what a phone takes at once without a pause

rt::Bytes encoded(const rt::Bytes& pixels, int width, int height, bool painting)
{
    rt::Bitmap bitmap(width, height);
    std::ranges::copy(pixels, bitmap.pixels().begin());
    return painting ? rt::encodeJpeg(bitmap, 92) : rt::encodePng(bitmap);
}

rt::Bytes drawn(const Picture& row, std::string_view seed = "")
{
    art::Canvas canvas(row.width, row.height, row.name + std::string(seed));
    row.draw(canvas);
    return canvas.pixels();
}

struct Page
{
    std::string name;
    std::vector<const Picture*> regions;
    std::vector<Place> places;
    int width = 0, height = 0;
    bool painting = false;
    Cache cache = {};
    std::optional<rt::Bytes> file = {};
};

std::vector<Page> pagesOf(const Atlas& atlas)
{
    std::vector<Page> pages;
    std::vector<const Picture*> left;
    for (const auto& region : atlas.regions)
        left.push_back(&region);
    while (!left.empty()) {
        std::vector<Size> sizes;
        int widest = pageWidth - 2 * edge;
        for (const auto* region : left) {
            sizes.push_back({region->width, region->height});
            widest = std::max(widest, region->width);
        }
        const auto shelves = placeOnShelves(sizes, widest + 2 * edge, pageHeight);
        Page page{
            atlas.name + (pages.empty() ? "" : "_" + std::to_string(pages.size())), {}, {}, 0, 0, false, atlas.cache};
        std::vector<const Picture*> later;
        for (std::size_t i = 0; i < left.size(); ++i) {
            if (!shelves[i]) {
                later.push_back(left[i]);
                continue;
            }
            page.regions.push_back(left[i]);
            page.places.push_back(*shelves[i]);
            page.width = std::max(page.width, shelves[i]->x + left[i]->width + edge);
            page.height = std::max(page.height, shelves[i]->y + left[i]->height + edge);
            page.painting = left[i]->look.painting;
        }
        pages.push_back(std::move(page));
        left = std::move(later);
    }
    return pages;
}

// Sets a region into its page and repeats its edge, so that smooth drawing never mixes in a neighbour.
void setInto(rt::Bytes& page, int pageWidth, const rt::Bytes& region, Size size, Place place)
{
    for (int y = -edge; y < size.height + edge; ++y) {
        for (int x = -edge; x < size.width + edge; ++x) {
            const int fromX = std::clamp(x, 0, size.width - 1), fromY = std::clamp(y, 0, size.height - 1);
            std::copy_n(&region[std::size_t(fromY * size.width + fromX) * 4], 4,
                        &page[std::size_t((place.y + y) * pageWidth + place.x + x) * 4]);
        }
    }
}

void drawPages(std::vector<Page>& pages)
{
    std::vector<Page*> missing;
    std::vector<const Picture*> regions;
    std::vector<std::size_t> first; // where the regions of each missing page begin
    for (auto& page : pages) {
        page.file = page.cache.find("the page " + page.name);
        if (page.file) continue;
        missing.push_back(&page);
        first.push_back(regions.size());
        std::ranges::copy(page.regions, std::back_inserter(regions));
    }
    std::vector<rt::Bytes> pixels(regions.size());
    inParallel(regions.size(), [&](std::size_t i) { pixels[i] = drawn(*regions[i]); });

    inParallel(missing.size(), [&](std::size_t i) {
        auto& page = *missing[i];
        rt::Bytes all(std::size_t(page.width) * std::size_t(page.height) * 4);
        for (std::size_t j = 0; j < page.regions.size(); ++j)
            setInto(all, page.width, pixels[first[i] + j], {page.regions[j]->width, page.regions[j]->height},
                    page.places[j]);
        page.file = encoded(all, page.width, page.height, page.painting);
        page.cache.keep("the page " + page.name, *page.file);
    });
}

} // namespace

rt::Bytes encoded(const art::Canvas& canvas, bool painting)
{
    return encoded(canvas.pixels(), canvas.width(), canvas.height(), painting);
}

rt::Bytes picture(const Picture& row, std::string_view seed)
{
    const bool jpeg = row.look.painting || row.name.ends_with(".jpg");
    return encoded(drawn(row, seed), row.width, row.height, jpeg);
}

rt::Value addAtlases(Files& files, std::vector<Atlas> atlases)
{
    std::vector<Page> pages;
    for (const auto& atlas : atlases)
        std::ranges::move(pagesOf(atlas), std::back_inserter(pages));
    drawPages(pages);

    const auto names = rt::record(), grids = rt::record(), reversals = rt::record();
    for (std::size_t i = 0; i < pages.size(); ++i) {
        const auto& page = pages[i];
        const auto list = rt::record();
        for (std::size_t j = 0; j < page.regions.size(); ++j) {
            const auto& [name, width, height, draw, look] = *page.regions[j];
            list.set(name, rt::array({page.places[j].x, page.places[j].y, width, height, 0}));
            if (const auto& [left, top, wide, high] = look.grid; wide > 0)
                grids.set(name, rt::array({left, top, wide, high}));
            if (look.mirrored) reversals.set(name, look.mirrored);
        }
        const auto path = "textures/textureAtlas/" + page.name;
        files.emplace(path + ".atf", File{*page.file});
        files.emplace("textures/textureAtlasObj/" + page.name + ".obj", File{rt::amf3::encode(list), true});
        names.set(page.name, rt::record({{"url", path}}));
    }
    files.emplace(
        "textures/textureAtlasObj/textureAtlas.obj",
        File{rt::amf3::encode(rt::record({{"scaleGrids", grids}, {"reversals", reversals}, {"cuts", rt::record()}})),
             true});
    return names;
}

} // namespace content
