#include "sections/chapter/data/OneMissKeys.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/mission/Mission.h"

namespace game {

namespace {

bool isDone(const rt::Key& id) { return UMission::instance().isMissComplete(id); }
bool canShow(const rt::Key& id) { return UMission::instance().canMissShow(id); }

} // namespace

OneMissKeys::OneMissKeys(const rt::Value& record) : record_(record)
{
    for (const rt::Value id : record["missKeys"].items())
        ids_.push_back(rules::keyOf(id));
    if (ids_.empty()) return;
    curMiss_ =
        *std::find_if(ids_.begin(), ids_.end() - 1, [](const rt::Key& id) { return !isDone(id) && canShow(id); });
}

// A row that counts its missions waits for all of them; one with a text of its own only for those that can show.
std::vector<rt::Key> OneMissKeys::openMissions() const
{
    std::vector<rt::Key> open = ids_;
    std::erase_if(open,
                  [&](const rt::Key& id) { return isDone(id) || (record_["missInfo"].truthy() && !canShow(id)); });
    return open;
}

std::string OneMissKeys::name() const
{
    return record_["missName"].truthy() ? rt::toText(record_["missName"]) : Mission::ofId(curMiss_)->genName();
}

std::string OneMissKeys::missInfo() const
{
    if (record_["missInfo"].truthy()) return rt::toText(record_["missInfo"]);
    const int done = int(std::ranges::count_if(ids_, &isDone));
    return say("chapter_info",
               rt::record({{"cur", done ? rt::textOf("<#00ff00>", done, "</#>") : "0"}, {"max", ids_.size()}}));
}

std::string OneMissKeys::genIconUrl() const { return Mission::ofId(curMiss_)->genIconUrl(); }

} // namespace game
