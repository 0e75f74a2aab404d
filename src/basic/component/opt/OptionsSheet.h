// A small sheet of options in titled groups, which hangs below the point where the player has tapped:
//
//     sheet_ = keep(OptionsSheet::borrow());
//     sheet_->setOptionSheetCallBack(rt::handler(this, &Sort::onChange), rt::handler(this, &Sort::close));
//     sheet_->resetOptions({OptionsSheet::getSglOptions(order, 0, {byLevel, byPower}),
//                           OptionsSheet::getMultyOptions(only, 2, {civil, martial, idle})});
//     sheet_->moveTo(x, y);
//     topSprite()->addChild(sheet_);
//
// It never closes by itself: a click beside it calls the close callback.
#pragma once

#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "component/base/PooledDisplay.h"
#include "component/base/SpringOpen.h"
#include "runtime/display/Quad.h"

namespace game {

class OptionsSheet final : public PooledDisplay<OptionsSheet>
{
public:
    static constexpr auto NAME = "OptionsMaskSheet";

    struct Group
    {
        std::string title;
        int maxSltNum = 1; // for one more, the option that was selected longest ago is dropped
        bool isMulty = false;
        std::vector<std::string> options;
        int selectIndex = -1; // of a single choice, at the next layout
    };
    static Group getMultyOptions(std::string title, int maxSltNum, std::vector<std::string> options);
    static Group getSglOptions(std::string title, int defIndex, std::vector<std::string> options);

    OptionsSheet();
    std::string extKey; // scripts find an option as "OptionsMaskSheet" + extKey + "_GROUP_INDEX_option"
    void setOptionSheetCallBack(const rt::Handler<void(int groupIndex)>& change, const rt::Handler<void()>& close = {});
    void resetOptions(std::vector<Group> groups); // none: nothing happens

    int getGpSltIndex(int groupIndex) const; // of several the one selected longest ago; -1 for none
    bool getSelected(int groupIndex, int optionIndex) const;
    void setSelected(int groupIndex, int optionIndex, bool isSelected = true);

    void setMaskQuadVisible(bool isVisible); // darkens the stage behind it
    void forcePlayAni();

    void setX(double x) override;
    void setY(double y) override;
    double width() const override { return frame_ ? frame_->width() : Sprite::width(); }
    double height() const override { return frame_ ? frame_->height() : Sprite::height(); }

protected:
    void initUiFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    rt::Key groupKey(int groupIndex) const { return rt::textOf(sheetKey_, "_", groupIndex); }
    rt::Ref<OptionButtonQMR> optionAt(int groupIndex, int optionIndex) const;
    void makeGroup(int groupIndex);
    void layOut();
    void frameContent();
    void placeMask();

    const std::string sheetKey_;
    std::vector<Group> groups_;
    rt::Handler<void(int)> optionChangeCallBack_;
    rt::Handler<void()> closeCallBack_;
    bool maskVisible_ = false;

    rt::Ref<rt::Quad> mask_;
    rt::Ref<rt::Sprite> sheetMainSpr_, sheetCtn_;
    rt::Borrowed<QmImage> frame_, triImg_;
    std::vector<rt::Borrowed<SplitComponent>> splitVec_;
    std::vector<std::vector<rt::Borrowed<OptionButtonQMR>>> options_; // by group
    SpringOpen opening_;
};

} // namespace game
