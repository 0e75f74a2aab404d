#include "runtime/display/NativeText.h"

#include "runtime/app/App.h"
#include "runtime/app/Device.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/TextField.h"
#include "runtime/value/Text.h"

namespace rt {

const Key NativeText::change{"change"};
NativeText* NativeText::focused_ = nullptr;

namespace {

constexpr int blinkMs = 500;
constexpr double selectedAlpha = 0.3; // of the text's own colour, which stands out wherever the text does

bool isBreak(char16_t unit) { return unit == u'\n' || unit == u'\r'; }
bool isSecondHalf(char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

bool isForStageToo(const KeyEvent& event)
{
    const bool isFunction = event.code >= f1Key && event.code < f1Key + 12;
    return event.control || isFunction || event.code == escapeKey || event.code == backKey;
}

// As little as brings the stretch into view, and never beyond the whole.
double scrolled(double scroll, double from, double to, double room, double whole)
{
    scroll = std::max(std::min(scroll, from), to - room);
    return std::clamp(scroll, 0.0, std::max(whole - room, 0.0));
}

} // namespace

// What is seen: the text as it is, without markup, with selection, composition and caret.
class NativeText::Face final : public TextField
{
public:
    Face() : TextField(0, 0, "") { setAsTyped(true); }

    struct Range
    {
        int begin = 0, end = 0;
    };
    Range selected, composed;
    std::optional<Caret> caret; // while the player types here
    std::int64_t shownSince = 0;

    double caretWidth() const { return std::max(std::round(fontSize() / 14), 1.0); }
    Rect caretRect(const Caret& caret) const
    {
        Rect place = charRect(caret.position);
        if (caret.isAtEndOfLine) {
            place = charRect(caret.position - 1);
            place.x = place.right();
        }
        place.width = caretWidth();
        return place;
    }

    const TextLayout::Line& lineAt(double y) const
    {
        const auto& lines = layout().lines();
        const auto line = std::ranges::find_if(lines, [&](auto& each) { return y < top() + each.y + each.height; });
        return line == lines.end() ? lines.back() : *line;
    }
    Caret endOf(const TextLayout::Line& line) const
    {
        const auto units = toUnits(text());
        int end = line.end;
        while (end > line.begin && isBreak(units[std::size_t(end - 1)]))
            --end;
        return {end, end > line.begin};
    }
    Caret caretAt(double x, double y) const
    {
        const auto& line = lineAt(y);
        const Caret end = endOf(line);
        for (int position = line.begin; position < end.position; ++position) {
            const Rect place = charRect(position);
            if (place.width > 0 && x < place.x + place.width / 2) return {position};
        }
        return end;
    }

protected:
    TextRuns runs(const TextLook& look) const override { return {{text(), look}}; }

