// The shop: goods in tabs by what they are paid with, or only those that fit a purpose.
//
//     Sections::show(Shop::NAME, NAME, Shop::createParam(Shop::SHOP_TAB_GANG_MONEY));
#pragma once

#include "sections/prop/CardShelf.h"

namespace game {

class Good;

class Shop final : public CardShelf
{
public:
    static constexpr auto NAME = "Shop";
    static Shop& instance() { return rt::singleton<Shop>(); }

    enum Mode
    {
        SHOP_OPEN_TYPE_NORMAL,
        SHOP_OPEN_TYPE_SELECT_PROPS,
        SHOP_OPEN_TYPE_BUY_EQU_AND_INSTALL,
        SHOP_OPEN_TYPE_LIUBO,
        SHOP_OPEN_TYPE_CZ
    };
    enum ShopType
    {
        SHOP_TAB_GAME_MONEY,
        SHOP_TAB_USER_MONEY,
        SHOP_TAB_SOUL_MONEY,
        SHOP_TAB_GANG_MONEY,
        SHOP_TAB_LIUBO,
        SHOP_TAB_CZ
    };

    static rt::Value createParam(int tabIndex = 0) { return withTabs(SHOP_OPEN_TYPE_NORMAL, tabIndex); }
    static rt::Value createLiuBoShop() { return withTabs(SHOP_OPEN_TYPE_LIUBO, 0); }
    static rt::Value createCZShop() { return withTabs(SHOP_OPEN_TYPE_CZ, 0); }
    // -1 and no list stand for any.
    static rt::Value createSelectPropParam(int mainType = -1, int extType = -1, const rt::Value& equTypeArr = nullptr);
    // What he buys goes into that empty cell, and the shop closes.
    static rt::Value createSltEquBuyAndInstallParam(int extType, const rt::Value& equTypeArr, const rt::Key& genArea,
                                                    const rt::Key& genKey, const rt::Key& equCellKey);

    void forceRunCustPmModule(const rt::Value& settings) override;

private:
    friend Shop& rt::singleton<Shop>();
    Shop() : CardShelf(NAME) {}

    static rt::Value withTabs(Mode mode, int tabIndex) { return rt::record({{"type", mode}, {"tabIndex", tabIndex}}); }
    int mode() const { return rt::toInt(sectionSwitch()["type"].orElse(-1)); }

    void initEvtFun() override;
    void runCurModFun() override;
    void listTab();
    void listSelection();
    void onCard(const rt::Value& item) override;

    void onBuy(const rt::Ref<Good>& good, int times);
    bool fitsStorehouse(const rt::Ref<Good>& good, int times);
    bool buyAndInstall(const Good& good, int times) const;
    void onBought(const rt::Key& notice, const rt::Value& answer);
};

} // namespace game
