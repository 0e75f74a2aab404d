#include "sections/horsewushuang/HorseWuShuang.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

// The rider for whom the list would be empty, since he is in the shared world; "" when it is not for that.
std::string riderAway(const rt::Value& riders)
{
    const auto& generals = UGenList::instance();
    std::string away;
    for (const rt::Value rider : riders.items()) {
        const rt::Key id(rider.text());
        if (generals.getGenNum(id, UserData::pveKey())) return {};
        if (away.empty() && generals.getGenNum(id, UserData::pvpKey())) away = ConGenBase::instance().getGenName(id);
    }
    return away;
}

} // namespace

// Midnight may pass while he rides or looks on: then the window goes on with the mission that has begun.
rt::Key HorseWuShuang::missId() const
{
    const rt::Key opened = WuShuangWin::missId(),
                  ride = rules::Horde(MissCondition::standing(), NAME, opened).missIdEx();
    for (const rt::Key& phase : {ride, rt::Key(rt::textOf(ride, rules::Horde::MISSIDOVER))})
        if (UMission::instance().isMissStart(phase)) return phase;
    return opened;
}

std::string HorseWuShuang::getTopTip() const
{
    constexpr int mostNamed = 3;
    const rt::Value riders = config()["fixedGen"];
    if (const auto away = riderAway(riders); !away.empty())
        return say("hhws_fight_away", rt::record({{"genName", away}}));
    std::string names;
    for (int i = 0; i < std::min(riders.size(), mostNamed); ++i)
        names += (i ? "、" : "") + ConGenBase::instance().getGenName(riders[i].text());
    const auto city = Mission::ofId(missId())->city();
    return say("hhws_fight_sltTop", rt::record({{"cityName", city ? city->name() : ""}, {"genName", names}})) +
           (riders.size() > mostNamed ? "..." : "");
}

} // namespace game
