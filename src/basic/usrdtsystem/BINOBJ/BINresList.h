// The present version of every resource that the servers offer, by its key. It tells what to read and what to fetch, so
// it is built whatever the run's allowance.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINStore.h"
#include "utils/resource/ResourceEntry.h"

namespace game {

class BINresList : public BINStore<BINresList>
{
public:
    static constexpr BinField fields[] = {// in the order of the configuration's lists
                                          {"0", BinType::UInt}, {"1", BinType::UInt}, {"2", BinType::UInt},
                                          {"3", BinType::Byte}, {"4", BinType::UInt}, {"5", BinType::UInt},
                                          {"6", BinType::Int}};

    static void init(const rt::Value& source, std::string_view cacheName);

    static bool isCrcExist(std::string_view crc) { return isNode(rt::Key::find(crc)); }
    static std::optional<MasterEntry> resources(std::string_view crc);
};

} // namespace game
