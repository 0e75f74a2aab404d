// One row of a ListBox: a text to pick, and a cross that deletes it. Scripts find them as "pick_TEXT" and
// "delete_TEXT".
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledSprite.h"
#include "runtime/display/Quad.h"

namespace game {

class ListBoxItem final : public PooledSprite<ListBoxItem>
{
public:
    static constexpr auto NAME = "ListBoxItem";
    using Choice = rt::Handler<void(const std::string& value)>;
    static rt::Ref<ListBoxItem> getListBoxItem() { return take(); }
    static void disListBoxItem(const rt::Ref<ListBoxItem>& row) { giveBack(row); }
    static double rowHeight();

    ListBoxItem();
    void reset(const std::string& value, const Choice& pick, const Choice& remove);
    void setColorType(int type); // 0 or 1: rows take turns
    void setWidth(double width) override;

private:
    void layOut();
    void tell(const Choice& choice, const rt::Key& type) const;

    std::string value_;
    Choice pick_, remove_;
    const rt::Ref<rt::Quad> shade_;
    const rt::Ref<rt::Sprite> window_; // cuts a long text
    const rt::Borrowed<QmTextfield> text_;
    const rt::Borrowed<QmImage> cross_;
};

} // namespace game
