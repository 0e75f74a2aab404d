/*
 * Keeps a table of records as packed bytes: in each record the fixed fields come first, then those
 * of varying length, each behind its size. index_ gives a node's position in data_, and values of
 * type Keep lie apart in kept_. setBasicObj takes the stored file if digest, version and layout
 * agree, and otherwise packs the records and writes the file. Beyond the allowance, or when a
 * value does not fit, it keeps the configuration's own records, and index_ then holds these
 * instead of positions. Reading moves the position of data_, so getKey and setKey place it anew.
 */
#include "basic/usrdtsystem/BINOBJ/kivObj.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "utils/Log.h"

namespace game {

using rt::ByteBuffer;
using rt::Key;
using rt::Value;

namespace {

const Key verKey{"ver"}, objVer{"objVer"}, single{"single"};

// The bytes that a type takes in the fixed part, or before a content of varying length.
struct Form
{
    std::uint32_t width = 0, prefix = 0;
};
constexpr Form formOf(BinType type)
{
    // Looked up by the number of the type, so the order here has to follow that of BinType.
    constexpr Form forms[] = {{1},    {1},    {2},    {2},    {4},    {4},    {2},    {4},
                              {8},    {1},    {},     {},     {}, // up to Keep
                              {0, 1}, {0, 2}, {0, 1}, {0, 1}, {0, 2}, {0, 2}, {0, 2}, {0, 2}};
    return forms[int(type)];
}

constexpr bool isNumber(BinType type) { return type <= BinType::Double; }
constexpr bool isText(BinType type)
{
    return type == BinType::String || type == BinType::RanString || type == BinType::RanBigString;
}
// Keep counts as fixed too, though it takes no bytes in the record: its values lie in kept_.
constexpr bool isFixed(BinType type) { return type < BinType::RanString; }
constexpr bool isByteList(BinType type) { return type == BinType::RanByteArray || type == BinType::RanUbyteArray; }

// --- Numbers, as the bits that are stored

constexpr double decimals = 10000; // of a MiniFloat

std::uint64_t pack(BinType type, const Value& value)
{
    const double number = rt::toNumber(value.orElse(0));
    switch (type) {
    // 1.5 is stored as 15000. Two bytes with a sign reach up to 3.2767, and fits refuses what lies
    // beyond.
    case BinType::MiniFloat: return rt::toUint(number * decimals);
    case BinType::Float: return std::bit_cast<std::uint32_t>(float(number));
    case BinType::Double: return std::bit_cast<std::uint64_t>(number);
    default: return rt::toUint(number);
    }
}

double unpack(BinType type, std::uint64_t bits)
{
    // The narrow type brings back the sign: the bytes 0xFFFF are -1 as a Short and 65535 as a
    // UShort.
    switch (type) {
    case BinType::Byte: return std::int8_t(bits);
    case BinType::UByte: return std::uint8_t(bits);
    case BinType::Short: return std::int16_t(bits);
    case BinType::UShort: return std::uint16_t(bits);
    case BinType::Int: return std::int32_t(bits);
    case BinType::UInt: return std::uint32_t(bits);
    case BinType::MiniFloat: return std::int16_t(bits) / decimals;
    case BinType::Float: return std::bit_cast<float>(std::uint32_t(bits));
    default: return std::bit_cast<double>(bits);
    }
}

// Its decimals may go, but never what stands before them.
bool fits(BinType type, const Value& value)
{
    if (type == BinType::Float || type == BinType::Double) return true;
    const double number = rt::toNumber(value.orElse(0));
    // 300 as a UByte would read back as 44, which is 256 off, so it does not fit. NaN is let
    // through.
    return std::isnan(number) || std::abs(unpack(type, pack(type, value)) - number) < 1;
}

void writeWhole(ByteBuffer& buffer, std::uint64_t number, std::uint32_t width)
{
    // The highest byte goes first: 258 in two bytes is 1, then 2, of which readWhole makes 1 * 256
    // + 2.
    while (width-- > 0)
        buffer.writeU8(std::uint8_t(number >> 8 * width));
}

std::uint64_t readWhole(ByteBuffer& buffer, std::uint32_t width)
{
    std::uint64_t number = 0;
    while (width-- > 0)
        number = number << 8 | buffer.readU8();
    return number;
}

// --- Everything else, as bytes that may be too many for their place

rt::Bytes encode(BinType type, const Value& value)
{
    if (isText(type)) return rt::encode(rt::toText(value.orElse("")), rt::Charset::gbk);
    ByteBuffer buffer;
    if (isByteList(type)) {
        for (const Value item : value.items())
            buffer.writeU8(rt::toUint(item));
    } else {
        buffer.writeValue(value.orElse(nullptr));
        // decode inflates by the same comparison, so the compressed types have to stay behind
        // RanArrayZlib in BinType.
        if (type >= BinType::RanArrayZlib) buffer.deflate();
    }
    return buffer.takeBytes();
}

Value decode(BinType type, ByteBuffer& buffer, std::uint32_t length)
{
    if (isText(type)) return buffer.readText(length, rt::Charset::gbk);
    if (isByteList(type)) {
        const Value list = rt::array();
        for (std::uint32_t i = 0; i < length; ++i)
            list.push(type == BinType::RanByteArray ? int(buffer.readI8()) : int(buffer.readU8()));
        return list;
    }
    // A written value tells its own end, so the length matters only for the compressed types,
    // whose bytes are cut out before inflating.
    if (type < BinType::RanArrayZlib) return buffer.readValue();
    ByteBuffer scratch(buffer.readBytes(length));
    scratch.inflate();
    return scratch.readValue();
}

void need(bool isFitting, const Key& field)
{
    // While setBasicObj fills the store, this makes it keep the plain records; addNode and setKey
    // let it through to their caller.
    if (!isFitting) throw rt::Error(field.text() + " is too long for its place");
}

// At the buffer's position, which then stands behind it.
void write(ByteBuffer& buffer, const auto& place, const Value& value)
{
    const auto [width, prefix] = formOf(place.type);
    if (isNumber(place.type)) {
        need(fits(place.type, value), place.name);
        return writeWhole(buffer, pack(place.type, value), width);
    }
    if (isByteList(place.type) && !value.isArray()) return buffer.writeU8(0);

    const auto bytes = encode(place.type, value);
    if (isFixed(place.type)) {
        // Tested before the first byte is written, so a value that setKey cannot place leaves the
        // stored record as it was.
        need(bytes.size() <= place.room && (!width || bytes.size() <= 0xFF), place.name);
        if (width) buffer.writeU8(std::uint8_t(bytes.size()));
    } else {
        // A list of three items thus has count 4, and an empty one, with count 1, stays apart from
        // null.
        const auto count = bytes.size() + isByteList(place.type); // 0 is for null
        need(count < std::size_t(1) << 8 * prefix, place.name);
        writeWhole(buffer, count, prefix);
    }
    buffer.writeBytes(bytes);
}

// What a field of the configuration's own record would read back as.
Value asStored(BinType type, const Value& value)
{
    // Lets a plain store answer like a packed one, except that a number too large for its type
    // comes back whole.
    if (isNumber(type)) return fits(type, value) ? unpack(type, pack(type, value)) : rt::toNumber(value);
    return isText(type) ? Value(rt::toText(value.orElse(""))) : value.orElse(nullptr);
}

// --- The file's digest, in another beside it. Without the right one it is ignored, and built anew.

rt::File digestFileOf(const BinFile& file) { return kivObj::getLocalKivObjFile(rt::textOf(file.name, ".digest")); }

std::string digestOf(rt::ByteView bytes) { return rt::textOf(rt::digest::crc32(bytes)); }

} // namespace

// --- The fields and their places

kivObj::kivObj(std::span<const BinField> fields)
{
    // Each offset is the sum of the sizes before it. In BINgenCon modelId lies at 13 and takes a
    // length byte and 6 more, so iconId follows at 20.
    for (const auto& [name, type, room] : fields) {
        places_.push_back({name, type, std::uint32_t(room), fixedLength_});
        fixedLength_ += formOf(type).width + std::uint32_t(room);
    }
}

// The one field takes the whole record as its value.
kivObj::kivObj(BinType type) : kivObj(std::array{BinField{"single", type}}) { isSingle_ = true; }

const kivObj::Place* kivObj::find(const Key& field) const
{
    const auto found = std::ranges::find(places_, field, &Place::name);
    return found == places_.end() ? nullptr : &*found;
}

// A field of varying length stands behind all those before it.
std::uint32_t kivObj::startOf(std::uint32_t position, const Place& place) const
{
    if (isFixed(place.type)) return position + place.offset;
    // Behind two texts of 3 and 5 bytes with prefixes of one byte, the next field starts 4 + 6 =
    // 10 bytes after the fixed part.
    std::uint32_t start = position + fixedLength_;
    for (const Place& before : places_) {
        // Compared by address, not by name, so read has to be given the element of places_ itself
        // and not a copy.
        if (&before == &place) break;
        if (isFixed(before.type)) continue;
        data_.setPosition(start);
        const auto prefix = formOf(before.type).prefix;
        const auto count = std::uint32_t(readWhole(data_, prefix));
        start += prefix + (isByteList(before.type) && count ? count - 1 : count);
    }
    return start;
}

rt::File kivObj::getLocalKivObjFile(std::string_view name)
{
    return rt::File::storage().inside(rt::textOf("kivObj/", ApplicationConfigure::LANGUAGE, "/", name));
}

// --- Filling

void kivObj::clear()
{
    ver_ = 0;
    isPlain_ = false;
    index_ = rt::record();
    kept_ = rt::record();
    data_.clear();
}

void kivObj::setBasicObj(const Value& records, int ver, const BinFile& file, bool isRationed)
{
    clear();
    if (!records.isRecord() || (!file.name.empty() && load(file, ver))) return;
    ver_ = ver;
    // A store read from its file costs nothing of the allowance; one that comes too late for it is
    // neither packed nor written.
    if (isRationed && nowCreatByte >= maxCreatByte) return keepPlain(records);
    try {
        for (const auto& [node, record] : records.entries())
            if (node != verKey) addNode(node, record);
    } catch (const rt::Error& error) {
        Log::save(NAME, rt::textOf(file.name, ": ", error.text()));
        // One value that does not fit is enough: whatever was packed before it is dropped.
        return keepPlain(records);
    }
    ++nowCreatByte;
    if (!file.name.empty()) save(file);
}

void kivObj::keepPlain(const Value& records)
{
    // clear sets the version to 0, so it is carried across.
    const int ver = ver_;
    clear();
    ver_ = ver;
    isPlain_ = true;
    for (const auto& [node, record] : records.entries())
        if (node != verKey) index_.set(node, record);
}

bool kivObj::load(const BinFile& file, int ver)
{
    const auto bytes = getLocalKivObjFile(file.name).read(), digest = digestFileOf(file).read();
    if (!bytes || !digest || rt::textIn(*digest) != digestOf(*bytes)) return false;
    const auto take = [&] {
        ByteBuffer buffer(*bytes);
        // The order has to be that of save: version, index, kept values if there are such, then
        // the data.
        if (buffer.readU32() != std::uint32_t(ver)) return false;
        index_ = buffer.readValue();
        if (file.layout >= 0) {
            if (index_[objVer] != file.layout) return false;
            // The layout travels as an entry of the index and must not stay there as a node.
            index_.erase(objVer);
        }
        if (file.hasKept) kept_ = buffer.readValue();
        data_.writeBytes(buffer.rest());
        ver_ = ver;
        return isSound();
    };
    const bool isLoaded = rt::attempt(take, false);
    // The attempt may have ended with index_ and data_ half filled, and setBasicObj goes on to
    // pack into them.
    if (!isLoaded) clear();
    return isLoaded;
}

// Every record has to lie inside the data, though a client with other fields may have stored it.
bool kivObj::isSound() const
{
    if (!index_.isRecord() || !kept_.isRecord()) return false;
    for (const auto& [node, position] : index_.entries()) {
        if (!position.isInt() || position.number() < 0) return false;
        const auto start = std::uint32_t(position.number());
        // Added in 64 bits, since in 32 a large position could wrap round and pass.
        if (start + std::uint64_t(fixedLength_) > data_.length()) return false;
        for (const Place& place : places_) {
            if (place.type != BinType::String) continue;
            if (data_.at(start + place.offset) > place.room) return false;
        }
        if (isFixed(places_.back().type)) continue;
        // Not one of places_, so startOf walks past all fields of varying length and gives the end
        // of the record.
        const Place behind{{}, BinType::RanString, 0, 0};
        if (startOf(start, behind) > data_.length()) return false;
    }
    return true;
}

void kivObj::save(const BinFile& file) const
{
    Value index = index_;
    if (file.layout >= 0) {
        // A Value shares its record, so objVer written into index_ itself would stay there as a
        // node of the running store.
        index = rt::record();
        for (const auto& [node, position] : index_.entries())
            index.set(node, position);
        index.set(objVer, file.layout);
    }
    ByteBuffer buffer;
    buffer.writeU32(std::uint32_t(ver_));
    buffer.writeValue(index);
    if (file.hasKept) buffer.writeValue(kept_);
    buffer.writeBytes(data_.view());
    const std::string digest = digestOf(buffer.view());
    if (!getLocalKivObjFile(file.name).write(buffer.view()) || !digestFileOf(file).write(rt::bytesOf(digest)))
        Log::save(NAME, rt::textOf(file.name, " could not be written"));
}

std::uint32_t kivObj::getDataSize() const
{
    // There are no packed bytes to measure, so a plain store counts as the largest possible.
    if (isPlain_) return std::numeric_limits<std::uint32_t>::max();
    ByteBuffer lists;
    lists.writeValue(index_);
    lists.writeValue(kept_);
    return std::uint32_t(data_.length() + lists.length());
}

// --- Reading

Value kivObj::getKey(const Key& node, const Key& field) const
{
    const Value held = index_[node];
    const Place* place = find(field);
    if (held.isNothing() || !place) return nullptr;
    if (isPlain_) return asStored(place->type, isSingle_ ? held : held[field]);
    if (place->type == BinType::Keep) return kept_[node][field].orElse(nullptr);
    return read(std::uint32_t(held.number()), *place);
}

Value kivObj::getKey_Single(const Key& node) const { return getKey(node, single); }

Value kivObj::getKey_byPos(std::uint32_t position, const Key& field) const
{
    const Place* place = find(field);
    // A position does not tell the node, by which Keep values are found.
    return place && place->type != BinType::Keep ? read(position, *place) : nullptr;
}

Value kivObj::read(std::uint32_t position, const Place& place) const
{
    data_.setPosition(startOf(position, place));
    const auto [width, prefix] = formOf(place.type);
    if (isNumber(place.type)) return unpack(place.type, readWhole(data_, width));
    // At most one of the two is above 0: a fixed text has its length in width, the varying types
    // in prefix.
    auto length = std::uint32_t(readWhole(data_, width + prefix));
    // Turns the count back into bytes: 4 becomes 3, while 0 is null and returns before the lowered
    // number is used.
    if (isByteList(place.type) && length-- == 0) return nullptr;
    return rt::attempt([&] { return decode(place.type, data_, length); }, nullptr);
}

// --- Changing

std::uint32_t kivObj::addNode(const Key& node, const Value& record)
{
    if (isPlain_) {
        index_.set(node, record);
        return 0;
    }
    // The record is put together apart and joins data_ only when whole, so a value that does not
    // fit leaves data_ unchanged.
    ByteBuffer bytes;
    bytes.setLength(fixedLength_);
    const Value kept = rt::record();
    for (const Place& place : places_) {
        const Value value = isSingle_ ? record : record[place.name];
        if (place.type == BinType::Keep) {
            if (!value.isNothing()) kept.set(place.name, value);
            continue;
        }
        bytes.setPosition(isFixed(place.type) ? place.offset : bytes.length());
        write(bytes, place, value);
    }
    // A node that is replaced also gets its new record at the end; the old bytes stay in data_
    // without an entry.
    const auto position = std::uint32_t(data_.length());
    data_.setPosition(position);
    data_.writeBytes(bytes.view());
    // Without a node the record is reached only by the position returned, and its Keep values are
    // not stored.
    if (!node) return position;
    index_.set(node, position);
    // A replaced node must not go on showing the Keep values of its former record.
    if (kept.size())
        kept_.set(node, kept);
    else
        kept_.erase(node);
    return position;
}

bool kivObj::delNode(const Key& node)
{
    if (!index_.has(node)) return false;
    // Only the entries go; the packed bytes remain, and other positions stay valid.
    index_.erase(node);
    kept_.erase(node);
    return true;
}

bool kivObj::setKey(const Key& node, const Key& field, const Value& value)
{
    const Value held = index_[node];
    const Place* place = find(field);
    if (held.isNothing() || !place) return false;
    if (isPlain_) { // the record belongs to the configuration, so a copy takes its place
        Value changed = value;
        if (!isSingle_) {
            changed = rt::record();
            for (const auto& [name, old] : held.entries())
                changed.set(name, old);
            changed.set(field, value);
        }
        index_.set(node, changed);
        return true;
    }
    if (place->type != BinType::Keep) return setKey_byPos(std::uint32_t(held.number()), field, value);
    kept_.ensure(node).set(field, value);
    return true;
}

bool kivObj::setKey_Single(const Key& node, const Value& value) { return setKey(node, single, value); }

bool kivObj::setKey_byPos(std::uint32_t position, const Key& field, const Value& value)
{
    const Place* place = find(field);
    // A field of varying length cannot change in place, since those behind it would have to move;
    // addNode writes the record anew instead.
    if (!place || !isFixed(place->type) || place->type == BinType::Keep) return false;
    data_.setPosition(position + place->offset);
    write(data_, *place, value);
    return true;
}

void kivObj::clone(std::uint32_t source, std::uint32_t target)
{
    const auto fixed = data_.view().subspan(source, fixedLength_);
    // Copied first, because the view looks into the very buffer that is written next. Fields of
    // varying length and Keep values stay the target's own.
    const rt::Bytes copy(fixed.begin(), fixed.end());
    data_.setPosition(target);
    data_.writeBytes(copy);
}

} // namespace game
