// What is the same for a general whoever owns him: his names, his kind, his limits, his pictures.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINStore.h"

namespace game {

class BINgenCon : public BINStore<BINgenCon>
{
public:
    static constexpr BinField fields[] = {
        {"cmdLmt", BinType::Short},      {"iqLmt", BinType::Short},
        {"agiLmt", BinType::Short},      {"frcLmt", BinType::Short},
        {"sex", BinType::UByte},         {"ageType", BinType::UByte},
        {"kingSign", BinType::UByte},    {"quality", BinType::UByte},
        {"roleType", BinType::UByte},    {"modelId", BinType::String, 6},
        {"iconId", BinType::String, 6},  {"name", BinType::String, 8}, // "" for those who go by family and given name
        {"skillLmtList", BinType::Keep}, {"w0TypeList", BinType::RanUbyteArray}, // kinds of main weapons
        {"xing", BinType::RanString},    {"ming", BinType::RanString},
        {"zi", BinType::RanString},      {"intro", BinType::RanString},
    };

    static bool isGenLegal(const rt::Key& genId) { return isNode(genId); }

    // In memory, until the table is built anew.
    static void setGen(const rt::Key& genId, const rt::Value& record);
    static bool delGen(const rt::Key& genId);

    // --- Names: his own, or else family and given name
    static std::string getGenName(const rt::Key& genId);
    static std::string getGenFullNameXMZ(const rt::Key& genId);
    static std::string getGenPieceName(const rt::Key& genId);

    static std::string composedName(const rt::Value& row);
    static std::string withCourtesyName(const std::string& name, const rt::Value& row);

    static void complete(const rt::Value& row);
};

} // namespace game
