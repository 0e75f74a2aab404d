// A question that he has got wrong: what was right, and what he has chosen.
#pragma once

#include "basic/language/Say.h"
#include "component/base/PooledSprite.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class TitleResultItem final : public PooledSprite<TitleResultItem, AtvPage>
{
public:
    static constexpr auto NAME = "TitleResultItem";
    explicit TitleResultItem(double width) : width_(width) {}

    // His answer is -1 when the time ran out, and missing when he never came to the question.
    void resetData(const rt::Value& question, int right, const rt::Value& given)
    {
        const auto choice = [&](int index) { return textOrEmpty(question["answers"][index]); };
        const std::string his = given.isNothing() ? say("Ssxy_NotReached")
                                : given == -1     ? say("Ssxy_TimedOut")
                                                  : choice(rt::toInt(given));
        clear();
        rt::Rect column{0, 0, width_, 0};
        addText(column, textOrEmpty(question["title"]));
        addText(column, say("Ssxy_RightAnswer") + choice(right), wine);
        addText(column, say("Ssxy_YourAnswer") + his, grey);
        height_ = column.y + UiBaseConfig::standardGap2();
    }

    double width() const override { return width_; }
    double height() const override { return height_; }

    void sclear() override
    {
        clear();
        PooledSprite::sclear();
    }

private:
    const double width_;
    double height_ = 0;
};

} // namespace game
