// What a message of the game socket holds: one table of fields, by which it is written and read on both sides.
//
//     constexpr MessageType CGLoginPlayer{119, "CGLoginPlayer", "cgLoginPlayer", {{"uid", Field::text}}};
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
        json,    // a text that holds JSON; the empty text holds nothing
        ownJson, // the same in the client's own JSON; what cannot be read is nothing
        keyBytes // a count (uint32) and as many bytes
    };

    enum Rule : std::uint8_t // when a message that arrives is dropped
    {
        present, // the field is missing: its zero byte or a part of its width
        filled,  // it is missing, or holds nothing
        array,   // it is missing, or holds no array
    };

    std::string_view name; // none: no field
    Kind kind = int32;
    Rule rule = present;
    bool trailing = false; // read only while bytes remain; else it is missing and nothing is dropped
};

struct MessageType
{
    int type;
    std::string_view name, event; // the event under which it is announced when it arrives
    Field fields[16] = {};
    std::uint8_t version = 0;
};

// Fields that the record lacks are written as 0 or as the empty text.
rt::Bytes writeBody(const MessageType& type, const rt::Value& fields);

// Nothing when the message is to be dropped. Bytes behind the last field are ignored.
std::optional<rt::Value> readBody(const MessageType& type, rt::ByteView body);

} // namespace game
