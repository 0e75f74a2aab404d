// The views that a store has lent: one for each key, shared by all who look at that record.
//
// None is taken away from anybody. The view of a deleted record leaves the table, and stays readable for whoever holds
// it; the store itself holds it until the screens that may still show it have closed.
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Key.h"

namespace game {

template <class View, class Id = rt::Key, class Hash = std::hash<Id>>
class SharedViews
{
public:
    using Ref = rt::Ref<View>;

    Ref find(const Id& id) const
    {
        const auto found = views_.find(id);
        return found == views_.end() ? nullptr : found->second;
    }

    std::vector<Id> ids() const
    {
        std::vector<Id> all;
        for (const auto& [id, view] : views_)
            all.push_back(id);
        return all;
    }

    // With one more use. A new one is handed to bind() first; without create there is none then.
    template <class Bind>
    Ref lend(const Id& id, bool create, const Bind& bind)
    {
        if (const Ref view = find(id); view || !create) return use(view);
        const Ref view = rt::make<View>();
        bind(*view);
        return views_[id] = use(view);
    }

    void retire(const Id& id)
    {
        if (auto node = views_.extract(id)) waiting_.push_back(std::move(node.mapped()));
    }
    void dropWaiting() { waiting_.clear(); }
    void clear() { *this = {}; }

    // --- Uses are counted, and nothing follows from the count.
    static Ref use(const Ref& view)
    {
        if (view) view->useCoundAdd();
        return view;
    }
    static std::vector<Ref> use(const std::vector<Ref>& views)
    {
        for (const Ref& view : views)
            use(view);
        return views;
    }
    static void giveBack(const Ref& view)
    {
        if (view) view->useCoundReduce();
    }
    static void giveBack(std::vector<Ref>& views)
    {
        for (const Ref& view : std::exchange(views, {}))
            giveBack(view);
    }

private:
    std::unordered_map<Id, Ref, Hash> views_;
    std::vector<Ref> waiting_;
};

} // namespace game
