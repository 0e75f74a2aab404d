// The step in which the player rolls his limits as often as he likes, and spreads the extra points. After a very good
// roll nothing answers for a moment, so that he does not tap it away.
#pragma once

#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/text/QmTextfield.h"
#include "component/Backdrop.h"
#include "sections/createcustgeneral/data/CreateGenData.h"
#include "sections/createcustgeneral/ui/StepView.h"

namespace game {

class ChoosePoint final : public StepView
{
public:
    ChoosePoint(double width, CreateGenData& data);

    void refresh();
    bool canPre() const { return !isPaused(); }
    bool canNext(); // points that he has left are spread evenly

private:
    void addRow(std::size_t attribute);
    void roll();
    void rollAgain();
    void change(std::size_t attribute, int by);
    int pointsLeft() const;
    bool isPaused() const;

    CreateGenData& data_;
    struct Row
    {
        rt::Ref<ProcessBar> bar;
        rt::Ref<QmTextfield> limit;
    };
    std::vector<Row> rows_;
    rt::Ref<QmTextfield> sums_;
    rt::Ref<Backdrop> flourish_;
    std::int64_t pausedUntil_ = 0; // ms
};

} // namespace game
