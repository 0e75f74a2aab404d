#include "runtime/display/TextLayout.h"

#include "runtime/display/LineBreaks.h"
#include "runtime/display/Spelling.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace rt {

namespace {

constexpr int blanksInTab = 4;

bool isBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }
bool isBreak(char32_t c) { return c == '\n' || c == '\r'; }

// Letters and digits that hold together as words; accents that follow a letter belong to it.
bool isInWord(char32_t c)
{
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
           (c >= 0xC0 && c <= 0x24F && c != 0xD7 && c != 0xF7) || (c >= 0x300 && c <= 0x36F);
}

// No line begins with a mark that closes what stands before it.
bool isClosing(char32_t c)
{
    return std::u32string_view(U",.:;?!)]}%，。、：；？！）》〉」』】”’…").find(c) != std::u32string_view::npos;
}

// No line ends with a mark that opens what follows it, nor between a sign and its amount.
bool opens(char32_t c, char32_t after)
{
    return std::u32string_view(U"([{（《〈「『【“‘").find(c) != std::u32string_view::npos ||
           (after >= '0' && after <= '9' && std::u32string_view(U"+-×▽¤⊿◥△⊙◤≱◩").find(c) != std::u32string_view::npos);
}

int rounded(double number) { return int(std::lround(std::clamp(finiteOr(number, 0), -1e6, 1e6))); }

// The font of one run at its size.
struct Font
{
    explicit Font(const TextLook& look)
        : pictures(FontBook::instance().find(look.font)),
          size(std::clamp(rounded(look.size), 1, Typeface::largestSize)),
          bold(look.bold),
          color(look.color & 0xFFFFFF)
    {
        auto& typeface = FontBook::instance().typeface();
        scale = pictures ? size / pictures->size() : 1;
        ascent = pictures ? rounded(pictures->base() * scale) : typeface.ascent(size);
        descent = (pictures ? rounded(pictures->lineHeight() * scale) : typeface.lineHeight(size)) - ascent;
    }

    Ref<BitmapFont> pictures;
    int size, ascent, descent;
    bool bold;
    std::uint32_t color;
    double scale;
};

} // namespace

bool mayPart(char32_t before, char32_t after)
{
    return !isBlank(after) && !isClosing(after) && !opens(before, after) && !(isInWord(before) && isInWord(after));
}

Align alignOf(std::string_view name)
{
    return name == "center" ? Align::center : name == "right" ? Align::right : Align::left;
}

struct TextLayout::Char
{
    char32_t code;
    const Font* font;
    const Glyph* glyph = nullptr;
    const BitmapFont::Sign* sign = nullptr;
    int advance = 0;
};

// Lays one text out: all characters first, then line by line.
class TextLayout::Composer
{
public:
    Composer(TextLayout& layout, const TextRuns& runs, const TextBox& box) : out_(layout), box_(box)
    {
        fonts_.reserve(runs.size());
        for (const auto& run : runs)
            read(run);
    }

    void compose()
    {
        std::size_t begin = 0;
        do {
            const auto end = endOfLine(begin);
            addLine(begin, end);
            begin = end;
        } while (begin < chars_.size());
        if (!chars_.empty() && isBreak(chars_.back().code)) addLine(begin, begin);
        out_.height_ = std::max(out_.height_, 0);

        const int room = box_.width ? rounded(*box_.width) : out_.width_;
        begin = 0;
        for (std::size_t i = 0; i < out_.lines_.size(); ++i) {
            auto& line = out_.lines_[i];
            if (box_.align == Align::center) line.x = (room - line.width) >> 1;
            if (box_.align == Align::right) line.x = room - line.width;
            place(line, int(i), begin, ends_[i]);
            begin = ends_[i];
        }
        const auto& last = out_.lines_.back();
        out_.places_.push_back({int(out_.lines_.size()) - 1, last.x + last.width, 0});
    }

private:
    void read(const TextRun& run)
    {
        const auto& font = fonts_.emplace_back(run.look);
        auto text = toCodePoints(run.text);
        if (!run.look.asTyped) text = respelled(std::move(text));
        for (std::size_t i = 0; i < text.size(); ++i) {
            const bool isHalfBreak = text[i] == '\r' && i + 1 < text.size() && text[i + 1] == '\n';
            chars_.push_back(charOf(isHalfBreak ? U'\0' : text[i], font));
        }
    }

