// The card of the current server. Where the account has several roles there, the head of the one to play stands beside
// it and opens the choice. The two keep their middle at x = 0.
#pragma once

#include "basic/component/button/SvrCardButton.h"
#include "basic/component/player/HeadUidIconItem.h"
#include "utils/server/Servers.h"

namespace game {

void askForServers(const Servers::RefreshHandler& handler = {});

class ServerCard final : public rt::Sprite
{
public:
    // Scripts find the card as "ButtonBase::buttonBkMODULE_server".
    ServerCard(const rt::Key& module, const rt::Handler<void()>& tapped);

    void refresh();
    double height() const override { return card_->height(); }

private:
    void chooseRole();
    void onChosen(int type);

    const rt::Borrowed<SvrCardButton> card_ = SvrCardButton::borrow();
    rt::Borrowed<HeadUidIconItem> head_;
};

} // namespace game
