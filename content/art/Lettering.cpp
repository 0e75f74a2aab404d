#include "content/art/Lettering.h"

#include "content/art/Noise.h"
#include "runtime/value/Error.h"
#include "runtime/value/Text.h"

#include <cairo-ft.h>
#include <fontconfig/fontconfig.h>

#include <numbers>

namespace content::art {

namespace {

// Opened once for all threads: Cairo locks a face while it reads outlines.
cairo_font_face_t* openTypeface(bool bold)
{
    static const auto library = [] {
        FT_Library opened = nullptr;
        if (FT_Init_FreeType(&opened)) throw rt::Error("FreeType does not start");
        return opened;
    }();
    const std::string file = typefaceFile(bold);
    FT_Face face = nullptr;
    if (FT_New_Face(library, file.c_str(), 0, &face)) throw rt::Error("cannot open the typeface " + file);
    return cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
}

void useLetters(Canvas& canvas, const Letters& letters)
{
    static auto *const regular = openTypeface(false), *const bold = openTypeface(true);
    cairo_set_font_face(canvas, letters.bold ? bold : regular);
    cairo_set_font_size(canvas, letters.size);
}

double advanceOf(Canvas& canvas, const std::string& text)
{
    cairo_text_extents_t extents;
    cairo_text_extents(canvas, text.c_str(), &extents);
    return extents.x_advance;
}

// Replaces the present path by one whose points wander.
void roughen(Canvas& canvas, double by)
{
    const Noise noise(canvas.dice);
    auto* path = cairo_copy_path_flat(canvas);
    cairo_new_path(canvas);
    const double wide = std::max(by * 9, 8.0), fine = std::max(by * 1.6, 3.0); // larger prints wander in longer waves
    const auto moved = [&](double x, double y) {
        return Spot{x + noise.at(x / wide, y / wide) * by + noise.at(x / fine + 9, y / fine) * by * 0.28,
                    y + noise.at(x / wide + 70, y / wide) * by + noise.at(x / fine, y / fine + 50) * by * 0.28};
    };
    Spot last, first;
    for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
        const auto* data = &path->data[i];
        Spot to = first;
        if (data->header.type != CAIRO_PATH_CLOSE_PATH) to = {data[1].point.x, data[1].point.y};
        if (data->header.type == CAIRO_PATH_MOVE_TO) {
            const auto start = moved(to.x, to.y);
            cairo_move_to(canvas, start.x, start.y);
            first = to;
        } else {
            const int pieces = std::max(int(std::hypot(to.x - last.x, to.y - last.y) / 1.5), 1);
            for (int j = 1; j <= pieces; ++j) {
                const double share = double(j) / pieces;
                const auto next = moved(std::lerp(last.x, to.x, share), std::lerp(last.y, to.y, share));
                cairo_line_to(canvas, next.x, next.y);
            }
            if (data->header.type == CAIRO_PATH_CLOSE_PATH) cairo_close_path(canvas);
        }
        last = to;
    }
    cairo_path_destroy(path);
}

thread_local Spelling* spelling = nullptr;

std::vector<std::string> charactersOf(std::string_view text)
{
    std::vector<std::string> all;
    for (const char32_t point : rt::toCodePoints(text))
        all.push_back(rt::fromCodePoints({&point, 1}));
    return all;
}

} // namespace

// The strongest weight is called Bold in some editions and Medium in others, so the nearest is taken.
std::string typefaceFile(bool bold)
{
    const auto free = [](FcPattern* pattern) { FcPatternDestroy(pattern); };
    using Pattern = std::unique_ptr<FcPattern, decltype(free)>;
    const Pattern wanted(FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, "LXGW WenKai", FC_WEIGHT, FcTypeInteger,
                                        bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR, nullptr));
    FcDefaultSubstitute(wanted.get());
    FcResult result{};
    const Pattern found(FcFontMatch(nullptr, wanted.get(), &result)); // some typeface, if need be
    const auto text = [&](const char* key) {
        FcChar8* value = nullptr;
        return FcPatternGetString(found.get(), key, 0, &value) ? "" : std::string(reinterpret_cast<const char*>(value));
    };
    if (!text(FC_POSTSCRIPT_NAME).starts_with("LXGWWenKai-")) throw rt::Error("the typeface LXGW WenKai is missing");
    return text(FC_FILE);
}

Spelling::Spelling(Respell respell, bool isUsed)
    : respell_(respell),
      isUsed_(isUsed),
      outer_(std::exchange(spelling, this))
{}
Spelling::~Spelling() { spelling = outer_; }

std::string spelled(std::string_view text)
{
    const std::string usual(text);
    if (!spelling) return usual;
    const std::string other = spelling->respell_(usual);
    spelling->isDifferent_ |= other != usual;
    return spelling->isUsed_ ? other : usual;
}

