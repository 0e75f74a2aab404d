#include "basic/usrdtsystem/constdt/ConIndexKey.h"

namespace game {

rt::Key ConIndexKey::getIndexKey(int index)
{
    static const auto& known = *new std::vector<rt::Key>([] {
        std::vector<rt::Key> keys;
        for (int i = 0; i <= 100; ++i)
            keys.emplace_back(std::to_string(i));
        return keys;
    }());
    return std::size_t(index) < known.size() ? known[std::size_t(index)] : rt::Key(std::to_string(index));
}

rt::Key ConIndexKey::getDataKey(int index) { return "data" + std::to_string(index); }

} // namespace game
