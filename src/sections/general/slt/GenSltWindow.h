// The simple picker: a list of generals to tick, and two buttons. It closes when their callbacks answer true.
//
//     Sections::actSection(GenSltWindow::NAME,
//                          GenSltWindow::createParam({.topText = title, .genVec = candidates, .selectLmt = 1,
//                                                     .confirmFun = rt::handler(this, &Stars::choose),
//                                                     .cancelFun = rt::handler(&GenSltWindow::closes)}), NAME);
#pragma once

#include "basic/component/bar/KivTopTextBar.h"
#include "basic/component/box/BtnListBox.h"
#include "basic/component/general/GenCardOptList.h"
#include "core/ResumeMark.h"
#include "core/RunningWin.h"
#include "core/TypedParam.h"
#include "sections/general/slt/SltFrame.h"

namespace game {

class GenSltWindow final : public RunningWin
{
public:
    static constexpr auto NAME = "GenSltWindow";
    static GenSltWindow& instance() { return rt::singleton<GenSltWindow>(); }

    struct Request
    {
        std::string topText = {}, confirmText = {};
        Generals genVec = {}; // in this order
        bool showNum = false; // ticks are numbered
        int selectLmt = 0;    // 0: any number
        rt::Handler<bool(const Generals& selection)> confirmFun = {};
        rt::Handler<bool()> cancelFun = {};
        rt::Handler<void(const Generals& selection)> changeFun = {};
        std::string confirmMsg = {}; // a question before confirmFun
        bool showAllSltOpt = false;  // it ticks all, whatever the limit
    };
    static rt::Value createParam(Request request);
    static bool closes() { return true; } // the usual cancelFun

    void resetDownText(const std::string& text);
    void setSelectedArr(const Generals& selection); // nobody is told

    bool reset(const rt::Value& actPar) override;
    bool dormant(const rt::Key& nextSecName) override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend GenSltWindow& rt::singleton<GenSltWindow>();
    GenSltWindow() : RunningWin(NAME) {}
    using Param = TypedParam<Request>;

    void doSecAutoStart() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;

    void onList();
    void onAllBox();
    void tellChange() const;
    void onButton(const std::string& tag);
    void confirm();

    rt::Ref<Param> param_;
    ResumeMark mark_;
    rt::Ref<KivTopTextBar> titleLine_;
    rt::Ref<OptionButtonQMR> allBox_;
    rt::Ref<GenCardOptList> list_;
    rt::Ref<DownConfirmBox> confirmBar_;
};

} // namespace game
