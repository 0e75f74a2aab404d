/*
 * Turns a tree of values into bytes and back. Writer and Reader both number texts, containers and
 * class descriptions in the order in which they first come up, and a later mention is written as
 * its number alone, so the two must fill their tables at the same moments. A container gets its
 * number before its contents are handled, which lets a part refer to a container around it. The
 * decode functions run one Reader over one value, and copy chains encode and decode.
 */
#include "runtime/value/Amf3.h"

#include "runtime/value/Cells.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Text.h"

#include <deque>

namespace rt::amf3 {

namespace {

// The order gives the byte values, from undefined as 0 to anyVector as 16, and Reader::content
// compares ranges of them, so a new kind cannot go in the middle.
enum Marker : std::uint8_t
{
    undefined,
    null,
    isFalse,
    isTrue,
    integer,
    real,
    text,
    oldXml,
    date,
    array,
    object,
    xml,
    bytes,
    intVector,
    uintVector,
    realVector,
    anyVector
};
// Reader::next and Writer::write recurse once per level, and this bounds the stack they use. Both
// count alike, so a tree that Writer accepts is not too deep for Reader.
constexpr int maxDepth = 512;

class Reader
{
public:
    Reader(ByteView data, std::size_t position) : data_(data), at_(position) {}

    std::size_t position() const { return at_; }

    Value document()
    {
        try {
            return next();
        } catch (...) {
            for (const Value& begun : objects_) // what was read so far may hold itself
                if (begun.isArray() || begun.isRecord()) begun.clear();
            throw;
        }
    }

private:
    Value next()
    {
        if (++depth_ > maxDepth) fail("nesting too deep");
        const Value value = content(byte());
        --depth_;
        return value;
    }

    // An open class lets its objects carry further named members behind the fixed ones.
    struct Traits
    {
        Key className;
        bool open;
        std::vector<Key> members;
    };

    [[noreturn]] static void fail(const char* what) { throw Error(std::string("AMF3: ") + what); }

    std::size_t left() const { return data_.size() - at_; }

    ByteView take(std::size_t count)
    {
        // The starting position comes from the caller and may lie past the end, where left() would
        // wrap round to a huge number, so that is tested first.
        if (at_ > data_.size() || count > left()) fail("the data end too early");
        return data_.subspan(std::exchange(at_, at_ + count), count);
    }

    std::uint8_t byte() { return take(1)[0]; }

    // Seven bits per byte, the highest first, with the top bit telling that more follow. A fourth
    // byte gives all its eight bits, which makes 3 * 7 + 8 = 29. The bytes 0x81 0x00 give 1 << 7 |
    // 0 = 128.
    std::uint32_t u29()
    {
        std::uint32_t number = 0;
        for (int i = 0; i < 3; ++i) {
            const auto part = byte();
            number = number << 7 | (part & 0x7F);
            if (part < 0x80) return number;
        }
        return number << 8 | byte();
    }

    template <class T>
    T bigEndian()
    {
        T number = 0;
        for (const auto part : take(sizeof(T)))
            number = T(number << 8 | part);
        return number;
    }
    double readReal() { return std::bit_cast<double>(bigEndian<std::uint64_t>()); }

    // A count of things that take at least so many bytes each, tested before anything is allocated.
    std::uint32_t count(std::uint32_t head, std::size_t bytesEach)
    {
        // The low bit of head is a flag and the rest is the count: a head of 17 means 8 things,
        // and 8 reals need 64 bytes to be left.
        if ((head >> 1) * std::uint64_t(bytesEach) > left()) fail("a count is larger than the data");
        return head >> 1;
    }

    // A text as it stands in the table: names are interned when they are first used as such.
    struct Text
    {
        Value value;
        Key key;
    };

    // An even head refers to entry head >> 1, an odd one announces that many bytes. The empty text
    // is not entered, just as in Writer::writeText; entering it would shift the numbers of the
    // later texts.
    Text& readText()
    {
        const auto head = u29();
        if (!(head & 1)) return known(texts_, head);
        const auto bytes = take(count(head, 1));
        if (bytes.empty()) return none_;
        return texts_.emplace_back(Text{isUtf8(textIn(bytes)) ? Value(textIn(bytes)) : Value(toUtf8(bytes)), {}});
    }

    // Empty (no key) at the end of a list of names.
    Key readName()
    {
        Text& text = readText();
        // Made once per table entry. All empty texts share none_, which must stay without a key
        // because the loops over names stop there.
        if (!text.key && &text != &none_) text.key = Key(text.value.text());
        return text.key;
    }

    // The result lies inside the table, and objects_ and traits_ may move when they grow, so the
    // callers that look into those two copy it at once.
    template <class Table>
    static typename Table::value_type& known(Table& table, std::uint32_t head)
    {
        if (head >> 1 >= table.size()) fail("a reference leads nowhere");
        return table[head >> 1];
    }

