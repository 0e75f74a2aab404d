#include "basic/play/Check.h"

#include "basic/language/Languages.h"
#include "basic/play/Sight.h"
#include "component/UiBaseConfig.h"
#include "runtime/value/Text.h"
#include "utils/Missing.h"

#include <set>

namespace game::play {

namespace {

constexpr std::string_view slips[] = {"undefined", "NaN", "null", "[object"};
constexpr double textSlack = 2;     // pixels
constexpr double buttonSlack = 0.1; // of its size: pictures have an empty rim
constexpr double lineSlack = 0.35;  // of its height
constexpr int passingFrames = 8;    // what has moved on after them was only on its way

bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

// Some texts are their own keys: "VIP".
bool isKey(const std::string& word)
{
    if (!std::isalpha(static_cast<unsigned char>(word[0]))) return false;
    if (word.find('_') < word.size() - 1) return true;
    return Languages::isLanguageExist(word) && Languages::getLanguage(word).find(word) == word.npos;
}

std::string flawOf(const std::string& text)
{
    for (const auto slip : slips)
        if (text.find(slip) != text.npos) return rt::textOf("holds \"", slip, "\"");
    for (auto begin = text.begin(); (begin = std::find_if(begin, text.end(), isOfAName)) != text.end();) {
        const auto end = std::find_if_not(begin, text.end(), isOfAName);
        const std::string word(begin, end);
        const bool isInBrackets = begin != text.begin() && begin[-1] == '[' && end != text.end() && *end == ']';
        if (isInBrackets && std::islower(static_cast<unsigned char>(word[0]))) return "has nothing for [" + word + "]";
        if (isKey(word)) return "shows the key " + word;
        begin = end;
    }
    return {};
}

bool isOutside(const Seen& one)
{
    const rt::Rect& box = one.box;
    const double across = one.isButton ? buttonSlack * box.width : textSlack;
    const double down = one.isButton ? buttonSlack * box.height : textSlack;
    return !one.isScrolled && (box.x < -across || box.right() > UiBaseConfig::stageW() + across || box.y < -down ||
                               box.bottom() > UiBaseConfig::stageH() + down);
}

std::vector<Seen> stayingOutside(rt::Driver& driver, std::vector<Seen> seen)
{
    std::erase_if(seen, std::not_fn(isOutside));
    if (seen.empty()) return seen;
    driver.step(passingFrames);
    const auto later = look();
    std::erase_if(seen, [&](const Seen& one) { return !std::ranges::count(later, one.box, &Seen::box); });
    return seen;
}

std::string describe(const Seen& one)
{
    return rt::textOf(one.isButton ? "the button \"" : "the text \"", rt::trim(one.text), "\" at ",
                      std::round(one.box.x), " ", std::round(one.box.y));
}

// Lines have air above and below their letters, so boxes that only touch are no fault. Nor is a text on a plate of its
// own, which hides what lies behind.
bool overlaps(const Seen& one, const Seen& behind)
{
    const rt::Rect &a = one.shown, &b = behind.shown;
    const double left = std::max(a.x, b.x), across = std::min(a.right(), b.right()) - left;
    const double top = std::max(a.y, b.y), down = std::min(a.bottom(), b.bottom()) - top;
    const auto hides = [&](const rt::Rect& part) { return part.contains(left + across / 2, top + down / 2); };
    return across > 2 * textSlack && down > lineSlack * std::min(a.height, b.height) &&
           std::ranges::none_of(behind.hidden, hides);
}

bool spills(const Seen& text, const Seen& button)
{
    const rt::Rect& box = text.box;
    return button.isButton && button.text.ends_with(" " + text.text) && box.width > button.box.width + 2 * textSlack &&
           button.box.contains(box.x + box.width / 2, box.y + box.height / 2);
}

std::set<std::string> clashes()
{
    std::set<std::string> found;
    const auto seen = lookClosely();
    for (auto one = seen.begin(); one != seen.end(); ++one) {
        if (!one->isReadable()) continue;
        for (auto behind = seen.begin(); behind != one; ++behind) {
            if (behind->isReadable() && overlaps(*one, *behind))
                found.insert(rt::textOf(describe(*one), " lies over ", describe(*behind)));
            if (spills(*one, *behind)) found.insert(describe(*one) + " is wider than its button");
        }
    }
    return found;
}

std::set<std::string> stayingClashes(rt::Driver& driver)
{
    auto found = clashes();
    if (found.empty()) return found;
    driver.step(passingFrames);
    const auto later = clashes();
    std::erase_if(found, [&](const std::string& clash) { return !later.contains(clash); });
    return found;
}

} // namespace

void check(rt::Driver& driver)
{
    std::string faults;
    const auto seen = look();
    for (const Seen& one : seen)
        if (const auto flaw = one.isButton ? "" : flawOf(one.text); !flaw.empty())
            faults += rt::textOf("\n    ", describe(one), " ", flaw);
    for (const Seen& one : stayingOutside(driver, seen))
        faults += rt::textOf("\n    ", describe(one), " lies outside the stage");
    for (const auto& what : Missing::take())
        faults += rt::textOf("\n    the ", what, " is missing");
    if (!faults.empty()) throw rt::Error("something is wrong here:" + faults);
}

void proofread(rt::Driver& driver)
{
    std::string faults;
    for (const auto& clash : stayingClashes(driver))
        faults += "\n    " + clash;
    if (!faults.empty()) throw rt::Error("this cannot be read:" + faults);
}

} // namespace game::play
