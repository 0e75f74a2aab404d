// What is open today: the missions of the city of activities, as events and as welfare.
//
//     Sections::show(AtvListWindow::NAME, NAME, AtvListWindow::createParam(-1, AtvItemList::WELFARE));
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "core/ModWinBase.h"
#include "core/ResumeMark.h"
#include "core/TopBars.h"
#include "sections/atvList/ui/AtvItemList.h"

namespace game {

class AtvListWindow final : public ModWinBase
{
public:
    static constexpr auto NAME = "AtvListWindow";
    static AtvListWindow& instance() { return rt::singleton<AtvListWindow>(); }

    static rt::Value createParam(int index = -1, int type = AtvItemList::EVENTS); // the row to show, and the tab

    // --- Whether a reward waits: in one tab, or among these missions
    static bool isAtvLingjiang() { return hasReward(AtvItemList::EVENTS); }
    static bool isFuLiRwding() { return hasReward(AtvItemList::WELFARE); }
    static bool canLingqu(const AtvItemList::Missions& missions);

    void forceRunCustPmModule(const rt::Value& settings) override;
    bool dormant(const rt::Key& nextSecName) override;
    void coveredWhole() override { hide(); }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend AtvListWindow& rt::singleton<AtvListWindow>();
    AtvListWindow() : ModWinBase(NAME) {}

    static rt::Ref<City> pubCity();
    static bool hasReward(int tab);

    void showFun() override;
    void hideFun() override;
    void initEvtFun() override;
    void doSecAutoStart() override;

    void refreshUi();
    void onCity(const DataChange& change);
    void checkShown();
    void pick(const rt::Key& missId);

    rt::Ref<AtvItemList> list_;
    ResumeMark mark_;
};

} // namespace game
