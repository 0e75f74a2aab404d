// What stands flat over a city: its label, and the head of whoever has a mission there.
#pragma once

#include "basic/component/cirIcon/GenCIconBtn.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class City;
class Mission;

// A paper plate with name, level, the owner's colour and the number of generals. It hangs below its place.
class CityLabel final : public rt::Sprite
{
public:
    static constexpr auto NAME = "CityLabel";

    void refreshCity(const City& city);
    void refreshNum(const City& city); // in each frame: it draws anew only when the number has changed

private:
    int genNum_ = 0;
};

using MissTag = GenCIconBtn;

struct MissionTagManager
{
    static rt::Borrowed<MissTag> headOf(Mission& mission, const std::string& extKey = {}); // its giver's

    // The tag of that mission, or none without one. The present one stays if it is of the same mission.
    static rt::Borrowed<MissTag> getShowObj(const rt::Ref<Mission>& mission, rt::Borrowed<MissTag> present);
};

} // namespace game
