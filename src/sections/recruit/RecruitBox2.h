// Where the player recruits: the options of one currency, what each costs and how often he has taken it today. The
// server decides, and the generals whom he wins are shown by their push.
#pragma once

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/text/QmTextfield.h"
#include "component/text/KivOptionText.h"
#include "core/BotBarType.h"
#include "core/RunningWin.h"
#include "core/TopAniModWinBase.h"
#include "core/TopBarType.h"
#include "core/TopBars.h"
#include "sections/message/Sheet.h"

namespace game {

class RecruitBox2 final : public Running<TopAniModWinBase>
{
public:
    static constexpr auto NAME = "RecruitBox2", NAMECN = "招贤二级界面";
    static RecruitBox2& instance() { return rt::singleton<RecruitBox2>(); }

    static rt::Value createParam(int type = 0) { return rt::record({{"type", type}}); } // 0 copper, 1 gold, 2 vouchers

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend RecruitBox2& rt::singleton<RecruitBox2>();
    RecruitBox2() : Running(NAME) {}

    struct Option
    {
        int act;
        rt::Ref<KivOptionText> box;
        rt::Ref<QmTextfield> count;
    };
    struct Block
    {
        rt::Ref<Sheet> sheet;
        std::vector<Option> options = {};
        rt::Ref<CostCmpt> cost = {};

        const Option* selected() const;
    };

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    Block makeBlock(int type);
    Block* block(); // none for a type that there is not
    void placeBlock(Block& block);
    void refreshScene();
    void refreshBlock();
    void showSelected(const Block& block);
    void onOption(int act);
    void recruit();

    int type_ = 0, vip_ = 0;
    rt::Value vipConfig_;
    std::vector<Block> blocks_; // by type
    std::string passing_;       // the text on the band
};

} // namespace game
