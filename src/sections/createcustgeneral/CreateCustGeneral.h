// The wizard in which a player makes his own king. It gathers his choices step by step, sends them at once and closes;
// the back key does not leave it. Scripts tap "CreateCustGeneral_next" and "CreateCustGeneral_pre".
#pragma once

#include "core/BotBarType.h"
#include "core/RunningWin.h"
#include "core/TopBarType.h"
#include "sections/createcustgeneral/data/CreateGenData.h"

namespace game {

class CreateCustGeneral final : public RunningWin
{
public:
    static constexpr auto NAME = "CreateCustGeneral", NAMECN = "创建武将";
    static CreateCustGeneral& instance() { return rt::singleton<CreateCustGeneral>(); }
    ~CreateCustGeneral() override;

    static rt::Value createParam() { return rt::record(); }
    static void createDefaultMaster(); // without any window

    const CreateGenData& createData() const; // while it is open
    void clickLabel(const std::string& tag); // "pre" or "next"

    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    bool tryDoEscapeEvtFun() override { return true; }
    bool clipRectRightSide() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend CreateCustGeneral& rt::singleton<CreateCustGeneral>();
    CreateCustGeneral();

    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;

    void showStep(int step);
    void hideAll();
    rt::Rect showPanel();
    void showView(const rt::Rect& panel);
    void showButtons();

    void goBack();
    void goOn();
    void recordChoices();
    void finish();
    void close();

    struct Work;
    std::unique_ptr<Work> work_;
    int step_ = 0;
};

} // namespace game
