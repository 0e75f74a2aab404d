#include "runtime/display/TextField.h"

#include "runtime/display/Renderer2D.h"

namespace rt {

namespace {

constexpr double strokeShare = 1 / 14.0, widestStroke = 6; // of the font's size, on each side; in pixels

// The picture of a bitmap font may lie in an atlas, and may have moved there since the text was laid out.
GlyphQuad quadOf(const TextLayout::PlacedSign& sign)
{
    const auto& texture = sign.font->texture();
    if (!texture || !texture->root()) return {};
    const Rect region = texture->region().source, &part = sign.source;
    return {Ref<GpuTexture>(texture->root()),
            {region.x + part.x, region.y + part.y, part.width, part.height},
            sign.target,
            sign.color};
}

} // namespace

const ClassInfo& TextField::classInfo()
{
    static const auto info =
        describe<TextField>("TextField", Sprite::classInfo())
            .property("text", &TextField::text, &TextField::setText)
            .property("fontName", &TextField::fontName, &TextField::setFontName)
            .property("fontSize", &TextField::fontSize, &TextField::setFontSize)
            .property("color", &TextField::color,
                      [](TextField& field, std::uint32_t rgb) { field.TextField::setColor(rgb); })
            .property("bold", &TextField::bold, &TextField::setBold)
            .property("width", &TextField::width,
                      [](TextField& field, double width) { field.TextField::setWidth(width); })
            .property("height", &TextField::height,
                      [](TextField& field, double height) { field.TextField::setHeight(height); })
            .property("multiLine", &TextField::multiLine, &TextField::setMultiLine)
            .property("autoSize", &TextField::autoSize, &TextField::setAutoSize)
            .property("hAlign", &TextField::hAlign, &TextField::setHAlign)
            .property("leading", &TextField::leading, &TextField::setLeading)
            .property("isStroke", &TextField::isStroke,
                      [](TextField& field, bool isStroke) { field.TextField::setIsStroke(isStroke); })
            .property("strokeColor", &TextField::strokeColor,
                      [](TextField& field, std::uint32_t rgb) { field.TextField::setStrokeColor(rgb); })
            .property("autoScale", &TextField::autoScale,
                      [](TextField& field, bool autoScale) { field.TextField::setAutoScale(autoScale); })
            .property("underline", &TextField::underline, &TextField::setUnderline)
            .property("tStyle", &TextField::tStyle, &TextField::setTStyle);
    return info;
}

TextField::TextField(double width, double height, std::string_view text, std::string_view font, double size,
                     std::uint32_t color, bool bold)
{
    reTextField(width, height, text);
    now_.look = {std::string(font), finiteOr(size, 12), 0, bold};
    color_ = color;
}

void TextField::reTextField(double width, double height, std::string_view text)
{
    resetPlaceAndLook();
    color_ = 0;
    now_ = {};
    now_.text = text;
    write(width_, std::max(width, 0.0));
    write(height_, std::max(height, 0.0));
    isLaidOut_ = false;
}

// --- Sizes

// A size that follows the text cannot be written. It is kept for when it no longer does, since styles name their
// properties in any order.
void TextField::setExtent(Axis axis, double extent)
{
    const double scale = axis == Axis::x ? scaleX_ : scaleY_;
    change(axis == Axis::x ? width_ : height_, follows(axis) ? std::abs(extent / scale) : boxSize(axis, extent));
}

Rect TextField::contentBounds() const
{
    const auto& text = layout();
    return {0, 0, follows(Axis::x) ? text.width() : width_, follows(Axis::y) ? text.height() : height_};
}

Rect TextField::charRect(int position) const
{
    Rect place = layout().charRect(position);
    place.y += top_;
    return place;
}

// --- Layout

const TextLayout& TextField::layout() const
{
    if (isLaidOut_ && layout_.isCurrent()) return layout_;
    auto& self = const_cast<TextField&>(*this); // reading a size may be what brings the text up to date
    self.compose();
    self.isLaidOut_ = true;
    self.redrawContents();
    return layout_;
}

void TextField::compose()
{
    TextBox box{width_, now_.multiLine, alignOf(now_.align), now_.leading};
    if (follows(Axis::x)) box.width.reset();
    TextLook look = now_.look;
    look.color = color_;
    layout_ = TextLayout(runs(look), box);

    const auto share = [&] { return std::min(width_ / layout_.width(), height_ / layout_.height()); };
    const bool mayShrink = now_.autoScale && !now_.autoSize && !now_.multiLine;
    while (mayShrink && look.size > 1 && share() < 1) {
        look.size = std::max(std::min(std::floor(look.size * share()), look.size - 1), 1.0);
        layout_ = TextLayout(runs(look), box);
    }
    top_ = now_.multiLine || now_.autoSize ? 0 : std::floor((height_ - layout_.height()) / 2);
    stroke_ = now_.isStroke ? int(std::lround(std::clamp(look.size * strokeShare, 1.0, widestStroke))) : 0;
    isCollected_ = false;
}

// --- Drawing

void TextField::collectLetters()
{
    quads_.clear();
    const auto add = [&](const GlyphPages::Place& place, double x, double y, std::uint32_t color) {
        quads_.push_back({place.page, place.source, {x, y + top_, place.source.width, place.source.height}, color});
    };
    auto& pages = GlyphPages::instance();
    for (const auto& [glyph, x, y, color] : layout_.glyphs()) {
        if (!stroke_) break;
        const auto& grown = pages.findGrown(*glyph, stroke_);
        const double wider = (grown.source.width - glyph->width) / 2;
        add(grown, x - wider, y - wider, now_.strokeColor);
    }
    for (const auto& [glyph, x, y, color] : layout_.glyphs())
        add(pages.find(*glyph), x, y, color);
    letters_ = quads_.size();
    isCollected_ = true;
}

void TextField::drawContent(Renderer2D& renderer)
{
    const auto& text = layout();
    if (!isCollected_) collectLetters();
    quads_.resize(letters_);
    for (const auto& sign : text.signs()) {
        quads_.push_back(quadOf(sign));
        quads_.back().where.y += top_;
    }
    renderer.glyphs(quads_);
}

} // namespace rt
