// The two tabs of the list of activities, and beneath them a column of banners: each with its event's general, title
// and times, and a red point where something can be claimed. Those come first.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/usrdtsystem/mission/Mission.h"

namespace game {

class AtvItemList final : public rt::Sprite
{
public:
    static constexpr auto NAME = "AtvItemList";
    using Missions = std::vector<rt::Ref<Mission>>;
    using Picked = rt::Handler<void(const rt::Key& missId)>;

    enum Tab
    {
        EVENTS,
        WELFARE
    };
    static bool isInTab(const Mission& mission, int tab);

    static constexpr int HAS_REWARD = 1;
    static int getMissionState(const Mission& mission); // as its window answers, open or not

    AtvItemList(double width, const Picked& callbackFun);

    // It keeps its tab and its place in the window's parameter, to begin there when it is filled again.
    void resetMissionList(Missions missions, const rt::Value& param);
    bool holds(const Missions& missions) const
    {
        return std::ranges::equal(missions, missions_, {}, &Mission::id, &Mission::id);
    }
    void saveScroll() const;
    void setTabRedPoints(const rt::Handler<bool()>& events, const rt::Handler<bool()>& welfare) const;

private:
    void onTab(int tab);
    void showTab();
    void fill(KivChildItem& cell) const;
    void onCell(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell) const;

    const Picked callbackFun_;
    const rt::Rect page_;
    Missions missions_;
    rt::Value param_;
    rt::Borrowed<TabTFOptions> tabs_ = TabTFOptions::borrow();
    rt::Borrowed<ScrollItemList> list_;
    rt::Ref<rt::Node2D> nullSign_;
};

} // namespace game
