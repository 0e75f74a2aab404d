// The boxes of the sisters' tasks: dull while a task is open, shining when it can be claimed, and open afterwards.
#pragma once

#include "sections/atvList/AtvPage.h"

namespace game {

class HaoganBox final : public AtvPage
{
public:
    explicit HaoganBox(Action callBackFun) : callBackFun_(std::move(callBackFun)) {}

    int baoxiangIndex() const { return baoxiangIndex_; } // the place in the list of the task that he has touched last
    std::string getNowDes() const;

private:
    void compose() override;
    void drawBox(int index, rt::Rect cell);

    const Action callBackFun_;
    int baoxiangIndex_ = -1;
};

} // namespace game
