// The list of game servers over the login screen. A tap on one that can be entered takes it.
#pragma once

#include "basic/component/back/ModalPanel.h"
#include "basic/component/button/ButtonBase.h"

namespace game {

class ServersUI final : public rt::Counted
{
public:
    static const rt::Key NAME;
    static ServersUI& instance() { return rt::singleton<ServersUI>(); }

    void show(rt::Sprite& parent);
    void hide();
    bool isShown() const { return bool(panel_); }

private:
    friend ServersUI& rt::singleton<ServersUI>();
    ServersUI() = default;

    void onCard(ButtonBase& button);

    rt::Ref<ModalPanel> panel_;
};

} // namespace game
