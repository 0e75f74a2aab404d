#include "basic/usrdtsystem/gcondt/RewardPackage.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "utils/ObjectPool.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key packType{"packType"}, package{"package"}, mode{"mode"}, modePar{"modePar"}, type{"type"}, id{"id"},
    num{"num"}, data{"data"}, gl{"gl"};

bool isLeaf(const Value& node) { return rt::toInt(node[packType]) == 1; }
bool isAlternative(const Value& node) { return rt::toInt(node[mode]) != 0; }
double weight(const Value& node) { return rt::toNumber(node[modePar].orElse(100)); }

int amount(const Value& leaf)
{
    const double least = rt::toNumber(leaf["numA"].orElse(1)), most = rt::toNumber(leaf["numB"].orElse(least));
    return rt::toInt(rt::toInt(least + rt::random() * (most - least)) * rt::toNumber(leaf["partNum"].orElse(1)));
}

struct Alternatives
{
    explicit Alternatives(const Value& group)
    {
        for (const Value child : group[package].items()) {
            if (!isAlternative(child)) continue;
            all.push_back(child);
            total += weight(child);
        }
    }
    std::vector<Value> all;
    double total = 0;
};

void rollInto(const Value& list, const Value& node)
{
    if (!isAlternative(node) && weight(node) <= rt::randomIndex(100)) return;
    if (isLeaf(node)) {
        const Value record = ObjectPool::getObject(GRwdCost::NAME);
        record.set(type, node[type]);
        record.set(id, node[id]);
        record.set(num, amount(node));
        if (node.has(data)) record.set(data, rt::deepCopy(node[data]));
        return list.push(record);
    }
    for (const Value child : node[package].items())
        if (!isAlternative(child)) rollInto(list, child);

    const Alternatives alternatives(node);
    double draw = std::floor(rt::random() * alternatives.total);
    for (const Value& one : alternatives.all)
        if ((draw -= weight(one)) < 0) return rollInto(list, one);
}

void previewInto(const Value& list, const Value& node, double chance)
{
    if (!isAlternative(node) && weight(node) != 100) chance = 0;
    if (!isLeaf(node)) {
        for (const Value child : node[package].items())
            if (!isAlternative(child)) previewInto(list, child, chance);
        const Alternatives alternatives(node);
        for (const Value& one : alternatives.all)
            previewInto(list, one, alternatives.total ? chance * weight(one) / alternatives.total : 0);
        return;
    }
    if (rt::toNumber(node["numA"].orElse(1)) <= 0) chance = 0;
    for (const Value listed : list.items()) {
        if (listed[type] != node[type] || listed[id] != node[id]) continue;
        listed.set(num, rt::toInt(listed[num]) + amount(node));
        listed.set(gl, rt::toNumber(listed[gl]) + chance);
        return;
    }
    list.push(rt::record({{num, amount(node)}, {gl, chance}, {type, node[type]}, {id, node[id]}}));
}

} // namespace

Value rollPackage(const Value& package)
{
    const Value list = GRwdCost::getEmptyRwdParam();
    rollInto(list, package);
    return list;
}

Value previewPackage(const Value& package)
{
    const Value list = rt::array();
    previewInto(list, package, 1);
    return list;
}

} // namespace game
