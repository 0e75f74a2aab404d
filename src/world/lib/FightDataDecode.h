// The compact form of scene data: the same tree as JSON gives, in two streams that are read side by side.
//
//     "GE", u16 place of the control stream, the value stream, the control stream
//
// The control stream holds single bytes: codes, counts, indexes and small numbers. The value stream holds all else,
// big-endian. First come four tables (keys, texts, points, sizes), then the members of the root record, each a code,
// the index of its key, and what the code says.
//
// Points, axes and frame entries are shared between places and between trees: nobody may write into them.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/Value.h"

namespace game::world {

struct FightDataDecode
{
    enum Code
    {
        // --- For members and for the elements of arrays
        number = 0,    // f32
        tableText = 1, // index
        longText = 2,  // u16 length
        boolean = 3,   // a byte of the value stream
        shortText = 4, // length
        record = 10,   // members up to the end mark
        array = 11,    // u16 count
        emptyArray = 12,
        byte = 100,
        minusByte = 101,
        word = 102,
        minusWord = 103,
        integer = 104,
        bytePlus256 = 105,

        // --- For members only
        texts = 112,       // count, then tableText or shortText for each
        point = 114,       // index
        onePlaced = 116,   // an array of one record: point, size, its further members
        oneJoint = 117,    // the same, with no turn and a weight of 1
        axis = 118,        // 0 to 2
        frame = 120,       // to 123: {fight: {displayFrame}}, 256 frames a code
        frameInList = 124, // to 127: the same in place of an element's members
        placedList = 130,  // count, then point and members for each
        recordList = 131,  // u16 count, then members for each

        end = 255, // of members; as an index: none
    };

    static rt::Value Decode(rt::ByteView file); // throws for a file that is cut, points outside or nests too deeply
};

} // namespace game::world
