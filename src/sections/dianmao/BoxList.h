// A strip of boxes with a label under each, which scrolls sideways. It stays where the player has left it.
#pragma once

#include "basic/component/button/QmBoxButton.h"
#include "basic/component/otherclass/ArrowAni.h"
#include "component/scrollArea/ScrollArea.h"

namespace game {

class BoxList final : public rt::Sprite
{
public:
    static constexpr auto NAME = "BoxList";

    struct Entry
    {
        int state; // of QmBoxButton
        std::string text;
    };
    using Tapped = rt::Handler<void(const std::string& index)>;
    void showList(const std::vector<Entry>& entries, double viewWidth, double viewHeight, const Tapped& tapped);
    void resetData(const std::vector<Entry>& entries);

    double height() const override { return height_ ? height_ : Sprite::height(); }

private:
    void onBox(ButtonBase& box) { tapped_(rt::toText(box.label())); }
    void scrollTo(double offset);
    void refreshArrows() const;

    const rt::Ref<rt::Sprite> content_ = rt::make<rt::Sprite>(), labels_ = rt::make<rt::Sprite>();
    std::vector<rt::Borrowed<QmBoxButton>> boxes_;
    const rt::Borrowed<ScrollArea> area_ = ScrollArea::borrow();
    std::array<rt::Borrowed<ArrowAni>, 2> arrows_; // back, and forward
    Tapped tapped_;
    double height_ = 0;
    bool hasFoundMark_ = false;
};

} // namespace game