    Value content(std::uint8_t marker)
    {
        switch (marker) {
        case undefined: return {};
        case null: return nullptr;
        case isFalse: return false;
        case isTrue: return true;
        case integer: {
            // The 29 bits are a signed number: shifting up by 3 puts bit 28 in the sign's place,
            // and shifting back spreads it. 0x1FFFFFFF becomes 0xFFFFFFF8, which is -8, and then
            // -1.
            const auto bits = std::int32_t(u29() << 3);
            return bits >> 3;
        }
        case real: return readReal();
        case text: return readText().value;
        default: break;
        }
        // Both XML kinds and markers above 16 are refused. The kinds that pass share one object
        // table, so the reference test below serves them all.
        if (marker < date || marker == xml || marker > anyVector) fail("unknown kind");
        const auto head = u29();
        if (!(head & 1)) return known(objects_, head);
        switch (marker) {
        // A date becomes a plain number but still takes a place in the table, or later references
        // would be off by one.
        case date: return remember(readReal());
        case array: return readArray(head);
        case object: return readObject(head);
        case bytes: {
            const auto content = take(count(head, 1));
            return remember(make<ByteBuffer>(Bytes(content.begin(), content.end())));
        }
        default: return readVector(marker, head);
        }
    }

    Value remember(Value value)
    {
        objects_.push_back(value);
        return value;
    }

    // Named members are rare: an array that has some becomes a record of both.
    Value readArray(std::uint32_t head)
    {
        const auto length = count(head, 1);
        Key name = readName();
        // The first name decides between array and record, as the container must be in the table
        // before its contents are read. A length of 2 with one member "a" gives a record of "a",
        // "0" and "1".
        const Value list = remember(name ? record() : rt::array());
        for (; name; name = readName())
            list.set(name, next());
        for (std::uint32_t i = 0; i < length; ++i)
            list.isArray() ? list.push(next()) : list.set(Key(std::to_string(i)), next());
        return list;
    }

    Value readVector(std::uint8_t marker, std::uint32_t head)
    {
        // The least size of one element: 8 bytes for a real, 4 for a whole number, 1 for the
        // marker of any other value.
        const auto length = count(head, marker == realVector ? 8 : marker == anyVector ? 1 : 4);
        byte(); // whether its length was fixed
        // The name of the element type is dropped, but reading it may add to the text table, which
        // later references count on.
        if (marker == anyVector) readText();
        const Value list = remember(rt::array());
        for (std::uint32_t i = 0; i < length; ++i) {
            switch (marker) {
            case intVector: list.push(std::int32_t(bigEndian<std::uint32_t>())); break;
            case uintVector: list.push(bigEndian<std::uint32_t>()); break;
            case realVector: list.push(readReal()); break;
            default: list.push(next());
            }
        }
        return list;
    }

    Value readObject(std::uint32_t head)
    {
        // A copy, because objects nested in the members may add to traits_ and move what it holds.
        const Traits traits = readTraits(head);
        const Value made = record();
        detail::Access::record(made)->className = traits.className;
        remember(made);
        for (const Key& member : traits.members)
            made.set(member, next());
        if (!traits.open) return made;
        for (Key name = readName(); name; name = readName())
            made.set(name, next());
        return made;
    }

    // Above the two low flags, bit 2 marks a class that writes itself, bit 3 an open one, and the
    // rest counts the fixed members: 0b101011 is open with 2 members. A reference has its number
    // from bit 2 on, so one shift is done here and the other in known().
    Traits readTraits(std::uint32_t head)
    {
        if (!(head & 2)) return known(traits_, head >> 1);
        if (head & 4) fail("a class that writes itself");
        Traits traits{{}, bool(head & 8), {}};
        const auto members = count(head >> 3, 1);
        traits.className = readName();
        for (std::uint32_t i = 0; i < members; ++i)
            traits.members.push_back(readName());
        std::ranges::replace(traits.members, Key(), Key("")); // a member may have the empty name
        traits_.push_back(traits);
        return traits;
    }

    ByteView data_;
    std::size_t at_;
    int depth_ = 0;
    std::deque<Text> texts_; // stays in place while it grows
    Text none_{"", {}};
    std::vector<Value> objects_;
    std::vector<Traits> traits_;
};

class Writer
{
public:
    Bytes out;

    void write(const Value& value)
    {
        if (++depth_ > maxDepth) throw Error("AMF3: the tree is nested too deeply");
        content(value);
        --depth_;
    }

private:
    // The reverse of Reader::u29, for numbers below 1 << 29. 300 takes two bytes: 0x80 | 300 >> 7
    // is 0x82, and 300 & 0x7F is 0x2C.
    void u29(std::uint32_t number)
    {
        if (number >= 0x200000) {
            out.push_back(std::uint8_t(0x80 | number >> 22));
            out.push_back(std::uint8_t(0x80 | number >> 15));
            out.push_back(std::uint8_t(0x80 | number >> 8));
            out.push_back(std::uint8_t(number));
            return;
        }
        if (number >= 0x4000) out.push_back(std::uint8_t(0x80 | number >> 14));
        if (number >= 0x80) out.push_back(std::uint8_t(0x80 | number >> 7));
        out.push_back(std::uint8_t(number & 0x7F));
    }

