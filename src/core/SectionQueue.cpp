#include "core/SectionQueue.h"

#include "core/SecResPreparing.h"
#include "utils/Log.h"

namespace game {

constexpr std::size_t maxWaiting = 100;

void SectionQueue::push(const RequestRef& request)
{
    if (waiting_.size() < maxWaiting) return waiting_.push_back(request);
    Log::save(Sections::NAME.text(), "too many screens wait; refused: " + request->modName.text());
    Sections::clearSectionParam(request->modName, request->actPar);
}

std::vector<SectionQueue::RequestRef> SectionQueue::inOrder() const
{
    std::vector<RequestRef> all(waiting_.begin(), waiting_.end());
    std::ranges::stable_partition(all, [](const auto& request) { return request->how.isUrgent; });
    return all;
}

bool SectionQueue::has(const rt::Key& modName) const
{
    return std::ranges::any_of(waiting_, [&](const auto& request) { return request->modName == modName; });
}

void SectionQueue::clear(bool keepsFilms)
{
    drop([=](const Request& request) {
        const auto section = Sections::getSection(request.modName);
        return !keepsFilms || !section || !section->isFilm();
    });
}

void SectionQueue::dropResting(const rt::Key& modName)
{
    drop([&](const Request& request) {
        return (!modName || request.modName == modName) && SecResPreparing::isResting(request.modName);
    });
}

void SectionQueue::drop(const std::function<bool(const Request&)>& isDropped)
{
    std::vector<RequestRef> dropped;
    for (const auto& request : waiting_)
        if (isDropped(*request)) dropped.push_back(request);
    std::erase_if(waiting_, [&](const auto& request) { return std::ranges::count(dropped, request) > 0; });
    for (const auto& request : dropped)
        Sections::clearSectionParam(request->modName, request->actPar);
}

} // namespace game
