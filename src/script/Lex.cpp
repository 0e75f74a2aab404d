/*
 * Cuts the text of a script into tokens, each with its type, operator, line and word. The Lexer
 * goes through the text once, from front to back: it skips blanks and comments, then the first
 * character decides whether a string, a number, a name or a sign is read. Two tables turn signs
 * and reserved names into token types, so different spellings of one operator look the same to
 * whoever reads the tokens. Text that fits nothing ends the work with an error that carries the
 * line.
 */
#include "script/Lex.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace game::script {

namespace {

// A fixed spelling and the token that it becomes. Signs are tried in order, while names are found
// through a map.
struct Row
{
    std::string_view text;
    TokenType type;
    Op op = Op::none;
};

// Longer signs stand before those that they begin with.
constexpr Row signs[] = {
    {"<<", TokenType::arithmetic, Op::shiftLeft},
    {">>", TokenType::arithmetic, Op::shiftRight},
    {"<=", TokenType::comparison, Op::lessOrEqual},
    {">=", TokenType::comparison, Op::greaterOrEqual},
    {"==", TokenType::comparison, Op::equal},
    {"!=", TokenType::comparison, Op::notEqual},
    {"&&", TokenType::logical, Op::both},
    {"||", TokenType::logical, Op::either},
    {"++", TokenType::increment, Op::add},
    {"--", TokenType::increment, Op::subtract},
    {"+=", TokenType::assign, Op::add},
    {"-=", TokenType::assign, Op::subtract},
    {"*=", TokenType::assign, Op::multiply},
    {"/=", TokenType::assign, Op::divide},
    {"%=", TokenType::assign, Op::remainder},
    {"=", TokenType::assign},
    {"+", TokenType::arithmetic, Op::add},
    {"-", TokenType::arithmetic, Op::subtract},
    {"*", TokenType::arithmetic, Op::multiply},
    {"/", TokenType::arithmetic, Op::divide},
    {"%", TokenType::arithmetic, Op::remainder},
    {"|", TokenType::arithmetic, Op::bitOr},
    {"&", TokenType::arithmetic, Op::bitAnd},
    {"<", TokenType::comparison, Op::less},
    {">", TokenType::comparison, Op::greater},
    {"!", TokenType::negation},
    {"{", TokenType::leftBrace},
    {"}", TokenType::rightBrace},
    {"(", TokenType::leftParenthesis},
    {")", TokenType::rightParenthesis},
    {"[", TokenType::leftBracket},
    {"]", TokenType::rightBracket},
    {".", TokenType::dot},
    {",", TokenType::comma},
    {";", TokenType::semicolon},
    {":", TokenType::colon},
};

// "and" gives the same type and operator as "&&", "or" the same as "||", and "instanceof" the same
// as "is"; only the word of the token differs.
constexpr Row names[] = {
    {"and", TokenType::logical, Op::both},
    {"or", TokenType::logical, Op::either},
    {"is", TokenType::comparison, Op::is},
    {"instanceof", TokenType::comparison, Op::is},
    {"as", TokenType::comparison, Op::as},
    {"in", TokenType::comparison, Op::in},
    {"class", TokenType::keyClass},
    {"import", TokenType::keyImport},
    {"function", TokenType::keyFunction},
    {"if", TokenType::keyIf},
    {"else", TokenType::keyElse},
    {"for", TokenType::keyFor},
    {"each", TokenType::keyEach},
    {"while", TokenType::keyWhile},
    {"var", TokenType::keyVar},
    {"return", TokenType::keyReturn},
    {"new", TokenType::keyNew},
    {"extends", TokenType::keyExtends},
    {"package", TokenType::keyPackage},
    {"public", TokenType::keyAccess},
    {"private", TokenType::keyAccess},
    {"protected", TokenType::keyAccess},
    {"switch", TokenType::keySwitch},
    {"case", TokenType::keyCase},
    {"default", TokenType::keyDefault},
    {"break", TokenType::keyBreak},
    {"continue", TokenType::keyContinue},
    {"try", TokenType::keyTry},
    {"catch", TokenType::keyCatch},
    {"finally", TokenType::keyFinally},
};

// Any other character behind a backslash stands for itself, which is how quotes and the backslash
// are written.
constexpr std::pair<char, char> escapes[] = {{'b', '\b'}, {'f', '\f'}, {'n', '\n'}, {'r', '\r'}, {'t', '\t'}};

bool isDigit(char c) { return c >= '0' && c <= '9'; }
// Setting the bit 0x20 turns a capital ASCII letter into its small one, so one range covers both:
// 'A' is 0x41 and becomes 0x61, 'a'.
bool isHexDigit(char c) { return isDigit(c) || ((c | 0x20) >= 'a' && (c | 0x20) <= 'f'); }
// Bytes from 0x80 on belong to UTF-8 characters outside ASCII. They all count as letters, so such
// names stay whole without being decoded.
bool startsName(char c)
{
    const bool isLetter = (c | 0x20) >= 'a' && (c | 0x20) <= 'z', isForeign = std::uint8_t(c) >= 0x80;
    return isLetter || isForeign || c == '_' || c == '$';
}
bool isInName(char c) { return startsName(c) || isDigit(c); }

class Lexer
{
public:
    Lexer(std::string_view text, Syntax syntax) : text_(text), syntax_(syntax) {}

