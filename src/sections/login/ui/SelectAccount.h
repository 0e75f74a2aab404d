// Lets the player choose among the roles that his account has on one server, above everything else. The chosen one
// becomes the server's curUid and the first of its list. Whoever hears the answer disposes it.
#pragma once

#include "basic/account/SessionShell.h"
#include "basic/component/player/UidIconItem.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class ButtonBase;

class SelectAccount final : public rt::Counted
{
public:
    static constexpr auto NAME = "SelectAccount";
    static SelectAccount& instance() { return rt::singleton<SelectAccount>(); }

    using Handler = rt::Handler<void(SessionShell::Selection)>;
    void show(const rt::Ref<ServerItem>& serverItem, const Handler& handler); // not for a server without roles
    bool cancel();                                                            // false when it is not open
    void dispose();
    bool isShow() const { return bool(serverItem_); }

private:
    friend SelectAccount& rt::singleton<SelectAccount>();
    SelectAccount() = default;

    rt::Ref<rt::Node2D> makeList();
    void select(UidIconItem& row);
    void onButton(ButtonBase& button);

    rt::Ref<ServerItem> serverItem_;
    Handler handler_;
    BorrowedGroups parts_;
    std::vector<rt::Ref<UidIconItem>> rows_;
};

} // namespace game
