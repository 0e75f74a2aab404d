// The player's battles on the small maps, which only the server moves on. Each is a record in block 7; what happens to
// them is told once a frame, one notice a battle with its id, and deletions first.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class Battle;

class UBattle final : public UDtBase
{
public:
    static constexpr auto NAME = "UBattle";
    static UBattle& instance();

    static const rt::Key BAT_CHANGE, BAT_DELETE; // notices
    static constexpr auto batsSaveKey = "battlesV1";
    static constexpr auto ENEMY = "en"; // the owner of the other side
    static constexpr int BAT_TYPE_BIOGRAPHY = 0;
    enum State
    {
        RUNNING = 1,
        COMPLETE
    };

    // --- Views: one for all who ask, until the record is gone
    rt::Ref<Battle> getBattle(const rt::Key& module, const rt::Key& batId);
    rt::Ref<Battle> getBattleClone(const rt::Key& module, const rt::Ref<Battle>& battle) const;
    void disposeBattle(const rt::Key& module, const rt::Ref<Battle>& battle);

    // --- Records; null for what is not there
    rt::Value getBattleObj(const rt::Key& batId) const;
    rt::Value getBattleCfg(int batType, const rt::Key& batId) const;
    bool isBattleComplete(const rt::Key& batId) const { return getBattleObj(batId)["state"] == int(COMPLETE); }
    rt::Key getRunningBiographyBattleId() const; // or none
    bool isGenBioFighting(const rt::Key& genKey) const;

    int getMoveStepLmt(std::string_view masterId) const; // how far that side may move on the map

protected:
    void disposeFun() override;
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UBattle& rt::singleton<UBattle>();
    UBattle();
    ~UBattle() override;

    void dropView(const rt::Key& batId);
    void onFrame();

    std::unordered_map<rt::Key, rt::Ref<Battle>> views_;
    rt::Value deleted_ = rt::record(), changed_ = rt::record(); // ids that wait for their notice
};

} // namespace game
