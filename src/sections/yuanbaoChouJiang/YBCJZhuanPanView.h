// The middle of the gold-ingot draw: three cards, what they win, and the button that draws. It tests count and price
// before it asks.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/usrdtsystem/rules/IngotDraw.h"

namespace game {

class YBCJZhuanPanView final : public rt::Sprite
{
public:
    static constexpr auto NAME = "YBCJZhuanPanView";
    using Request = rt::Handler<void(const std::function<void()>& send)>;

    YBCJZhuanPanView(double width, double height, const Request& request);
    double useWidth() const { return width_; }

    void setClickEnable(bool isOn);
    bool clickEnable() const { return isEnabled_; }
    void refreshLock(int index); // -1: none
    void refreshCardView(const rules::Cards& colors);
    void refreshPrice(bool hasDrawsLeft);

    // --- For the step that turns them over. A place is 0 to 2 or between; a card is seen from its edge at width 0.
    void setCardColor(int card, int color);
    void poseCard(int card, double place, double width = 1);

private:
    rt::Ref<QmTextfield> addLine(const std::string& text, double y, double size, int variant);
    void setLine(QmTextfield& line, const std::string& text) const;
    rt::Rect cardBox(double place) const;
    rt::Value drawPrice() const;
    void onCard(int index);
    void onDraw();

    const double width_, height_;
    const Request request_;
    std::array<rt::Ref<QmImage>, 3> cards_;
    rt::Ref<QmImage> lock_;
    rt::Ref<QmTextfield> price_;
    rt::Borrowed<QmButton> draw_;
    int lockIndex_ = -1;
    bool isEnabled_ = true, hasCards_ = false, hasDrawsLeft_ = true;
};

} // namespace game
