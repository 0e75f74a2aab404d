// Fighters that belong to nobody: the enemies of activities, with all that they bring into a fight.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINStore.h"

namespace game {

class BINroleAttribute : public BINStore<BINroleAttribute>
{
public:
    static constexpr BinField fields[] = {
        {"id", BinType::String, 5}, // the general whose looks he has
        {"exp", BinType::UInt},
        {"roleType", BinType::UByte},
        {"arrow", BinType::UByte},
        {"periodIndex", BinType::UByte},
        {"isCity", BinType::UByte},
        {"grade", BinType::UByte},
        {"hp", BinType::UInt},
        {"maxHp", BinType::UInt},
        {"iq", BinType::UShort},
        {"cmd", BinType::UShort},
        {"agi", BinType::UShort},
        {"frc", BinType::UShort},
        {"str", BinType::UShort},
        {"dfs", BinType::UShort},
        {"ats", BinType::UShort},
        {"adf", BinType::UShort},
        {"dex", BinType::UShort},
        {"agl", BinType::UShort},
        {"bnsStr", BinType::MiniFloat},
        {"bnsDfs", BinType::MiniFloat},
        {"bnsAts", BinType::MiniFloat},
        {"bnsAdf", BinType::MiniFloat},
        {"bnsMaxHp", BinType::MiniFloat},
        {"extWpnPropId", BinType::Keep},
        {"mainWpnPropId", BinType::Keep},
        {"skillList", BinType::RanArray},
        {"skillListB", BinType::RanArray},
        {"name", BinType::RanString},
    };
};

} // namespace game
