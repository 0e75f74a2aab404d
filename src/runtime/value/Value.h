// The dynamic value: nearly all data of the game are trees of these.
//
//     rt::Value hero = rt::record({{"name", "Lu"}, {"lv", 3}});
//     hero["skills"]["fire"]["lv"]        undefined, since something on the way is missing; reading never fails
//     hero.set("lv", 4);                  every holder of this record sees it
//     hero.ensure("skills", "fire").set("lv", 1);
//
// Copying a Value copies a handle: arrays, records, bytes and objects are shared. deepCopy() copies a tree.
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Key.h"

namespace rt {

class ByteBuffer;
class Entries;
class Items;
class Object;
class Value;
template <class Signature>
class Handler;
using Function = Handler<Value(const std::vector<Value>&)>; // what can be called by name or from a script

enum class Kind : std::uint8_t
{
    Undefined,
    Null,
    Boolean,
    Number,
    Text,
    Array,
    Record,
    Function,
    Bytes,
    Object
};

namespace detail {
struct Cell // what texts, arrays, records and functions begin with; bytes and objects are Counted
{
    mutable std::uint32_t holders = 1;
};
struct Access; // Cells.h
struct ArrayCell;
} // namespace detail

class Value
{
public:
    Value() { clearWords(); }
    Value(std::nullptr_t) : Value() { kind_ = Kind::Null; }
    template <std::same_as<bool> Bool>
    Value(Bool flag) : Value()
    {
        kind_ = Kind::Boolean;
        payload_.flag = flag;
    }
    template <class Number>
        requires(std::is_arithmetic_v<Number> && !std::same_as<Number, bool>) || std::is_enum_v<Number>
    Value(Number number) : Value()
    {
        kind_ = Kind::Number;
        payload_.number = double(number);
    }
    Value(std::string_view text);
    Value(const char* text) : Value(std::string_view(text)) {}
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(const Key& key) : Value(std::string_view(key.text())) {}
    Value(const Function& function);
    Value(const Ref<ByteBuffer>& bytes); // an empty Ref gives null
    template <class T>
        requires std::derived_from<T, Object>
    Value(const Ref<T>& object) : Value(fromObject(object.get()))
    {}
    template <class T>
    Value(T*) = delete; // no pointer silently becomes true

    Value(const Value& other)
    {
        std::memcpy(static_cast<void*>(this), &other, sizeof(Value));
        if (isShared_()) retain();
    }
    Value(Value&& other) noexcept
    {
        std::memcpy(static_cast<void*>(this), &other, sizeof(Value));
        other.clearWords();
    }
    ~Value()
    {
        if (isShared_()) release();
    }
    Value& operator=(Value other) noexcept
    {
        alignas(Value) std::byte mine[sizeof(Value)];
        std::memcpy(mine, this, sizeof(Value));
        std::memcpy(static_cast<void*>(this), &other, sizeof(Value));
        std::memcpy(static_cast<void*>(&other), mine, sizeof(Value));
        return *this;
    }

    // --- What it is. Missing, null, 0, false and "" are five things: say which one you test.
    Kind kind() const { return kind_; }
    bool isUndefined() const { return kind_ == Kind::Undefined; }
    bool isNull() const { return kind_ == Kind::Null; }
    bool isNothing() const { return kind_ <= Kind::Null; }
    bool isBoolean() const { return kind_ == Kind::Boolean; }
    bool isNumber() const { return kind_ == Kind::Number; }
    bool isText() const { return kind_ == Kind::Text; }
    bool isArray() const { return kind_ == Kind::Array; }
    bool isRecord() const { return kind_ == Kind::Record; }
    bool isBytes() const { return kind_ == Kind::Bytes; }
    bool isFunction() const { return kind_ == Kind::Function; }
    bool isObject() const { return kind_ == Kind::Object; }
    bool isInt() const;         // a whole number in the signed 32-bit range
    bool isPlainRecord() const; // a record without a class name
    bool truthy() const;        // neither undefined, null, false, 0, NaN nor ""

    // --- Reading: by key, or by position. Whatever is not there is undefined.
    Value operator[](const Key& key) const;
    Value operator[](std::string_view key) const;
    Value operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    Value operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }
    Value operator[](const Value& key) const;
    template <std::integral Index>
    Value operator[](Index index) const
    {
        return at(std::int64_t(index));
    }

    bool has(const Key& key) const;
    int size() const;
    Entries entries() const; // key and value
    Items items() const;     // value

    std::string_view text() const&; // empty unless it is a text; toText() converts
    std::string text() const&& { return std::string(static_cast<const Value&>(*this).text()); }
    double number() const { return isNumber() ? payload_.number : 0; }
    Function function() const; // empty unless it is one
    template <class T>
    Ref<T> as() const;                    // the C++ object or ByteBuffer inside, empty when it is something else
    const std::string& className() const; // of a record that came as a typed object, else empty

    Value orElse(Value fallback) const { return isNothing() ? std::move(fallback) : *this; }
    Value orFalsy(Value fallback) const { return truthy() ? *this : std::move(fallback); }

    // --- Writing throws on a value without members. A record never holds undefined: writing it erases.
    void set(const Key& key, Value value) const;
    template <std::integral Index>
    void set(Index index, Value value) const
    {
        setAt(std::int64_t(index), std::move(value));
    }
    void erase(const Key& key) const;
    void clear() const;
    // Walks down, making a record wherever there is nothing truthy, and gives the last one.
    template <class... Keys>
    Value ensure(const Key& key, const Keys&... more) const
    {
        const Value next = ensureOne(key);
        if constexpr (sizeof...(more) > 0)
            return next.ensure(more...);
        else
            return next;
    }

