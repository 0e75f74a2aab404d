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
};

} // namespace game
