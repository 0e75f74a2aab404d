// The missions of either area that the player sees: where their records lie, what these say, and whether their terms
// hold. His own world's lie in his block 9; those of the shared world are the same for all who are there, and are asked
// for whenever he looks at it. A moment of 0 is now.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/Missions.h"

namespace game {

class AreaMission final : public UDtBase
{
public:
    static constexpr auto NAME = "AreaMission";
    static AreaMission& instance() { return rt::singleton<AreaMission>(); }

    int getAreaType(const rt::Key& area) const; // 0 his own world, 1 his shared one, -1 any other
    rt::Key getAreaKey(const rt::Key& missId) const;
    void requireAreaMissions(const rt::Key& area) const;

    // --- The first two make what is missing; the others give null for it.
    rt::Value getMissIndexDt(const rt::Key& area) const;
    rt::Value getMissions(const rt::Key& area) const;
    rt::Value getMissObj(const rt::Key& area, const rt::Key& missId) const { return getMissKeysVal(area, missId); }
    rt::Value getCMissObj(const rt::Key& area, const rt::Key& missId) const { return getMissObj(area, missId); }
    template <std::convertible_to<rt::Key>... Keys>
    rt::Value getMissKeysVal(const rt::Key& area, const rt::Key& missId, const Keys&... path) const
    {
        return getObjectPathData(records(area), missId, path...);
    }
    rt::Value getMissCfg(const rt::Key& missId) const;

    // The shared rules over an area's records as they stand, for the time of one question or one loop.
    class Present
    {
    public:
        explicit Present(const rt::Key& area);
        Present(const Present&) = delete;
        const rules::Missions* operator->() const { return &missions_; }

    private:
        rules::Standing player_;
        rules::Missions missions_;
    };

    rt::Value lastCityKeyObj = nullptr; // running missions to where they were at the start; the world map keeps it up

protected:
    void initFun() override;
    void disposeFun() override;
    void initEvtFun() override;

private:
    friend AreaMission& rt::singleton<AreaMission>();
    AreaMission() = default;

    static rt::Value records(const rt::Key& area);
    void onAreaChanged();
};

class AreaMissG final : public UDtBase
{
    using Area = const rt::Key&;
    using Id = const rt::Key&;
    using In = AreaMission::Present;

public:
    static constexpr auto NAME = "AreaMissG";
    static AreaMissG& instance() { return rt::singleton<AreaMissG>(); }

    bool isMissStart(Area area, Id id) const { return In(area)->isStarted(id); }
    bool isMissComplete(Area area, Id id) const { return In(area)->isComplete(id); }
    bool isMissAborted(Area area, Id id) const { return In(area)->isAborted(id); }
    std::int64_t getMissStartLastTime(Area area, Id id) const { return In(area)->startTime(id); }
    std::int64_t getMissFinishLastTime(Area area, Id id) const { return In(area)->finishTime(id); }
    std::int64_t getMissCloseLastTime(Area area, Id id) const { return In(area)->closeTime(id); }
    int getMissFinishTimes(Area area, Id id) const { return In(area)->finishTimes(id); }
    rt::Key getMissCityKey(Area area, Id id) const { return In(area)->cityKey(id); }

private:
    friend AreaMissG& rt::singleton<AreaMissG>();
    AreaMissG() = default;
};

struct AreaMissTStamp // as UMission searches, in either area
{
    static std::int64_t getTaskStOrEdTime(const rt::Key& area, const rt::Key& id, int type, std::int64_t time = 0,
                                          bool isDaily = false, bool isFinish = false)
    {
        return AreaMission::Present(area)->searchTime(id, {type, time, isDaily, isFinish});
    }
};

class AreaMissU final : public UDtBase
{
    using Area = const rt::Key&;
    using Id = const rt::Key&;
    using In = AreaMission::Present;
    using Kind = rules::TermKind;

public:
    static constexpr auto NAME = "AreaMissU";
    static AreaMissU& instance() { return rt::singleton<AreaMissU>(); }

    bool canMissStart(Area area, Id id, std::int64_t ts = 0) const { return In(area)->can(Kind::START, id, ts); }
    bool canMissShow(Area area, Id id, std::int64_t ts = 0) const { return In(area)->can(Kind::SHOW, id, ts); }
    bool canMissClose(Area area, Id id, std::int64_t ts = 0) const { return In(area)->can(Kind::CLOSE, id, ts); }
    bool canMissFinish(Area area, Id id, std::int64_t ts = 0) const { return In(area)->can(Kind::FINISH, id, ts); }
    bool getMissTermKeyResult(Area area, Id id, const rt::Key& termKey, std::int64_t ts = 0) const
    {
        return In(area)->judgeTerm(id, termKey, ts) == rules::YES;
    }
    std::string getMissTermsResult(Area area, Id id,
                                   std::int64_t ts = 0) const; // every term, for who looks for a fault

private:
    friend AreaMissU& rt::singleton<AreaMissU>();
    AreaMissU() = default;
};

} // namespace game
