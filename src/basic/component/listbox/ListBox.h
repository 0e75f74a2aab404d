// A list of texts that drops down from a field. Each can be picked or deleted.
//
//     accounts_ = keep(ListBox::borrow());
//     accounts_->callbackFun = rt::handler(this, &Login::pickAccount);
//     accounts_->closeListFun = rt::handler(this, &Login::closeAccounts);        which takes it off the display
//     accounts_->reset(names, width, height);
//
// While it is on the display it takes every touch: a tap beside it presses nothing that lies beneath.
#pragma once

#include "basic/component/back/BackGround.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/listbox/ListBoxItem.h"

namespace game {

class ListBox final : public PooledSprite<ListBox>
{
public:
    static constexpr auto NAME = "ListBox";
    static rt::Ref<ListBox> getListBox() { return take(); }
    static void disListBox(const rt::Ref<ListBox>& box) { giveBack(box); }

    ListBoxItem::Choice callbackFun;      // a row is picked
    ListBoxItem::Choice callbackCloseFun; // its cross is tapped
    rt::Handler<void()> closeListFun;     // a tap beside the box

    void reset(const rt::Value& dataArr, double width, double height); // its rows keep the size of the first reset
    void disposeUI();
    void sclear() override;

private:
    void build(double width, double height);
    void fill(KivChildItem& cell);
    void onPick(const std::string& value);
    void onDelete(const std::string& value);
    void onTouchClose(const rt::Key& key, const rt::Key& type);

    rt::Ref<rt::Quad> frame_;
    rt::Borrowed<BackGround> ground_;
    rt::Borrowed<ScrollItemList> list_;
};

} // namespace game
