/*
 * Writes a value tree as JSON without blanks and reads such text back, more leniently than the
 * standard asks. The writer descends through value, record and array, all appending to one string.
 * The reader descends in the same way with a single position that only moves forward. Both count
 * the depth and throw when it passes maxDepth. The style decides how numbers are written and which
 * escapes are understood.
 */
#include "utils/data/CompactJson.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"

#include <charconv>

namespace game {

namespace {

using rt::Value;

constexpr int maxDepth = rt::json::maxDepth;

class Writer
{
public:
    explicit Writer(JsonStyle style) : style_(style) {}

    std::string json;

    void value(const Value& value, int depth)
    {
        switch (value.kind()) {
        case rt::Kind::Undefined:
        case rt::Kind::Null: json += "null"; return;
        case rt::Kind::Boolean: json += value.truthy() ? "true" : "false"; return;
        case rt::Kind::Number: return number(value.number());
        case rt::Kind::Text: return text(value.text());
        case rt::Kind::Array: return array(value, depth);
        // Any other kind ends up here too, and is written as {} if it is not a record.
        default: record(value, depth);
        }
    }

    void record(const Value& value, int depth)
    {
        check(depth);
        json += '{';
        const std::size_t begin = json.size();
        const auto member = [&](std::string_view name, const Value& member) {
            // The text has grown past begin once a member is written, so only the first goes
            // without a comma.
            if (json.size() > begin) json += ',';
            text(name);
            json += ':';
            this->value(member, depth + 1);
        };
        // Reached only from writeCompactRecord, since value() sends arrays elsewhere. The indices
        // become names: [5,6] is written as {"0":5,"1":6}.
        if (value.isArray()) {
            for (int i = 0; i < value.size(); ++i)
                member(rt::toText(double(i)), value[i]);
        } else if (value.isRecord()) {
            for (const auto& [key, item] : value.entries())
                member(key.text(), item);
        }
        json += '}';
    }

private:
    static void check(int depth)
    {
        // Without this limit a value that holds itself would recurse until the stack runs out.
        if (depth > maxDepth) throw rt::Error("JSON: the tree is nested too deeply, or holds itself");
    }

    void array(const Value& value, int depth)
    {
        check(depth);
        json += '[';
        for (int i = 0; i < value.size(); ++i) {
            if (i) json += ',';
            this->value(value[i], depth + 1);
        }
        json += ']';
    }

    // \b and \f would be read back as letters in the web style.
    void text(std::string_view text)
    {
        constexpr std::string_view signs = "\"\\\n\r\t", letters = "\"\\nrt", digits = "0123456789abcdef";
        json += '"';
        for (const char c : text) {
            if (const auto i = signs.find(c); i != signs.npos)
                (json += '\\') += letters[i];
            else if (std::uint8_t(c) < ' ')
                ((json += "\\u00") += digits[std::size_t(c >> 4)]) += digits[std::size_t(c & 15)];
            else
                json += c;
        }
        json += '"';
    }

    void number(double number)
    {
        if (!std::isfinite(number)) {
            // In the web style NaN and plus infinity become 0.0, and minus infinity -0.0.
            json += style_ == JsonStyle::local ? "null" : number < 0 ? "-0.0" : "0.0";
            return;
        }
        char room[400]; // the smallest number there is has 324 decimals
        // Adding 0.0 turns a negative zero into a plain one. The fixed format never gives an
        // exponent.
        const char* end = std::to_chars(room, std::end(room), number + 0.0, std::chars_format::fixed).ptr;
        const std::string_view digits(room, std::size_t(end - room));
        const std::size_t whole = std::min(digits.find('.'), digits.size());
        json += digits.substr(0, whole);
        if (whole == digits.size()) return;

        // Further decimals are cut off, not rounded.
        std::string decimals(digits.substr(whole + 1, 9));
        decimals.resize(9, '0');
        // When all nine are zeros, find_last_not_of gives npos and adding 1 wraps it to 0. So 0.25
        // is written as 0.25 locally and as 0.250 for the web, while 1e-12 becomes 0.0 in both.
        const std::size_t used = decimals.find_last_not_of('0') + 1, extra = style_ == JsonStyle::web && used;
        json += '.';
        json.append(decimals, 0, std::clamp<std::size_t>(used + extra, 1, 9));
    }

    JsonStyle style_;
};

class Reader
{
public:
    Reader(std::string_view text, JsonStyle style) : text_(text), style_(style) {}

    Value document()
    {
        skipBlanks();
        if (at_ == text_.size()) return {};
        if (text_[at_] == '{') return record(0);
        if (text_[at_] == '[') return array(0);
        // Only a record or an array counts as a document; anything else gives undefined, and what
        // follows the closing sign is not looked at.
        return {};
    }

private:
    static bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

    char peek() const
    {
        // The loops below rely on this to come to an end when the text is cut off.
        if (at_ >= text_.size()) throw rt::Error("JSON: the text ends inside a value");
        return text_[at_];
    }

    void skipBlanks()
    {
        while (at_ < text_.size() && isBlank(text_[at_]))
            ++at_;
    }

    char next()
    {
        skipBlanks();
        return peek();
    }

