// Who has wounded a boss the most. The window of the boss opens it, and hands it each ranking that arrives.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

class WorldBossRank final : public ModWinBase
{
public:
    static constexpr auto NAME = "WorldBossRank";
    static WorldBossRank& instance() { return rt::singleton<WorldBossRank>(); }

    // Of a reply {rank, self}: records {name: a uid, life, index}, and after them the player's own.
    static rt::Value listOf(const rt::Value& reply);
    static void rankAddIndex(const rt::Value& list);

    void setBoss(const std::string& general) { boss_ = general; } // before it opens: he stands in its background
    void updateFun(const rt::Value& ranking);                     // nothing while it is closed
    void updateMissId(const rt::Key& missId);                     // it asks for the ranking of that mission itself

    void stop(bool /*dispose*/) override { release(); }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend WorldBossRank& rt::singleton<WorldBossRank>();
    WorldBossRank() : ModWinBase(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void doSecAutoStart() override {}
    void onReply(const rt::Key& notice, const rt::Value& reply);

    rt::Ref<ScrollItemList> list_;
    rt::Key missId_;
    std::string boss_ = "g1901";
};

} // namespace game
