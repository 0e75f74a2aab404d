#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Cells.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace rt {

using detail::Access;
using detail::ArrayCell;
using detail::RecordCell;
using detail::TextCell;

namespace {
constexpr int maxDepth = 512;
}

namespace detail {

struct FunctionCell : Cell
{
    Function function;
};

// --- Records

Entry* RecordCell::findInTable(const Key& key)
{
    const std::uint32_t mask = std::uint32_t(table->size() - 1);
    for (std::uint32_t slot = key.hash() & mask; (*table)[slot]; slot = (slot + 1) & mask) {
        const std::uint32_t position = (*table)[slot] - 1;
        if (members[position].key == key) return key ? &members[position] : nullptr;
    }
    return nullptr;
}

void RecordCell::enter(std::uint32_t position)
{
    const std::uint32_t mask = std::uint32_t(table->size() - 1);
    std::uint32_t slot = members[position].key.hash() & mask;
    while ((*table)[slot])
        slot = (slot + 1) & mask;
    (*table)[slot] = position + 1;
}

void RecordCell::buildTable()
{
    if (members.size() <= scanned) return table.reset();
    table = std::make_unique<std::vector<std::uint32_t>>(std::bit_ceil(members.size() * 3));
    for (std::uint32_t i = 0; i < members.size(); ++i)
        if (members[i].key) enter(i);
}

void RecordCell::closeGaps()
{
    std::erase_if(members, [](const Entry& member) { return !member.key; });
    buildTable();
}

void RecordCell::set(const Key& key, Value value)
{
    if (!key || value.isUndefined()) return erase(key);
    if (Entry* member = find(key)) {
        member->value = std::move(value);
        return;
    }
    if (!walks && members.size() > live * 2 + scanned) closeGaps();
    members.push_back({key, std::move(value)});
    ++live;
    if (table && members.size() * 2 <= table->size())
        enter(std::uint32_t(members.size() - 1));
    else
        buildTable();
}

void RecordCell::erase(const Key& key)
{
    Entry* member = find(key);
    if (!member) return;
    const Entry gone = std::exchange(*member, {}); // what its end sets off must find the record in order
    --live;
}

void RecordCell::clear()
{
    std::vector<Entry> gone(walks ? members.size() : 0); // gaps stay until the walks are done
    gone.swap(members);
    table.reset();
    live = 0;
}

// --- Arrays

void ArrayCell::inserted(std::uint32_t index)
{
    for (Walk* walk = walks; walk; walk = walk->outer)
        walk->inserted(index);
}

void ArrayCell::removed(std::uint32_t index)
{
    for (Walk* walk = walks; walk; walk = walk->outer)
        walk->removed(index);
}

// --- Walks

namespace {
Walk** walksOf(const Value& tree)
{
    if (auto* record = Access::record(tree)) return &record->walks;
    if (auto* array = Access::array(tree)) return &array->walks;
    return nullptr;
}
} // namespace

Walk::Walk(const Value& value) : tree(value)
{
    Walk** walks = walksOf(tree);
    if (!walks) return;
    outer = std::exchange(*walks, this);
    const auto* record = Access::record(tree);
    end = std::uint32_t(record ? record->members.size() : Access::array(tree)->items.size());
}

Walk::~Walk()
{
    Walk** link = walksOf(tree);
    if (!link) return;
    while (*link != this)
        link = &(*link)->outer;
    *link = outer;
}

bool Walk::next()
{
    const auto* record = Access::record(tree);
    const auto* array = Access::array(tree);
    const std::size_t size = record ? record->members.size() : array ? array->items.size() : 0;
    while (following < end && following < size) {
        place = following++;
        if (record ? bool(record->members[place].key) : std::ranges::find(skipped, place) == skipped.end()) return true;
    }
    return false;
}

void Walk::inserted(std::uint32_t index)
{
    for (auto& other : skipped)
        other += other >= index;
    if (index < end && index >= following) skipped.push_back(index);
    end += index < end;
    following += index < following;
    place += index <= place;
}

void Walk::removed(std::uint32_t index)
{
    std::erase(skipped, index);
    for (auto& other : skipped)
        other -= other > index;
    end -= index < end;
    following -= index < following;
    place -= index < place;
}

} // namespace detail

