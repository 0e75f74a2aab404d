// The screen of a fight. It takes the record, plays the film, builds the stage behind the progress bar, runs what comes
// before the first turn, and from then on hands the server's lists of commands to the replay. Fight opens it.
#pragma once

#include "core/Section.h"
#include "sections/fightshowA/Appointment.h"

namespace game {

class FightShowA final : public Section
{
public:
    static constexpr auto NAME = "FightShowA";
    static FightShowA& instance() { return rt::singleton<FightShowA>(); }

    void prepareCustResouce(const rt::Value& actPar) override;
    bool reset(const rt::Value& actPar) override; // again whenever a window above it closes
    void stop(bool dispose) override;
    bool dormant(const rt::Key& nextSecName) override;
    bool tryDoEscapeEvtFun() override;
    TopBarType::Word getTopBarValue() const override { return 0; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

    rt::Value getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y) override;
    std::optional<rt::Rect> getGuideRect(const rt::Value& step) override;
    bool isGuideTouch(int x, int y, const rt::Value& step) override;
    void moduleDoTimer(const rt::Value& step) override;

    void playData(const rt::Value& commands);
    void startPlay() const; // the fight's clock
    void stopPlay() const;

    bool isShow = false, initOk = false;
    bool isPreFightOver() const { return preFightActionIndex_ > preFightSteps; }
    rt::Ref<rt::Sprite> roleSpContain, effectSpContain, controlSpContain; // from back to front

private:
    friend FightShowA& rt::singleton<FightShowA>();
    FightShowA() : Section(NAME) {}

    void onNotice(const rt::Key& notice, const rt::Value& data);
    void onClosing(rt::Event& event) const;
    std::string getFightVideoUrl() const;
    void showVideo();
    void playFightVideoOk();
    void init();
    void initUiOk();
    void startLoad();
    void loadProcessOk();
    void canDoPreFightAction();

    static constexpr int preFightSteps = 3;
    void doPreFightAction();
    void showMoveToFight();
    void showTalk();
    void showChooseAutoFight();
    void showController();

    void dispose();

    rt::Value recordPlayData_; // the last list that came before the stage stood
    std::string videoUrl_;
    bool canDoPreFight_ = false, isPlayVideoOk_ = false;
    int preFightActionIndex_ = 0, aotuFightChooseIndex_ = 0;
    Appointment initFrame_{NAME}, loadProcessInt_{NAME};
};

} // namespace game
