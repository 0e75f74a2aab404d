// One question of the quiz: a general over three slips. A pick is final, and shows at once which name was right.
#pragma once

#include "basic/component/general/GenIcon.h"
#include "sections/drugwine/DrugWineGenManager.h"

namespace game {

class DrugWineGameItem final : public rt::Sprite
{
public:
    // Scripts find its slips as NAME::option0 to NAME::option2.
    DrugWineGameItem(const rt::Key& name, double width) : module_(name), width_(width) {}

    void refresh(const QuizQuestion& question, const rt::Handler<void()>& onPick);
    int selectIndex() const { return selectIndex_; } // -1 before the pick
    bool isRight() const { return selectIndex_ >= 0 && question_.ziArr[std::size_t(selectIndex_)] == question_.zi; }
    double width() const override { return width_; }

private:
    void addSlip(int index, double y);
    void pick(int index);

    const rt::Key module_;
    const double width_;
    QuizQuestion question_;
    rt::Handler<void()> onPick_;
    int selectIndex_ = -1;
    rt::Borrowed<GenIcon> head_;
    std::vector<std::pair<rt::Ref<QmImage>, rt::Ref<QmTextfield>>> slips_;
};

} // namespace game
