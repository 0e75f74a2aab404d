// The treasury: the player's VIP level above, and below it either what can be recharged or what each level grants.
// Nothing is ever paid here. A server that grants recharges for nothing says so, and on any other there are none.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "component/base/BorrowedGroups.h"
#include "utils/Subscriptions.h"

namespace game {

class PeiUI final : public rt::Counted, private Subscriptions
{
public:
    static constexpr auto NAME = "PeiUI";
    static PeiUI& instance() { return rt::singleton<PeiUI>(); }

    void show(const rt::Ref<rt::Sprite>& bottom, const rt::Ref<rt::Sprite>& top, int showType);
    void hideClick() { setClickable(false); }
    void resumeClick() { setClickable(true); }
    void dispose();

private:
    friend PeiUI& rt::singleton<PeiUI>();
    PeiUI() = default;

    void setClickable(bool isOn) const;
    rt::Sprite& renew(const rt::Key& group);
    void onData(const DataChange& change);
    void refresh();
    void addHead();
    void onTab(int index);

    // --- The catalogue
    void addCatalogue();
    void fillItem(KivChildItem& cell);
    void onItem(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);

    // --- The levels
    void turnTo(int level);
    void addLevel();
    void addGift(rt::Sprite& page, const rt::Rect& box);
    void celebrate(int fromLevel);

    BorrowedGroups widgets_;
    rt::Ref<rt::Sprite> root_;
    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<ScrollItemList> catalogue_; // while it is shown
    rt::Rect head_, page_;
    int ownLevel_ = 0, shownLevel_ = 1;
};

} // namespace game
