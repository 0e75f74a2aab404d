/*
 * Builds timeline entries, joins timelines and puts them in playing order. BattlePlayer depends on
 * that order: it takes entries from the front and expects those of AT_END behind all others.
 */
#include "component/battlePlayer/PAniPms.h"

namespace game {

namespace {
constexpr int atEnd = TimelineEntry::AT_END;
}

TimelineEntry PAniPms::getSetAttVal(int frame, const rt::Ref<rt::Object>& display, const rt::Key& attKey,
                                    const rt::Value& attVal, bool force)
{
    return {.frame = frame,
            .type = TimelineEntry::TYPE_SET_DISPLAY_STATUS_KEY_VAL,
            .display = display,
            .attName = attKey,
            .attVal = attVal,
            .force = force};
}

TimelineEntry PAniPms::call(int frame, const rt::Function& fun, bool force, rt::Arguments args)
{
    // (1, null, 2, null) keeps three arguments; (null, 5) loses both, as the front stays null
    // until nothing is left.
    while (!args.empty() && (args.front().isNothing() || args.back().isNothing()))
        args.pop_back();
    return {.frame = frame, .type = TimelineEntry::TYPE_CALL_FUNCTION, .fun = fun, .args = args, .force = force};
}

void PAniPms::insertPmsToTotalPms(Timeline& totalPms, Timeline extPms, int frameOffset)
{
    for (auto& entry : extPms) {
        // With an offset of 10, -1 would become the ordinary frame 9.
        if (entry.frame != atEnd) entry.frame += frameOffset;
        totalPms.push_back(std::move(entry));
    }
}

int PAniPms::getPlayPmsMaxFrame(const Timeline& totalPms)
{
    int last = 0;
    for (const auto& entry : totalPms)
        last = std::max(last, entry.frame);
    return last;
}

// Screens rely on the order in which exactly these exchanges leave the entries of one frame.
Timeline& PAniPms::ascendingFrameSortPms(Timeline& inPms)
{
    std::vector<std::pair<int, TimelineEntry*>> order; // lighter to exchange than the entries
    for (auto& entry : inPms)
        order.emplace_back(entry.frame, &entry);
    // This is no stable sort: frames 2 (a), 2 (b), 1 become 1, 2 (b), 2 (a), because the 1 trades
    // places with a. An entry of AT_END gives way to whatever follows it, so -1, 3, 1 ends as 1,
    // 3, -1.
    for (auto one = order.begin(); one != order.end(); ++one)
        for (auto later = one + 1; later != order.end(); ++later)
            if (one->first == atEnd || (later->first != atEnd && later->first < one->first)) std::swap(*one, *later);
    Timeline sorted;
    sorted.reserve(order.size());
    for (const auto& [frame, entry] : order)
        sorted.push_back(std::move(*entry));
    return inPms = std::move(sorted);
}

} // namespace game
