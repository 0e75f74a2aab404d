#include "utils/text/InputText.h"

#include "runtime/app/App.h"
#include "runtime/display/FontBook.h"
#include "runtime/value/Text.h"
#include "utils/Notice.h"
#include "utils/events/TouchPoints.h"
#include "utils/text/SensitiveWords.h"

namespace game {

const rt::Key InputText::INPUT_COMPLETE{"inputComplete"};
const rt::Key InputText::INPUT_TABCOMPLETE{"tabComplete"};

namespace {

constexpr double focusDelay = 10; // ms

// Whether "a-z0-9_" names the character.
bool isAmong(std::u32string_view pattern, char32_t character)
{
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const bool isRange = i + 2 < pattern.size() && pattern[i + 1] == U'-';
        if (character >= pattern[i] && character <= pattern[isRange ? i + 2 : i]) return true;
        if (isRange) i += 2;
    }
    return false;
}

class Field : public rt::Counted
{
public:
    static Field& instance() { return rt::singleton<Field>(); }

    bool isOpenFor(const InputText::Handler& handler) const { return isOpen && handler_ == handler; }

    void open(const InputText::Handler& handler, const rt::Rect& place, const InputOptions& options)
    {
        if (!native || isMultiline_ != options.multiline) make(options.multiline);
        handler_ = handler;
        options_ = options;
        native->setViewport(place);
        native->setColor(options.color);
        native->setFontSize(options.fontSize);
        native->setMaxChars(options.maxChars);
        native->setDisplayAsPassword(options.displayAsPassword);
        native->setText(options.text);
        const int end = rt::unitCount(options.text);
        native->select(end, end);
        for (const auto& [name, value] : options.args.entries())
            if (native->has(name)) native->set(name, value);
        native->setOnStage(true);
        TouchPoints::addHandler(rt::handler(this, &Field::onTouch), true);
        isOpen = true;
        rt::App::instance().after(focusDelay, rt::handler(native.get(), &rt::NativeText::focus));
    }

    // The handler comes last, for it may open the field again.
    void close(bool dispose)
    {
        if (!native) return;
        native->setOnStage(false); // first, since that may still add what an input method was composing
        const std::string typed = native->text();
        const bool wasOpen = std::exchange(isOpen, false);
        TouchPoints::dltHandler(rt::handler(this, &Field::onTouch));
        if (dispose) free();
        const auto handler = std::exchange(handler_, {});
        const auto options = std::exchange(options_, {});
        if (!wasOpen) return;
        const std::string text = options.displayAsPassword ? typed : SensitiveWords::filter(typed);
        rt::guarded("InputText", [&] { handler(text, text != typed); });
    }

    rt::Ref<rt::NativeText> native;
    bool isOpen = false;

private:
    void make(bool isMultiline)
    {
        free();
        isMultiline_ = isMultiline;
        native = rt::make<rt::NativeText>(isMultiline);
        native->addEventListener(rt::NativeText::change, rt::handler(this, &Field::onChange));
        native->addEventListener(rt::Input::keyDown, rt::handler(this, &Field::onKey));
    }

    void free()
    {
        if (const auto old = std::exchange(native, nullptr)) old->dispose();
    }

    void onChange()
    {
        const std::string typed = native->text(), kept = allowed(typed);
        if (kept != typed) {
            const int caret = rt::unitCount(allowed(rt::cutToUnits(typed, native->selectedTo())));
            native->setText(kept);
            native->select(caret, caret);
        }
        if (const auto changed = options_.changeHandler) changed(kept);
    }

    // By whole characters.
    std::string allowed(std::string_view typed) const
    {
        std::u32string text = rt::toCodePoints(typed);
        const std::u32string pattern = rt::toCodePoints(options_.restrict);
        if (!pattern.empty()) std::erase_if(text, [&](char32_t each) { return !isAmong(pattern, each); });
        const auto& typeface = rt::FontBook::instance().typeface();
        if (options_.onlyReadable) std::erase_if(text, [&](char32_t each) { return !typeface.has(each); });
        const auto isTooLong = [&] {
            return InputText::getStringBytesLength(rt::fromCodePoints(text), rt::Charset::gbk) > options_.maxChars;
        };
        while (options_.maxChars > 0 && !text.empty() && isTooLong())
            text.pop_back();
        return rt::fromCodePoints(text);
    }

    void onKey(rt::Event& event)
    {
        const int code = static_cast<rt::KeyEvent&>(event).code;
        if (code == rt::enterKey || code == rt::keypadEnterKey) Notice::dispatchEvent(InputText::INPUT_COMPLETE);
        if (code == rt::tabKey) Notice::dispatchEvent(InputText::INPUT_TABCOMPLETE);
    }

    void onTouch(const Touch& touch)
    {
        if (touch.phase != Touch::up) return;
        rt::Rect place = native->viewport();
        place.height += options_.attachH;
        if (!place.contains(touch.x, touch.y)) close(false);
    }

    InputText::Handler handler_;
    InputOptions options_;
    bool isMultiline_ = false;
};

} // namespace

bool InputText::show(const Handler& handler, const rt::Rect& place, const InputOptions& options)
{
    auto& field = Field::instance();
    const rt::Rect whole{std::trunc(place.x), std::trunc(place.y), std::trunc(place.width), std::trunc(place.height)};
    if (!handler || whole.width == 0 || whole.height == 0) return false;
    if (!field.isOpenFor(handler))
        hide();
    else if (field.native->viewport() == whole)
        return true;
    field.open(handler, whole, options);
    return true;
}

void InputText::hide(bool dispose) { Field::instance().close(dispose); }

bool InputText::activate() { return Field::instance().isOpen; }

std::string InputText::text()
{
    const auto& native = Field::instance().native;
    return native ? native->text() : "";
}

void InputText::setText(std::string_view text)
{
    const auto& native = Field::instance().native;
    if (!native) return;
    native->setText(text);
    native->select(rt::unitCount(text), rt::unitCount(text));
}

void InputText::setColor(std::uint32_t rgb)
{
    if (const auto& native = Field::instance().native) native->setColor(rgb);
}

void InputText::setTextAlign(std::string_view align)
{
    if (const auto& native = Field::instance().native) native->setTextAlign(align);
}

int InputText::getStringBytesLength(std::string_view text, rt::Charset charSet)
{
    return int(rt::encode(text, charSet).size());
}

} // namespace game
