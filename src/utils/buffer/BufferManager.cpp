#include "utils/buffer/BufferManager.h"

#include "runtime/value/Convert.h"
#include "utils/Log.h"
#include "utils/data/CompactJson.h"
#include "utils/filesystem/FileEditor.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key dataKey{"data"}, endianKey{"endian"}, totalByteArray{"totalByteArray"}, isByteArray{"isByteArray"};

Value load(const char* path, DataType type)
{
    const auto file = FileEditor::getFileByPath(path);
    return file.exists() ? FileEditor::instance().readData(file, type) : Value();
}

bool isBlock(const Value& value)
{
    const auto bytes = value.as<rt::ByteBuffer>();
    return bytes && bytes->littleEndian;
}

bool isNamed(const Key& type, const Key& key) { return !type.text().empty() && !key.text().empty(); }

// Which of a row of equal places are free. The search begins where one was last taken or given back.
struct Slots
{
    int take()
    {
        const int count = int(inUse.size());
        for (int i = 0; i < count && next < count; ++i)
            if (const int slot = (next + i) % count; !inUse[std::size_t(slot)]) {
                inUse[std::size_t(slot)] = true;
                return next = slot;
            }
        inUse.push_back(true);
        next = count + 1; // none is known to be free
        return count;
    }

    void giveBack(int slot)
    {
        if (slot < 0 || slot >= int(inUse.size())) return;
        inUse[std::size_t(slot)] = false;
        next = slot;
    }

    std::vector<bool> inUse;
    int next = 0;
};

rt::Ref<rt::ByteBuffer> littleEndian()
{
    const auto buffer = rt::make<rt::ByteBuffer>();
    buffer->littleEndian = true;
    return buffer;
}

struct CacheOfLength
{
    Slots slots;
    rt::Ref<rt::ByteBuffer> bytes = littleEndian();
};
std::map<int, CacheOfLength>& caches()
{
    static auto& all = *new std::map<int, CacheOfLength>;
    return all;
}

struct SingleCache
{
    Slots slots;
    std::vector<rt::Ref<rt::ByteBuffer>> buffers;
};
SingleCache& singles()
{
    static auto& all = *new SingleCache;
    return all;
}

} // namespace

using Buffer = rt::Ref<rt::ByteBuffer>;
const Buffer BufferManager::temByte = rt::make<rt::ByteBuffer>(), BufferManager::temByte2 = rt::make<rt::ByteBuffer>();
const Buffer BufferManager::ibyte0 = rt::make<rt::ByteBuffer>(), BufferManager::ibyte1 = rt::make<rt::ByteBuffer>(),
             BufferManager::ibyte2 = rt::make<rt::ByteBuffer>();
const Buffer BufferManager::temByte0 = littleEndian(), BufferManager::temByte1 = littleEndian();
const Buffer BufferManager::_byte = rt::make<rt::ByteBuffer>();

// --- What outlives the program

void BufferManager::init()
{
    if (buffObj_.isRecord()) return;
    const Value store = load(SAVE_PATH, DataType::object);
    // An older form of the file has the blocks in it. The next save parts them.
    if (const Value blocks = store[totalByteArray][totalByteArray]; blocks.isBytes()) {
        allByteArray_ = blocks.as<rt::ByteBuffer>();
        store[totalByteArray].erase(totalByteArray);
        hasNew_ = hasNewBytes_ = true;
    } else {
        allByteArray_ = load(SAVE_BYTES_PATH, DataType::binary).as<rt::ByteBuffer>();
    }
    setBuffData(store);
}

void BufferManager::setBuffData(const Value& store)
{
    if (!store.isRecord() || store == buffObj_) return;
    buffObj_ = store;
    const Value values = part(dataKey);
    for (const auto& [type, marks] : part(endianKey).entries())
        for (const auto& [key, mark] : marks.entries())
            if (const auto bytes = values[type][key].as<rt::ByteBuffer>()) bytes->littleEndian = true;
}

void BufferManager::dispose()
{
    for (const Value ofType : buffObj_[dataKey].items())
        for (const Value value : ofType.items())
            if (const auto bytes = value.as<rt::ByteBuffer>()) bytes->clear();
    buffObj_ = {};
}

