// A bar of tabs that are pictures with a word beneath. Where they do not fit it scrolls, and keeps the chosen one in
// view.
//
//     tabs_ = keep(IconOptions::borrow());
//     tabs_->resetIconItems({{"icon_wine", "icon_wine_x", wine}, ...}, 0, "btl_iconOptions", width);
//     tabs_->tabSltChgCallBack = rt::handler(this, &Packs::showTab);
//
// The style is the picture of the bar's ground. Scripts tap "IconOptions::btl_iconOptions0" and so on.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledSprite.h"

namespace game {

class IconOptions final : public PooledSprite<IconOptions>
{
public:
    static constexpr auto NAME = "IconOptions";

    struct Item
    {
        rt::Key iconKey, iconKeyS; // the second when it is chosen
        std::string txt;
    };
    void resetIconItems(const std::vector<Item>& items, int selectedIndex, const rt::Key& styleKey, double width);
    int selectedIndex() const { return selectedIndex_; }
    rt::Handler<void(int index)> tabSltChgCallBack; // only the player's choice is told

    double width() const override { return width_; }
    double height() const override;

    void sclear() override;

private:
    struct Tab
    {
        Item item;
        rt::Ref<QmImage> icon;
        rt::Ref<QmTextfield> word;
    };
    void addTab(const Item& item, const rt::Key& touchKey);
    void onTouch(int index, const rt::Key& type);
    void showChoice();
    void dropTabs();

    std::vector<Tab> tabs_;
    rt::Borrowed<ScrollUiDisplay> panel_;
    int selectedIndex_ = 0;
    double width_ = 0, tabWidth_ = 0;
};

} // namespace game
