// The texts of the game's language by key.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINStore.h"

namespace game {

class BINlanguage : public BINStore<BINlanguage>
{
public:
    static constexpr BinType fields = BinType::RanBigString;

    static rt::Value getKeyByNode(const rt::Key& key) { return store().getKey_Single(key); }

    // In memory, until the texts are read anew.
    static void setLanguage(const rt::Key& key, std::string_view text) { store().setNode(key, text); }
    static bool delLanguage(const rt::Key& key) { return store().delNode(key); }
};

} // namespace game
