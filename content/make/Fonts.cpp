/*
 * Packs the signs of bitmap fonts into shared pictures and writes a description for each font.
 * Fonts that name the same picture share one sheet. The sheets are laid out and drawn in parallel;
 * afterwards the descriptions are written one by one from the places that the drawing left in each
 * sheet. Both steps must walk fonts and signs in the same order, since nothing else links a sign
 * to its place.
 */
#include "content/make/Fonts.h"

#include "content/make/Atlas.h"
#include "content/make/Parallel.h"
#include "content/make/Shelves.h"
#include "runtime/value/Amf3.h"

namespace content {

namespace {

constexpr int sheetWidth = 1024, sheetHeight = 4096;

struct Sheet
{
    std::vector<const Font*> fonts;
    rt::Bytes picture;
    std::vector<std::optional<Place>> places;
};

void drawSheet(Sheet& sheet, const std::string& name)
{
    std::vector<const Sign*> signs;
    std::vector<Size> sizes;
    for (const auto* font : sheet.fonts) {
        for (const auto& sign : font->signs) {
            signs.push_back(&sign);
            sizes.push_back({sign.width, sign.height});
        }
    }
    sheet.places = placeOnShelves(sizes, sheetWidth, sheetHeight);
    int width = 4, height = 4; // a font without signs still has a picture
    for (std::size_t i = 0; i < signs.size(); ++i) {
        // value() throws if a sign found no room on the sheet, so later reads of the places need
        // no check. The picture ends at the outermost signs plus their edge and does not take the
        // full sheet.
        width = std::max(width, sheet.places[i].value().x + sizes[i].width + edge);
        height = std::max(height, sheet.places[i]->y + sizes[i].height + edge);
    }
    sheet.picture = picture({name, width, height, [&](art::Canvas& all) {
                                 for (std::size_t i = 0; i < signs.size(); ++i) {
                                     art::Canvas one(sizes[i].width, sizes[i].height, name + signs[i]->character);
                                     signs[i]->draw(one);
                                     all.put(one, sheet.places[i]->x, sheet.places[i]->y);
                                 }
                             }});
}

} // namespace

void addFonts(Files& files, const std::vector<Font>& fonts)
{
    std::map<std::string, Sheet> sheets;
    for (const auto& font : fonts)
        sheets[font.picture].fonts.push_back(&font);
    // Entries of a map stay where they are, so these pointers give the workers an index, and each
    // worker changes just its own sheet.
    std::vector<std::pair<const std::string, Sheet>*> rows;
    for (auto& row : sheets)
        rows.push_back(&row);
    inParallel(rows.size(), [&](std::size_t i) { drawSheet(rows[i]->second, rows[i]->first); });

    for (auto& [path, sheet] : sheets) {
        // Runs on across the fonts: if the first has 3 signs, the second begins at place 3.
        auto place = sheet.places.begin();
        for (const auto* font : sheet.fonts) {
            const auto signs = rt::record();
            for (const auto& sign : font->signs) {
                // A sign without a positive advance moves the pen by its width: width 20 and
                // advance 0 give 20.
                signs.set(sign.character,
                          rt::array({(*place)->x, (*place)->y, sign.width, sign.height, sign.xOffset, sign.yOffset,
                                     sign.advance > 0 ? sign.advance : sign.width, int(sign.colored)}));
                ++place;
            }
            const auto description = rt::record({{"name", font->name},
                                                 {"size", font->size},
                                                 {"lineHeight", font->lineHeight},
                                                 {"base", font->base},
                                                 {"chars", signs}});
            files.emplace(font->path, File{rt::amf3::encode(description), true});
        }
        files.emplace(path, File{std::move(sheet.picture)});
    }
}

} // namespace content
