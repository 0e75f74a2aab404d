/*
 * Turns one compact file into a tree of values. Decode() makes a reader for the call; its
 * constructor finds the control stream, and read() fills four tables and then reads the members of
 * the root. From there the control stream drives everything: members() takes a code and a key,
 * member() or plain() take what the code needs, and nested records come back to members(). Both
 * streams only move forward, so each value must be read exactly in the order in which it was
 * written.
 */
#include "world/lib/FightDataDecode.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/Log.h"

namespace game::world {

namespace {

using Code = FightDataDecode::Code;

// Made once and used by all readers. Four frame codes with an index byte each reach 4 * 256 = 1024
// entries; the last one is 3 * 256 + 255 = 1023.
struct SharedRecords
{
    SharedRecords()
    {
        for (int i = 0; i < 3; ++i)
            axes.push_back(rt::record({{"x", int(i == 0)}, {"y", int(i == 1)}, {"z", int(i == 2)}}));
        for (int i = 0; i < 1024; ++i)
            frames.push_back(rt::record({{"fight", rt::record({{"displayFrame", i}})}}));
    }
    std::vector<rt::Value> axes, frames;
};

class CompactReader
{
public:
    // The value stream is read from a copy, but the control bytes come from the view itself, so
    // the file must outlast the reader.
    explicit CompactReader(rt::ByteView file)
        : file_(file),
          values_(rt::make<rt::ByteBuffer>(rt::Bytes(file.begin(), file.end())))
    {
        values_->setPosition(2);
        control_ = values_->readU16();
        // Two bytes of mark and the u16 leave the position at 4, the least place that passes. A
        // place beyond the end is noticed by the first peek().
        if (control_ < values_->position()) throw rt::Error("the control stream of compact data begins in their head");
    }

    rt::Value read()
    {
        // A count is one byte, so a table has 255 entries at most, with indexes 0 to 254. That
        // leaves 255 free to mean "none" in withEntryOf().
        for (int left = take(); left > 0; --left)
            keys_.emplace_back(shortText());
        for (int left = take(); left > 0; --left)
            texts_.emplace_back(shortText());
        for (int left = take(); left > 0; --left)
            points_.push_back(triple({"x", "y", "z"}, Code::number));
        for (int left = take(); left > 0; --left)
            sizes_.push_back(triple({"width", "height", "depth"}, Code::word));
        return members(rt::record());
    }

private:
    // --- The two streams
    int peek() const
    {
        if (control_ >= file_.size()) throw rt::Error("compact data end too early");
        return file_[control_];
    }
    int take()
    {
        const int byte = peek();
        ++control_;
        return byte;
    }
    // The length comes from the control stream, the characters from the value stream.
    std::string shortText() { return values_->readText(std::size_t(take())); }

    template <class T>
    const T& entryOf(const std::vector<T>& table)
    {
        const auto index = std::size_t(take());
        if (index >= table.size()) throw rt::Error("compact data name an entry that their table lacks");
        return table[index];
    }

    rt::Value triple(std::array<const char*, 3> names, Code code)
    {
        const auto record = rt::record();
        for (const auto* name : names)
            record.set(name, plain(code));
        return record;
    }

    // --- Records and arrays
    template <class Read>
    rt::Value nested(Read read)
    {
        // Counts records and arrays alike, so that a hostile or broken file ends in an error and
        // not in a full stack. A throw leaves depth_ raised, which does not matter because the
        // reader ends with it.
        if (++depth_ > rt::json::maxDepth) throw rt::Error("compact data are nested too deeply");
        const rt::Value value = read();
        --depth_;
        return value;
    }

    template <class Element>
    rt::Value listOf(int count, Element element)
    {
        return nested([&] {
            const auto list = rt::array();
            for (int i = 0; i < count; ++i)
                list.push(element());
            return list;
        });
    }

    rt::Value members(const rt::Value& record)
    {
        return nested([&] {
            for (int code = take(); code != Code::end; code = take()) {
                if (!isMemberCode(code)) {
                    // An unknown code uses up its own byte only: no key is read for it, and the
                    // next byte is taken as a code again.
                    Log::print("FightDataDecode", rt::textOf(code, " readObj函数出错啦，没有这个类型"));
                    continue;
                }
                // The reference stays good while member() recurses, for the tables no longer grow
                // once the members are being read.
                const rt::Key& key = entryOf(keys_);
                record.set(key, member(code));
            }
            return record;
        });
    }

