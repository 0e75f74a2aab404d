/*
 * Shares one timer among the widgets that joined. Its ticks and each join judge a single widget,
 * searching from next_ on, and the timer ends once no place is found to hold a live widget.
 */
#include "component/base/RedPointRound.h"

namespace game {

namespace {
constexpr int interval = 4000; // ms
}

void RedPointRound::join(DisplayBase& widget)
{
    if (!clock_)
        clock_ = DelayCall::addTimeEvtFun("DisplayBase", rt::function(this, &RedPointRound::judgeNext), 0, 0, interval);
    const auto isThere = [&](const auto& place) { return place.lock() == &widget; };
    if (std::ranges::none_of(places_, isThere)) {
        const auto free = std::ranges::find_if(places_, [](const auto& place) { return !place.lock(); });
        (free == places_.end() ? places_.emplace_back() : *free) = &widget;
    }
    judgeNext();
}

void RedPointRound::leave(const DisplayBase& widget)
{
    // Places are emptied, not erased, so next_ keeps its meaning.
    for (auto& place : places_)
        if (place.lock() == &widget) place = {};
    endIfEmpty();
}

void RedPointRound::judgeNext()
{
    for (std::size_t i = 0; i < places_.size(); ++i) {
        const std::size_t place = (next_ + i) % places_.size();
        const auto widget = places_[place].lock();
        if (!widget) continue;
        // Moved on before judging, in case that leads back into join. With three places and next_
        // at 2, the search tries 2, 0, 1; a hit at 0 leaves next_ at 1.
        next_ = (place + 1) % places_.size();
        return widget->judgeRedPoint();
    }
    endIfEmpty(); // the last one was dropped without a word
}

void RedPointRound::endIfEmpty()
{
    if (std::ranges::any_of(places_, [](const auto& place) { return bool(place.lock()); })) return;
    DelayCall::dlt(std::exchange(clock_, 0));
}

} // namespace game
