#include "content/make/Atlas.h"

#include "content/art/Lettering.h"
#include "content/make/Parallel.h"
#include "content/make/Shelves.h"
#include "content/make/Traditional.h"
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

bool isJpeg(const Picture& row) { return row.look.painting || row.name.ends_with(".jpg"); }

rt::Bytes drawn(const Picture& row, std::string_view seed)
{
    art::Canvas canvas(row.width, row.height, row.name + std::string(seed));
    row.draw(canvas);
    return canvas.pixels();
}

Pictures drawnForBoth(const Picture& row, std::string_view seed = "")
{
    Pictures pixels;
    const art::Spelling usual(&inTraditional, false);
    pixels.simplified = drawn(row, seed);
    if (!usual.isDifferent()) return pixels;
    const art::Spelling other(&inTraditional, true);
    pixels.traditional = drawn(row, seed);
    if (pixels.traditional == pixels.simplified) pixels.traditional.clear(); // what differs lies outside
    return pixels;
}

std::optional<Pictures> find(const Cache& cache, const std::string& name)
{
    auto simplified = cache.find(name), traditional = cache.find("traditional " + name);
    if (!simplified || !traditional) return {};
    return Pictures{std::move(*simplified), std::move(*traditional)};
}
void keep(const Cache& cache, const std::string& name, const Pictures& made)
{
    cache.keep(name, made.simplified);
    cache.keep("traditional " + name, made.traditional);
}

struct Page
{
    std::string name;
    std::vector<const Picture*> regions;
    std::vector<Place> places;
    int width = 0, height = 0;
    bool painting = false;
    Cache cache = {};
    std::optional<Pictures> files = {};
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

// Of what is not written otherwise there is one form for both languages.
rt::Bytes composed(const Page& page, std::span<const Pictures> regions, bool isTraditional)
{
    if (isTraditional && std::ranges::all_of(regions, &rt::Bytes::empty, &Pictures::traditional)) return {};
    rt::Bytes all(std::size_t(page.width) * std::size_t(page.height) * 4);
    for (std::size_t i = 0; i < regions.size(); ++i) {
        const auto& [simplified, traditional] = regions[i];
        setInto(all, page.width, isTraditional && !traditional.empty() ? traditional : simplified,
                {page.regions[i]->width, page.regions[i]->height}, page.places[i]);
    }
    return encoded(all, page.width, page.height, page.painting);
}

void drawPages(std::vector<Page>& pages)
{
    std::vector<Page*> missing;
    std::vector<const Picture*> regions;
    std::vector<std::size_t> first; // where the regions of each missing page begin
    for (auto& page : pages) {
        page.files = find(page.cache, "the page " + page.name);
        if (page.files) continue;
        missing.push_back(&page);
        first.push_back(regions.size());
        std::ranges::copy(page.regions, std::back_inserter(regions));
    }
    std::vector<Pictures> pixels(regions.size());
    inParallel(regions.size(), [&](std::size_t i) { pixels[i] = drawnForBoth(*regions[i]); });

    inParallel(missing.size(), [&](std::size_t i) {
        auto& page = *missing[i];
        const std::span own(&pixels[first[i]], page.regions.size());
        page.files = {composed(page, own, false), composed(page, own, true)};
        keep(page.cache, "the page " + page.name, *page.files);
    });
}

} // namespace

rt::Bytes encoded(const art::Canvas& canvas, bool painting)
{
    return encoded(canvas.pixels(), canvas.width(), canvas.height(), painting);
}

rt::Bytes picture(const Picture& row) { return encoded(drawn(row, ""), row.width, row.height, isJpeg(row)); }

Pictures pictures(const Picture& row, std::string_view seed, const Cache& cache)
{
    const std::string name = row.name + std::string(seed);
    if (auto held = find(cache, name)) return std::move(*held);
    auto made = drawnForBoth(row, seed);
    for (auto* one : {&made.simplified, &made.traditional})
        if (!one->empty()) *one = encoded(*one, row.width, row.height, isJpeg(row));
    keep(cache, name, made);
    return made;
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
        files.emplace(path + ".atf", File{page.files->simplified});
        if (const auto& other = page.files->traditional; !other.empty())
            files.emplace(traditionalPath(path + ".atf"), File{other});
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
