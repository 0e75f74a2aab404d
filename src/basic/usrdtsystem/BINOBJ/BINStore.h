// What the stores of the large configurations share: each is a class of static functions around one kivObj, and names
// its fields in a table.
//
//     struct BINgenCon : BINStore<BINgenCon>
//     {
//         static constexpr BinField fields[] = {{"quality", BinType::UByte}, ...};
//     };
//     BINgenCon::getKeyByNode("g1000", "quality");
#pragma once

#include "basic/usrdtsystem/BINOBJ/kivObj.h"
#include "runtime/value/Convert.h"

namespace game {

template <class Store>
class BINStore
{
public:
    // The name is that of the file in which the store waits for the next run.
    static void init(const rt::Value& source, std::string_view cacheName)
    {
        running_ = true;
        rows().clear();
        store().setBasicObj(source, rt::toInt(source["ver"]), {.name = cacheName});
    }
    static void clear()
    {
        running_ = false;
        rows().clear();
        store().clear();
    }
    static void reset(const rt::Value& source, std::string_view cacheName)
    {
        Store::clear();
        Store::init(source, cacheName);
    }
    static bool running() { return running_; }
    static int ver() { return store().ver(); }

    static rt::Value getKeyByNode(const rt::Key& node, const rt::Key& field) { return store().getKey(node, field); }
    static bool isNode(const rt::Key& node) { return store().isKeyExist(node); }
    static const rt::Value& getKeysObj() { return store().getKeysObj(); } // its keys are those of all records

    // A whole record, for reading only: decoded when it is first asked for and shared from then on. Null without one.
    static rt::Value getObject(const rt::Key& node)
    {
        if (rt::Value row = rows()[node]; row.isRecord()) return row;
        if (!isNode(node)) return nullptr;
        const rt::Value row = rows().ensure(node);
        for (const BinField& field : Store::fields)
            if (const rt::Value value = getKeyByNode(node, field.name); !value.isNull()) row.set(field.name, value);
        Store::complete(row);
        return row;
    }

protected:
    static void complete(const rt::Value& /*row*/) {} // with what follows from its fields
    static const rt::Value& rows()
    {
        static const rt::Value& decoded = *new rt::Value(rt::record());
        return decoded;
    }
    static kivObj& store()
    {
        static kivObj& one = *new kivObj(Store::fields);
        return one;
    }

private:
    static inline bool running_ = false;
};

} // namespace game
