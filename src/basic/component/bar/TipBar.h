// Shows its texts one after another, without end. One that is too long for the bar runs through it.
//
//     const auto tips = keep(TipBar::borrow());           or rt::make: after clear() it can be reset again
//     tips->reset(TipBar::ON_RIBBON, news, advice);
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledDisplay.h"
#include "utils/DelayCall.h"

namespace game {

class TipBar final : public PooledDisplay<TipBar>
{
public:
    static constexpr auto NAME = "TipBar";
    static constexpr int ON_RIBBON = 0, BARE = 1; // kinds

    // It begins with the first text. Without a width it is as wide as the stage.
    void reset(int kind, std::vector<std::string> texts, const std::vector<std::string>& moreTexts = {},
               double width = -1);
    std::string text() const { return line_ ? line_->text() : ""; } // the one whose turn it is

    double width() const override { return width_; }
    double height() const override;

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    void begin(std::size_t index);
    void onFrame();

    std::vector<std::string> texts_;
    std::size_t index_ = 0;
    std::int64_t beganAt_ = 0;
    double width_ = 0;
    rt::Borrowed<QmImage> back_;
    rt::Ref<rt::Sprite> window_; // cuts the line
    rt::Borrowed<QmTextfield> line_;
    DelayCall::Key frameKey_ = 0;
};

} // namespace game
