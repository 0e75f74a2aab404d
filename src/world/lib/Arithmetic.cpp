/*
 * Works out a formula by recursive descent, reading from the front of rest_. sum asks product for
 * its terms, product asks factor, and factor goes back to sum for a bracket, which makes * and /
 * bind tighter than + and -. Any failure goes through giveUp, which empties rest_ so that the
 * callers find no more signs and return. getStrResult then logs the formula and gives 0.
 */
#include "world/lib/Arithmetic.h"

#include "runtime/value/Convert.h"
#include "utils/Log.h"

#include <charconv>

namespace game::world {

namespace {

// Bounds the recursion, so that a long row of brackets or signs cannot use up the stack.
constexpr int deepestNesting = 64;

class Reader
{
public:
    Reader(std::string_view formula, const Arithmetic::Names& names) : rest_(formula), names_(names) {}

    std::optional<double> whole()
    {
        const double result = sum(0);
        skipSpaces();
        // Text left over also fails: "2 3" reads the 2, finds no sign and leaves "3".
        return isReadable_ && rest_.empty() ? std::optional(result) : std::nullopt;
    }

private:
    double sum(int depth)
    {
        // Terms are taken from left to right, so "8-3-2" is (8-3)-2 = 3.
        for (double result = product(depth);;) {
            if (take('+'))
                result += product(depth);
            else if (take('-'))
                result -= product(depth);
            else
                return result;
        }
    }

    double product(int depth)
    {
        for (double result = factor(depth);;) {
            if (take('*'))
                result *= factor(depth);
            else if (take('/'))
                result /= factor(depth);
            else
                return result;
        }
    }

    double factor(int depth)
    {
        if (depth > deepestNesting) return giveUp();
        // A sign belongs to the factor, so "2*-3" gives -6. Each sign adds to the depth just as a
        // bracket does.
        if (take('-')) return -factor(depth + 1);
        if (take('+')) return factor(depth + 1);
        // The cast is needed because std::isalpha is undefined for negative chars.
        if (!take('(')) return !rest_.empty() && std::isalpha(std::uint8_t(rest_[0])) ? name() : number();
        const double inner = sum(depth + 1);
        return take(')') ? inner : giveUp();
    }

    double number()
    {
        double result = 0;
        // from_chars does not skip leading blanks; the take calls in factor have already done so.
        // A number too large for a double is an error too.
        const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), result);
        if (error != std::errc()) return giveUp();
        rest_.remove_prefix(std::size_t(end - rest_.data()));
        return result;
    }

    double name()
    {
        // A name runs up to the next blank, sign or bracket, so a dot belongs to it:
        // "attack.crit*2" gives "attack.crit".
        const auto word = rest_.substr(0, rest_.find_first_of(" +-*/()"));
        const auto value = names_ ? names_(word) : std::nullopt;
        rest_.remove_prefix(word.size());
        return value && std::isfinite(*value) ? *value : giveUp();
    }

    bool take(char sign)
    {
        skipSpaces();
        if (!rest_.starts_with(sign)) return false;
        rest_.remove_prefix(1);
        return true;
    }
    // With nothing but blanks left the search gives npos, which min cuts down to the size.
    void skipSpaces() { rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size())); }
    double giveUp()
    {
        isReadable_ = false;
        rest_ = {};
        return 0;
    }

    std::string_view rest_;
    const Arithmetic::Names& names_;
    bool isReadable_ = true;
};

} // namespace

double Arithmetic::getStrResult(std::string_view formula, const Names& names)
{
    const auto result = Reader(formula, names).whole();
    if (!result) Log::save("Arithmetic", rt::textOf("cannot work out \"", formula, "\""));
    return result.value_or(0);
}

} // namespace game::world
