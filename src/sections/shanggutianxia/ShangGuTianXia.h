// The market of a city: what it makes, what it asks for, and the player's own store. He buys in one and sells in
// another; prices, stock and demand are the server's, and new every day.
#pragma once

#include "basic/component/opt/TabTFOptions.h"
#include "component/otherclass/KivChildItem.h"
#include "core/ResumingAtvWin.h"
#include "sections/shanggutianxia/SgtxGoodWindow.h"

namespace game {

class ShangGuTianXia final : public ResumingAtvWin
{
public:
    static constexpr auto NAME = "shanggutianxia";
    static ShangGuTianXia& instance() { return rt::singleton<ShangGuTianXia>(); }
    static rt::Value createParam(const rt::Key& genId, const rt::Key& missId)
    {
        return rt::record({{"genId", genId}, {"missId", missId}});
    }
    static constexpr int TAB_INDEX_CITY_OUT_PUT = 0, TAB_INDEX_CITY_IN_PUT = 1, TAB_INDEX_MY_GOODS_STORE = 2;

    bool tryDoEscapeEvtFun() override;

private:
    friend ShangGuTianXia& rt::singleton<ShangGuTianXia>();
    ShangGuTianXia() : ResumingAtvWin(NAME) {}

    rt::Key cityKey() const { return textOrEmpty(sectionSwitch()["cityKey"]); }
    int tabIndex() const { return rt::toInt(sectionSwitch()["tabIndex"]); }
    bool showsMarket() const { return tabIndex() != TAB_INDEX_MY_GOODS_STORE; }

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    // --- The server
    void send(int actType);
    void tryGetCityTradeInfo();
    void sendDeal(int actType, const rt::Key& goodId, int count);
    void sgtxWebCmdEvt(const rt::Key& notice, const rt::Value& answer);
    void onMarket(const rt::Key& notice, const rt::Value& cityKey);
    void usrDtChangeEvtFun(const DataChange& change);
    void tryRfUiFrameFun();

    // --- What it shows
    struct Group
    {
        std::string name;
        rt::Value goods; // ids
    };
    std::vector<Group> groups() const;
    void setMainTabIndex(int index);
    void refreshUi();
    void addGoods(const rt::Rect& box);
    void refreshRightDownTF();
    void itemRefreshEvtFun(KivChildItem& cell);
    void onCell(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);

    const rt::Value request_ = rt::record(); // of all kinds: what an earlier one has written stays
    bool isRefreshPending_ = false;
    bool hasJustBeenTold_ = false; // of its city: asking again would bring the same, for ever
    std::int64_t lastPoll_ = 0;    // ms

    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<QmTextfield> summary_;
    rt::Ref<SgtxGoodWindow> goodWindow_;
};

} // namespace game
