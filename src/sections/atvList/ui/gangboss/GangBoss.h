// The boss that the player's guild has opened. From here he picks his generals and sends them himself.
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "sections/atvList/ui/worldboss/BossWindow.h"

namespace game {

class GangBoss final : public BossWindow
{
public:
    static constexpr auto NAME = "GangBoss";
    static GangBoss& instance() { return rt::singleton<GangBoss>(); }

    static rt::Value createParam(const rt::Key& missId) { return rt::record({{"missId", missId}}); }

private:
    friend GangBoss& rt::singleton<GangBoss>();
    GangBoss();

    rt::Key missId() const override { return textOrEmpty(sectionSwitch()["missId"]); }
    rt::Key fightId() const override;
    rt::Value findFight() const override;
    std::string title() const override;
    bool countsAttempts() const override { return curFight["times"].truthy(); }
    void doNetTo(int type) const override;

    void onOk() override;
    void chooseGenerals();
    void setOff(const rt::Ref<City>& source) const;
};

} // namespace game
