// One line of text in the middle of a picture: the base of the bars that do no more than say something. A long line has
// smaller letters.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/UiBaseConfig.h"
#include "component/base/PooledSprite.h"

namespace game {

class TextStrip : public rt::Sprite
{
public:
    std::string text() const { return text_ ? text_->text() : ""; }
    void setText(std::string_view text); // nothing before the bar is set up
    void changeBack(const rt::Key& picture);

    double barWidth() const { return back_ ? back_->width() : 0; } // without its scale
    double barHeight() const { return back_ ? back_->height() : 0; }

    void sclear() override;

protected:
    struct Look
    {
        const char *back, *style;
        int variant = 0;
    };
    static constexpr Look ribbon{"msgBoxback0", QmTFStyle::Title_TF2, 2};

    // The look counts the first time. Without a height it is a little higher than its text.
    void build(const Look& look, std::string_view text, double width, double height = 0);
    static double orStageWidth(double width) { return width == -1 ? UiBaseConfig::stageW() : width; }

private:
    rt::Borrowed<QmImage> back_;
    rt::Borrowed<QmTextfield> text_;
    double height_ = 0, letters_ = 0;
};

} // namespace game
