#include "content/make/Sheet.h"

#include "content/art/Lettering.h"
#include "content/make/Atlas.h"
#include "content/make/Clips.h"
#include "content/make/Disk.h"
#include "content/make/Parallel.h"
#include "content/make/Shelves.h"

namespace content {

namespace {

constexpr int sheetWidth = 1600, pageHeight = 4000, largest = 1040, gap = 12, label = 18;
constexpr art::Letters caption{.size = 12, .color = art::rgb(0xFFFFFF)};

// Shown at full size unless it would fill the sheet, with a half beside it.
struct Shown
{
    std::string name;
    int width = 0, height = 0;
    double scale = 1;
    Draw draw;
};

} // namespace

void writeSheet(const Feature& feature, const std::string& path)
{
    std::vector<Shown> all;
    if (feature.pictures) {
        for (auto& row : feature.pictures())
            all.push_back({row.name, row.width, row.height, 1, std::move(row.draw)});
    }
    if (feature.clips) {
        const auto pictures = feature.pictures ? feature.pictures() : std::vector<Picture>();
        for (const auto& clip : feature.clips()) {
            auto strip = filmStrip(clip, pictures);
            all.push_back({"film " + clip.name, strip.width, strip.height, 1, std::move(strip.draw)});
        }
    }
    if (feature.fonts) {
        for (auto& font : feature.fonts())
            for (auto& sign : font.signs)
                all.push_back({font.name + " " + sign.character, sign.width, sign.height, 1, std::move(sign.draw)});
    }
    std::vector<std::unique_ptr<art::Canvas>> drawn(all.size());
    inParallel(all.size(), [&](std::size_t i) {
        drawn[i] = std::make_unique<art::Canvas>(all[i].width, all[i].height, all[i].name);
        all[i].draw(*drawn[i]);
    });

    std::vector<Size> sizes;
    for (auto& shown : all) {
        shown.scale = std::min(1.0, double(largest) / std::max(shown.width, shown.height));
        sizes.push_back({int(std::max(shown.width * shown.scale * 1.5, art::widthOf(shown.name, caption)) + gap * 2),
                         int(shown.height * shown.scale) + gap + label});
    }
    const auto places = placeOnShelves(sizes, sheetWidth, std::numeric_limits<int>::max());
    int height = 0;
    for (std::size_t i = 0; i < all.size(); ++i)
        height = std::max(height, places[i]->y + sizes[i].height + gap);

    int top = 0;
    const auto draw = [&](art::Canvas& sheet) {
        sheet.use(art::rgb(0x8A7C66));
        cairo_paint(sheet);
        for (std::size_t i = 0; i < all.size(); ++i) {
            const auto& shown = all[i];
            const double x = places[i]->x, y = places[i]->y - top;
            if (y > sheet.height() || y + sizes[i].height < 0) continue;
            for (const double size : {1.0, 0.5}) {
                const art::Saved saved(sheet);
                cairo_translate(sheet, size == 1 ? x : x + shown.width * shown.scale + gap, y);
                cairo_scale(sheet, shown.scale * size, shown.scale * size);
                sheet.use(size == 1 ? art::palette::lacquer : art::palette::paper);
                cairo_rectangle(sheet, 0, 0, shown.width, shown.height);
                cairo_fill(sheet);
                sheet.put(*drawn[i]);
            }
            const art::Letters letters{.size = 12, .color = art::rgb(0xFFFFFF)};
            art::write(sheet, shown.name,
                       {x + art::widthOf(shown.name, letters) / 2, y + shown.height * shown.scale + 9}, letters);
        }
    };
    for (int page = 1; top < height; top += pageHeight, ++page) {
        auto file = std::filesystem::absolute(path);
        if (page > 1) file.replace_filename(file.stem().string() + "-" + std::to_string(page) + ".png");
        writeFile(file, picture({"sheet", sheetWidth, std::min(height - top, pageHeight), draw}));
    }
}

} // namespace content
