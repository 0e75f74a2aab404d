#include "basic/usrdtsystem/UCompose.h"

#include "basic/usrdtsystem/UPropList.h"

namespace game {

using rt::Key;
using rt::Value;

std::optional<rules::Decomposition> UCompose::deComposeMaterial(const std::vector<rt::Ref<Prop>>& pieces) const
{
    std::vector<Value> records;
    for (const auto& piece : pieces)
        records.push_back(uPropBase->getPropObj(piece->propKey()));
    return rules::decompose(clientTables(), records);
}

std::string UCompose::getDeComposeNameList(const Key& propId) const
{
    const Value names = rt::array();
    for (const Value output : rules::decomposePlan(clientTables(), clientTables().item(propId))["outPuts"].items())
        names.push(conPropBase->getPropName(keyOf(output["id"])));
    return names.join("、");
}

bool UCompose::detectInput(const Value& slots, int quality) const
{
    std::vector<Value> rows; // of the pieces that no slot has taken yet
    for (const auto& [key, item] : uPropBase->getPropList().entries())
        rows.push_back(clientTables().item(keyOf(item["id"])));
    for (const Value slot : slots.items()) {
        const auto taken =
            std::ranges::find_if(rows, [&](const Value& row) { return rules::fitsSlot(row, slot, quality); });
        if (taken == rows.end()) return false;
        rows.erase(taken);
    }
    return true;
}

} // namespace game
