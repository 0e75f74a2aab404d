// The entries of a timeline: at which frame a property is set or a function is called. A BattlePlayer plays them.
//
//     auto timeline = PAniPms::getEmptyArray();
//     for (int frame = 0; frame <= 8; ++frame)
//         timeline.push_back(PAniPms::getSetAttVal(frame, card, "alpha", frame / 8.0, frame == 8));
//     timeline.push_back(PAniPms::getFunCall(4, rt::function(this, &Prize::turnCard), index));
//     timeline.push_back(PAniPms::getFunCall(-1, rt::handler(this, &Prize::onDone)));          after all the others
//     BattlePlayer::getBattlePlayer(std::move(timeline), NAME);
//
// Targets are 2D and 3D objects alike, and their properties those of their class tables. Neither a target nor the
// object of a function is kept alive: an entry for one that was given back does nothing.
#pragma once

#include "runtime/value/ClassInfo.h"

namespace game {

struct TimelineEntry
{
    static constexpr int TYPE_CALL_FUNCTION = 0, TYPE_SET_DISPLAY_STATUS_KEY_VAL = 1;
    static constexpr int AT_END = -1; // as a frame

    struct Coordinate // set on the display after the action; what is missing stays
    {
        std::optional<double> x = {}, y = {}, z = {};
    };

    int frame = 0;
    std::optional<int> type = {}; // none: only the coordinate
    rt::Weak<rt::Object> display = {};
    rt::Key attName = {};
    rt::Value attVal = {};
    rt::Function fun = {};
    rt::Arguments args = {};
    bool force = false; // also runs when the timeline is cleared before it is due
    Coordinate coordinate = {};
};
using Timeline = std::vector<TimelineEntry>;

class PAniPms
{
public:
    static Timeline getEmptyArray() { return {}; }

    static TimelineEntry getSetAttVal(int frame, const rt::Ref<rt::Object>& display, const rt::Key& attKey,
                                      const rt::Value& attVal, bool force = false);

    // The arguments count up to the last that is not null. When the first is null there are none.
    template <class... Values>
    static TimelineEntry getPlayFunCall(int frame, const rt::Function& fun, bool force = false, const Values&... values)
    {
        return call(frame, fun, force, {rt::Value(values)...});
    }
    template <class... Values>
    static TimelineEntry getFunCall(int frame, const rt::Function& fun, const Values&... values)
    {
        return getPlayFunCall(frame, fun, false, values...);
    }
    static void setObjCoord3D(TimelineEntry& entry, double x, double y, double z) { entry.coordinate = {x, y, z}; }

    static void insertPmsToTotalPms(Timeline& totalPms, Timeline extPms, int frameOffset); // AT_END stays
    static int getPlayPmsMaxFrame(const Timeline& totalPms);                               // 0 at least
    // By frame, those AT_END last. Entries of one frame do not keep the order in which they were made.
    static Timeline& ascendingFrameSortPms(Timeline& inPms);

private:
    static TimelineEntry call(int frame, const rt::Function& fun, bool force, rt::Arguments args);
};

} // namespace game
