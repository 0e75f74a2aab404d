// The two tabs of the rewards for recharging: a banner, the total that counts, and a row for each tier.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class LeiChongUI final : public rt::Counted
{
public:
    static constexpr auto NAME = "LeiChongUI";
    static LeiChongUI& instance() { return rt::singleton<LeiChongUI>(); }

    enum Tab
    {
        LIFETIME,
        WEEKLY
    };
    void show(const rt::Ref<rt::Sprite>& bottom, int tab);
    int uiType() const { return tab_; }
    void dispose();

    static rt::Value rowsOf(int tab); // records for LeichongRwdItem
    static bool canLeichongLing();
    static bool isAnyWaiting(); // on either tab

private:
    friend LeiChongUI& rt::singleton<LeiChongUI>();
    LeiChongUI() = default;

    void showTab(int tab);
    void fillRow(KivChildItem& cell);
    void onRow(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void keepPlace() { scrolled_[std::size_t(tab_)] = list_->itemY(); }

    BorrowedGroups widgets_;
    rt::Ref<rt::Sprite> root_;
    rt::Ref<ScrollItemList> list_;
    double pageTop_ = 0;
    int tab_ = LIFETIME;
    std::array<double, 2> scrolled_{}; // by tab, for as long as the program runs
};

} // namespace game
