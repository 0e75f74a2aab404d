#include "runtime/display/CanvasText.h"

namespace rt {

namespace {

constexpr int margin = 2;

// Draws one colour at part of its strength over what is there.
void blend(std::uint8_t* pixel, std::uint32_t color, int coverage)
{
    const int under = pixel[3] * (255 - coverage) / 255, both = coverage + under;
    if (!both) return;
    for (int i = 0; i < 3; ++i) {
        const int own = int(color >> (16 - 8 * i) & 0xFF);
        pixel[i] = std::uint8_t((own * coverage + pixel[i] * under + both / 2) / both);
    }
    pixel[3] = std::uint8_t(both);
}

void drawGlyph(Bitmap& picture, const TextLayout::PlacedGlyph& placed, int dx, int dy)
{
    const auto& glyph = *placed.glyph;
    const int left = placed.x + dx, top = placed.y + dy;
    const int firstX = std::max(0, -left), lastX = std::min(glyph.width, picture.width() - left);
    const int firstY = std::max(0, -top), lastY = std::min(glyph.height, picture.height() - top);
    for (int y = firstY; y < lastY; ++y)
        for (int x = firstX; x < lastX; ++x)
            if (const int coverage = glyph.coverage[std::size_t(y * glyph.width + x)])
                blend(&picture.pixels()[std::size_t((top + y) * picture.width() + left + x) * 4], placed.color,
                      coverage);
}

void drawSign(Bitmap& picture, const TextLayout::PlacedSign& placed, int dx, int dy)
{
    const auto& from = placed.font->bitmap();
    if (!from || placed.target.width <= 0 || placed.target.height <= 0) return;
    const auto& source = placed.source;
    const auto sign =
        make<Bitmap>(std::min(int(source.width), from->width()), std::min(int(source.height), from->height()));
    for (int y = 0; y < sign->height(); ++y) {
        for (int x = 0; x < sign->width(); ++x) {
            const auto pixel = from->pixel(int(source.x) + x, int(source.y) + y);
            const auto tinted = [&](int shift) {
                return (pixel >> shift & 0xFF) * (placed.color >> shift & 0xFF) / 255 << shift;
            };
            sign->setPixel(x, y, (pixel & 0xFF000000) | tinted(16) | tinted(8) | tinted(0));
        }
    }
    picture.draw(*sign, placed.target.width / source.width, placed.target.height / source.height, placed.target.x + dx,
                 placed.target.y + dy);
}

// What the letters really cover: some reach out of their line.
struct Extent
{
    explicit Extent(const TextLayout& text)
    {
        for (const auto& [glyph, x, y, color] : text.glyphs())
            add(x, y, x + glyph->width, y + glyph->height);
        for (const auto& [font, source, target, color] : text.signs())
            add(int(target.x), int(target.y), int(std::ceil(target.right())), int(std::ceil(target.bottom())));
    }
    void add(int x, int y, int endX, int endY)
    {
        left = std::min(left, x);
        top = std::min(top, y);
        right = std::max(right, endX);
        bottom = std::max(bottom, endY);
    }
    // Leaves out what cannot be seen through the window, and could be endless.
    void cut(const Rect& window, int reach)
    {
        const auto near = [](double edge) { return int(std::clamp(edge, -1e8, 1e8)); };
        left = std::max(left, near(window.x) - reach - 1);
        top = std::max(top, near(window.y) - reach - 1);
        right = std::min(right, near(window.right()) + reach + 1);
        bottom = std::min(bottom, near(window.bottom()) + reach + 1);
    }
    int left = std::numeric_limits<int>::max(), top = left;
    int right = std::numeric_limits<int>::min(), bottom = right;
};

} // namespace

const ClassInfo& CanvasText::classInfo()
{
    static const auto info = describe<CanvasText>("CanvasText")
                                 .property("text", &CanvasText::text, &CanvasText::setText)
                                 .property("markup", &CanvasText::text, &CanvasText::setMarkup)
                                 .property("font", &CanvasText::font, &CanvasText::setFont)
                                 .property("size", &CanvasText::size, &CanvasText::setSize)
                                 .property("color", &CanvasText::color, &CanvasText::setColor)
                                 .property("multiLine", &CanvasText::multiLine, &CanvasText::setMultiLine)
                                 .property("align", &CanvasText::align, &CanvasText::setAlign)
                                 .property("leading", &CanvasText::leading, &CanvasText::setLeading)
                                 .property("autoSize", &CanvasText::autoSize, &CanvasText::setAutoSize)
                                 .property("width", &CanvasText::width, &CanvasText::setWidth)
                                 .property("height", &CanvasText::height, &CanvasText::setHeight)
                                 .property("filters", &CanvasText::filters, &CanvasText::setFilters)
                                 .property("textWidth", &CanvasText::textWidth)
                                 .property("textHeight", &CanvasText::textHeight)
                                 .create();
    return info;
}

template <class T, class New>
void CanvasText::change(T& property, const New& value)
{
    if constexpr (std::floating_point<T>)
        if (!std::isfinite(value)) return;
    if (property == value) return;
    property = value;
    layout_.reset();
}

void CanvasText::setText(std::string_view text)
{
    change(now_.isMarkup, false);
    change(now_.text, text);
}
void CanvasText::setMarkup(std::string_view text)
{
    change(now_.isMarkup, true);
    change(now_.text, text);
}
void CanvasText::setFont(std::string_view name) { change(now_.look.font, name); }
void CanvasText::setSize(double size) { change(now_.look.size, size); }
void CanvasText::setColor(std::uint32_t rgb) { change(now_.look.color, rgb & 0xFFFFFF); }
void CanvasText::setMultiLine(bool multiLine) { change(now_.multiLine, multiLine); }
void CanvasText::setAlign(std::string_view align) { change(now_.align, align); }
void CanvasText::setLeading(double leading) { change(now_.leading, leading); }
void CanvasText::setAutoSize(std::string_view mode) { change(now_.autoSize, mode); }
void CanvasText::setWidth(double width) { change(now_.width, width); }
void CanvasText::setHeight(double height) { change(now_.height, height); }
void CanvasText::setFilters(const Value& filters) { now_.filters = filters; }

double CanvasText::width() const { return growsWide() ? textWidth() + 2 * margin : now_.width; }
double CanvasText::height() const { return now_.autoSize == "left" ? textHeight() + 2 * margin : now_.height; }

const TextLayout& CanvasText::layout() const
{
    if (!layout_ || !layout_->isCurrent()) {
        TextBox box{now_.width - 2 * margin, now_.multiLine, alignOf(now_.align), now_.leading};
        if (growsWide()) box.width.reset();
        layout_.emplace(now_.isMarkup ? readFontTags(now_.text, now_.look) : TextRuns{{now_.text, now_.look}}, box);
    }
    return *layout_;
}

void CanvasText::draw(Bitmap& bitmap, double scale, double dx, double dy, bool smooth,
                      const std::optional<Rect>& clip) const
{
    if (!(scale > 0) || !std::isfinite(scale + dx + dy)) return;
    std::vector<TextFilter> filters;
    int reach = 0;
    for (const auto& settings : now_.filters.items())
        reach += filters.emplace_back(settings).reach();

    const auto& text = layout();
    Extent extent(text);
    extent.cut({-dx / scale - margin, -dy / scale - margin, bitmap.width() / scale, bitmap.height() / scale}, reach);
    if (extent.left >= extent.right || extent.top >= extent.bottom) return;
    const int left = extent.left - reach, top = extent.top - reach;
    const auto picture = make<Bitmap>(extent.right + reach - left, extent.bottom + reach - top);
    for (const auto& glyph : text.glyphs())
        drawGlyph(*picture, glyph, -left, -top);
    for (const auto& sign : text.signs())
        drawSign(*picture, sign, -left, -top);
    for (const auto& filter : filters)
        filter.apply(*picture);

    double x = dx + (margin + left) * scale, y = dy + (margin + top) * scale;
    if (scale == 1) { // letters between pixels would be dull
        x = std::round(x);
        y = std::round(y);
    }
    bitmap.draw(*picture, scale, scale, x, y, smooth && scale != 1, clip);
}

} // namespace rt