    void writeText(std::string_view text)
    {
        if (text.empty()) return u29(1);
        // The length shares its 29 bits with the flag, which leaves 28.
        if (text.size() >= 1 << 28) throw Error("AMF3: a text is too long");
        const auto [place, isNew] = texts_.try_emplace(std::string(text), std::uint32_t(texts_.size()));
        if (!isNew) return u29(place->second << 1);
        u29(std::uint32_t(text.size()) << 1 | 1);
        out.insert(out.end(), text.begin(), text.end());
    }

    void writeReal(double number)
    {
        const auto bits = std::bit_cast<std::uint64_t>(number);
        for (int shift = 56; shift >= 0; shift -= 8)
            out.push_back(std::uint8_t(bits >> shift));
    }

    // True when it was written before: then only its number is.
    bool isKnown(const Value& value)
    {
        const auto [place, isNew] = objects_.try_emplace(value.identity(), std::uint32_t(objects_.size()));
        if (!isNew) u29(place->second << 1);
        return !isNew;
    }

    void content(const Value& value)
    {
        switch (value.kind()) {
        case Kind::Null: return out.push_back(null);
        case Kind::Boolean: return out.push_back(value == true ? isTrue : isFalse);
        case Kind::Number: return writeNumber(value);
        case Kind::Text: out.push_back(text); return writeText(value.text());
        case Kind::Array: return writeArray(value);
        case Kind::Record: return writeRecord(value);
        case Kind::Bytes: return writeBytes(value);
        // Kinds without a case of their own become undefined, which keeps the places of the other
        // items in an array.
        default: return out.push_back(undefined);
        }
    }

    void writeNumber(const Value& value)
    {
        constexpr double most = 1 << 28;
        const double number = value.number();
        // Whole numbers from -268,435,456 to 268,435,455 fit into 29 bits. The mask cuts the upper
        // sign bits, so -1 goes out as 0x1FFFFFFF; other numbers take eight bytes as a real.
        if (value.isInt() && number >= -most && number < most) {
            out.push_back(integer);
            return u29(std::uint32_t(std::int32_t(number)) & 0x1FFFFFFF);
        }
        out.push_back(real);
        writeReal(number);
    }

    void writeArray(const Value& value)
    {
        out.push_back(array);
        if (isKnown(value)) return;
        u29(std::uint32_t(value.size()) << 1 | 1);
        // Ends the list of named members, which is empty here. Without it Reader would take the
        // first item for a name.
        writeText({});
        for (const Value item : value.items())
            write(item);
    }

    void writeRecord(const Value& value)
    {
        out.push_back(object);
        if (isKnown(value)) return;
        const std::string& className = value.className();
        // With no fixed members a description holds nothing but the class name, so records of the
        // same class name can share one.
        const auto [place, isNew] = traits_.try_emplace(className, std::uint32_t(traits_.size()));
        if (isNew) {
            u29(0b1011); // here, traits here, open, no fixed members
            writeText(className);
        } else {
            u29(place->second << 2 | 1);
        }
        for (const auto& [key, member] : value.entries()) {
            // An empty name would end the list of members too early.
            if (member.isFunction() || member.isObject() || key.text().empty()) continue;
            writeText(key.text());
            write(member);
        }
        writeText({});
    }

    void writeBytes(const Value& value)
    {
        out.push_back(bytes);
        if (isKnown(value)) return;
        // Only the bytes are stored: a buffer read back starts at position 0 with the default byte
        // order.
        const auto content = value.as<ByteBuffer>()->view();
        u29(std::uint32_t(content.size()) << 1 | 1);
        out.insert(out.end(), content.begin(), content.end());
    }

    int depth_ = 0;
    std::unordered_map<std::string, std::uint32_t> texts_, traits_;
    std::unordered_map<const void*, std::uint32_t> objects_;
};

} // namespace

Bytes encode(const Value& value)
{
    Writer writer;
    writer.write(value);
    return std::move(writer.out);
}

Value decode(ByteView bytes, std::size_t& position)
{
    Reader reader(bytes, position);
    const Value value = reader.document();
    // Not reached when reading throws, so the caller's position then stays as it was.
    position = reader.position();
    return value;
}

Value decode(ByteView bytes)
{
    std::size_t position = 0;
    return decode(bytes, position);
}

Value decode(ByteBuffer& buffer)
{
    std::size_t position = buffer.position();
    const Value value = decode(buffer.view(), position);
    buffer.setPosition(position);
    return value;
}

Value copy(const Value& value) { return decode(encode(value)); }

} // namespace rt::amf3
