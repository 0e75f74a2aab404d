// Text in the display tree, with colours as TextMarkup.h describes them.
#pragma once

#include "runtime/display/GlyphPages.h"
#include "runtime/display/Sprite.h"
#include "runtime/display/TextLayout.h"

namespace rt {

// Width and height are the box in which the text is laid out; they never stretch letters. Everything measures at once,
// in the call after a change. The setters are virtual where widgets lock them; by name the property table reaches past
// such locks, for styles.
//
//     autoSize    one line (not multiLine)            multiLine, wraps at the width
//     no          in the middle of the box's height   from the top of the box
//     yes         the box is the text                 the height follows the text
class TextField : public Sprite
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    TextField(double width, double height, std::string_view text, std::string_view font = "", double size = 12,
              std::uint32_t color = 0, bool bold = false);
    void reTextField(double width, double height, std::string_view text); // as newly made, children stay

    const std::string& text() const { return now_.text; }
    void setText(std::string_view text) { change(now_.text, text); }
    const std::string& fontName() const { return now_.look.font; }
    void setFontName(std::string_view name) { change(now_.look.font, name); }
    double fontSize() const { return now_.look.size; }
    void setFontSize(double size) { change(now_.look.size, size); }
    void setColor(std::uint32_t rgb) override { change(color_, rgb); }
    bool bold() const { return now_.look.bold; }
    void setBold(bool bold) { change(now_.look.bold, bold); }
    bool asTyped() const { return now_.look.asTyped; }
    void setAsTyped(bool asTyped) { change(now_.look.asTyped, asTyped); } // in no other spelling, see Spelling.h

    bool multiLine() const { return now_.multiLine; }
    void setMultiLine(bool multiLine) { change(now_.multiLine, multiLine); }
    bool autoSize() const { return now_.autoSize; }
    void setAutoSize(bool autoSize) { change(now_.autoSize, autoSize); }
    const std::string& hAlign() const { return now_.align; }
    void setHAlign(std::string_view align) { change(now_.align, align); } // "left", "center", "right"
    double leading() const { return now_.leading; }
    void setLeading(double leading) { change(now_.leading, leading); } // more room between lines, or less

    bool isStroke() const { return now_.isStroke; } // an outline
    virtual void setIsStroke(bool isStroke) { change(now_.isStroke, isStroke); }
    std::uint32_t strokeColor() const { return now_.strokeColor; }
    virtual void setStrokeColor(std::uint32_t rgb) { change(now_.strokeColor, rgb); }
    bool autoScale() const { return now_.autoScale; } // a single line takes a smaller font if its box is too small
    virtual void setAutoScale(bool autoScale) { change(now_.autoScale, autoScale); }

    // Only kept, for widgets that draw a bar below the text.
    bool underline() const { return now_.underline; }
    void setUnderline(bool underline) { change(now_.underline, underline); }
    int tStyle() const { return now_.tStyle; }
    void setTStyle(int style) { change(now_.tStyle, style); }

    int textWidth() const { return layout().width(); }
    int textHeight() const { return layout().height(); }
    Rect charRect(int position) const; // in own coordinates; positions count UTF-16 units, without markup
    Rect contentBounds() const override;

protected:
    virtual void redrawContents() {} // once after changes, when the text is laid out again
    virtual TextRuns runs(const TextLook& look) const { return readColors(now_.text, look); }
    const TextLayout& layout() const;
    double top() const { return layout(), top_; } // of the first line

    void drawContent(Renderer2D& renderer) override;
    // Children do not count, else a bar below the text would make the field grow.
    void addBounds(Extent& extent, const Transform2D& place) const override { Node2D::addBounds(extent, place); }
    void setExtent(Axis axis, double extent) override;

private:
    struct Settings
    {
        std::string text;
        TextLook look;
        bool multiLine = false, autoSize = false;
        std::string align = "left";
        double leading = 0;
        bool isStroke = false, autoScale = false, underline = false;
        std::uint32_t strokeColor = 0;
        int tStyle = 0;
    };

    template <class T, class New>
    void change(T& setting, const New& value)
    {
        if constexpr (std::floating_point<T>)
            if (!std::isfinite(value)) return;
        if (setting == value) return;
        setting = value;
        isLaidOut_ = false;
    }
    bool follows(Axis axis) const { return now_.autoSize && !(axis == Axis::x && now_.multiLine); }
    void compose();
    void collectLetters();

    Settings now_;
    double width_ = 0, height_ = 0; // as given
    TextLayout layout_;
    double top_ = 0;
    int stroke_ = 0;
    std::vector<GlyphQuad> quads_;
    std::size_t letters_ = 0; // of the quads; behind them stand the signs of bitmap fonts
    bool isLaidOut_ = false, isCollected_ = false;
};

} // namespace rt