    std::vector<Token> words()
    {
        // The byte order mark takes three bytes in UTF-8 and is no part of the first word.
        if (text_.starts_with("\uFEFF")) text_.remove_prefix(3);
        while (skipBlanks())
            next();
        // The list is moved out, so a Lexer serves for one call.
        return std::move(words_);
    }

private:
    // Beyond the end this gives a zero character, so looking ahead needs no test of the length.
    char at(std::size_t ahead = 0) const { return place_ + ahead < text_.size() ? text_[place_ + ahead] : '\0'; }
    bool isDone() const { return place_ >= text_.size(); }

    [[noreturn]] void fail(std::string_view what) const { throw rt::Error(rt::textOf(syntaxError, what), line_); }

    // Takes the longest run that passes the test, possibly an empty one, and leaves the place at
    // the first character that does not.
    template <class Test>
    std::string_view take(Test test)
    {
        const std::size_t start = place_;
        while (!isDone() && test(text_[place_]))
            ++place_;
        return text_.substr(start, place_ - start);
    }

    void add(TokenType type, rt::Value word, Op op = Op::none) { words_.push_back({type, op, line_, std::move(word)}); }

    // Blanks and comments. False at the end of the text.
    bool skipBlanks()
    {
        while (!isDone()) {
            const char c = at();
            if (c == '\n') ++line_;
            if (c == ' ' || (c >= '\t' && c <= '\r')) {
                ++place_;
            } else if (c == '/' && at(1) == '/') {
                // Stops in front of the line break, so that the next round counts the line.
                take([](char any) { return any != '\n'; });
            } else if (c == '/' && at(1) == '*') {
                const std::size_t end = text_.find("*/", place_ + 2);
                if (end == std::string_view::npos) fail("/*");
                // The comment is skipped in one go, so its line breaks have to be counted here.
                line_ += int(std::ranges::count(text_.substr(place_, end - place_), '\n'));
                place_ = end + 2;
            } else {
                return true;
            }
        }
        return false;
    }

    void next()
    {
        const char c = at();
        if (c == '"' || c == '\'') return add(TokenType::constant, string());
        // A dot starts a number only if a digit follows: ".5" is a number, while the dot in "a.b"
        // is a sign.
        if (isDigit(c) || (c == '.' && isDigit(at(1)))) return add(TokenType::constant, number());
        if (startsName(c)) return name();
        for (const Row& sign : signs) {
            if (!text_.substr(place_).starts_with(sign.text)) continue;
            // The colon is not added yet, so the last token is still the one that stands before
            // it.
            if (sign.type == TokenType::colon && syntax_ == Syntax::literals) makeKey();
            place_ += sign.text.size();
            return add(sign.type, sign.text, sign.op);
        }
        fail(text_.substr(place_, 1));
    }