Entry Entries::current() const
{
    if (const auto* record = Access::record(walk_.tree)) return record->members[walk_.place];
    return {Key(std::to_string(walk_.place)), Access::array(walk_.tree)->items[walk_.place]};
}

Value Items::current() const
{
    if (const auto* record = Access::record(walk_.tree)) return record->members[walk_.place].value;
    return Access::array(walk_.tree)->items[walk_.place];
}

// --- Making and ending values

Value::Value(std::string_view text) : Value()
{
    kind_ = Kind::Text;
    constexpr std::size_t room = sizeof(Value) - 2;
    if (text.size() <= room) {
        shortLength_ = std::uint8_t(text.size());
        text.copy(reinterpret_cast<char*>(this) + 2, text.size());
        return;
    }
    auto* cell = new (::operator new(sizeof(TextCell) + text.size())) TextCell;
    cell->length = std::uint32_t(text.size());
    std::memcpy(cell->bytes(), text.data(), text.size());
    shortLength_ = longText;
    payload_.pointer = cell;
}

Value::Value(const Function& function) : Value()
{
    auto* cell = new detail::FunctionCell;
    cell->function = function;
    kind_ = Kind::Function;
    payload_.pointer = cell;
}

Value::Value(const Ref<ByteBuffer>& bytes) : Value(nullptr)
{
    if (!bytes) return;
    kind_ = Kind::Bytes;
    payload_.pointer = static_cast<const Counted*>(bytes.get());
    retain();
}

Value Value::fromObject(Object* object)
{
    if (!object) return nullptr;
    const Value value(Kind::Object, static_cast<const Counted*>(object));
    value.retain();
    return value;
}

// A chain of records may be longer than the stack is deep: its further parts wait until the nearer ones have ended.
void Value::destroyCell() const
{
    if (kind_ == Kind::Text) return ::operator delete(const_cast<void*>(payload_.pointer));
    constexpr int most = 500;
    static thread_local int depth = 0;
    static thread_local std::vector<Value>* later = nullptr;
    if (depth == most) {
        if (!later) later = new std::vector<Value>;
        cell()->holders = 1;
        later->push_back(Access::take(kind_, payload_.pointer));
        return;
    }
    ++depth;
    switch (kind_) {
    case Kind::Array: delete static_cast<const ArrayCell*>(payload_.pointer); break;
    case Kind::Record: delete static_cast<const RecordCell*>(payload_.pointer); break;
    case Kind::Function: delete static_cast<const detail::FunctionCell*>(payload_.pointer); break;
    default: break;
    }
    while (depth == 1 && later)
        delete std::exchange(later, nullptr); // which may put off more
    --depth;
}

Value record() { return Access::take(Kind::Record, new RecordCell); }

Value record(std::initializer_list<std::pair<Key, Value>> members)
{
    const Value made = record();
    for (const auto& [key, value] : members)
        made.set(key, value);
    return made;
}

Value array(std::vector<Value> items)
{
    auto* cell = new ArrayCell;
    cell->items = std::move(items);
    return Access::take(Kind::Array, cell);
}

// --- What it is

bool Value::isInt() const
{
    return isNumber() && payload_.number >= -2147483648.0 && payload_.number <= 2147483647.0 &&
           payload_.number == std::trunc(payload_.number);
}

bool Value::isPlainRecord() const { return isRecord() && !Access::record(*this)->className; }

const std::string& Value::className() const
{
    return isRecord() ? Access::record(*this)->className.text() : Key().text();
}

bool Value::truthy() const
{
    switch (kind_) {
    case Kind::Undefined:
    case Kind::Null: return false;
    case Kind::Boolean: return payload_.flag;
    case Kind::Number: return payload_.number != 0 && !std::isnan(payload_.number);
    case Kind::Text: return shortLength_ != 0;
    default: return true;
    }
}

bool Value::isShared() const
{
    if (!isShared_()) return false;
    return (kind_ <= Kind::Function ? int(cell()->holders) : counted()->holders()) > 1;
}

std::string_view Value::text() const&
{
    if (!isText()) return {};
    if (shortLength_ != longText) return {reinterpret_cast<const char*>(this) + 2, shortLength_};
    const auto* cell = static_cast<const TextCell*>(payload_.pointer);
    return {cell->bytes(), cell->length};
}

