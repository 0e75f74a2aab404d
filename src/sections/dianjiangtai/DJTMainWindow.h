// The roster: the player's generals of one area, or everybody's in one city, as cards on tabs. From here they are
// searched, looked at one by one, and sent away in numbers.
//
//     Sections::actSection(DJTMainWindow::NAME, DJTMainWindow::createCustAreaCityGens(area, cityKey), NAME);
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "core/ResumeMark.h"
#include "core/RunningWin.h"
#include "core/TypedParam.h"
#include "sections/dianjiangtai/DJTCtrl.h"
#include "sections/dianjiangtai/DJTSetting.h"

namespace game {

class ButtonBase;
struct GenSltRequest;

struct DJTExtTerm
{
    std::function<bool(const General&)> isGenLegal; // else he is not listed
};

class DJTMainWindow final : public RunningWin
{
public:
    static constexpr auto NAME = "DianJiangTai";
    static DJTMainWindow& instance() { return rt::singleton<DJTMainWindow>(); }

    enum Type
    {
        TYPE_NORMAL_AREA_MY_GENS,
        TYPE_CUST_AREA_CITY_GENS
    };
    // Without an area it is his own world. With the id of a general it opens on the tab of his quality.
    static rt::Value createNormalAreaGens(const rt::Key& areaKey = {}, const rt::Key& jumpGenId = {},
                                          std::vector<DJTExtTerm> extTerms = {});
    static rt::Value createCustAreaCityGens(const rt::Key& area, const rt::Key& cityKey, const rt::Key& jumpGenId = {},
                                            std::vector<DJTExtTerm> extTerms = {});
    static void forceShowGeneral(const rt::Key& jumpGenId, const rt::Key& areaKey, const rt::Key& cityKey,
                                 const rt::Key& actParentName);

    bool isRunningMainDJT() const { return param_ && !isOfACity(); }
    const Generals& showingList() const { return showing_; } // of the tab or the search: what batches act on
    rt::Ref<KivScrollMltItemBase> getCurScrollItemList() const { return list_; } // none while nobody is shown

    // --- For the mini card
    void closeGenMiniDetail();
    rt::Ref<KivChildItem> getGlobalXYChildItem(double globalX, double globalY) const;
    void showGenMainDetail(const rt::Ref<General>& general);
    void showGenDetail(const rt::Ref<General>& general);
    void showGenTask(const rt::Ref<General>& general);
    void tryDoGeneralMove(const rt::Ref<General>& general);

    bool reset(const rt::Value& actPar) override;
    void stop(bool /*dispose*/) override { release(); }
    bool dormant(const rt::Key& nextSecName) override;
    void coveredWhole() override;
    bool tryDoEscapeEvtFun() override;
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override;
    void clickSetBtnEvt(rt::Node2D& button) override;
    void searchBarEvtCallBack(const rt::Key& btnKey, const std::string& text) override;

private:
    friend DJTMainWindow& rt::singleton<DJTMainWindow>();
    DJTMainWindow() : RunningWin(NAME) {}

    struct Request
    {
        Type type;
        rt::Key area, cityKey, jumpGenId;
        std::vector<DJTExtTerm> extTerms;
        std::optional<int> tabIndex = {};
        std::optional<std::string> keyWord = {}; // while he searches
        bool rfCyGenVec = false;                 // the commonly used generals have changed
    };
    using Param = TypedParam<Request>;
    static rt::Ref<Param> paramOf(const rt::Value& actPar);
    bool isOfACity() const { return param_ && param_->type == TYPE_CUST_AREA_CITY_GENS; }
    rt::Ref<City> city() const;

    void doSecAutoStart() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    // --- DJTMainWindow.cpp: tabs, cards and the search
    void readGenerals();
    void onGeneralsChanged();
    void chooseTab(const rt::Value& forcedKey = {});
    int& rememberedTab() const;
    void onTab(int tabIndex);
    void onSettingsClosed();
    void refresh();
    void fillCards();
    void search();
    void showCards(const rt::Value& items);
    void showList(const rt::Ref<KivScrollMltItemBase>& list);
    void saveScroll();
    void onCard(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void clickGenCard(const rt::Ref<General>& general, const KivChildItem& cell);
    void open(const rt::Key& screen, const rt::Value& actPar); // and stays as it is beneath

    // --- DJTBatches.cpp
    void registerSecondBar();
    void onSecondBar(ButtonBase& button);
    void pick(GenSltRequest request);
    void showBatDestorySltGenWindow();
    void confirmDestory();
    void showBatTaskWindow();
    void showBatMovingSltGenWindow();
    void showBatMovToCitySltGenWindow();
    void pickMovers(Generals candidates, int most, const rt::Handler<void()>& confirm);
    void showCyGensSltWindow();
    void storeCyGens();
    bool tryGeneralSendReq(const rt::Ref<General>& general) const; // true: that was all that the tap does

    rt::Ref<Param> param_;
    ResumeMark mark_;
    DJTCtrl ctrl_;
    DJTSetting::Options notedOptions_; // when the sheet was opened
    Generals fullList_, showing_;

    struct DJTScrollCache
    {
        std::array<int, 3> savedUnder{}; // the kind of roster, its grouping and its sort
        std::map<int, double> tabs;
    } scroll_;

    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<ScrollItemList> cards_;
    rt::Ref<GenCardMultiGroup> groups_;
    rt::Ref<KivScrollMltItemBase> list_; // the one of the two that is shown
};

} // namespace game
