// The windows in which the player builds up his guild. Without one they do not open, or close.
#pragma once

#include "basic/component/processbar/ProcessBar.h"
#include "sections/gang/ui/mod/GangPopup.h"

namespace game {

// When the bar is full it gives way to the other, for whoever may raise the guild.
class DonateWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "DonateWindow";
    static DonateWindow& instance() { return rt::singleton<DonateWindow>(); }

    bool reset(const rt::Value& actPar) override { return gang::own() && GangPopup::reset(actPar); }
    void initComplete() override { refreshSoon(rt::handler(this, &DonateWindow::refreshUi)); }
    TopBarType::Word getTopBarValue() const override;

private:
    friend DonateWindow& rt::singleton<DonateWindow>();
    DonateWindow();

    void initEvtFun() override;
    void runCurModFun() override;
    void addContent(AutoTypeSet& rows) override;
    rt::Value cost() const override;
    void confirm() override;

    void refreshUi();
    void showFigures();

    rt::Ref<ProcessBar> bar_;
    rt::Ref<QmTextfield> counter_;
    int contributed_ = 0; // by him, when last shown
};

// What the next level brings and costs. It stays until the guild has reached that level.
class GangLvUpWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "GangLvUpWindow";
    static GangLvUpWindow& instance() { return rt::singleton<GangLvUpWindow>(); }

    bool reset(const rt::Value& actPar) override;

private:
    friend GangLvUpWindow& rt::singleton<GangLvUpWindow>();
    GangLvUpWindow();

    void initEvtFun() override;
    void addContent(AutoTypeSet& rows) override;
    rt::Value cost() const override;
    void confirm() override;
    void disposeFun() override;

    bool isDone() const;
    void checkCom();

    std::int64_t openedAt_ = 0;
    int level_ = 0;               // that it shows
    std::optional<int> curLevel_; // the same, once he has confirmed
};

} // namespace game
