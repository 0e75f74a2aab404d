// The heads that the game offers, men and women on a tab each. It tells which one is confirmed, and sends nothing.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "sections/user/mod/HeadPanel.h"

namespace game {

class SelectHeadList final : public HeadPanel
{
public:
    static SelectHeadList& instance() { return rt::singleton<SelectHeadList>(); }

    // It stays open after a confirmation. Cancelling closes the screen of that name.
    void init(rt::Sprite& container, const rt::Key& module, const rt::Handler<void(int iconId)>& confirmed);
    void dispose();

    int sex() const { return sex_; }
    int selecteIconId() const { return selecteIconId_; } // also one of the other tab

    static ListLayout gridFor(double width, double height);

private:
    friend SelectHeadList& rt::singleton<SelectHeadList>();
    SelectHeadList() = default;

    void findCurrentHead();
    void sltOpt(int sex);
    void refreshList();
    void fill(KivChildItem& cell) const;
    void onCell(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);

    int sex_ = 0, selectIndex_ = -1, selecteIconId_ = 0;
    rt::Ref<ScrollItemList> list_;
};

} // namespace game
