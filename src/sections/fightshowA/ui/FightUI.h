// The controls of a fight. FightController builds them anew whenever a move is due; their parts stay until it is over.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/bar/MsgFlyTip.h"
#include "basic/component/button/QmButton.h"
#include "component/base/BorrowedGroups.h"
#include "sections/fightshowA/role/FighterTeam.h"
#include "sections/fightshowA/ui/FightButton.h"
#include "sections/fightshowA/ui/Notices.h"

namespace game {

class EnemyDotUI;
class GenListUI;
class ResetUI;

class FightUI final : public rt::Counted
{
public:
    static constexpr auto NAME = "FightUI";
    static FightUI& instance() { return rt::singleton<FightUI>(); }

    // === What the player does (FightUI.cpp)

    void init(const Fighters& wuArr, const rt::Ref<rt::Sprite>& topContain);
    void dispose();
    void hideUI() const; // until the next build, but for the switch of auto fight
    void hideAllBottom() const;
    void changeHands(); // in the middle of a turn the player has taken his side back, or lost it

    bool canMyAttack() const; // also when all that he can do is to take his side back
    bool canChangePos() const;
    void fightBtnHandler();
    int costNum = 0; // of the chosen skills

    static bool isAutoChosen(); // by his setting, where the fight allows it
    static void setAutoFight(bool isOn);
    bool isAutoFight() const { return isAutoFight_; } // as it was built or switched

    void refreshBtnText(int secondsLeft); // below 0: there is no limit

    // === What he is shown (FightUIDisplays.cpp)

    void showSkillDes(const std::string& text);
    void refreshDots(int dot = -1, bool isMy = true); // -1: as in the record
    void refreshCosetNum(int dot = -1);
    void pushMoveText(const std::string& text) const;
    void showTurn();
    void hideTurn();
    void showWait();

private:
    friend FightUI& rt::singleton<FightUI>();
    FightUI();
    ~FightUI() override;

    // --- Doing
    struct Button;
    static const Button buttons[];
    void makeButtons();
    void refreshBtnState();
    void refreshHeadList();
    void showGuide();
    void fightTouchHandler();
    void submit();
    void fightBtnDelayHandler();
    void autoFightHandler();
    void openHelp();
    void escape();
    void askToGiveUp();
    void onEscapeAnswer(const std::string& tag);
    void fightOnUnlessOver();
    void openSettings();
    void openOrder();
    void sortChangelFun();
    void suggest();
    void aiResultFun(const rt::Value& suggestions);
    void advise(bool hasBegun);

    Fighters wuList_;
    bool isAutoFight_ = false;
    int guidedRound_ = -1;
    std::string advice_; // his adviser's last words
    Appointment submitWatch_{NAME};
    std::int64_t delayTime_ = 0; // when it began, in seconds
    Appointment retreatWatch_{NAME};

    rt::Ref<rt::Sprite> contain_, headSpr_;
    BorrowedGroups parts_;
    rt::Ref<QmButton> btn_help_, escapeBtn_, resetBtn_, switchBtn_, suggestBtn_;
    rt::Ref<FightButton> fightButton_;
    rt::Ref<ResetUI> resetUI_;
    rt::Ref<GenListUI> genList_;

    // --- Showing
    void makeBands();
    void refreshTopTexts();
    void setTopTextsShown(bool areShown) const;
    void skillCallback() const { setTopTextsShown(true); }
    void enemyDotUIHandler();
    void hideWait();
    void showHead();
    void applySpeed() const;
    void disposeDisplays();

    rt::Ref<QmTextfield> enemyDumpT_, turnT_;
    rt::Borrowed<KivMoveTextBox> moveT_;
    rt::Ref<EnemyDotUI> enemyDotUI_;
    rt::Ref<rt::Sprite> dotTip_, watchBanner_;
    rt::Borrowed<KivRoundText> roundT_;
    rt::Borrowed<MsgFlyTip> waitUI_;
    rt::Ref<Ani> ani_;
    rt::Ref<FightHeadUI> enemyHead_, myHead_;
    Appointment tipEnd_{NAME}, turnEnd_{NAME}, waitInt_{"FightControllerUI"};
    int waitFrame_ = 0;
};

} // namespace game
