// What a message of the game socket holds: one table of fields, by which it is written and read on both sides.
//
//     constexpr MessageType CGLoginPlayer{119, "cgLoginPlayer", {{"uid", Field::text}}};
//
//     writeBody(CGLoginPlayer, rt::record({{"uid", uid}}));
//     if (const auto message = readBody(CGLoginPlayer, block.body)) login((*message)["uid"]);
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Value.h"

namespace game {

struct Field
{
    enum Kind : std::uint8_t
    {
        int32,
        uint32,
        float32,
        byte,    // -128 to 127
        flag,    // a byte that is true unless it is 0
        text,    // UTF-8 up to a zero byte
        json,    // a text that holds JSON
        ownJson, // a text in the client's own JSON
        keyBytes // a count (uint32) and as many bytes
    };

    enum Rule : std::uint8_t // when a message that arrives is dropped
    {
        present,   // the field is missing: its zero byte or a part of its width. JSON that cannot be read is nothing
        filled,    // it is missing, or the empty text
        untested,  // never: a text without its zero byte is nothing, and the next field begins where it did
        tree,      // it is missing, or holds no JSON
        emptyTree, // the same, but the empty text holds nothing
        record,    // it is missing, or holds no record
        array,     // it is missing, or holds no array
        orEnd      // never: where it is missing or empty, the message ends
    };

    enum Place : std::uint8_t
    {
        always,
        ifMore, // read only while bytes remain
        ifFour  // only if exactly four bytes remain
    };

    std::string_view name; // none: no field
    Kind kind = int32;
    Rule rule = present;
    Place place = always;
    int otherwise = 0; // a whole number that is not read
};

struct MessageType
{
    int type;
    std::string_view event; // its name, under which it is announced when it arrives
    Field fields[16] = {};
    std::uint8_t version = 0;
    rt::Value (*compose)(const rt::Value& fields) =
        nullptr;                                      // what is written, where it is not what the sender filled in
    void (*adapt)(const rt::Value& fields) = nullptr; // a last change to what has arrived
};

// Fields that the record lacks are written as 0 or as the empty text.
rt::Bytes writeBody(const MessageType& type, const rt::Value& fields);

// Nothing when the message is to be dropped. Bytes behind the last field are ignored.
std::optional<rt::Value> readBody(const MessageType& type, rt::ByteView body);

} // namespace game