    // --- Arrays. Writing past the end leaves holes, which read as undefined.
    void push(Value value) const;
    Value pop() const;
    Value shift() const;
    void insert(int index, Value value) const;
    Value removeAt(int index) const;
    void resize(int size) const;
    void swap(int one, int other) const;
    void reverse() const;
    Value slice(int from, int to = std::numeric_limits<int>::max()) const; // negative positions count from the end
    void append(const Value& array) const;
    int indexOf(const Value& value) const;              // strict, from the front; -1 if absent
    std::string join(std::string_view separator) const; // undefined and null as empty
    void setItems(std::vector<Value> items) const;

    // Identity: whether somebody else holds the same record, array, bytes or object.
    bool isShared() const;
    const void* identity() const { return isShared_() && kind_ != Kind::Text ? payload_.pointer : nullptr; }

    // Strict: same kind and value; what is shared by identity.
    bool operator==(const Value& other) const;
    bool operator==(std::string_view other) const { return isText() && text() == other; }
    bool operator==(const char* other) const { return *this == std::string_view(other); }
    bool operator==(const std::string& other) const { return *this == std::string_view(other); }
    bool operator==(std::nullptr_t) const { return isNull(); } // else 0 and nullptr would be taken for texts
    template <class Number>
        requires std::is_arithmetic_v<Number>
    bool operator==(Number other) const
    {
        return *this == Value(other);
    }

private:
    friend struct detail::Access;

    // Texts of up to 14 bytes stand in the value itself; longer ones and everything shared are a pointer.
    static constexpr std::uint8_t longText = 0xFF;
    Value(Kind kind, const void* cell) : Value()
    {
        kind_ = kind;
        payload_.pointer = cell;
    }

    static Value fromObject(Object* object);
    void clearWords() { std::memset(static_cast<void*>(this), 0, sizeof(Value)); }
    bool isShared_() const { return kind_ > Kind::Text || (kind_ == Kind::Text && shortLength_ == longText); }
    void retain() const
    {
        if (kind_ <= Kind::Function)
            ++cell()->holders;
        else
            counted()->addHolder();
    }
    void release() const
    {
        if (kind_ > Kind::Function)
            counted()->dropHolder();
        else if (--cell()->holders == 0)
            destroyCell();
    }
    void destroyCell() const;
    const detail::Cell* cell() const { return static_cast<const detail::Cell*>(payload_.pointer); }
    const Counted* counted() const { return static_cast<const Counted*>(payload_.pointer); }
    Value at(std::int64_t index) const;
    void setAt(std::int64_t index, Value value) const;
    Value ensureOne(const Key& key) const;
    detail::ArrayCell& needArray() const;

    Kind kind_;
    std::uint8_t shortLength_;
    char shortText_[6]; // goes on in the payload
    union
    {
        double number;
        const void* pointer;
        bool flag;
    } payload_;
};
static_assert(sizeof(Value) == 16);

// New trees: record({{"id", 5}, {"name", "Lu"}}), array({1, 2, 3}).
Value record();
Value record(std::initializer_list<std::pair<Key, Value>> members);
Value array(std::vector<Value> items = {});

bool deepEquals(const Value& a, const Value& b);
Value deepCopy(const Value& value); // arrays, records and bytes; handlers and objects stay shared

struct Entry
{
    Key key;
    Value value;
};

// A walk visits what was there when it began and still is when it is reached, with its present value. The tree may be
// changed meanwhile in any way.
namespace detail {
struct Walk
{
    explicit Walk(const Value& value);
    ~Walk();
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;

    bool next(); // steps to the next member that is still there
    void inserted(std::uint32_t index);
    void removed(std::uint32_t index);

    Value tree;
    std::uint32_t place = 0, following = 0, end = 0;
    std::vector<std::uint32_t> skipped; // positions inside the range that were filled after the walk began
    Walk* outer = nullptr;              // the walk over the same tree that began before this one
};

template <class Range>
struct WalkIterator
{
    Range* range; // none at the end
    auto operator*() const { return range->current(); }
    WalkIterator& operator++()
    {
        if (!range->walk_.next()) range = nullptr;
        return *this;
    }
    bool operator!=(const WalkIterator& other) const { return range != other.range; }
};
} // namespace detail

class Entries
{
public:
    explicit Entries(const Value& value) : walk_(value) {}
    detail::WalkIterator<Entries> begin() { return {walk_.next() ? this : nullptr}; }
    detail::WalkIterator<Entries> end() { return {nullptr}; }

private:
    friend struct detail::WalkIterator<Entries>;
    Entry current() const;
    detail::Walk walk_;
};

class Items
{
public:
    explicit Items(const Value& value) : walk_(value) {}
    detail::WalkIterator<Items> begin() { return {walk_.next() ? this : nullptr}; }
    detail::WalkIterator<Items> end() { return {nullptr}; }

private:
    friend struct detail::WalkIterator<Items>;
    Value current() const;
    detail::Walk walk_;
};

inline Entries Value::entries() const { return Entries(*this); }
inline Items Value::items() const { return Items(*this); }

namespace detail {
Counted* countedInside(const Value& value); // an Object or ByteBuffer, else none
}

template <class T>
Ref<T> Value::as() const
{
    return Ref<T>(dynamic_cast<T*>(detail::countedInside(*this)));
}

} // namespace rt
