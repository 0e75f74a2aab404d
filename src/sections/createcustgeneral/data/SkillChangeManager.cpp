/*
 * Fills each slot of each list by chance from the pool of that slot, then picks from all the lists
 * together the skills that are lit, up to the number the table allows.
 */
#include "sections/createcustgeneral/data/SkillChangeManager.h"

#include "BaseFun.h"
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/rules/Kings.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "runtime/value/Random.h"

namespace game {

using rt::Value;

namespace {

constexpr double chanceBySlot[rules::skillSlots] = {1, 0.9, 0.55, 0.9, 0.7, 0.45}; // that it is filled
constexpr double chanceOfMastery = 0.25;

} // namespace

Value SkillChangeManager::createSkillList(int sex) const
{
    const Value lists = rt::array(), pools = ConCreateGen::instance().getSkillPools(sex);
    for (int i = 0; i < rules::kingSkillLists; ++i) {
        lists.push(rt::array());
        for (int slot = 0; slot < rules::skillSlots; ++slot) {
            const Value pool = pools[slot];
            // An empty pool leaves the slot as "". At a chance of 0.55, a draw of 0.5 fills it and
            // 0.6 does not.
            const bool isFilled = pool.size() && rt::random() < chanceBySlot[slot];
            lists[i].push(isFilled ? pool[rt::randomIndex(pool.size())] : "");
        }
    }
    return lists;
}

Value SkillChangeManager::createSkillDtList(const Value& lists) const
{
    const auto& table = ConCreateGen::instance();
    const Value order = rt::array(), lit = rt::record();
    for (const Value list : lists.items())
        order.append(list);
    BaseFun::shuffleExchange(order);
    // Put in front after the shuffle, so the limit cannot shut it out. It is now in the order
    // twice; the check for lit ones skips the second.
    order.insert(0, lists[0][0]);
    for (const Value id : order.items())
        if (id.truthy() && !lit[id].isRecord() && lit.size() < table.getLitSkillNum())
            lit.set(keyOf(id), rt::record({{"lv", rt::random() < chanceOfMastery ? table.getLitSkillLv() : 1}}));
    return lit;
}

} // namespace game
