// What all animations of one key share, while anybody holds it and for a while after the last: the same animation often
// comes again soon.
#pragma once

#include "runtime/app/App.h"
#include "runtime/value/Key.h"

namespace game {

template <class Data>
class AniCache final : public rt::Counted
{
public:
    static AniCache& instance() { return rt::singleton<AniCache>(); }

    void put(const rt::Key& aniKey, const rt::Ref<Data>& data) { entries_[aniKey].data = data; }
    rt::Ref<Data> find(const rt::Key& aniKey) const
    {
        const auto found = entries_.find(aniKey);
        return found == entries_.end() ? nullptr : found->second.data;
    }

    // A user has let go of it. If he was the last, it goes after so many milliseconds.
    void giveBack(const rt::Key& aniKey, int keptFor)
    {
        const auto found = entries_.find(aniKey);
        if (found != entries_.end() && !found->second.isUsed())
            found->second.endsAt = rt::App::instance().now() + keptFor;
        sweep();
    }
    void sweep()
    {
        std::erase_if(entries_, [now = rt::App::instance().now()](const auto& row) {
            const Entry& entry = row.second;
            return !entry.isUsed() && entry.endsAt && *entry.endsAt <= now;
        });
    }

private:
    struct Entry
    {
        bool isUsed() const { return data->holders() > 1; }

        rt::Ref<Data> data;
        std::optional<std::int64_t> endsAt;
    };
    std::unordered_map<rt::Key, Entry> entries_;
};

} // namespace game
