// The king's portrait, above the steps that follow his looks.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "sections/createcustgeneral/data/CreateGenData.h"
#include "sections/createcustgeneral/ui/StepView.h"

namespace game {

class CreateHead final : public StepView
{
public:
    enum Type
    {
        HIDDEN,
        NAMED = 2,
        WITH_LIMITS,
        SEALED
    };

    CreateHead(double width, CreateGenData& data) : StepView(width), data_(data) {}

    void setType(int type);
    void updateHead();
    void changeXY(double x, double y) { moveTo(x, y); }
    double tarY() const { return y(); }
    double height() const override { return type_ == HIDDEN ? 0 : sheet().height(); }

private:
    void drawBesideWords(const rt::Ref<General>& king);
    void drawSealed(const rt::Ref<General>& king);

    CreateGenData& data_;
    int type_ = HIDDEN;
};

// The last step: the words with which he sets out.
class TongYiTip final : public StepView
{
public:
    TongYiTip(double width, const CreateGenData& data) : StepView(width), data_(data) {}
    void refresh();

private:
    const CreateGenData& data_;
};

} // namespace game
