#include "runtime/value/Json.h"

#include "runtime/value/Cells.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

#include <charconv>

namespace rt::json {

namespace {

class Parser
{
public:
    explicit Parser(std::string_view text) : begin_(text.data()), at_(begin_), end_(begin_ + text.size()) {}

    Value document()
    {
        const Value value = next(0);
        skipBlanks();
        if (at_ != end_) fail("more text than one value");
        return value;
    }

private:
    [[noreturn]] void fail(std::string_view what) const
    {
        throw Error(textOf("JSON: ", what, " at position ", at_ - begin_));
    }

    void skipBlanks()
    {
        while (at_ != end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t'))
            ++at_;
    }

    char peek()
    {
        skipBlanks();
        if (at_ == end_) fail("unexpected end");
        return *at_;
    }

    bool takeIf(char c)
    {
        if (peek() != c) return false;
        ++at_;
        return true;
    }

    Value next(int depth)
    {
        switch (peek()) {
        case '{': return readRecord(depth);
        case '[': return readArray(depth);
        case '"': return readText();
        case 't': return word("true", true);
        case 'f': return word("false", false);
        case 'n': return word("null", nullptr);
        default: return readNumber();
        }
    }

    Value word(std::string_view word, Value value)
    {
        if (std::string_view(at_, std::size_t(end_ - at_)).substr(0, word.size()) != word) fail("unknown word");
        at_ += word.size();
        return value;
    }

    Value readArray(int depth)
    {
        if (depth >= maxDepth) fail("nesting too deep");
        ++at_;
        const std::size_t bottom = items_.size();
        if (!takeIf(']')) {
            do {
                items_.push_back(next(depth + 1));
            } while (takeIf(','));
            if (!takeIf(']')) fail("missing \"]\"");
        }
        const auto first = items_.begin() + std::ptrdiff_t(bottom);
        std::vector<Value> items(std::make_move_iterator(first), std::make_move_iterator(items_.end()));
        items_.resize(bottom);
        return array(std::move(items));
    }

    Value readRecord(int depth)
    {
        if (depth >= maxDepth) fail("nesting too deep");
        ++at_;
        const std::size_t bottom = members_.size();
        if (!takeIf('}')) {
            const Key* likely = lastKeys_[depth].data();
            const Key* const likelyEnd = likely + lastKeys_[depth].size();
            do {
                if (peek() != '"') fail("missing name");
                Key key = readKey(likely, likelyEnd);
                if (!takeIf(':')) fail("missing \":\"");
                members_.push_back({std::move(key), next(depth + 1)});
            } while (takeIf(','));
            if (!takeIf('}')) fail("missing \"}\"");
        }
        return finishRecord(bottom, depth);
    }

    Value finishRecord(std::size_t bottom, int depth)
    {
        auto* cell = new detail::RecordCell;
        const Value made = detail::Access::take(Kind::Record, cell);
        const auto first = members_.begin() + std::ptrdiff_t(bottom);
        if (hasRepeatedKey(bottom)) {
            for (auto member = first; member != members_.end(); ++member)
                cell->set(member->key, std::move(member->value));
        } else {
            cell->members.assign(std::make_move_iterator(first), std::make_move_iterator(members_.end()));
            cell->live = std::uint32_t(cell->members.size());
            cell->buildTable();
        }
        members_.resize(bottom);

        auto& keys = lastKeys_[depth];
        keys.resize(cell->members.size());
        for (std::size_t i = 0; i < keys.size(); ++i)
            if (const Key& key = cell->members[i].key; !(keys[i] == key)) keys[i] = isPlain(key.text()) ? key : "";
        return made;
    }

    // Whether it stands in the source as it is.
    static bool isPlain(std::string_view text)
    {
        return std::ranges::none_of(text, [](char c) { return c == '"' || c == '\\' || std::uint8_t(c) < ' '; });
    }

    bool hasRepeatedKey(std::size_t bottom) const
    {
        const std::size_t count = members_.size() - bottom;
        if (count > detail::RecordCell::scanned) return true; // set() finds out through the table
        for (std::size_t i = bottom + 1; i < members_.size(); ++i)
            for (std::size_t j = bottom; j < i; ++j)
                if (members_[i].key == members_[j].key) return true;
        return false;
    }

    // Records of a list have the same names in the same order: the one that the last record had here is tried first.
    Key readKey(const Key*& likely, const Key* likelyEnd)
    {
        if (likely != likelyEnd) {
            const std::string& expected = (likely++)->text();
            const std::size_t length = expected.size();
            if (std::size_t(end_ - at_) > length + 1 && at_[length + 1] == '"' &&
                std::memcmp(at_ + 1, expected.data(), length) == 0)
            {
                at_ += length + 2;
                return likely[-1];
            }
        }
        std::string buffer;
        return Key(readString(buffer));
    }

    Value readText()
    {
        std::string buffer;
        return readString(buffer);
    }

    // The text between quotes: as it stands in the source where nothing is escaped, else in the buffer.
    std::string_view readString(std::string& buffer)
    {
        const char* const first = ++at_;
        bool ascii = true;
        while (at_ != end_ && *at_ != '"' && *at_ != '\\' && static_cast<unsigned char>(*at_) >= ' ')
            ascii &= *at_++ >= 0;
        const std::string_view plain(first, std::size_t(at_ - first));
        if (at_ != end_ && *at_ == '"') {
            ++at_;
            if (ascii || isUtf8(plain)) return plain;
            return buffer = toUtf8(plain);
        }
        buffer = plain;
        while (true) {
            if (at_ == end_) fail("unexpected end");
            const char c = *at_++;
            if (c == '"') break;
            if (static_cast<unsigned char>(c) < ' ') fail("control character in a text");
            if (c == '\\')
                readEscape(buffer);
            else
                buffer += c;
        }
        if (!isUtf8(buffer)) buffer = toUtf8(buffer);
        return buffer;
    }

    void readEscape(std::string& text)
    {
        constexpr std::string_view signs = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        if (at_ == end_) fail("unexpected end");
        const char c = *at_++;
        if (const auto i = signs.find(c); i != std::string_view::npos) {
            text += meanings[i];
            return;
        }
        if (c != 'u') fail("unknown escape");
        char32_t point = readUnit();
        const bool isHigh = point >= 0xD800 && point < 0xDC00;
        if (isHigh && end_ - at_ >= 6 && at_[0] == '\\' && at_[1] == 'u') {
            const char* const before = at_;
            at_ += 2;
            const char32_t low = readUnit();
            if (low >= 0xDC00 && low < 0xE000)
                point = 0x10000 + ((point - 0xD800) << 10) + (low - 0xDC00);
            else
                at_ = before;
        }
        appendCodePoint(text, point); // a lone half becomes U+FFFD
    }

    char32_t readUnit()
    {
        unsigned unit = 0;
        if (end_ - at_ < 4 || std::from_chars(at_, at_ + 4, unit, 16).ptr != at_ + 4) fail("bad character number");
        at_ += 4;
        return unit;
    }

    Value readNumber()
    {
        const char* const first = at_;
        const auto digits = [&] {
            const char* const from = at_;
            while (at_ != end_ && *at_ >= '0' && *at_ <= '9')
                ++at_;
            return at_ - from;
        };
        const bool negative = *at_ == '-';
        at_ += negative;
        const char* const wholeDigits = at_;
        const auto count = digits();
        if (!count || (count > 1 && *wholeDigits == '0')) fail("unexpected character");
        if (count < 16 && (at_ == end_ || (*at_ != '.' && *at_ != 'e' && *at_ != 'E'))) {
            std::int64_t number = 0;
            for (const char* digit = wholeDigits; digit != at_; ++digit)
                number = number * 10 + (*digit - '0');
            return negative ? -double(number) : double(number);
        }
        if (at_ != end_ && *at_ == '.') {
            ++at_;
            if (!digits()) fail("missing digit");
        }
        if (at_ != end_ && (*at_ | 0x20) == 'e') {
            ++at_;
            if (at_ != end_ && (*at_ == '+' || *at_ == '-')) ++at_;
            if (!digits()) fail("missing digit");
        }
        return toNumber(std::string_view(first, std::size_t(at_ - first)));
    }

    const char* begin_;
    const char* at_;
    const char* end_;
    std::vector<Value> items_;                        // of the arrays that are being read
    std::vector<Entry> members_;                      // of the records that are being read
    std::array<std::vector<Key>, maxDepth> lastKeys_; // names of the last record at each depth
};

void append(std::string& json, const Value& value, int depth);

bool hasText(const Value& value) { return value.kind() <= Kind::Record && !value.isUndefined(); }

void appendRecord(std::string& json, const Value& value, int depth)
{
    char before = '{';
    for (const auto& [key, member] : value.entries()) {
        if (!hasText(member)) continue;
        json += std::exchange(before, ',');
        appendText(json, key.text());
        json += ':';
        append(json, member, depth + 1);
    }
    json += before == '{' ? "{}" : "}";
}

void appendArray(std::string& json, const Value& value, int depth)
{
    char before = '[';
    for (const Value item : value.items()) {
        json += std::exchange(before, ',');
        append(json, item, depth + 1);
    }
    json += before == '[' ? "[]" : "]";
}

void append(std::string& json, const Value& value, int depth)
{
    if (depth > maxDepth) throw Error("JSON: the tree is nested too deeply, or holds itself");
    switch (value.kind()) {
    case Kind::Boolean: json += value == true ? "true" : "false"; return;
    case Kind::Number: json += std::isfinite(value.number()) ? toText(value.number()) : "null"; return;
    case Kind::Text: return appendText(json, value.text());
    case Kind::Array: return appendArray(json, value, depth);
    case Kind::Record: return appendRecord(json, value, depth);
    default: json += "null";
    }
}

} // namespace

Value parse(std::string_view text)
{
    const auto parser = std::make_unique<Parser>(text);
    return parser->document();
}

std::string write(const Value& value)
{
    std::string json;
    append(json, value, 0);
    return json;
}

void appendText(std::string& json, std::string_view text)
{
    constexpr std::string_view signs = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
    json += '"';
    for (const char c : text) {
        if (const auto i = signs.find(c); i != std::string_view::npos) {
            json += '\\';
            json += letters[i];
        } else if (static_cast<unsigned char>(c) < ' ' || c == 0x7F) {
            json += "\\u00";
            json += "0123456789abcdef"[c >> 4];
            json += "0123456789abcdef"[c & 15];
        } else {
            json += c;
        }
    }
    json += '"';
}

} // namespace rt::json
