// The field in which the player types: transparent, above everything drawn, in the font of the program. It knows caret,
// selection, clipboard and input methods.
#pragma once

#include "runtime/app/Input.h"
#include "runtime/display/TextLayout.h"
#include "runtime/value/ClassInfo.h"

namespace rt {

class NativeText final : public Object, public EventDispatcher, private PointerTaker, private KeyTaker
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    explicit NativeText(bool multiLine = false);
    ~NativeText() override;

    // The player changed the text. What code writes raises none, nor does a composition: it is no part of the text
    // until the input method ends it or the field loses the focus.
    static const Key change;
    // It also sends Input::keyDown and keyUp, while it has the focus. Cancel a keyDown, and Enter breaks no line, the
    // arrows do not move the caret.

    std::string text() const;
    void setText(std::string_view text);
    std::uint32_t color() const { return look_.color; }
    void setColor(std::uint32_t rgb);
    double fontSize() const { return look_.size; }
    void setFontSize(double size);
    const std::string& textAlign() const { return align_; }
    void setTextAlign(std::string_view align); // "left", "center", "right"
    int maxChars() const { return maxChars_; }
    void setMaxChars(int count) { maxChars_ = count; } // for the player; 0: any number
    bool displayAsPassword() const { return isPassword_; }
    void setDisplayAsPassword(bool isPassword); // dots, which cannot be copied

    // Positions count UTF-16 units. The caret stands at the second one.
    void select(int from, int to);
    int selectedFrom() const { return from_; }
    int selectedTo() const { return to_; }

    void setViewport(const Rect& rect); // in stage pixels
    const Rect& viewport() const { return viewport_; }
    void setOnStage(bool onStage);
    bool onStage() const;
    void focus(); // on the stage only; a press on the field does it as well
    void blur();
    bool hasFocus() const { return focused_ == this; }
    void dispose();

private:
    class Face;

    bool takes(double x, double y) override;
    void pointer(PointerEvent& event) override;
    bool key(KeyEvent& event) override;
    void typed(std::string_view text) override;
    void composing(std::string_view text, int caret) override;

    void act(const KeyEvent& event);
    void write(std::string_view text); // over what is selected
    void erase(int begin, int end);
    void tellChange();
    struct Caret
    {
        int position;
        bool isAtEndOfLine = false; // and not at the start of the next one, which may be the same position
    };
    void setCaret(const Caret& caret, bool selects);
    void copySelection() const;
    void refresh(); // shows the present text, scrolled to its caret
    void scrollTo(const Point& place);

    int begin() const { return std::min(from_, to_); }
    int end() const { return std::max(from_, to_); }
    int before(int position) const; // by whole characters
    int after(int position) const;

    static NativeText* focused_;

    const bool multiLine_;
    std::u16string text_, composition_;
    int compositionCaret_ = 0;
    int from_ = 0, to_ = 0;
    bool isAtEndOfLine_ = false;
    int maxChars_ = 0;
    bool isPassword_ = false;
    TextLook look_;
    std::string align_ = "left";
    Rect viewport_;
    Point scroll_;
    Ref<Face> face_;
};

} // namespace rt
