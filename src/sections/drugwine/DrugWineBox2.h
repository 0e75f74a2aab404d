// The window of the pill furnace and of the brewery: the next batch is chosen and made here, and its cool-down waited
// for or shortened. It tests next to nothing; what the server has done shows in the workshop's record.
#pragma once

#include "core/RunningWin.h"
#include "core/TopAniModWinBase.h"
#include "sections/drugwine/DrugWineUtils.h"

namespace game {

class CoolDownView;
class LevelStrip;
class MakeView;

class DrugWineBox2 final : public Running<TopAniModWinBase>
{
public:
    static constexpr auto NAME = "DrugWineBox2";
    static DrugWineBox2& instance() { return rt::singleton<DrugWineBox2>(); }
    static rt::Value createParam(int inType = 0) { return rt::record({{"type", inType}}); }

    static bool canDrugOrWine();
    static std::int64_t getDanLuEndNewTime() { return DrugWineUtils::coolDownEnd(rules::FURNACE); }
    static std::int64_t getJiuFangEndNewTime() { return DrugWineUtils::coolDownEnd(rules::BREWERY); }

    ~DrugWineBox2() override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }
    bool clipRectRightSide() const override { return true; }

protected:
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;

private:
    friend DrugWineBox2& rt::singleton<DrugWineBox2>();
    DrugWineBox2();

    enum Mode
    {
        MAKING,
        ACCELERATING,
        FINISHING // so little time is left that it costs nothing
    };

    // --- What it shows
    void refreshUi();
    void refreshScene();
    void refreshChoices();
    void refreshContain2Sp();
    void refreshButtons();
    std::string makesText() const;
    std::string doubledText() const; // none while nothing is doubled
    rt::Value getCosumeArr(int batch) const;

    // --- What happens
    void onData(const DataChange& change);
    void onAnswer(const rt::Key& notice, const rt::Value& answer);
    bool isSeen() const;
    void onGrade(int grade, bool isEnabled);
    void onBatch(int batch, bool isEnabled);
    void onSwitch();
    void onButton(ButtonBase& button);
    void watchCoolDown();
    void make();
    void accelerate();
    void choose(int& index, int chosen);

    rt::Value data_;
    int type_ = rules::FURNACE, propLevelTypeSelect_ = 0, propNumTypeSelect_ = 0;
    DrugWineUtils::Level level_;
    std::vector<int> sizes_;
    Mode mode_ = MAKING;
    std::optional<std::pair<int, Mode>> buttonsFor_;
    std::string makesLine_, doubledLine_; // as they pass at the bottom
    DelayCall::Key watchKey_ = 0;

    rt::Ref<LevelStrip> strip_;
    rt::Ref<MakeView> makeView_;
    rt::Ref<CoolDownView> coolDownView_;
};

} // namespace game