    void drawContent(Renderer2D& renderer) override
    {
        for (const Rect& part : partsOf(selected))
            renderer.fill(part, color(), selectedAlpha);
        TextField::drawContent(renderer);
        for (const Rect& part : partsOf(composed))
            renderer.fill({part.x, part.bottom() - 1, part.width, 1}, color());
        if (!caret || (App::instance().now() - shownSince) / blinkMs % 2) return;
        Rect place = caretRect(*caret);
        place.x = std::min(place.x, clipRect()->right() - place.width);
        renderer.fill(place, color());
    }

private:
    std::vector<Rect> partsOf(const Range& range) const // line by line
    {
        std::vector<Rect> parts;
        for (const auto& line : layout().lines()) {
            const int begin = std::max(range.begin, line.begin), end = std::min(range.end, line.end);
            if (begin >= end) continue;
            Rect part = charRect(begin);
            part.width = charRect(end - 1).right() - part.x;
            parts.push_back(part);
        }
        return parts;
    }
};

const ClassInfo& NativeText::classInfo()
{
    static const auto info =
        describe<NativeText>("NativeText")
            .property("text", &NativeText::text, &NativeText::setText)
            .property("color", &NativeText::color, &NativeText::setColor)
            .property("fontSize", &NativeText::fontSize, &NativeText::setFontSize)
            .property("textAlign", &NativeText::textAlign, &NativeText::setTextAlign)
            .property("maxChars", &NativeText::maxChars, &NativeText::setMaxChars)
            .property("displayAsPassword", &NativeText::displayAsPassword, &NativeText::setDisplayAsPassword)
            .property(
                "selection", [](const NativeText& field) { return array({field.from_, field.to_}); },
                [](NativeText& field, const Value& range) { field.select(toInt(range[0]), toInt(range[1])); });
    return info;
}

NativeText::NativeText(bool multiLine) : multiLine_(multiLine), face_(make<Face>()) { face_->setMultiLine(multiLine); }

NativeText::~NativeText() { dispose(); }

// --- Settings

std::string NativeText::text() const { return fromUnits(text_); }

void NativeText::setText(std::string_view text)
{
    text_ = toUnits(text);
    composition_.clear();
    select(from_, to_);
}

void NativeText::setColor(std::uint32_t rgb)
{
    look_.color = rgb;
    refresh();
}

void NativeText::setFontSize(double size)
{
    look_.size = finiteOr(size, look_.size);
    refresh();
}

void NativeText::setTextAlign(std::string_view align)
{
    align_ = align;
    refresh();
}

void NativeText::setDisplayAsPassword(bool isPassword)
{
    isPassword_ = isPassword;
    refresh();
}

void NativeText::select(int from, int to)
{
    const int length = int(text_.size());
    from_ = std::clamp(from, 0, length);
    to_ = std::clamp(to, 0, length);
    isAtEndOfLine_ = false;
    refresh();
}

void NativeText::setViewport(const Rect& rect)
{
    viewport_ = rect;
    refresh();
    if (hasFocus()) Input::instance().setKeyTaker(this, viewport_);
}

// --- On the stage

bool NativeText::onStage() const { return face_->onStage(); }

void NativeText::setOnStage(bool onStage)
{
    if (onStage == this->onStage()) return;
    if (onStage) {
        GpuStage::instance().overlayRoot().addChild(face_);
        Input::instance().addTaker(Input::Above::text, *this);
        return refresh();
    }
    face_->removeFromParent();
    Input::instance().removeTaker(*this);
    blur();
}

void NativeText::focus()
{
    if (!onStage() || hasFocus()) return;
    if (focused_) focused_->blur();
    focused_ = this;
    Input::instance().setKeyTaker(this, viewport_);
    refresh();
}

void NativeText::blur()
{
    if (!hasFocus()) return;
    focused_ = nullptr;
    Input::instance().setKeyTaker(nullptr);
    typed(isPassword_ ? "" : fromUnits(composition_)); // what the player reads in the field he means
}

void NativeText::dispose()
{
    composition_.clear(); // nobody asks for it any more
    setOnStage(false);
    removeEventListeners();
}

// --- Pointer

bool NativeText::takes(double x, double y) { return viewport_.contains(x, y); }

void NativeText::pointer(PointerEvent& event)
{
    if (event.type == Input::wheel) return scrollTo({scroll_.x, scroll_.y - event.delta * look_.size / 2});
    if (event.type == Input::mouseDown) focus();
    if (event.type == Input::mouseUp || !composition_.empty()) return;
    const Point place = face_->stageToLocal(event.x, event.y);
    setCaret(face_->caretAt(place.x, place.y), event.type == Input::mouseMove);
}

// --- Keys

bool NativeText::key(KeyEvent& event)
{
    const Ref<NativeText> alive(this); // a listener may close the field
    dispatchEvent(event);
    const bool mayAct = event.type == Input::keyDown && !event.isCancelled();
    if (mayAct && hasFocus() && !App::instance().isExiting()) act(event);
    return !isForStageToo(event);
}

void NativeText::act(const KeyEvent& event)
{
    const bool isSelected = from_ != to_, selects = event.shift;
    const auto moveDown = [&](int lines) {
        const Rect caret = face_->caretRect({to_, isAtEndOfLine_});
        setCaret(face_->caretAt(caret.x, caret.y + (lines + 0.5) * caret.height), selects);
    };
    const auto line = [&]() -> auto& { return face_->lineAt(face_->caretRect({to_, isAtEndOfLine_}).y); };

    switch (event.code) {
    case leftKey: return setCaret({isSelected && !selects ? begin() : before(to_)}, selects);
    case rightKey: return setCaret({isSelected && !selects ? end() : after(to_)}, selects);
    case upKey: return moveDown(-1);
    case downKey: return moveDown(1);
    case homeKey: return setCaret({line().begin}, selects);
    case endKey: return setCaret(face_->endOf(line()), selects);
    case backspaceKey: return erase(isSelected ? begin() : before(to_), end());
    case deleteKey: return erase(begin(), isSelected ? end() : after(to_));
    case enterKey:
    case keypadEnterKey:
        if (multiLine_) write("\n");
        return;
    }
    if (!event.control) return;
    switch (event.code) {
    case 'A': return select(0, int(text_.size()));
    case 'C': return copySelection();
    case 'V': return write(Device::instance().paste());
    case 'X':
        copySelection();
        if (!isPassword_) erase(begin(), end());
        return;
    }
}

int NativeText::before(int position) const
{
    if (position > 0) --position;
    return position > 0 && isSecondHalf(text_[std::size_t(position)]) ? position - 1 : position;
}

int NativeText::after(int position) const
{
    const int length = int(text_.size());
    if (position < length) ++position;
    return position < length && isSecondHalf(text_[std::size_t(position)]) ? position + 1 : position;
}

void NativeText::setCaret(const Caret& caret, bool selects)
{
    to_ = caret.position;
    if (!selects) from_ = to_;
    isAtEndOfLine_ = caret.isAtEndOfLine;
    refresh();
}

void NativeText::copySelection() const
{
    if (from_ == to_ || isPassword_) return;
    Device::instance().copy(
        fromUnits(std::u16string_view(text_).substr(std::size_t(begin()), std::size_t(end() - begin()))));
}

// --- Text

void NativeText::typed(std::string_view text)
{
    composition_.clear();
    write(text);
}

void NativeText::composing(std::string_view text, int caret)
{
    composition_ = toUnits(text);
    const auto points = toCodePoints(text);
    compositionCaret_ = unitCount(fromCodePoints(std::u32string_view(points).substr(0, std::size_t(caret))));
    refresh();
}

void NativeText::write(std::string_view text)
{
    std::string added = replaceAll(replaceAll(text, "\r\n", "\n"), "\r", "\n");
    if (!multiLine_) added = replaceAll(added, "\n", " ");
    if (maxChars_ > 0) added = cutToUnits(added, std::max(maxChars_ - int(text_.size()) + end() - begin(), 0));
    if (added.empty()) return refresh();

    const auto units = toUnits(added);
    const int place = begin();
    text_.replace(std::size_t(place), std::size_t(end() - place), units);
    setCaret({place + int(units.size())}, false);
    tellChange();
}

void NativeText::erase(int begin, int end)
{
    if (begin == end) return;
    text_.erase(std::size_t(begin), std::size_t(end - begin));
    setCaret({begin}, false);
    tellChange();
}

void NativeText::tellChange()
{
    const Ref<NativeText> alive(this);
    dispatchEvent(change);
}

// --- What is seen

void NativeText::refresh()
{
    if (!onStage()) return;
    auto shown = text_;
    Caret caret{to_, isAtEndOfLine_};
    const int composed = int(composition_.size());
    if (composed) {
        shown.replace(std::size_t(begin()), std::size_t(end() - begin()), composition_);
        caret = {begin() + compositionCaret_};
    }
    for (char16_t& unit : shown) {
        if (isPassword_)
            unit = isSecondHalf(unit) ? u'\u200B' : u'•';
        else if (!multiLine_ && isBreak(unit))
            unit = u' ';
    }

    Face& face = *face_;
    face.setText(fromUnits(shown));
    face.setFontSize(look_.size);
    face.setColor(look_.color);
    face.setWidth(viewport_.width);
    face.setHeight(viewport_.height);
    face.selected = composed ? Face::Range{} : Face::Range{begin(), end()};
    face.composed = {begin(), begin() + composed};
    face.caret = hasFocus() ? std::optional(caret) : std::nullopt;
    face.shownSince = App::instance().now();

    const double width = face.textWidth() + face.caretWidth();
    face.setHAlign(!multiLine_ && width > viewport_.width ? "left" : align_);
    const Rect place = face.caretRect(caret);
    if (multiLine_)
        scrollTo({0, scrolled(scroll_.y, place.y, place.bottom(), viewport_.height, face.textHeight())});
    else
        scrollTo({scrolled(scroll_.x, place.x, place.right(), viewport_.width, width), 0});
}

void NativeText::scrollTo(const Point& place)
{
    const double furthest = std::max(face_->textHeight() - viewport_.height, 0.0);
    scroll_ = {place.x, multiLine_ ? std::clamp(place.y, 0.0, furthest) : 0};
    face_->moveTo(viewport_.x - scroll_.x, viewport_.y - scroll_.y);
    face_->setClipRect(Rect{scroll_.x, scroll_.y, viewport_.width, viewport_.height});
}

} // namespace rt