Function Value::function() const
{
    return isFunction() ? static_cast<const detail::FunctionCell*>(payload_.pointer)->function : Function();
}

Counted* detail::countedInside(const Value& value)
{
    const bool isCounted = value.isBytes() || value.isObject();
    return isCounted ? const_cast<Counted*>(static_cast<const Counted*>(Access::pointer(value))) : nullptr;
}

bool Value::operator==(const Value& other) const
{
    if (kind_ != other.kind_) return false;
    switch (kind_) {
    case Kind::Undefined:
    case Kind::Null: return true;
    case Kind::Boolean: return payload_.flag == other.payload_.flag;
    case Kind::Number: return payload_.number == other.payload_.number;
    case Kind::Text: return text() == other.text();
    case Kind::Function: return payload_.pointer == other.payload_.pointer || function() == other.function();
    default: return payload_.pointer == other.payload_.pointer;
    }
}

// --- Reading

Value Value::operator[](const Key& key) const
{
    if (auto* record = Access::record(*this)) {
        const Entry* member = record->find(key);
        return member ? member->value : Value();
    }
    if (isArray()) return at(key.index());
    if (isObject()) return as<Object>()->get(key);
    return {};
}

Value Value::operator[](std::string_view key) const
{
    if (isArray()) return at(plainIndex(key));
    if (isRecord()) return (*this)[Key::find(key)];
    return isObject() ? (*this)[Key(key)] : Value();
}

Value Value::operator[](const Value& key) const
{
    if (key.isText()) return (*this)[key.text()];
    if (isArray() && key.isInt()) return at(std::int64_t(key.number()));
    return (*this)[std::string_view(toText(key))];
}

Value Value::at(std::int64_t index) const
{
    if (!isArray()) return isRecord() || isObject() ? (*this)[std::string_view(toText(double(index)))] : Value();
    const auto& items = Access::array(*this)->items;
    return index >= 0 && index < std::int64_t(items.size()) ? items[std::size_t(index)] : Value();
}

bool Value::has(const Key& key) const
{
    if (auto* record = Access::record(*this)) return record->find(key);
    if (isArray()) return key.index() >= 0 && key.index() < size();
    return isObject() && as<Object>()->has(key);
}

int Value::size() const
{
    if (auto* record = Access::record(*this)) return int(record->live);
    if (auto* array = Access::array(*this)) return int(array->items.size());
    return 0;
}

// --- Writing

void Value::set(const Key& key, Value value) const
{
    if (auto* record = Access::record(*this))
        record->set(key, std::move(value));
    else if (isArray() && key.index() >= 0)
        setAt(key.index(), std::move(value));
    else if (isObject())
        as<Object>()->set(key, value);
    else
        throw Error("a value without members cannot take \"" + key.text() + "\"");
}

void Value::setAt(std::int64_t index, Value value) const
{
    if (!isArray()) return set(Key(toText(double(index))), std::move(value));
    constexpr std::int64_t most = 16'777'216;
    if (index < 0 || index > most) throw Error(textOf("no array has a place ", double(index)));
    auto& items = Access::array(*this)->items;
    if (index >= std::int64_t(items.size())) items.resize(std::size_t(index) + 1);
    items[std::size_t(index)] = std::move(value);
}

void Value::erase(const Key& key) const
{
    if (auto* record = Access::record(*this))
        record->erase(key);
    else if (isArray() && has(key))
        setAt(key.index(), {});
    else if (!isArray())
        throw Error("a value without members cannot lose \"" + key.text() + "\"");
}

void Value::clear() const
{
    if (auto* record = Access::record(*this))
        record->clear();
    else
        resize(0);
}

Value Value::ensureOne(const Key& key) const
{
    const Value present = (*this)[key];
    if (present.truthy()) {
        if (!present.isRecord() && !present.isArray() && !present.isObject())
            throw Error("\"" + key.text() + "\" is taken by a value without members");
        return present;
    }
    const Value made = record();
    set(key, made);
    return made;
}

// --- Arrays

ArrayCell& Value::needArray() const
{
    auto* array = Access::array(*this);
    if (!array) throw Error("this is no array");
    return *array;
}

void Value::push(Value value) const { needArray().items.push_back(std::move(value)); }

