// The three parts on the panel of a workshop's window. They show what they are told, and decide nothing.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/usrdtsystem/rules/Workshops.h"
#include "component/base/BorrowedGroups.h"
#include "component/text/KivCDText.h"

namespace game {

class WorkshopPart : public rt::Sprite
{
public:
    static double viewHeight(); // of both views, so that the scene above them stays as it is

protected:
    explicit WorkshopPart(double width) : width_(width) {}

    template <class Widget>
    auto add(Widget widget)
    {
        const auto node = widgets_.keep(std::move(widget), "def");
        addChild(node);
        return node;
    }
    void centre(rt::Node2D& node, double y) const; // on that line, in pixels of the design

    const double width_;

private:
    BorrowedGroups widgets_;
};

// Level, experience, and the arrow to the other workshop.
class LevelStrip final : public WorkshopPart
{
public:
    LevelStrip(double width, const rt::Handler<void()>& onSwitch);
    static double stripHeight();
    void show(const rules::WorkshopLevel& level, bool pointsRight);

private:
    rt::Handler<void()> onSwitch_;
    rt::Ref<QmImage> back_;
    rt::Ref<QmTextfield> level_;
    rt::Ref<QmExpBar> exp_;
    rt::Ref<rt::Sprite> switch_, arrow_ = rt::make<rt::Sprite>(); // which turns about its middle
};

// Four options under a title. A tap is told also when the option is disabled.
class ChoiceRow final : public WorkshopPart
{
public:
    struct Choice
    {
        std::string text;
        bool isEnabled;
    };
    using Tap = rt::Handler<void(int index, bool isEnabled)>;

    ChoiceRow(double width, const char* group, const char* touchKey, const Tap& onTap);
    void show(const std::string& title, const std::vector<Choice>& choices); // with none selected
    void select(int index);                                                  // none, if that one is disabled
    int selected() const;                                                    // -1: none

private:
    const char* touchKey_;
    Tap onTap_;
    rt::Ref<SplitComponent> title_;
    std::vector<rt::Ref<rt::Sprite>> cells_;
    std::vector<rt::Borrowed<OptionButtonQMR>> options_;
};

class MakeView final : public WorkshopPart
{
public:
    MakeView(double width, const ChoiceRow::Tap& onGrade, const ChoiceRow::Tap& onBatch);
    void showCost(const rt::Value& cost);

    rt::Ref<ChoiceRow> grades, batches;

private:
    rt::Ref<CostCmpt> cost_;
};

class CoolDownView final : public WorkshopPart
{
public:
    struct Shown
    {
        std::string title, makes;
        std::int64_t seconds;
        int accelerations;
        bool hasPrice;
    };

    CoolDownView(double width, const rt::Handler<void()>& onEnd);
    void show(const Shown& shown);
    std::int64_t secondsLeft() const { return left_->time(); }
    void flash();

private:
    rt::Ref<SplitComponent> title_;
    rt::Ref<KivCDText> left_;
    rt::Ref<QmTextfield> accelerations_, makes_;
    std::vector<rt::Ref<rt::Node2D>> price_; // with its two lines
    rt::Ref<Ani> flash_;
};

} // namespace game
