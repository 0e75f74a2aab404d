// The page of one city: its picture, name and level above two tabs, one with what is known of it and one with its
// officials.
//
//     Sections::show(CityMainDetailWindow::NAME, NAME, CityMainDetailWindow::createParam(city));
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "core/ModWinBase.h"
#include "sections/city/CityOfficials.h"

namespace game {

class CityMainDetailWindow final : public ModWinBase
{
public:
    static constexpr auto NAME = "CityMainDetailWindow";
    static CityMainDetailWindow& instance() { return rt::singleton<CityMainDetailWindow>(); }

    static rt::Value createParam(const rt::Ref<City>& city) { return rt::record({{"city", city}}); }

    bool reset(const rt::Value& actPar) override;
    void stop(bool /*dispose*/) override { release(); }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend CityMainDetailWindow& rt::singleton<CityMainDetailWindow>();
    CityMainDetailWindow() : ModWinBase(NAME) {}

    void doSecAutoStart() override {} // it has followed its city while it was covered
    void showFun() override;
    void disposeFun() override;
    void initUiFun() override;
    void initEvtFun() override;

    void refreshUi();
    void addPicture(rt::Sprite& page);
    void addName(rt::Sprite& page);
    void addLevelStrip(rt::Sprite& page);
    void onTab(int index);

    // --- The tabs
    class Rows;
    void addInformation(rt::Sprite& tab, double room);
    void addKnown(Rows& rows);
    void addTaxRows(Rows& rows);
    void addTruceRows(Rows& rows);
    void addAppointments(rt::Sprite& tab);
    void addSlot(rt::Sprite& tab, rules::Post post, const rt::Rect& box);
    template <class Widget>
    rt::Ref<Widget> onPage(rt::Borrowed<Widget> widget)
    {
        return keep(std::move(widget), "page");
    }

    void cityLvClickFun();
    void shanggongJiechuBtnHandler();
    void jiechuShanggongFun();

    rt::Ref<City> city_;
    rt::Ref<CityOfficials> officials_;
    int tabIndex_ = 0; // outlasts the city
};

} // namespace game