void BufferManager::saveBuff()
{
    if (allByteArray_ && std::exchange(hasNewBytes_, false)) write(SAVE_BYTES_PATH, allByteArray_);
    if (buffObj_.isRecord() && std::exchange(hasNew_, false)) write(SAVE_PATH, buffObj_);
}

void BufferManager::AddBuff(const Key& type, const Key& key, const Value& data)
{
    if (!isNamed(type, key)) return;
    part(endianKey).ensure(type).set(key, isBlock(data) ? Value(1) : Value());
    part(dataKey).ensure(type).set(key, data);
    hasNew_ = true;
}

void BufferManager::AddBuffNew(const Key& type, const Key& key, const Value& data)
{
    if (!isNamed(type, key)) return;
    if (!isBlock(data)) return AddBuff(type, key, data);
    if (!allByteArray_) allByteArray_ = rt::make<rt::ByteBuffer>();
    const auto bytes = data.as<rt::ByteBuffer>();
    const std::size_t offset = allByteArray_->length();
    allByteArray_->setPosition(offset);
    allByteArray_->writeBytes(bytes->view());
    const Value places = part(totalByteArray).ensure(type);
    places.set(key, rt::array({offset, bytes->length()}));
    places.set(isByteArray, true);
    hasNew_ = hasNewBytes_ = true;
}

Value BufferManager::GetBuffObj(const Key& type)
{
    if (type.text().empty() || !buffObj_.isRecord()) return rt::record();
    return part(dataKey).ensure(type);
}

bool BufferManager::GetBuffBytesNoCreat(const Key& type, const Key& key, rt::ByteBuffer& temAllBytes) const
{
    const Value places = buffObj_[totalByteArray][type], place = places[key];
    if (!places[isByteArray].truthy() || !place.isArray() || !allByteArray_) return false;
    const auto offset = std::size_t(rt::toUint(place[0])), length = std::size_t(rt::toUint(place[1]));
    if (offset + length > allByteArray_->length()) return false;
    temAllBytes.writeBytes(allByteArray_->view().subspan(offset, length));
    temAllBytes.setLength(temAllBytes.position());
    return true;
}

Value BufferManager::part(const Key& name)
{
    if (!buffObj_.isRecord()) buffObj_ = rt::record();
    return buffObj_.ensure(name);
}

void BufferManager::write(const char* path, const Value& content)
{
    const auto type = content.isBytes() ? DataType::binary : DataType::object;
    FileEditor::instance().writeDataAsync(rt::File::storage().inside(path), type, content,
                                          rt::handler(this, [path](bool written) {
                                              if (!written) Log::save("BufferManager", rt::textOf(path, " 保存失败"));
                                          }));
}

// --- What is borrowed

void BufferManager::writeObj(const Value& inObj) { _byte->writeText(writeCompactRecord(inObj, JsonStyle::local)); }

void BufferManager::writeArr(const Value& array) { _byte->writeText(writeCompactJson(array, JsonStyle::local)); }

int BufferManager::getCacheByte(int len)
{
    if (len <= 0) return 0;
    auto& [slots, bytes] = caches()[len];
    const int slot = slots.take();
    bytes->setLength(std::max(bytes->length(), std::size_t(slot + 1) * std::size_t(len)));
    return slot * len;
}

void BufferManager::clCacheByte(int len, int pos)
{
    if (len > 0) caches()[len].slots.giveBack(pos / len);
}

Buffer BufferManager::byteCache(int len) { return caches()[len].bytes; }

int BufferManager::getCacheByteSingle()
{
    auto& [slots, buffers] = singles();
    const int slot = slots.take();
    buffers.resize(slots.inUse.size());
    if (!buffers[std::size_t(slot)]) buffers[std::size_t(slot)] = littleEndian();
    return slot;
}

void BufferManager::clCacheByteSingle(int id)
{
    auto& [slots, buffers] = singles();
    if (id < 0 || id >= int(buffers.size())) return;
    auto& buffer = buffers[std::size_t(id)];
    if (buffer && buffer->length() > 4096) buffer = {};
    slots.giveBack(id);
}

Buffer BufferManager::byteCacheS(int id) { return singles().buffers.at(std::size_t(id)); }

} // namespace game