    // Turns the word before a colon into a name, whatever it was: in {"a": 1, 2: 3, default: 4}
    // the keys become the names a, 2 and default. A sign such as ")" stays as it is.
    void makeKey()
    {
        if (words_.empty()) return;
        Token& word = words_.back();
        const std::string text = rt::toText(word.word);
        // A constant may begin with any character, so its type is asked before its text.
        const bool isSign = word.type != TokenType::constant && !startsName(text[0]);
        if (!isSign) word = {TokenType::ident, Op::none, word.line, text};
    }

    void name()
    {
        // Built at the first name and kept. The rows are pointed to, which holds because the array
        // of names lasts as long as the program.
        static const auto table = [] {
            std::unordered_map<std::string_view, const Row*> rows;
            for (const Row& row : names)
                rows.emplace(row.text, &row);
            return rows;
        }();
        const std::string_view text = take(isInName);
        // These words, like null below, become values at once and so never reach the table.
        if (text == "true" || text == "false") return add(TokenType::constant, text == "true");
        if (text == "null") return add(TokenType::constant, nullptr);
        const auto found = table.find(text);
        if (found == table.end()) return add(TokenType::ident, text);
        add(found->second->type, text, found->second->op);
    }

    double number()
    {
        const std::size_t start = place_;
        if (at() == '0' && (at(1) | 0x20) == 'x') {
            place_ += 2;
            take(isHexDigit);
        } else {
            take(isDigit);
            // The dot belongs to the number only if a digit follows; "1.x" is read as 1, a dot and
            // x.
            if (at() == '.' && isDigit(at(1))) {
                ++place_;
                take(isDigit);
            }
            const bool isSigned = at(1) == '+' || at(1) == '-';
            // An exponent needs a digit behind the "e" and its sign. In "2e-3" the digit is two
            // characters ahead, in "2e3" one; in "2em" there is none, so the number ends at 2 and
            // "em" becomes a name.
            if ((at() | 0x20) == 'e' && isDigit(at(isSigned ? 2 : 1))) {
                place_ += isSigned ? 2 : 1;
                take(isDigit);
            }
        }
        const std::string_view digits = text_.substr(start, place_ - start);
        const double value = rt::toNumber(digits);
        if (std::isnan(value)) fail(digits);
        return value;
    }

    std::string string()
    {
        const char quote = text_[place_++];
        std::string value;
        while (true) {
            value += take([quote](char c) { return c != quote && c != '\\' && c != '\n'; });
            // A string has to close before a bare line break or the end of the text. The error
            // shows the quote and what was read so far.
            if (isDone() || at() == '\n') fail(std::string(1, quote) + value);
            // What stopped the run is either the quote, which ends the string, or a backslash.
            // Both are stepped over, so escape() begins at the character behind the backslash.
            if (text_[place_++] == quote) return value;
            escape(value);
        }
    }

    void escape(std::string& value)
    {
        const char c = at();
        if (c == 'u' && isUnit()) {
            // Back to the backslash, so that the loop sees the first unit just like those that
            // follow.
            --place_;
            std::u16string units; // together, since two of them may be one character
            while (at() == '\\' && at(1) == 'u' && (++place_, isUnit())) {
                units += char16_t(rt::toNumber(std::string_view("0x" + std::string(text_.substr(place_ + 1, 4)))));
                // Over the "u" and its four digits.
                place_ += 5;
            }
            value += rt::fromUnits(units);
            return;
        }
        // A backslash at the very end adds nothing; string() then finds the text done and reports
        // it.
        if (isDone()) return;
        ++place_;
        const auto found = std::ranges::find(escapes, c, &std::pair<char, char>::first);
        value += found == std::end(escapes) ? c : found->second;
    }

    // At a "u" behind a backslash: whether four hexadecimal digits follow.
    bool isUnit() const { return isHexDigit(at(1)) && isHexDigit(at(2)) && isHexDigit(at(3)) && isHexDigit(at(4)); }

    std::string_view text_;
    Syntax syntax_;
    std::size_t place_ = 0;
    int line_ = 1;
    std::vector<Token> words_;
};

} // namespace

// The Lexer keeps only a view of the converted text, so it is made and used up within one
// statement.
std::vector<Token> lex(std::string_view text, Syntax syntax) { return Lexer(rt::toUtf8(text), syntax).words(); }

} // namespace game::script
