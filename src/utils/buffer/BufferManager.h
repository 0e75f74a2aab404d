// Values and blocks of bytes that outlive the program, filed under a type and a key.
//
// Two files hold them: "buff.obj" the values and where each block lies, "bytesBuff.bytes" the blocks back to back.
// Byte buffers in little-endian order become blocks when they are added as such, so that a save need not encode them
// again. saveBuff() writes what has changed; nobody else does.
//
// Beside them stand buffers that anybody may borrow within one operation.
#pragma once

#include "runtime/value/ByteBuffer.h"

namespace game {

class BufferManager
{
public:
    static BufferManager& instance() { return rt::singleton<BufferManager>(); }

    static constexpr auto SAVE_PATH = "buff.obj", SAVE_BYTES_PATH = "bytesBuff.bytes";

    void init(); // reads both files, once
    void dispose();
    void setBuffData(const rt::Value& store); // takes a record for all that is held
    void saveBuff();

    void AddBuff(const rt::Key& type, const rt::Key& key, const rt::Value& data);
    void AddBuffNew(const rt::Key& type, const rt::Key& key, const rt::Value& data); // as a block if it can be one
    rt::Value GetBuffObj(const rt::Key& type); // the values of one type by their keys
    // Writes a block at the buffer's position and cuts the buffer behind it. False when there is none.
    bool GetBuffBytesNoCreat(const rt::Key& type, const rt::Key& key, rt::ByteBuffer& temAllBytes) const;

    // --- Borrowed buffers. They hold whatever their last user left.
    static const rt::Ref<rt::ByteBuffer> temByte, temByte2, ibyte0, ibyte1, ibyte2;
    static const rt::Ref<rt::ByteBuffer> temByte0, temByte1; // in little-endian order
    static const rt::Ref<rt::ByteBuffer> _byte;              // the JSON writers write here, at its position
    static void writeObj(const rt::Value& inObj);            // as a record, whatever it is
    static void writeArr(const rt::Value& array);

    // Places of equal length in one buffer: each is given as its offset there.
    static int getCacheByte(int len);
    static void clCacheByte(int len, int pos);
    static rt::Ref<rt::ByteBuffer> byteCache(int len);

    // Buffers of one's own, by number.
    static int getCacheByteSingle();
    static void clCacheByteSingle(int id);
    static rt::Ref<rt::ByteBuffer> byteCacheS(int id);

private:
    friend BufferManager& rt::singleton<BufferManager>();
    BufferManager() = default;
    rt::Value part(const rt::Key& name); // of the store, which begins empty
    void write(const char* path, const rt::Value& content);

    rt::Value buffObj_;
    rt::Ref<rt::ByteBuffer> allByteArray_; // all blocks
    bool hasNew_ = false, hasNewBytes_ = false;
};

} // namespace game
