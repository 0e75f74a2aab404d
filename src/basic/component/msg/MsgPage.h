// What a message box says, from the top down. Every box is filled by these steps, whatever its frame:
//
//     page_->refreshMsg(text, {.maxHeight = room});
//     page_->refreshRwd(title, rewards);
//
// Each replaces its own block. The text always stands first, the others in the order in which they came.
#pragma once

#include "basic/component/msg/MsgOptions.h"
#include "basic/component/msg/MsgText.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class MsgPage final : public rt::Sprite
{
public:
    void refreshMsg(const std::string& text, const MsgText::Look& look);
    void refreshOptions(const rt::Ref<MsgOptions>& options, const std::string& title = "");
    void refreshRwd(const std::string& title, const rt::Value& list);  // without a list the title stands alone
    void refreshCost(const std::string& title, const rt::Value& list); // without a list there is nothing
    void clear() { blocks_.giveBackAll(); }

    bool scrolls() const;  // the text
    bool hasGoods() const; // which a line divides from the buttons

private:
    void addTitle(const rt::Key& block, const std::string& text);
    void add(const rt::Key& block, auto widget, std::optional<double> x = {}); // else in the middle
    void drop(const rt::Key& block);
    void layOut();

    BorrowedGroups blocks_;
    rt::Weak<MsgText> text_;
};

} // namespace game