Value Value::pop() const { return size() ? removeAt(size() - 1) : Value(); }

Value Value::shift() const { return removeAt(0); }

void Value::insert(int index, Value value) const
{
    auto& array = needArray();
    const int place = std::clamp(index, 0, size());
    array.items.insert(array.items.begin() + place, std::move(value));
    array.inserted(std::uint32_t(place));
}

Value Value::removeAt(int index) const
{
    auto& array = needArray();
    if (index < 0 || index >= size()) return {};
    Value gone = std::move(array.items[std::size_t(index)]);
    array.items.erase(array.items.begin() + index);
    array.removed(std::uint32_t(index));
    return gone;
}

void Value::resize(int size) const
{
    auto& array = needArray();
    const std::size_t wanted = std::size_t(std::max(size, 0));
    std::vector<Value> gone; // ends after the array is in order
    while (array.items.size() > wanted) {
        gone.push_back(std::move(array.items.back()));
        array.items.pop_back();
        array.removed(std::uint32_t(array.items.size()));
    }
    array.items.resize(wanted);
}

void Value::swap(int one, int other) const
{
    const Value first = (*this)[one];
    set(one, (*this)[other]);
    set(other, first);
}

void Value::reverse() const { std::ranges::reverse(needArray().items); }

Value Value::slice(int from, int to) const
{
    const auto& items = needArray().items;
    const auto place = [&](int position) { return std::clamp(position < 0 ? position + size() : position, 0, size()); };
    const int begin = place(from), end = std::max(begin, place(to));
    return rt::array(std::vector<Value>(items.begin() + begin, items.begin() + end));
}

void Value::append(const Value& array) const
{
    const std::vector<Value> added = array.needArray().items; // it may be this very array
    auto& items = needArray().items;
    items.insert(items.end(), added.begin(), added.end());
}

int Value::indexOf(const Value& value) const
{
    const auto& items = needArray().items;
    const auto found = std::ranges::find(items, value);
    return found == items.end() ? -1 : int(found - items.begin());
}

std::string Value::join(std::string_view separator) const
{
    static int depth = 0; // arrays may hold arrays, and even themselves
    struct Level
    {
        Level()
        {
            if (++depth <= maxDepth) return;
            --depth;
            throw Error("an array is nested too deeply to be joined");
        }
        ~Level() { --depth; }
    } level;
    std::string all;
    bool first = true;
    for (const Value item : items()) {
        if (!std::exchange(first, false)) all += separator;
        if (!item.isNothing()) all += toText(item);
    }
    return all;
}

void Value::setItems(std::vector<Value> items) const { needArray().items.swap(items); }

// --- Whole trees

namespace {

Value copyTree(const Value& value, int depth)
{
    if (depth > maxDepth) throw Error("a tree is nested too deeply to be copied");
    if (value.isRecord()) {
        const Value copy = record();
        Access::record(copy)->className = Access::record(value)->className;
        for (const auto& [key, member] : value.entries())
            copy.set(key, copyTree(member, depth + 1));
        return copy;
    }
    if (value.isArray()) {
        const Value copy = array();
        for (const Value item : value.items())
            copy.push(copyTree(item, depth + 1));
        return copy;
    }
    if (const auto bytes = value.as<ByteBuffer>()) {
        const auto copy = make<ByteBuffer>(Bytes(bytes->view().begin(), bytes->view().end()));
        copy->littleEndian = bytes->littleEndian;
        copy->setPosition(bytes->position());
        return copy;
    }
    return value;
}
} // namespace

Value deepCopy(const Value& value) { return copyTree(value, 0); }

bool deepEquals(const Value& a, const Value& b)
{
    if (a == b) return true;
    if (a.kind() != b.kind() || a.size() != b.size()) return false;
    if (a.isRecord()) {
        for (const auto& [key, value] : a.entries())
            if (!b.has(key) || !deepEquals(value, b[key])) return false;
        return true;
    }
    if (a.isArray()) {
        for (int i = 0; i < a.size(); ++i)
            if (!deepEquals(a[i], b[i])) return false;
        return true;
    }
    return a.isBytes() && std::ranges::equal(a.as<ByteBuffer>()->view(), b.as<ByteBuffer>()->view());
}

} // namespace rt