void lettersPath(Canvas& canvas, std::string_view text, Spot middle, const Letters& letters)
{
    useLetters(canvas, letters);
    const auto characters = charactersOf(spelled(text));
    cairo_font_extents_t font;
    cairo_font_extents(canvas, &font);
    const double lift = (font.ascent - font.descent) / 2; // from the middle of a line down to its base
    if (letters.upright) {
        const double step = letters.size + letters.spacing;
        double y = middle.y - step * (double(characters.size()) - 1) / 2;
        for (const auto& character : characters) {
            cairo_move_to(canvas, middle.x - advanceOf(canvas, character) / 2, y + lift);
            cairo_text_path(canvas, character.c_str());
            y += step;
        }
        return;
    }
    double x = middle.x - widthOf(text, letters) / 2;
    for (const auto& character : characters) {
        cairo_move_to(canvas, x, middle.y + lift);
        cairo_text_path(canvas, character.c_str());
        x += advanceOf(canvas, character) + letters.spacing;
    }
}

double widthOf(std::string_view text, const Letters& letters)
{
    Canvas scratch(1, 1, "");
    useLetters(scratch, letters);
    const auto characters = charactersOf(spelled(text));
    double width = letters.spacing * (double(characters.size()) - 1);
    for (const auto& character : characters)
        width += advanceOf(scratch, character);
    return width;
}

void write(Canvas& canvas, std::string_view text, Spot middle, const Letters& letters)
{
    if (letters.dry <= 0) {
        cairo_new_path(canvas);
        lettersPath(canvas, text, middle, letters);
        if (letters.rough > 0) roughen(canvas, letters.rough);
        canvas.use(letters.color);
        cairo_fill(canvas);
        return;
    }
    Canvas sheet(canvas.width(), canvas.height(), text);
    auto wet = letters;
    wet.dry = 0;
    write(sheet, text, middle, wet);
    const Noise streaks(sheet.dice);
    sheet.thin(sheet.box(), [&](double x, double y) { // hairs of the brush, along the way that a hand moves
        const double along = (x + y * 0.45) / 34, across = (y - x * 0.45) / 2.1;
        const double hair = streaks.at(along, across) * 0.6 + streaks.at(x / 60, y / 60 + 30) * 0.75;
        return 1 - smooth(0.62 - letters.dry * 0.5, 0.8 - letters.dry * 0.45, hair) * 0.9;
    });
    canvas.put(sheet);
}

void seal(Canvas& canvas, const Box& box, std::string_view text, const Seal& kind)
{
    Canvas print(canvas.width(), canvas.height(), text);
    const double side = std::min(box.width, box.height);
    const auto stamp = [&](Canvas& on, const Box& room) {
        if (kind.round)
            cairo_arc(on, room.middle().x, room.middle().y, std::min(room.width, room.height) / 2, 0,
                      2 * std::numbers::pi);
        else
            cairo_rectangle(on, room.x, room.y, room.width, room.height);
    };
    stamp(canvas, box.inset(side * 0.04));
    canvas.use(kind.ground);
    cairo_fill(canvas);
    stamp(print, box);
    roughen(print, std::max(side / 90, 0.6));
    print.use(kind.color);
    cairo_fill(print);

    const auto lines = rt::split(spelled(text), "/");
    auto* const paused = std::exchange(spelling, nullptr); // signs alone may be spelled otherwise than in their word
    std::size_t longest = 1;
    for (const auto& line : lines)
        longest = std::max(longest, charactersOf(line).size());
    const double margin = side * (kind.round ? 0.15 : 0.08);
    const auto room = box.inset(margin);
    const double columnWidth = room.width / double(lines.size()), rowHeight = room.height / double(longest);
    cairo_set_operator(print, CAIRO_OPERATOR_DEST_OUT);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const auto characters = charactersOf(lines[i]);
        for (std::size_t j = 0; j < characters.size(); ++j) {
            const Spot middle{room.right() - (double(i) + 0.5) * columnWidth, room.y + (double(j) + 0.5) * rowHeight};
            const double size = std::min(columnWidth, rowHeight) * kind.letters;
            const Saved saved(print); // characters fill their room, as a carver would have it
            cairo_translate(print, middle.x, middle.y);
            cairo_scale(print, std::clamp(columnWidth / rowHeight, 1.0, 1.25),
                        std::clamp(rowHeight / columnWidth, 1.0, 1.25));
            lettersPath(print, characters[j], {0, 0}, {.size = size, .bold = true});
            roughen(print, std::max(size / 80, 0.4));
            cairo_fill(print);
        }
    }
    spelling = paused;
    const Noise grit(print.dice);
    print.thin(box.inset(-4), [&](double x, double y) {
        const double coarse = grit.layers(x / side * 9, y / side * 9, 2), fine = grit.at(x / 2.3, y / 2.3);
        return 1 - smooth(0.75 - kind.wear * 0.3, 1.05 - kind.wear * 0.3, coarse * 0.5 + fine * 0.55 + 0.1) * 0.85;
    });
    canvas.put(print);
}

} // namespace content::art
