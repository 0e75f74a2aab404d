// The fight of a mission, from its story over the choice of difficulty, city and generals to the request for it.
//
//     Sections::show(CityTrainFight::NAME, NAME, CityTrainFight::createParam(missId));
#pragma once

#include "sections/atvList/fight/CityFightBase.h"
#include "sections/atvList/fight/FightTeamPicker.h"
#include "sections/worldmap/slg/ui/MapParts.h"
#include "sections/worldmap/upper/ChoseCity.h"

namespace game {

class CityTrainFight final : public CityFightBase
{
public:
    static constexpr auto NAME = "Training";
    static CityTrainFight& instance() { return rt::singleton<CityTrainFight>(); }

    static rt::Value createParam(const rt::Key& missId) { return rt::record({{"missId", missId}}); }

    void initComplete() override;
    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend CityTrainFight& rt::singleton<CityTrainFight>();
    CityTrainFight() : CityFightBase(NAME) {}

    void disposeFun() override;
    rt::Key getFightId() const override;
    rt::Ref<City> fightCity() const;
    rt::Ref<City> sourceCity() const;

    void goDetail(const rt::Value& param) override;
    void onDetail(int button, int choice);

    void goChooseCity(const rt::Value& param) override;
    void onChoosing(ChoseCity::State state, const rt::Key& cityKey);
    void tryCity(const rt::Key& cityKey);
    void unmarkCities();
    void onChosen(bool isAccepted, const rt::Key& cityKey);

    void goChooseGen(const rt::Value& param) override;
    void openPicker(Generals candidates, const rt::Value& param);
    bool mayJoin(const rt::Ref<General>& general) const;
    void onTeamConfirmed();
    bool checkRole(const FtMembers& team) const;

    void goFight(const rt::Value& param) override;

    FtMembers roleArr_;
    rt::Key choseCityKey_;
    std::vector<rt::Key> canCityList_;
    MapMarker direction_;
    bool isPicking_ = false;
};

} // namespace game
