// The pop-up about one city, in one of three views: what it is and what can be done with it, its next level, or spying
// on it.
//
//     Sections::actSection(CityDetail::NAME, CityDetail::createParam(area, cityKey), NAME);
//
// Scripts tap its buttons as "PubWinCityDetail_" and their tag.
#pragma once

#include "basic/component/window/DownPubWin.h"
#include "component/AutoTypeSet.h"
#include "core/ModWinBase.h"

namespace game {

class City;
class CityIcon;
class KivChildItem;

class CityDetail final : public ModWinBase
{
public:
    static constexpr auto NAME = "CityDetail";
    static CityDetail& instance() { return rt::singleton<CityDetail>(); }
    ~CityDetail() override;

    enum View
    {
        TYPE_NROMAL,
        TYPE_LVUP,
        TYPE_SPY
    };
    static rt::Value createParam(const rt::Key& area, const rt::Key& cityKey, int type = TYPE_NROMAL);

    static int tryDoCityLvUp(const City& city); // 1: the server is asked; 0: the player is told why not

    bool reset(const rt::Value& actPar) override;

private:
    friend CityDetail& rt::singleton<CityDetail>();
    CityDetail();

    void showFun() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    // --- The views. Each gives its buttons.
    rt::Value addNormalView();
    rt::Value addLvUpView();
    rt::Value addSpyView();
    void addMissions();
    void addTaxColumns();
    void addColumns(const std::string& now, const std::string& next, double arrowX);
    void addDivider(std::string_view style, const rt::Key& title = {});
    void addRow(const rt::Key& label, const std::string& value);
    void addCountdown(const rt::Key& label, int seconds);
    void addNote(const rt::Key& text, int variant);
    void addCost(const rt::Value& cost, bool showLeft);
    void showOwner();

    void onButton(ButtonBase& button);
    void switchTo(View view);
    void tryDoSpy() const;
    void onCityChange();
    void onSpied(const rt::Key& notice, const rt::Value& result);
    void close(bool dispose);
    void announce(const rt::Key& notice) const;
    int view() const { return rt::toInt(param_["type"]); }

    rt::Value param_;
    rt::Ref<City> city_;
    rt::Ref<DownPubWin> frame_;
    rt::Ref<CityIcon> icon_;
    AutoTypeSet rows_;
};

} // namespace game
