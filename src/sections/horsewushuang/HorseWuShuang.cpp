#include "sections/horsewushuang/HorseWuShuang.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/mission/Mission.h"

namespace game {

std::string HorseWuShuang::getTopTip() const
{
    constexpr int mostNamed = 3;
    const rt::Value riders = config()["fixedGen"];
    std::string names;
    for (int i = 0; i < std::min(riders.size(), mostNamed); ++i)
        names += (i ? "、" : "") + ConGenBase::instance().getGenName(riders[i].text());
    const auto city = Mission::ofId(missId())->city();
    return say("hhws_fight_sltTop", rt::record({{"cityName", city ? city->name() : ""}, {"genName", names}})) +
           (riders.size() > mostNamed ? "..." : "");
}

} // namespace game
