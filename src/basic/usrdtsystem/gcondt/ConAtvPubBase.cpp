#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"

#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/rules/EventRecord.h"
#include "runtime/value/Random.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key num{"num"}, rwdId{"rwdId"}, rwdIdReal{"rwdIdReal"};

std::string textAt(const Value& list, int index) { return rt::toText(list[index].orElse("")); }

} // namespace

void ConAtvPubBase::initFun()
{
    ConTable::initFun();
    rewards_ = ConPart{"atvRwd"}();
}

void ConAtvPubBase::disposeFun()
{
    rewards_ = {};
    ConTable::disposeFun();
}

Value ConAtvPubBase::tierOf(const Key& rwdKey, double value) const { return rules::tierFor(rewards_[rwdKey], value); }

std::string ConAtvPubBase::getAtvRwdId(const Key& rwdKey, double value, int index) const
{
    const Value ids = tierOf(rwdKey, value)[rwdId];
    if (!ids.size()) return {};
    return textAt(ids, index < 0 ? rt::randomIndex(ids.size()) : index % ids.size());
}

std::string ConAtvPubBase::getPreViewIdFromRealRwdId(const Key& rwdKey, double value, std::string_view realRwdId) const
{
    const Value tier = tierOf(rwdKey, value), ids = tier[rwdId], real = tier[rwdIdReal];
    if (!ids.size()) return {};
    const int place = real.isArray() ? real.indexOf(realRwdId) : -1;
    return textAt(ids, place < 0 || place >= ids.size() ? rt::randomIndex(ids.size()) : place);
}

int ConAtvPubBase::getAtvRwdLevel(const Key& rwdKey, double value) const
{
    return rt::toInt(rules::tierAbove(rewards_[rwdKey], value)[num].orElse(-1));
}

std::string ConAtvPubBase::inShort(const Value& stored)
{
    const int value = rt::toInt(stored);
    for (const auto& [unit, word] : {std::pair(100'000'000, "num_yiWenZi"), {10'000, "coffBa_liangci"}})
        if (value > unit) return rt::textOf(value / unit, ConLanguageBase::getLanguage(word));
    return rt::toText(stored.orElse(""));
}

} // namespace game
