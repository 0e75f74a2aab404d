/*
 * Turns an hour, a chapter, a life total or a number of cities into words, pictures and sizes from
 * the general settings. The lookups by cities share firstStep, which takes the first row that
 * fits, so those rows must stand in rising order.
 */
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"

#include "BaseFun.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "utils/Session.h"

namespace game {

using rt::Value;

namespace {

// The first step of a list whose number fits.
template <class Fits>
Value firstStep(const Value& steps, const rt::Key& number, const Fits& fits)
{
    for (const Value step : steps.items())
        if (fits(rt::toInt(step[number]))) return step;
    return {};
}

} // namespace

bool ConBasicPubBase::isSysINFOSpUid() const
{
    return BaseFun::indexOf(settings("specialUids", "sysINFO"), Session::uid) >= 0;
}

// Each of the twelve begins an hour before its name's: 23 and 0 are the first.
std::string ConBasicPubBase::getChineseHour(int hour) const
{
    // Hours 1 and 2 give entry 1, and 22 gives 23 / 2 = 11, the last.
    return settings.text("chineseTime", (hour + 1) % 24 / 2);
}

std::string ConBasicPubBase::getZhangJieStr(int index) const
{
    constexpr ConPart words{"basicPub", "zhangjie"};
    if (index == 0) return words.text("xuzhang");
    return words.text("di") + words.text("shiwei", index / 10) + words.text("gewei", index % 10) + words.text("zhang");
}

double ConBasicPubBase::getMaxLifeSc(int maxLife) const
{
    const Value bar = settings("lifeBar"), steps = bar["lifeArr"], lengths = bar["lifeShowScArr"];
    if (!steps.isArray() || !lengths.isArray()) return 1;
    // A life equal to a step belongs to the next one: with steps 100 and 200, a life of 100 gets
    // the second length, and 200 gets maxSc.
    for (int i = 0; i < steps.size(); ++i)
        if (maxLife < rt::toNumber(steps[i])) return rt::toNumber(lengths[i]);
    return rt::toNumber(bar["maxSc"]);
}

std::string ConBasicPubBase::getPveCityNumTexture(int cityNum, int type) const
{
    // A step still holds at its own number here, but not in getPveCityNumTip: with steps 5 and 10
    // in both lists, 5 cities get the first picture and the second tip.
    const Value step = firstStep(settings("pveCityGetDo"), "cityNum", [&](int needed) { return cityNum <= needed; });
    return rt::toText(step[type ? "big" : "small"].orElse("piananyiyu_s"));
}

std::string ConBasicPubBase::getPveCityNumTip(int cityNum) const
{
    if (BanHaoVerifying::isMainBtnsBaoHao() || Verifying::isMyMainBtnsVerifying()) return {};
    const Value steps = settings("pveCityGetTip", "tips");
    return rt::toText(firstStep(steps, "cityNum", [&](int needed) { return cityNum < needed; })["tip"].orElse(""));
}

} // namespace game
