// The list of game servers over the whole stage: where the account has played, and the others. A tap picks one, and the
// player's confirmation makes it the current one.
#pragma once

#include "component/base/BorrowedGroups.h"
#include "component/scrollArea/ScrollArea.h"
#include "utils/server/Servers.h"

namespace game {

class ButtonBase;

class ServersUI final : public rt::Counted
{
public:
    static const rt::Key NAME;
    static ServersUI& instance() { return rt::singleton<ServersUI>(); }

    void show(rt::Sprite& parent, const rt::Handler<void()>& closeHandler = {});
    bool close(); // as the player does, so that the handler hears of it; false when it is not open
    void hide();

private:
    friend ServersUI& rt::singleton<ServersUI>();
    ServersUI() = default;

    double addLegend();  // gives its lower edge
    double addButtons(); // and their upper one
    void refreshServerList();
    void addCard(const Servers::Item& server, double x, double y);
    void poll();

    void onTouchServerBtn(ButtonBase& card);
    void onTouchConfirm();

    rt::Handler<void()> closeHandler_;
    Servers::Item picked_;
    DelayCall::Key poll_ = 0;
    BorrowedGroups parts_;
    rt::Ref<rt::Sprite> root_, cards_;
    rt::Ref<ScrollArea> scroll_;
};

} // namespace game
