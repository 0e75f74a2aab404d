// A speech bubble of paper that fits its text and points at a place:
//
//     const auto bubble = keep(WordBubble::borrow());
//     topSprite()->addChild(bubble);
//     bubble->showAutoSetWordBubble(text, head.x, head.y, UiBaseConfig::verSpace1());
#pragma once

#include "component/base/PooledSprite.h"

namespace game {

class WordBubble : public PooledSprite<WordBubble>
{
public:
    static constexpr auto NAME = "WordBubble";
    static rt::Ref<WordBubble> getObject() { return take(); }
    static void disObject(const rt::Ref<WordBubble>& bubble) { giveBack(bubble); }

    // The place is on the stage, and the bubble stays inside the stage: above the place, or else below it.
    void showAutoSetWordBubble(const std::string& text, double x, double y, double gap = 0, bool isWide = false);
    void showLeftOf(const std::string& text, double x, double y, double gap); // narrow, for a column of buttons

    rt::Rect contentBounds() const override { return {0, 0, size_.x, size_.y}; } // of the paper, without its tip

protected:
    void addBounds(rt::Extent& extent, const rt::Transform2D& place) const override
    {
        extent.add(place, contentBounds());
    }

    void fill(const std::string& text, double widest, double indent = 0); // the indent is room for a sign
    void addTip(double x, double y, double rotation);                     // unturned it points down
    static double tipLength();

private:
    void moveOnStage(rt::Point corner);

    rt::Point size_;
};

} // namespace game
