// The base of icons and cards: three layers that are laid out at a normal size and scaled as one, and marks on them.
// A mark goes by a name; putting it again replaces it.
#pragma once

#include "component/base/BorrowedGroups.h"
#include "component/base/PooledDisplay.h"

namespace game {

class LayeredDisplay : public DisplayBase
{
public:
    // --- What is put there stays its owner's. Index -1 is the top.
    void addToBotMainSpr(const rt::Ref<rt::Node2D>& part, int index = -1) { layers_[BOTTOM]->insertChild(part, index); }
    void addToMidMainSpr(const rt::Ref<rt::Node2D>& part, int index = -1) { layers_[MIDDLE]->insertChild(part, index); }
    void addToTopMainSpr(const rt::Ref<rt::Node2D>& part, int index = -1) { layers_[TOP]->insertChild(part, index); }

protected:
    enum Layer
    {
        BOTTOM,
        MIDDLE,
        TOP
    };

    template <class Part> // borrowed, or made
    auto put(const rt::Key& mark, Layer layer, Part part, int index = -1)
    {
        drop(mark);
        const auto shown = marks_.keep(std::move(part), mark);
        layers_[layer]->insertChild(shown, index);
        return shown;
    }
    void drop(const rt::Key& mark) { marks_.giveBackAll(mark); }
    void dropMarks() { marks_.giveBackAll(); }

    void initUiFun() override
    {
        for (const auto& layer : layers_)
            mainSpr_->addChild(layer);
        insertChild(mainSpr_, 0);
    }
    void disposeUiFun() override
    {
        dropMarks();
        for (const auto& layer : layers_)
            layer->removeAll();
    }

    const rt::Ref<rt::Sprite> mainSpr_ = rt::make<rt::Sprite>();
    const std::array<rt::Ref<rt::Sprite>, 3> layers_{rt::make<rt::Sprite>(), rt::make<rt::Sprite>(),
                                                     rt::make<rt::Sprite>()};

private:
    BorrowedGroups marks_;
};

} // namespace game