    void skipTo(std::string_view signs)
    {
        // Passes over whatever stands before the wanted sign, which is where much of the leniency
        // comes from.
        at_ = std::min(text_.find_first_of(signs, at_), text_.size());
        peek();
    }

    Value value(int depth)
    {
        switch (next()) {
        case '{': return record(depth + 1);
        case '[': return array(depth + 1);
        case '"': return text();
        case '}':
        case ']': throw rt::Error("数据类型错误");
        case 't':
        case 'T':
        case 'f':
        case 'F':
        case 'n':
        case 'N': return word();
        default: return number();
        }
    }

    void enter(int depth)
    {
        if (depth > maxDepth) throw rt::Error("JSON: nesting too deep");
        ++at_;
    }

    Value record(int depth)
    {
        enter(depth);
        const Value record = rt::record();
        while (true) {
            // The comma before a name is skipped here as well, so {"a":1,} is accepted.
            skipTo("\"}");
            if (text_[at_] == '}') break;
            const rt::Key key(text());
            skipTo(":");
            ++at_;
            record.set(key, value(depth));
            if (next() == ',') continue;
            if (text_[at_] == '}') break;
            // In [{"a":1] the record stops in front of the "]", and the array takes that as its
            // own end.
            return record; // whatever stands here is left to what holds the record
        }
        ++at_;
        return record;
    }

    Value array(int depth)
    {
        enter(depth);
        const Value array = rt::array();
        // A "}" closes the array too, but only where an element could begin: [1,} is read, [1} is
        // not.
        while (next() != ']' && text_[at_] != '}') {
            array.push(value(depth));
            skipTo(",]");
            if (text_[at_] == ',') ++at_;
        }
        ++at_;
        return array;
    }

    std::string text()
    {
        // Expects to stand on the opening quotation mark and leaves the position behind the
        // closing one.
        ++at_;
        std::string text;
        while (peek() != '"') {
            const std::size_t plain = std::min(text_.find_first_of("\"\\", at_), text_.size());
            text += text_.substr(at_, plain - at_);
            at_ = plain;
            if (peek() == '\\') escape(text);
        }
        ++at_;
        return rt::toUtf8(text); // joins the halves of pairs that were escaped one by one
    }

    void escape(std::string& text)
    {
        ++at_;
        const char c = peek();
        ++at_;
        constexpr std::string_view signs = "nrtbf", meanings = "\n\r\t\b\f";
        // The web style knows only the first three, so there \b gives the letter b. A quotation
        // mark, a slash or a backslash stands for itself.
        const auto known = signs.substr(0, style_ == JsonStyle::web ? 3 : 5).find(c);
        if (known != std::string_view::npos)
            text += meanings[known];
        else if (c == 'u')
            unit(text);
        else
            text += c;
    }

    void unit(std::string& text)
    {
        unsigned unit = 0;
        const auto digits = text_.substr(at_, 4);
        if (digits.size() < 4 || std::from_chars(digits.data(), digits.data() + 4, unit, 16).ptr != digits.data() + 4)
            throw rt::Error("JSON: bad character number");
        at_ += 4;
        if (unit < 0x80) {
            text += char(unit);
            return;
        }
        if (unit < 0x800) {
            text += char(0xC0 | unit >> 6);
        } else {
            text += char(0xE0 | unit >> 12);
            text += char(0x80 | (unit >> 6 & 0x3F));
        }
        text += char(0x80 | (unit & 0x3F));
    }

    Value word()
    {
        const auto is = [&](std::string_view word) { return rt::lowerCase(text_.substr(at_, word.size())) == word; };
        // Truth values come back as the numbers 1 and 0. Any other word with one of these first
        // letters is read as 0 as well.
        const Value value = is("null") ? Value(nullptr) : Value(is("true") ? 1 : 0);
        skipTo(",]}");
        return value;
    }

    Value number()
    {
        const std::size_t begin = at_;
        while (!isBlank(peek()) && std::string_view(",]}").find(peek()) == std::string_view::npos)
            ++at_;
        const double number = rt::toNumber(text_.substr(begin, at_ - begin));
        // toNumber decides what a number is; a piece that it cannot read fails the whole document.
        if (std::isnan(number)) throw rt::Error("JSON: no such value");
        return number;
    }

    std::string_view text_;
    JsonStyle style_;
    std::size_t at_ = 0;
};

} // namespace

std::string writeCompactJson(const Value& value, JsonStyle style)
{
    Writer writer(style);
    writer.value(value, 0);
    // A member of a local object is not moved by a plain return, so the move is spelled out to
    // avoid a copy.
    return std::move(writer.json);
}

std::string writeCompactRecord(const Value& value, JsonStyle style)
{
    Writer writer(style);
    writer.record(value, 0);
    return std::move(writer.json);
}

Value readCompactJson(std::string_view text, JsonStyle style) { return Reader(text, style).document(); }

Value parseCompactJson(std::string_view text)
{
    try {
        return readCompactJson(text, JsonStyle::web);
    } catch (const rt::Error& error) {
        // The caller gets undefined, the same as for an empty text; only the note tells the two
        // apart.
        rt::note("Analyser", error.text());
        return {};
    }
}

} // namespace game
