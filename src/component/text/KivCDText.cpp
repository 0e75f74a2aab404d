/*
 * Counts down to a moment on the game's clock and writes the rest as text. The setters lead to
 * countTo, which stores the end in milliseconds and keeps a frame function only while that end
 * lies ahead. tick rewrites the text when the whole second changes and, at zero, stops itself and
 * calls the end handler. Since the rest is worked out from the clock each time, skipped frames do
 * not delay it.
 */
#include "component/text/KivCDText.h"

#include "basic/usrdtsystem/GTimer.h"
#include "runtime/value/Text.h"

namespace game {

namespace {

struct Look
{
    std::string_view name;
    const char* style;
    int variant;
};
// Names that stand for a text style together with a type; setStyle takes any other name as a text
// style itself.
constexpr Look looks[]{{KivCDText::TYPE_YELLOW_TF0, QmTFStyle::CD_TF0, 3},
                       {KivCDText::TYPE_BLACK_TF0, QmTFStyle::Atv_ListTime, 0}};

constexpr std::string_view unitLetters = "dhms";
// In the order of unitLetters, as format finds the seconds by the index of the letter.
constexpr std::int64_t unitSeconds[]{86400, 3600, 60, 1};

std::int64_t nowMs() { return GTimer::instance().getMilliSecondTimeStamp(false); }

} // namespace

// --- Setting it

void KivCDText::init(const rt::Key& style, double seconds, bool withoutHours, const End& end)
{
    setStyle(style);
    // Set before the time, so that the new countdown has its handler from the start. With 0
    // seconds no frame function is added, and the handler is not called.
    end_ = end;
    setShowHour(!withoutHours);
    setTime(seconds);
}

void KivCDText::resetCDTime(const rt::Key& style, std::string_view format, double seconds, const End& end,
                            std::string_view prefix)
{
    setStyle(style);
    format_ = format;
    // The prefix is replaced, by an empty one if need be, while the postfix of an earlier use
    // stays.
    prefix_ = prefix;
    end_ = end;
    setTime(seconds);
}

void KivCDText::resetEndTimeStamp(const rt::Key& style, std::string_view format, std::int64_t endTimeStamp,
                                  const End& end, std::string_view prefix)
{
    resetCDTime(style, format, 0, end, prefix);
    // The stamp is in seconds, the count in milliseconds. The 0 above has already stopped a
    // countdown that was running.
    countTo(endTimeStamp * 1000);
}

void KivCDText::setStyle(const rt::Key& style)
{
    const auto* look = std::ranges::find(looks, style.text(), &Look::name);
    if (look == std::end(looks)) return resetTextStyle(style);
    resetTextStyle(look->style);
    setType(look->variant);
}

void KivCDText::setShowHour(bool showsHours)
{
    format_ = showsHours ? "hh:mm:ss" : "mm:ss";
    refresh();
}

void KivCDText::setPrefixText(std::string_view text)
{
    prefix_ = text;
    refresh();
}

void KivCDText::setPostfixText(std::string_view text)
{
    postfix_ = text;
    refresh();
}

void KivCDText::sclear()
{
    DelayCall::dlt(std::exchange(frameKey_, 0));
    QmTextfield::sclear();
}

// --- Counting

// One that has ended stays at zero, even if the server then sets the clock back.
std::int64_t KivCDText::time() const
{
    // Rounded up, so zero appears only when the end is reached: 2001 ms show as 3, 2000 as 2 and 1
    // as 1.
    return frameKey_ ? std::max<std::int64_t>((endMs_ - nowMs() + 999) / 1000, 0) : 0;
}

void KivCDText::setTime(double seconds) { countTo(nowMs() + std::int64_t(std::max(rt::toInt(seconds), 0)) * 1000); }

void KivCDText::countTo(std::int64_t endMs)
{
    endMs_ = endMs;
    if (endMs <= nowMs())
        DelayCall::dlt(std::exchange(frameKey_, 0));
    else if (!frameKey_)
        frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &KivCDText::tick));
    // This has to follow the change of frameKey_, because time() gives 0 without one.
    refresh();
}

void KivCDText::tick()
{
    if (time() != shown_) refresh();
    if (shown_ > 0) return;
    // Removed before the handler runs, as that may start a new countdown on this text, whose frame
    // function must survive. The copy below keeps the handler whole if it is replaced during its
    // own call.
    DelayCall::dlt(std::exchange(frameKey_, 0));
    if (const End end = end_) end();
}

void KivCDText::refresh()
{
    shown_ = time();
    setText(prefix_ + format(format_, shown_) + postfix_);
}

std::string KivCDText::format(std::string_view format, std::int64_t seconds)
{
    // Each run of one letter is a unit, and its length the number of digits; what stands between
    // runs is copied. Those words must not contain d, h, m or s, which would be read as units. A
    // format without these letters comes back as it is.
    const std::string rest = rt::replaceFirst(format, "full", "");
    std::size_t at = rest.find_first_of(unitLetters);
    std::string text = rest.substr(0, at);
    for (bool isLeading = true; at < rest.size();) {
        const std::size_t words = std::min(rest.find_first_not_of(rest[at], at), rest.size());
        const std::size_t next = rest.find_first_of(unitLetters, words);
        // The first unit takes all that is left, even beyond its usual range: 3700 seconds in
        // "mm:ss" give 61:40.
        const std::int64_t unit = unitSeconds[unitLetters.find(rest[at])], count = seconds / unit;
        const int digits = int(words - at);
        // A leading unit of one letter is dropped at zero together with the words after it, but
        // the last unit stays. 125 seconds give 02:05 in "h:mm:ss" and 00:02:05 in "hh:mm:ss"; 0
        // in "h:m:s" gives 0.
        isLeading = isLeading && count == 0 && digits == 1 && next < rest.size();
        if (!isLeading) text += rt::padded(count, digits) + rest.substr(words, next - words);
        seconds %= unit;
        at = next;
    }
    return text;
}

} // namespace game
