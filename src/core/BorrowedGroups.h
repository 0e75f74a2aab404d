// Widgets of any kind that one window has borrowed, in groups that can be given back each for itself.
#pragma once

#include "runtime/value/Key.h"
#include "runtime/value/Pool.h"

namespace game {

class BorrowedGroups
{
public:
    template <class T>
    rt::Ref<T> keep(rt::Borrowed<T> widget, const rt::Key& group)
    {
        const rt::Ref<T> object = widget.ref();
        kept_.push_back({group, std::make_unique<KeptOf<T>>(std::move(widget))});
        return object;
    }

    template <class T>
    void giveBack(const rt::Key& group) // those of one kind
    {
        giveBackIf([&](const Row& row) { return row.group == group && dynamic_cast<KeptOf<T>*>(row.kept.get()); });
    }
    void giveBackAll()
    {
        giveBackIf([](const Row&) { return true; });
    }

private:
    struct Kept
    {
        virtual ~Kept() = default;
    };
    template <class T>
    struct KeptOf final : Kept
    {
        explicit KeptOf(rt::Borrowed<T> widget) : widget(std::move(widget)) {}
        rt::Borrowed<T> widget;
    };
    struct Row
    {
        rt::Key group;
        std::unique_ptr<Kept> kept;
    };

    // The latest first. They leave the list before they go, since a widget that goes may ask its window for something.
    template <class Test>
    void giveBackIf(Test test)
    {
        const auto going = std::stable_partition(kept_.begin(), kept_.end(), [&](auto& row) { return !test(row); });
        std::vector<Row> gone(std::make_move_iterator(going), std::make_move_iterator(kept_.end()));
        kept_.erase(going, kept_.end());
        while (!gone.empty())
            gone.pop_back();
    }

    std::vector<Row> kept_;
};

} // namespace game
