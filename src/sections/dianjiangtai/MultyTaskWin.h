// Sends many generals on one task: the player chooses their kind and the task here, and then who goes in the picker.
#pragma once

#include "basic/component/general/GenCardCell.h"
#include "basic/component/opt/OptionButtonQMR.h"
#include "core/DownPopWinMod.h"

namespace game {

class AutoTypeSet;
class ButtonBase;

class MultyTaskWin final : public DownPopWinMod
{
public:
    static constexpr auto NAME = "MultyTaskWin";
    static MultyTaskWin& instance() { return rt::singleton<MultyTaskWin>(); }
    static rt::Value createParam(const Generals& generals);

    void stop(bool /*dispose*/) override { release(); }

private:
    friend MultyTaskWin& rt::singleton<MultyTaskWin>();
    MultyTaskWin() : DownPopWinMod(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void addTitle(AutoTypeSet& lines, const rt::Key& text);
    rt::Ref<OptionButtonQMR> makeOption(const rt::Key& group, int tag, const std::string& text);

    void onRoleType(const rt::Key& group);
    void onTask(const rt::Key& group);
    void onButton(ButtonBase& button);
    void close();
    void pickGenerals();
    int foodFor(const Generals& selection) const;
    void estimateCost(const Generals& selection) const;
    bool startTasks(const Generals& selection) const;

    int roleType_ = 0, taskIndex_ = 0; // the picker still asks for them when the window has closed
    std::vector<rt::Ref<OptionButtonQMR>> taskOptions_;
};

} // namespace game
