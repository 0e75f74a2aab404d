// One battle on a small map, as its screen reads it.
//
// Its record lists under "gens" everybody who takes part: {masterId, cityId, hp, chiefKey}, and "isMain" for the two
// who must not fall. The player's generals stand there under their own keys and are otherwise as they are at home; the
// entry of an enemy is his whole record.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"

namespace game {

class General;

class BattleGenList
{
public:
    BattleGenList();
    ~BattleGenList();

    void reset(const rt::Key& batId, const rt::Value& gens);

    // Views of the battle's own, so that its wounds are not taken for those of the general at home.
    rt::Ref<General> getGeneral(const rt::Key& genKey); // none when he takes no part
    void refreshAttGensHp();
    static void sortGenArr(std::vector<rt::Ref<General>>& generals); // who leads comes first: lords, then the strongest

    // Who stands for each side, living or not; none for an empty one.
    rt::Ref<General> getBatMainGeneral(); // the one whom the battle prescribes as its chief
    rt::Ref<General> getDefChiefGeneral();

private:
    void bind(General& view, const rt::Key& genKey) const;
    std::vector<rt::Ref<General>> leadersOf(std::string_view masterId);

    rt::Key batId_;
    rt::Value gens_;
    std::unordered_map<rt::Key, rt::Ref<General>> views_;
};

class Battle final : public PooledView<Battle>
{
public:
    static constexpr auto NAME = "Battle";

    void resetBattle(const rt::Key& batId, const rt::Value& batObj);
    const rt::Key& id() const { return id_; }
    const rt::Value& batObj() const { return record_; } // null when there is none, or none any more
    std::string name() const;
    bool isBatRunning() const;
    BattleGenList& genList() { return generals_; }

protected:
    void disposeFun() override;

private:
    rt::Key id_;
    rt::Value record_ = nullptr;
    BattleGenList generals_;
};

} // namespace game
