// The words of a message box. From a certain height on they scroll, under an arrow that goes once their end is in view.
//
//     content->addChild(rt::make<MsgText>(text, MsgText::Look{.isBig = true, .maxHeight = room}));
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/otherclass/AniMovie.h"
#include "component/scrollArea/ScrollArea.h"

namespace game {

class MsgText final : public rt::Sprite
{
public:
    static constexpr auto NAME = "MsgText";

    struct Look
    {
        bool isBig = false;
        double maxHeight = 0;
        bool isArrowOnEdge = false; // of the view, and not in the middle of its fade
    };
    MsgText(const std::string& text, const Look& look);

    bool scrolls() const { return bool(scroll_); }
    bool showsHint() const { return fade_ && fade_->visible(); }
    static double fadeHeight();

    rt::Rect contentBounds() const override { return box_; }

protected:
    void addBounds(rt::Extent& extent, const rt::Transform2D& place) const override { extent.add(place, box_); }

private:
    void addHint(const Look& look);
    void refreshAniFromScroll(double position);

    rt::Rect box_; // which the nodding arrow does not change
    double overflow_ = 0;
    rt::Borrowed<ScrollArea> scroll_;
    rt::Ref<QmImage> fade_;
    rt::Borrowed<AniMovie> arrow_;
};

} // namespace game
