// The steps between the limits and the farewell: his story, his kinds of weapon, his first piece and his skills. The
// player may draw again as often as he likes; nothing is sent.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "sections/createcustgeneral/data/CreateGenData.h"
#include "sections/createcustgeneral/ui/StepView.h"

namespace game {

class ChooseInfo final : public StepView
{
public:
    ChooseInfo(double width, CreateGenData& data) : StepView(width), data_(data) {}
    void refresh();

private:
    void drawIntro();

    CreateGenData& data_;
};

// Of the kinds that suit him he masters one or two; a third takes the place of the oldest.
class PropChangeView final : public StepView
{
public:
    using StepView::StepView;
    void refreshForCreate(int sex, int roleType, const rt::Value& w0TypeList);

    rt::Value equTypeArr;

private:
    void show();
    void toggle(const rt::Value& kind);

    rt::Value offered_;
};

class PropAddChangeView final : public StepView
{
public:
    static constexpr auto NAME = "PropAddChangeView";

    using StepView::StepView;
    void refreshForCreate(int roleType, const rt::Value& equTypeArr, const rt::Value& recorded);

    rt::Value equipObj = nullptr; // {cell: {id, lv}}

private:
    rt::Value candidatesOf(int extType) const;
    void drawPiece();
    void show();

    int roleTypeUse_ = 0;
    rt::Value equTypeArrUse_;
    rt::Key propId_; // the last that was drawn
};

class SkillChangeView final : public StepView
{
public:
    using StepView::StepView;
    void refresh(int sex, const rt::Value& lists, const rt::Value& details, int index = 0); // what is missing is drawn

    rt::Value skillList, skillDtList;
    int skillSelectIndex = 0;

private:
    rt::Ref<General> displayGeneral() const;
    void show();
    void drawLists();

    int sexUse_ = 0;
    rt::Rect rows_;
};

} // namespace game
