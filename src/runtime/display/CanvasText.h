// Text drawn into bitmaps: names over fighters, chat lines, pictures for the album. It measures at once and can be set
// up by name. Letters start 2 pixels in from the left and top, so that an outline has room.
#pragma once

#include "runtime/display/TextFilter.h"
#include "runtime/display/TextLayout.h"

namespace rt {

class CanvasText final : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    const std::string& text() const { return now_.text; }
    void setText(std::string_view text);   // as it is
    void setMarkup(std::string_view text); // with font tags, see TextMarkup.h
    const std::string& font() const { return now_.look.font; }
    void setFont(std::string_view name);
    double size() const { return now_.look.size; }
    void setSize(double size);
    std::uint32_t color() const { return now_.look.color; }
    void setColor(std::uint32_t rgb);

    bool multiLine() const { return now_.multiLine; }
    void setMultiLine(bool multiLine); // wraps at the width
    const std::string& align() const { return now_.align; }
    void setAlign(std::string_view align); // "left", "center", "right"
    double leading() const { return now_.leading; }
    void setLeading(double leading);
    const std::string& autoSize() const { return now_.autoSize; }
    // "left": the box follows the text, its width only on a single line; "none"
    void setAutoSize(std::string_view mode);
    double width() const;
    void setWidth(double width);
    double height() const;
    void setHeight(double height);
    const Value& filters() const { return now_.filters; }
    void setFilters(const Value& filters); // an array, see TextFilter.h; each shows beneath what is there

    int textWidth() const { return layout().width(); }
    int textHeight() const { return layout().height(); }

    // The clip is in pixels of the bitmap.
    void draw(Bitmap& bitmap, double scale = 1, double dx = 0, double dy = 0, bool smooth = true,
              const std::optional<Rect>& clip = {}) const;

private:
    struct Settings
    {
        std::string text;
        bool isMarkup = false;
        TextLook look;
        bool multiLine = false;
        std::string align = "left", autoSize = "none";
        double leading = 0, width = 100, height = 100;
        Value filters;
    };

    const TextLayout& layout() const;
    bool growsWide() const { return now_.autoSize == "left" && !now_.multiLine; }
    template <class T, class New>
    void change(T& setting, const New& value);

    Settings now_;
    mutable std::optional<TextLayout> layout_; // none after a change
};

} // namespace rt
