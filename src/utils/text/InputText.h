// The one text field in which the player types, above everything drawn. A screen draws the look of the field itself and
// opens this one over it:
//
//     InputText::show(rt::handler(this, &Notice::onText), box, {.text = notice, .multiline = true, .maxChars = 200});
//
// It closes when the pointer is released beside it, when another handler opens it, or by hide(); the handler then gets
// the text without sensitive words. Enter and Tab close nothing: they raise notices.
#pragma once

#include "runtime/display/NativeText.h"
#include "runtime/value/Charset.h"

namespace game {

struct InputOptions
{
    rt::Handler<void(const std::string& text)> changeHandler = {};
    std::uint32_t color = 0;
    double fontSize = 12;
    std::string text = {};
    bool multiline = false;
    int maxChars = 0;               // in bytes, of which a Chinese character takes two; 0: any number
    std::string restrict = {};      // the characters that may be typed, "a-z0-9_"; none: all
    bool onlyReadable = false;      // signs that the font lacks are dropped: others would see boxes
    bool displayAsPassword = false; // its words are nobody's business, so no filter changes them
    rt::Value args = {};            // more properties of the field, by name
    double attachH = 0;             // how far below the field a release still leaves it open
};

class InputText
{
public:
    static const rt::Key INPUT_COMPLETE, INPUT_TABCOMPLETE; // notices, without data

    using Handler = rt::Handler<void(const std::string& text, bool isFiltered)>;
    // False without a handler or a size. The handler that has it open at that place already keeps it as it is.
    static bool show(const Handler& handler, const rt::Rect& place, const InputOptions& options = {});
    static void hide(bool dispose = false);
    static bool activate(); // it is open

    static std::string text();
    static void setText(std::string_view text); // nobody is told
    static void setColor(std::uint32_t rgb);
    static void setTextAlign(std::string_view align);

    static int getStringBytesLength(std::string_view text, rt::Charset charSet);
};

} // namespace game
