// The bar at the top: the player's wealth, his head or the way to the help, and a second bar that belongs to the
// current screen. It shows what that screen asks for with its TopBarType, and what the screen has registered under its
// name:
//
//     auto& bar = TopBar::instance();
//     bar.rgstSecondBarBtnList(NAME, TopBar::getBarBtnListPm(sort, sell), rt::handler(this, &Bag::onBarButton));
//     bar.rgstSecondBarCustChild(NAME, tabs_);            centred in secondBarHeight by its owner
//
// A registration lasts until it is deleted, or until the logout.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "core/ModWinBase.h"

namespace game {

class MoneyFoodEtcBar;
class TopSearchBar;
class PlayerHead;

class TopBar final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static TopBar& instance() { return rt::singleton<TopBar>(); }

    // --- The second bar. Buttons are those of QmBtnPm::getSglBtn; a display stays its owner's.
    static rt::Value getBarBtnListPm(const rt::Value& btn0, const rt::Value& btn1 = {}, const rt::Value& btn2 = {},
                                     const rt::Value& btn3 = {})
    {
        return QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_D, 1, btn0, btn1, btn2, btn3);
    }
    void rgstSecondBarBtnList(const rt::Key& modKey, const rt::Value& btnListPm = {},
                              const ButtonBase::Handler& clickEvtBack = {});
    void dltSecondBarBtnList(const rt::Key& modKey) { secondsBarBtnPmObj_.erase(modKey); } // gone at the next redraw
    void rgstSecondBarCustChild(const rt::Key& modKey, const rt::Ref<rt::Node2D>& display);
    void dltSecondBarCustChild(const rt::Key& modKey) { rgstSecondBarCustChild(modKey, nullptr); }
    static double secondBarHeight() { return UiBaseConfig::topH3(); }
    void unsetTopSearchBar();

    void follow(const rt::Ref<Section>& owner); // whose wish it shows from now on; none: it is hidden

    // The middle of a counter, for what flies there; without such a counter the point that was given.
    rt::Point getXYByType(const std::string& key, const rt::Point& result = {}, int type = 9) const;

protected:
    void showFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void doSecAutoStart() override { rebuild(); }

private:
    friend TopBar& rt::singleton<TopBar>();
    TopBar();
    ~TopBar() override;

    void rebuild();
    bool placeCounters(TopBarType::Word word);
    void refreshCounter(std::size_t index) const;
    void refreshCounters() const;
    void onData(const DataChange& change);
    void placeIcons(TopBarType::Word word);
    void refreshButtons();
    void refreshCustChild() const;
    void placeHead();
    void placeHelp();

    void openSearchBar();
    void cancelSearch();
    void onCounter(MoneyFoodEtcBar& counter) const;
    void onHead();
    void askForAnotherHead();

    struct Buttons
    {
        rt::Value btnListPmObj;
        ButtonBase::Handler clickEvtBack;
    };
    std::unordered_map<rt::Key, Buttons> secondsBarBtnPmObj_;
    std::unordered_map<rt::Key, rt::Ref<rt::Node2D>> secBarMainSprObj_;

    rt::Key ownerName() const { return owner_ ? owner_->name() : rt::Key(); }
    double startX() const { return owner_ ? owner_->modStageStartX() : 0; }
    rt::Ref<Section> owner_; // whose wish it shows

    // From back to front
    rt::Ref<rt::Sprite> lower_; // what lies in and below the second bar
    rt::Ref<QmImage> back_;
    rt::Ref<rt::Sprite> itemBarMainSpr_, secondBarSpr_;

    std::vector<rt::Ref<MoneyFoodEtcBar>> showBarObj_; // by the table; none until it is first needed
    rt::Borrowed<TopSearchBar> topSearchBar_;
    rt::Ref<PlayerHead> playerHead_;
    int userActOptIndex_ = 0;
};

} // namespace game
