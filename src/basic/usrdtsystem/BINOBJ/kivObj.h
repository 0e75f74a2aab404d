// Many records of one kind in one run of bytes: a large table takes a fraction of the room that a tree of it would.
//
//     constexpr BinField fields[] = {{"quality", BinType::UByte}, {"iconId", BinType::String, 6},
//                                    {"intro", BinType::RanString}};
//     kivObj generals(fields);
//     generals.setBasicObj(configuration, version, {.name = "genCon"});
//     generals.getKey("g1000", "quality");
//
// Building takes time, so a run builds only as many stores as it is allowed to. What is built waits in a file for the
// next runs. A store that may not be built answers from the configuration's own records, and alike in every field.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/ByteBuffer.h"

namespace game {

// How a field is stored. In a table of fields those whose length varies come last.
enum class BinType : std::uint8_t
{
    Byte,
    UByte,
    Short,
    UShort,
    Int,
    UInt,
    MiniFloat, // four decimals, from -3.2768 to 3.2767
    Float,
    Double,
    String, // in a slot of so many bytes
    Array,
    Object,
    Keep, // beside the bytes, as it is

    RanString, // up to 255 bytes
    RanBigString,
    RanByteArray, // up to 254 numbers
    RanUbyteArray,
    RanArray,
    RanObject,
    RanArrayZlib,
    RanObjectZlib,
};

// What a record lacks is 0, "" or, of all that is neither number nor text, null.
struct BinField
{
    std::string_view name;
    BinType type;
    int room = 0; // of a slot
};

// Where a store waits for the next run, and by what it is told that the file still fits.
struct BinFile
{
    std::string_view name = {}; // none: it stays in memory
    int layout = -1;            // a number that stands in the file, if it tells one
    bool hasKept = true;        // the file has a part for kept fields
};

class kivObj
{
public:
    static constexpr auto NAME = "kivObj";
    static inline int maxCreatByte = 1, nowCreatByte = 0; // stores that this run may build, and has built

    explicit kivObj(std::span<const BinField> fields);
    explicit kivObj(BinType single); // each node is one value, not a record

    // --- Filling: from the file of an earlier run that has the same version, else from these records. Their entry
    // "ver" is none.
    void setBasicObj(const rt::Value& records, int ver, const BinFile& file = {}, bool isRationed = true);
    void clear();
    int ver() const { return ver_; }
    bool isPlain() const { return isPlain_; } // it answers from the configuration's records

    // --- Reading: null for what is not there
    rt::Value getKey(const rt::Key& node, const rt::Key& field) const;
    rt::Value getKey_Single(const rt::Key& node) const;
    bool isKeyExist(const rt::Key& node) const { return index_.has(node); }
    const rt::Value& getKeysObj() const { return index_; } // its keys are those of all nodes
    std::uint32_t getDataSize() const;                     // in bytes; the highest number while it is plain

    // --- Changing, in memory only. What does not fit throws and changes nothing.
    std::uint32_t addNode(const rt::Key& node, const rt::Value& record); // its position, by which it can be found too
    std::uint32_t setNode(const rt::Key& node, const rt::Value& record) { return addNode(node, record); }
    bool delNode(const rt::Key& node);
    bool setKey(const rt::Key& node, const rt::Key& field, const rt::Value& value); // false if its length varies
    bool setKey_Single(const rt::Key& node, const rt::Value& value);

    // --- By position
    rt::Value getKey_byPos(std::uint32_t position, const rt::Key& field) const;
    bool setKey_byPos(std::uint32_t position, const rt::Key& field, const rt::Value& value);
    void clone(std::uint32_t source, std::uint32_t target); // the fields of fixed length

    static rt::File getLocalKivObjFile(std::string_view name);

private:
    struct Place
    {
        rt::Key name;
        BinType type;
        std::uint32_t room, offset; // in the fixed part
    };
    const Place* find(const rt::Key& field) const;
    std::uint32_t startOf(std::uint32_t position, const Place& place) const;
    rt::Value read(std::uint32_t start, const Place& place) const;

    void keepPlain(const rt::Value& records);
    bool load(const BinFile& file, int ver);
    void save(const BinFile& file) const;
    bool isSound() const;

    std::vector<Place> places_;
    std::uint32_t fixedLength_ = 0;
    bool isSingle_ = false;

    int ver_ = 0;
    bool isPlain_ = false;
    rt::Value index_ = rt::record(); // by node its position, or the record itself while the store is plain
    rt::Value kept_ = rt::record();  // by node the fields beside the bytes
    mutable rt::ByteBuffer data_;
};

} // namespace game
