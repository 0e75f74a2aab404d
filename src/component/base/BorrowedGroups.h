// Widgets of any kind that one window has borrowed or made, in groups that can be given back each for itself.
#pragma once

#include "runtime/display/Node2D.h"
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
    template <std::derived_from<rt::Node2D> T>
    rt::Ref<T> keep(rt::Ref<T> node,
                    const rt::Key& group) // one of no pool: to give it back is to take it off the stage
    {
        kept_.push_back({group, std::make_unique<KeptOf<T>>(node)});
        return node;
    }

    template <class T>
    void giveBack(const rt::Key& group) // those of one kind
    {
        giveBackIf([&](const Row& row) { return row.group == group && dynamic_cast<KeptOf<T>*>(row.kept.get()); });
    }
    void giveBackAll(const rt::Key& group)
    {
        giveBackIf([&](const Row& row) { return row.group == group; });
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
        explicit KeptOf(rt::Ref<rt::Node2D> node) : node(std::move(node)) {}
        ~KeptOf() override
        {
            if (node) node->removeFromParent();
        }
        rt::Borrowed<T> widget;
        rt::Ref<rt::Node2D> node;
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
