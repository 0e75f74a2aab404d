// The quiz that follows some batches: in a few seconds the player picks the courtesy names of four generals. The server
// answers the result with DrugWineReward; a quiz that is closed early has none.
#pragma once

#include "basic/component/window/DownPubWin.h"
#include "core/ModWinBase.h"
#include "sections/drugwine/DrugWineGenManager.h"

namespace game {

class DrugWineGameItem;

class DrugWineGame final : public ModWinBase
{
public:
    static constexpr auto NAME = "DrugWineGame";
    static DrugWineGame& instance() { return rt::singleton<DrugWineGame>(); }

    // The type says how little known the generals may be; the grade of the batch sets the time.
    static rt::Value createParam(const std::string& wineDrugType, int type, int propLevel)
    {
        return rt::record({{"wineDrugType", wineDrugType}, {"type", type}, {"propLevel", propLevel}});
    }

    std::vector<QuizQuestion> useZiArr;

    ~DrugWineGame() override;
    bool isExcuteEnable() override;
    bool dormant(const rt::Key& nextSecName) override;
    bool isFilm() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    void showFun() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

private:
    friend DrugWineGame& rt::singleton<DrugWineGame>();
    DrugWineGame();

    void open(const std::string& title, const rt::Ref<rt::Sprite>& content, const rt::Value& buttons = {});
    void showIntro();
    void showQuestions();
    void showSeconds();
    void begin();
    void countDown();
    void onPick();
    void finish();
    void after(int milliseconds, int times, void (DrugWineGame::*step)());

    rt::Ref<DownPubWin> frame_;
    std::vector<rt::Ref<DrugWineGameItem>> items_;
    rt::Ref<QmTextfield> secondsText_;
    rt::Rect secondsBox_;
    int seconds_ = 0;
    DelayCall::Key timerKey_ = 0; // the count-down, or the wait after the last pick
    bool isReward_ = false;       // the result has been sent
};

} // namespace game
