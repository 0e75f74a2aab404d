// One mission as screens show and run it.
//
//     const auto mission = Mission::ofId(missId);
//     title->setText(mission->name());
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"

namespace game {

class City;
class General;

class Mission final : public PooledView<Mission>
{
public:
    static constexpr auto NAME = "Mission";
    Mission();
    ~Mission() override;

    static rt::Borrowed<Mission> ofId(const rt::Key& missId)
    {
        auto mission = borrow(NAME);
        mission->resetMission(missId);
        return mission;
    }
    void resetMission(const rt::Key& missId);
    const rt::Key& id() const { return id_; }
    rt::Value missionCfg() const; // null for an id without one
    rt::Key areaKey() const;

    // --- What it is
    std::string name() const { return text("name"); }
    std::string group() const { return text("group"); }
    std::string rewardId() const { return text("rewardId"); }
    enum TipColor // of its mark on the map, which also ranks it in lists
    {
        SIDE_STORY = 1,
        DAILY = 4,
        MAIN_LINE = 10
    };
    int tipColor() const { return integer("tipColor"); }
    int missionExType() const { return integer("missionExType"); }

    // --- What running it does
    int actionType() const { return integer("actionType"); }
    std::string actionData() const { return text("actionData"); }
    std::string storyId() const;                      // "" unless it tells one
    bool isTermMatched(const rt::Key& termKey) const; // one of its own rule

    // --- Where it is, and who stands for it
    int moveType() const { return integer("moveType"); }
    rt::Ref<City> city() const; // none for a city that is on no map
    std::string genIcon() const { return text("genIcon"); }
    std::string genIconUrl() const;
    std::string genName() const { return text("genName"); }
    const rt::Ref<General>& general(); // none when its picture is no general's

    // --- Its hours of today, for the day's fights; 0 for all others
    void setDayMissKeyTimeStamp(std::int64_t start, std::int64_t end) { today_ = {start, end}; }
    std::int64_t getTodayStartTimeStamp() const { return today_.first; }
    std::int64_t getTodayEndTimeStamp() const { return today_.second; }

protected:
    void disposeFun() override;

private:
    std::string text(const rt::Key& field) const;
    int integer(const rt::Key& field) const;

    rt::Key id_;
    std::pair<std::int64_t, std::int64_t> today_;
    rt::Ref<General> general_;
};

} // namespace game
