// The boss of a mission, before the fight. One of the shared world grows with the server, which therefore sends its
// fighters; they are kept with the player's data, and so are its wounds.
#pragma once

#include "sections/atvList/ui/worldboss/BossWindow.h"

namespace game {

class WorldBoss final : public BossWindow
{
public:
    static constexpr auto NAME = "WorldBoss";
    static constexpr auto ROLECFG = "roleCfg", FIGHTCFG = "fightCfg", LIFEOBJ = "lifeObj";
    static WorldBoss& instance() { return rt::singleton<WorldBoss>(); }

    using Answer = rt::Handler<void(int wantsToFight)>; // when it has closed
    static rt::Value createParam(const rt::Key& missId, const Answer& callBack);

    static rt::Value getBossFightCfg(const rt::Key& fightId);
    static rt::Value getBossAttriCfg();
    static bool isMissBossExist(const rt::Key& missId);

    bool reset(const rt::Value& actPar) override;

private:
    friend WorldBoss& rt::singleton<WorldBoss>();
    WorldBoss();

    struct Param final : rt::Object
    {
        const rt::ClassInfo& info() const override { return classInfo(); }
        rt::Key missId;
        Answer callBack;
    };

    rt::Key missId() const override { return param_->missId; }
    rt::Key fightId() const override { return mission->actionData(); }
    rt::Value findFight() const override;
    EnemyTeamData makeEnemies() const override;
    bool countsAttempts() const override { return curFight.has("times"); }
    bool isPvpBoss() const;

    void askAtFirst() const override;
    void doNetTo(int type) const override;
    void onReply(const rt::Key& notice, const rt::Value& reply) override;
    void keepLife(const rt::Value& reply) const;

    void onOk() override { answer(1); }
    void onClose() override { answer(0); }
    void answer(int wantsToFight);

    rt::Ref<Param> param_;
};

} // namespace game
