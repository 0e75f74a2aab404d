// All guilds of the server, the best first. It shows the list that is held, for which the hub has asked.
#pragma once

#include "sections/gang/GangWindow.h"
#include "sections/gang/ui/cmpt/GangRowList.h"

namespace game {

class GangListWindow final : public GangWindow
{
public:
    static constexpr auto NAME = "GangListWindow";
    static GangListWindow& instance() { return rt::singleton<GangListWindow>(); }

    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }
    const rt::Ref<GangRowList>& rows() const { return rows_; }

private:
    friend GangListWindow& rt::singleton<GangListWindow>();
    GangListWindow() : GangWindow(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { refreshData(); }

    void refreshData();
    void onMainButton();
    void onRowButton(const rt::Key& label, const std::string& gangId);

    rt::Ref<QmButton> mainButton_;
    rt::Ref<GangRowList> rows_;
};

} // namespace game
