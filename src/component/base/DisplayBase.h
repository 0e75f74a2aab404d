// The base of most widgets. It is built up and taken down in the steps of LifeSteps.h. A widget's own reset operation
// stores what it shall show, then calls show(), or refreshes its parts when it is showing already.
#pragma once

#include "component/base/LifeSteps.h"
#include "component/base/RedPointSprite.h"

namespace game {

class DisplayBase : public RedPointSprite, public LifeSteps
{
public:
    void clear(); // takes everything down, and the widget itself off the display
    void dispose() override { clear(); }
    void sclear() final { clear(); }

    // --- The red point. All widgets of this kind share one clock: every four seconds the next of them is judged. That
    // is over when the widget is hidden; set it again after each show, as in initEvtFun.
    void setRedPointJudge(const RedPointJudge& judge); // judges the one whose turn it is, which may be another widget
    void unsetRedPointJudge();
    void setRedPointOffsetXY(double x = 0, double y = 0) { redPointOffset_ = {x, y}; } // from the next judging on
    void setRedPointVisible(bool isVisible);

protected:
    void hideFun() override;
    void disposeEvtFun() override { unsetRedPointJudge(); }

private:
    friend class RedPointRound; // judges it
    bool canShowRedPoint() const final { return showing(); }
    void beforeShowing() final { setVisible(true); }
    void beforeHiding() final { setVisible(false); }
    void beforeUiGoes() final;
};

} // namespace game
