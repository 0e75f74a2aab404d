// The wide yellow bar of collections: a title at its left, and how much is done at its right.
//
//     const auto done = keep(CompPrcBar::borrow());
//     done->resetYellowPrcBar(0.5, title);                        50%
//     done->resetYellowPrcBarNumProportion(3, 4, title);          3/4
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledDisplay.h"

namespace game {

class CompPrcBar final : public PooledDisplay<CompPrcBar>
{
public:
    static constexpr auto NAME = "CompPrcBar";

    void resetYellowPrcBar(double prcVal, std::string_view title = {});
    void resetYellowPrcBarNumProportion(int curNum, int totalNum, std::string_view title = {});
    void setTitle(std::string_view title);
    void setProcessVal(double value);
    void setLmt(double minVal = -1, double maxVal = -1); // between which the shown share stays; -1 keeps one

    double shownValue() const;
    std::string valueText() const;
    double width() const override;
    double height() const override;
    rt::Rect contentBounds() const override { return {0, 0, width(), height()}; }

protected:
    void initUiFun() override;
    void disposeUiFun() override;

private:
    void refresh();

    std::optional<std::pair<int, int>> numbers_; // none: it writes a percentage
    double value_ = 0, minVal_ = 0, maxVal_ = 1, fillLength_ = 0;
    std::string title_;
    rt::Ref<rt::Sprite> fill_;
    rt::Borrowed<QmTextfield> titleText_, valueText_;
};

} // namespace game