    static Char charOf(char32_t code, const Font& font)
    {
        Char one{code, &font};
        if (code == '\t') {
            one.advance = blanksInTab * charOf(' ', font).advance;
        } else if (one.sign = font.pictures ? font.pictures->find(code) : nullptr; one.sign) {
            one.advance = rounded(one.sign->advance * font.scale);
        } else {
            one.glyph = &FontBook::instance().typeface().glyph(code, font.size, font.bold);
            one.advance = one.glyph->advance;
        }
        return one;
    }

    std::size_t endOfLine(std::size_t begin) const
    {
        const double room = box_.wraps && box_.width ? *box_.width : std::numeric_limits<double>::infinity();
        std::size_t lastGap = begin; // the last place where the line may end
        int x = 0;
        for (auto i = begin; i < chars_.size(); ++i) {
            const auto& one = chars_[i];
            if (isBreak(one.code)) return i + 1;
            if (!one.advance) continue; // what is not seen stays with what stands before it
            const bool blank = isBlank(one.code);
            if (i > begin && mayPart(chars_[i - 1].code, one.code)) lastGap = i;
            if (!blank && x > 0 && x + one.advance > room) return lastGap > begin ? lastGap : i;
            x += one.advance;
        }
        return chars_.size();
    }

    void addLine(std::size_t begin, std::size_t end)
    {
        const bool isCut = end < chars_.size() && end > begin && !isBreak(chars_[end - 1].code);
        int width = 0, inked = 0, ascent = 0, descent = 0;
        const auto measure = [&](const Font& font) {
            ascent = std::max(ascent, font.ascent);
            descent = std::max(descent, font.descent);
        };
        for (auto i = begin; i < end; ++i) {
            width += chars_[i].advance;
            if (!isBlank(chars_[i].code)) inked = width;
            measure(*chars_[i].font);
        }
        if (begin == end) measure(chars_.empty() ? fonts_.front() : *chars_.back().font);
        // Blanks at a break take no room, and none ever makes a line longer than the box.
        if (isCut) width = inked;
        if (box_.wraps && box_.width) width = std::max(inked, std::min(width, rounded(*box_.width)));

        const int y = out_.lines_.empty() ? 0 : out_.height_ + rounded(box_.leading);
        const int from = out_.lines_.empty() ? 0 : out_.lines_.back().end;
        int units = 0;
        for (auto i = begin; i < end; ++i)
            units += chars_[i].code > 0xFFFF ? 2 : 1;
        out_.lines_.push_back({from, from + units, 0, y, width, ascent + descent, y + ascent});
        ends_.push_back(end);
        out_.width_ = std::max(out_.width_, width);
        out_.height_ = y + ascent + descent;
    }

    void place(const Line& line, int index, std::size_t begin, std::size_t end)
    {
        int x = line.x;
        const int limit = line.x + line.width;
        for (auto i = begin; i < end; ++i) {
            const auto& one = chars_[i];
            const int from = std::min(x, limit), to = std::min(x + one.advance, limit);
            out_.places_.push_back({index, from, to - from});
            if (one.code > 0xFFFF) out_.places_.push_back({index, to, 0});
            draw(one, x, line.baseline);
            x += one.advance;
        }
    }

    void draw(const Char& one, int x, int baseline)
    {
        const auto& font = *one.font;
        if (one.sign) {
            const auto& sign = *one.sign;
            const double left = x + rounded(sign.xOffset * font.scale);
            const double top = baseline + rounded((sign.yOffset - font.pictures->base()) * font.scale);
            out_.signs_.push_back({font.pictures,
                                   sign.source,
                                   {left, top, sign.source.width * font.scale, sign.source.height * font.scale},
                                   sign.ownColors ? 0xFFFFFF : font.color});
        } else if (one.glyph && one.glyph->width) {
            out_.glyphs_.push_back({one.glyph, x + one.glyph->left, baseline + one.glyph->top, font.color});
        }
    }

    TextLayout& out_;
    const TextBox& box_;
    std::vector<Font> fonts_;
    std::vector<Char> chars_;
    std::vector<std::size_t> ends_; // of each line, in characters
};

TextLayout::TextLayout(const TextRuns& runs, const TextBox& box) : version_(FontBook::instance().version())
{
    Composer(*this, runs, box).compose();
}

Rect TextLayout::charRect(int position) const
{
    if (places_.empty()) return {};
    const auto& place = places_[std::size_t(std::clamp(position, 0, length()))];
    const auto& line = lines_[std::size_t(place.line)];
    return {double(place.x), double(line.y), double(place.width), double(line.height)};
}

} // namespace rt
