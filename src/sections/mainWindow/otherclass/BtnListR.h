// The column of buttons at the lower right of the map, with what points at them: the next mission, the call to send
// troops, and a mail that has come.
#pragma once

#include "basic/component/msg/WordBubblePrize.h"
#include "sections/mainWindow/GBtnList.h"
#include "sections/showMissList/ShowMissList.h"

namespace game {

class BtnListR final : public MainBtnList
{
public:
    static constexpr auto NAME = "BtnListR";
    static BtnListR& instance() { return rt::singleton<BtnListR>(); }

    // Where the height does not hold them all, the upper ones stand in a second column.
    void resetRDBtnList(const Click& click, double height = std::numeric_limits<int>::max());

    rt::Point getMissBtnGlobeXY() const; // where prizes fly to; the stage's middle without that button
    void showMailBtnPrompt();            // once the adviser is silent

protected:
    Rows atvBtns() const override;
    int mostRows() const override;
    bool getAniShow(const rt::Key& key) override;
    void refreshUi() override;
    void initEvtFun() override;
    void disposeUiFun() override;

private:
    friend BtnListR& rt::singleton<BtnListR>();
    BtnListR() = default;

    double leftEndAt(const QmModBtn& shown) const;
    void refreshLoginGift();
    bool callForTroops() const;
    void onKingdom(const DataChange& change);
    void onMail(const rt::Key& notice, const rt::Value& news);
    void tellOfMail();
    void showDueMailPrompt();

    ShowMissList::Tip nextMission() const;
    void refreshMissWord();
    void hideMissWord();
    bool isMissWordShown() const { return missWord_ && missWord_->parent(); }
    void onMissWord();
    void onReward(const rt::Key& notice, const rt::Value& entry);
    void onData(const DataChange& change);
    void followMissions();

    double height_ = 0;
    bool isMailPromptDue_ = false;
    rt::Ref<WordBubblePrize> missWord_;
    ShowMissList::Tip tip_;
};

} // namespace game
