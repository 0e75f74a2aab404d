#include "utils/ObjectPool.h"

namespace game {

namespace {

struct Stack
{
    rt::Value take(rt::Value (*makeNew)())
    {
        if (free.empty()) {
            ++created;
            return makeNew();
        }
        const rt::Value top = std::move(free.back());
        free.pop_back();
        return top;
    }

    void giveBack(rt::Value&& value)
    {
        const rt::Value back = std::move(value); // the giver keeps nothing
        if (back.isShared()) return;
        back.clear();
        free.push_back(back);
    }

    std::vector<rt::Value> free;
    int created = 0;
};

Stack& records()
{
    static auto& stack = *new Stack;
    return stack;
}

Stack& arrays()
{
    static auto& stack = *new Stack;
    return stack;
}

} // namespace

rt::Value ObjectPool::getObject(const rt::Key&)
{
    return records().take([] { return rt::record(); });
}

void ObjectPool::disObject(const rt::Key&, rt::Value&& record)
{
    if (record.isNothing()) return;
    if (!record.isRecord()) throw rt::Error("err rtnObj!!!!");
    records().giveBack(std::move(record));
}

int ObjectPool::objCreateNum() { return records().created; }

rt::Value ArrayPool::getObject(const rt::Key&)
{
    return arrays().take([] { return rt::array(); });
}

void ArrayPool::disObject(const rt::Key&, rt::Value&& array)
{
    if (array.isArray()) arrays().giveBack(std::move(array));
}

int ArrayPool::objCreateNum() { return arrays().created; }

} // namespace game
