// Writes the compact form of scene data, which world/lib/FightDataDecode.h describes and reads.
#include "content/make/Roles.h"

#include "runtime/value/ByteBuffer.h"
#include "world/lib/FightDataDecode.h"

namespace content {

namespace {

using Code = game::world::FightDataDecode::Code;

constexpr std::size_t tableSize = 255;
constexpr int mostInWord = 0xFFFF;

// The frame that a record {fight: {displayFrame}} shows, if it says nothing else; else -1.
int plainFrame(const rt::Value& value)
{
    const auto frame = value["fight"]["displayFrame"];
    const bool isPlain = value.size() == 1 && value["fight"].size() == 1 && frame.isInt();
    return isPlain && frame.number() >= 0 && frame.number() < 1024 ? rt::toInt(frame) : -1;
}

bool isListOfRecords(const rt::Value& value)
{
    for (const auto& item : value.items())
        if (!item.isRecord()) return false;
    return value.isArray() && value.size() > 0;
}

Code codeOfNumber(const rt::Value& value)
{
    if (!value.isInt()) return Code::number;
    const double size = std::abs(value.number());
    if (size > mostInWord) return Code::integer;
    if (value.number() < 0) return size < 256 ? Code::minusByte : Code::minusWord;
    return size < 256 ? Code::byte : size < 512 ? Code::bytePlus256 : Code::word;
}

class CompactWriter
{
public:
    rt::Bytes write(const rt::Value& tree)
    {
        members(tree);
        std::string tableTexts, tableLengths;
        for (const auto* table : {&keys_, &texts_}) {
            tableLengths += char(table->size());
            for (const auto& text : *table) {
                tableLengths += char(text.size());
                tableTexts += text;
            }
        }
        tableLengths += {0, 0}; // neither points nor sizes

        const auto controlAt = 4 + tableTexts.size() + values_->length();
        if (controlAt > mostInWord) throw rt::Error("too many values for the compact form");
        const auto file = rt::textOf("GE", std::string{char(controlAt >> 8), char(controlAt)}, tableTexts,
                                     rt::textIn(values_->view()), tableLengths, control_);
        return {file.begin(), file.end()};
    }

private:
    void put(int byte) { control_ += char(byte); }

    // -1 when the table has no room for it.
    static int indexIn(std::vector<std::string>& table, std::string_view text)
    {
        const auto index = std::size_t(std::ranges::find(table, text) - table.begin());
        if (index == tableSize || text.size() > 255) return -1;
        if (index == table.size()) table.emplace_back(text);
        return int(index);
    }

    void members(const rt::Value& record)
    {
        for (const auto& [key, value] : record.entries()) {
            const int index = indexIn(keys_, key.text()), frame = plainFrame(value);
            if (index < 0) throw rt::Error("the compact form has no room for the key " + key.text());
            const int code = frame >= 0               ? Code::frame + frame / 256
                             : isListOfRecords(value) ? Code::recordList
                                                      : codeOf(value);
            put(code);
            put(index);
            frame >= 0 ? put(frame) : body(code, value);
        }
        put(Code::end);
    }

    Code codeOf(const rt::Value& value)
    {
        switch (value.kind()) {
        case rt::Kind::Boolean: return Code::boolean;
        case rt::Kind::Number: return codeOfNumber(value);
        case rt::Kind::Text: return indexIn(texts_, value.text()) < 0 ? Code::longText : Code::tableText;
        case rt::Kind::Array: return value.size() ? Code::array : Code::emptyArray;
        case rt::Kind::Record: return Code::record;
        default: throw rt::Error("the compact form cannot hold " + rt::toText(value));
        }
    }

    void body(int code, const rt::Value& value)
    {
        const int whole = value.isInt() ? rt::toInt(value) : 0;
        switch (code) {
        case Code::number: return values_->writeFloat(value.number());
        case Code::tableText: return put(indexIn(texts_, value.text()));
        case Code::longText: return values_->writeShortText(value.text());
        case Code::boolean: return values_->writeBool(value.truthy());
        case Code::record: return members(value);
        case Code::array:
        case Code::recordList: return elements(value, code == Code::recordList);
        case Code::byte:
        case Code::minusByte:
        case Code::bytePlus256: return put(std::abs(whole));
        case Code::word:
        case Code::minusWord: return values_->writeU16(std::uint32_t(std::abs(whole)));
        case Code::integer: return values_->writeU32(std::uint32_t(whole));
        }
    }

    void elements(const rt::Value& list, bool areRecords)
    {
        if (list.size() > mostInWord) throw rt::Error("a list is too long for the compact form");
        values_->writeU16(std::uint32_t(list.size()));
        for (const auto& item : list.items()) {
            if (!areRecords) {
                const Code code = codeOf(item);
                put(code);
                body(code, item);
            } else if (const int frame = plainFrame(item); frame >= 0) {
                put(Code::frameInList + frame / 256);
                put(frame);
            } else {
                members(item);
            }
        }
    }

    std::vector<std::string> keys_, texts_;
    std::string control_;
    rt::Ref<rt::ByteBuffer> values_ = rt::make<rt::ByteBuffer>();
};

} // namespace

rt::Bytes compactData(const rt::Value& tree) { return CompactWriter().write(tree); }

} // namespace content