    static bool isMemberCode(int code)
    {
        constexpr std::pair<int, int> ranges[] = {
            {Code::number, Code::shortText}, {Code::record, Code::emptyArray},    {Code::byte, Code::bytePlus256},
            {Code::texts, Code::texts},      {Code::point, Code::point},          {Code::onePlaced, Code::axis},
            {Code::frame, Code::frame + 3},  {Code::placedList, Code::recordList}};
        return std::ranges::any_of(ranges, [code](auto& range) { return code >= range.first && code <= range.second; });
    }

    rt::Value member(int code)
    {
        switch (code) {
        case Code::texts: return listOf(take(), [&] { return textInList(); });
        case Code::point: return entryOf(points_);
        // The point index comes before the size index, then the members or a frame entry.
        case Code::onePlaced: return rt::array({tail(placedAndSized(rt::record()))});
        case Code::oneJoint:
            // The defaults are set first, so members of the same name in the file replace them.
            return rt::array({members(
                placedAndSized(rt::record({{"rotationX", 0}, {"rotationY", 0}, {"rotationZ", 0}, {"weight", 1}})))});
        case Code::axis: return entryOf(shared_.axes);
        case Code::placedList: return listOf(take(), [&] { return tail(withEntryOf(points_, rt::record())); });
        case Code::recordList: return listOf(values_->readU16(), [&] { return tail(rt::record()); });
        // Only 120 to 123 get to frameOf() here, since isMemberCode() has sorted out the rest and
        // 130 and 131 have their own cases. Code 121 with the byte 44 gives group 1 and frame 1 *
        // 256 + 44 = 300.
        default: return code >= Code::frame ? frameOf(code - Code::frame) : plain(code);
        }
    }

    rt::Value plain(int code)
    {
        switch (code) {
        case Code::number: return values_->readFloat();
        case Code::tableText: return entryOf(texts_);
        case Code::longText: return values_->readShortText();
        case Code::boolean: return values_->readBool();
        case Code::shortText: return shortText();
        case Code::record: return members(rt::record());
        case Code::array: return listOf(values_->readU16(), [&] { return plain(take()); });
        case Code::emptyArray: return rt::array();
        case Code::byte: return take();
        case Code::minusByte: return -take();
        case Code::word: return values_->readU16();
        case Code::minusWord: return -int(values_->readU16());
        case Code::integer: return values_->readI32();
        // Covers 256 to 511 without the value stream: the byte 44 stands for 300.
        case Code::bytePlus256: return take() + 256;
        // Codes that are for members only also end here when they stand in an array.
        default: throw rt::Error(rt::textOf(code, " readArr函数出错啦，没有这个类型"));
        }
    }

    rt::Value textInList()
    {
        const int code = take();
        if (code == Code::tableText || code == Code::shortText) return plain(code);
        Log::print("FightDataDecode", "不对头，这里不应该有这个");
        return {};
    }

    rt::Value frameOf(int group) { return shared_.frames[std::size_t(group * 256 + take())]; }

    rt::Value withEntryOf(const std::vector<rt::Value>& table, const rt::Value& record)
    {
        if (peek() == Code::end) {
            take();
            return record;
        }
        // The entries are copied into the caller's own record, because further members are written
        // there and the table's record is shared.
        for (const auto& [key, value] : entryOf(table).entries())
            record.set(key, value);
        return record;
    }
    rt::Value placedAndSized(const rt::Value& record) { return withEntryOf(sizes_, withEntryOf(points_, record)); }

    // An element ends in its members, or in a frame entry that takes its place.
    rt::Value tail(const rt::Value& record)
    {
        // Only a look: a byte outside 124 to 127 stays in place and becomes the first code that
        // members() reads. With a frame code the record built so far is dropped.
        const int group = peek() - Code::frameInList;
        if (group < 0 || group > 3) return members(record);
        take();
        return frameOf(group);
    }

    const SharedRecords& shared_ = rt::singleton<SharedRecords>();
    rt::ByteView file_;
    rt::Ref<rt::ByteBuffer> values_;
    std::size_t control_ = 0;
    int depth_ = 0;
    std::vector<rt::Key> keys_;
    std::vector<rt::Value> texts_, points_, sizes_;
};

} // namespace

rt::Value FightDataDecode::Decode(rt::ByteView file) { return CompactReader(file).read(); }

} // namespace game::world
