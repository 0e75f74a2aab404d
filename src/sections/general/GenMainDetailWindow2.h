// One of the player's generals on the whole screen, as a page of the list from which he was opened. From the bottom
// upwards: the panel of the chosen tab, the tabs, the action bar, and he himself beside his name plate.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

class GenMainDetailWindow2 final : public ModWinBase
{
public:
    static constexpr auto NAME = "GenMainDetailWindow2";
    static GenMainDetailWindow2& instance() { return rt::singleton<GenMainDetailWindow2>(); }

    static rt::Value createParam(const rt::Ref<General>& general, const std::vector<rt::Ref<General>>& generalList);
    // The kinds of equipment that he can use in these cells, by name.
    static std::string getEquNameStr(const rt::Key& genId, bool mainType = true, bool extType = true,
                                     bool closeType = true, const rt::Ref<General>& inGeneral = {});

    enum Tab
    {
        EQUIPMENT,
        ASSISTANTS,
        WINE_AND_PILLS,
        SKILLS,
        TRANSFORMATION
    };
    const rt::Ref<General>& curGeneral() const { return curGeneral_; } // none while it is hidden
    int tabIndex() const { return tabIndex_; }
    void refreshView(bool isRefresh); // true: for the general of the present page
    void turnPage(int step);

    // --- What its panels remember for as long as the program runs
    struct Choices
    {
        bool isSuperJiu = true, isSuperDan = true, showsResetRow = false;
    } choices;

    ~GenMainDetailWindow2() override;
    bool reset(const rt::Value& actPar) override;
    void coveredWhole() override;
    bool clipRectRightSide() const override { return true; }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend GenMainDetailWindow2& rt::singleton<GenMainDetailWindow2>();
    GenMainDetailWindow2();

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void showFun() override;
    void hideFun() override;
    void doSecAutoStart() override;
    void openRecord();
    void setLayersVisible(bool isVisible);

    void takePage();
    double refreshDownView(); // each gives its upper edge
    double refreshCenterView(double bottom);
    void refresh() { refreshView(false); }

    void onTab(int index);
    void onGeneralChange(const DataChange& change);
    void onFed(const rt::Key& notice, const rt::Value& answer);
    void onSkillsRedrawn(const rt::Key& notice, const rt::Value& answer);

    struct Parts;
    std::unique_ptr<Parts> parts_;
    rt::Value record_; // that is on show
    rt::Ref<General> curGeneral_;
    int tabIndex_ = EQUIPMENT;
    rt::Value changeAddObj_; // what the last wine or pill has added
    DelayCall::Key fedKey_ = 0;
};

} // namespace game
