// What a quiz has won: a privilege, which the server has granted already, or a box that the player may pay to open.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class DrugWineReward final : public ModWinBase
{
public:
    static constexpr auto NAME = "DrugWineReward";
    static DrugWineReward& instance() { return rt::singleton<DrugWineReward>(); }

    // The grade runs from 0, the best, to 4; each has its own kinds of reward.
    static rt::Value createParam(const std::string& wineDrugType, int rightType, int rewardType)
    {
        return rt::record({{"wineDrugType", wineDrugType}, {"rightType", rightType}, {"rewardType", rewardType}});
    }

    bool isFilm() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    void showFun() override;
    void hideFun() override;
    void runCurModFun() override;
    void stopCurModFun() override { giveBackAll("page"); }

private:
    friend DrugWineReward& rt::singleton<DrugWineReward>();
    DrugWineReward() : ModWinBase(NAME) {}

    void addBack(bool closes);
    void addBox(int grade, double y);
    void addButtons(int grade, double y);
    void openBox();

    template <class Widget>
    auto add(Widget widget, double y) // in the middle of the stage
    {
        const auto node = keep(std::move(widget), "page");
        node->moveTo((UiBaseConfig::stageW() - node->width()) / 2, y);
        topSprite()->addChild(node);
        return node;
    }
    double addFilm(const char* clip, double y, double share); // so much of it lies above y; gives its lower edge
};

} // namespace game
