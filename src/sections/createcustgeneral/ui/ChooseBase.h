// The first step: sex, calling and face, and that person standing in the hall.
#pragma once

#include "basic/component/general/GenShow.h"
#include "component/Backdrop.h"
#include "core/Section.h"
#include "sections/createcustgeneral/data/CreateGenData.h"
#include "sections/createcustgeneral/ui/StepView.h"

namespace game {

class ChooseBase final : public StepView
{
public:
    ChooseBase(const Section& screen, CreateGenData& data);
    ~ChooseBase() override { hideView(); }

    void refresh();
    bool canNext() const { return !data_.iconId.empty(); }
    void hideView();

private:
    void aimCamera() const;
    void showFigure();
    void drawChoices();
    void drawFaces();

    const Section& screen_;
    CreateGenData& data_;
    rt::Ref<Backdrop> hall_; // behind the figure
    const rt::Ref<GenShow> figure_ = rt::make<GenShow>();
};

} // namespace game
