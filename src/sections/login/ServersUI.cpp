#include "sections/login/ServersUI.h"

#include "basic/component/button/SvrCardButton.h"
#include "basic/language/Languages.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "sections/message/FlyBox.h"
#include "utils/server/Servers.h"

namespace game {

const rt::Key ServersUI::NAME{"ServersUI"};

namespace {

using Ui = UiBaseConfig;

constexpr double gap = 22; // in pixels of the design
constexpr std::size_t columns = 2;

// Why the player cannot go there now; "" when he can.
std::string_view refusal(const ServerItem& server)
{
    switch (server.dotState) {
    case ServerDotState::BUSY: return "server_notopen";
    case ServerDotState::MAINTENANCE: return "server_weihuing";
    default: return "";
    }
}

std::string openingTime(const ServerItem& server)
{
    return rt::replaceFirst(
        Languages::getLanguage("LOGIN_SERVER_INVALID"), "%d月%d日%d:%02d",
        GDate::getTsAutoChgDateName(server.createTime, GDate::STYLE_yyNianMYuedRi_hhShimmFenssMiao));
}

} // namespace

void ServersUI::show(rt::Sprite& parent)
{
    if (panel_) return;
    const double between = Ui::px(gap), left = ModalPanel::margin();
    const rt::Point cell{Ui::ServerButton_W() + between, Ui::ServerButton_H() + between};
    panel_ = rt::make<ModalPanel>(NAME, columns * cell.x - between + 2 * left, Languages::getLanguage("server_list"),
                                  rt::handler(this, &ServersUI::hide));
    const auto& current = Servers::curServer();
    const auto& servers = Servers::servers();
    for (std::size_t i = 0; i < servers.size(); ++i) {
        const auto& server = servers[i];
        const auto card = panel_->add(SvrCardButton::borrow());
        card->curServerItem = server;
        card->setSvr_state(server->dotState);
        card->setExtKey(rt::textOf(NAME.text(), "_", server->ids.front()));
        card->resetSvrCardBtn(rt::plainText(server->name), rt::handler(this, &ServersUI::onCard));
        card->resetExtKey();
        card->setAlign("center");
        card->setCheck(current && current->ids.front() == server->ids.front());
        card->moveTo(left + double(i % columns) * cell.x, panel_->contentTop() + double(i / columns) * cell.y);
    }
    panel_->fit(panel_->contentTop() + std::ceil(double(servers.size()) / columns) * cell.y - between);
    parent.addChild(panel_);
}

void ServersUI::hide()
{
    if (const auto panel = std::exchange(panel_, nullptr)) panel->removeFromParent();
}

void ServersUI::onCard(ButtonBase& button)
{
    const auto server = static_cast<SvrCardButton&>(button).curServerItem;
    const auto say = [](const std::string& text) { FlyBox::addFlyMsg(text, NAME); };
    if (!Servers::isServerOpen(*server)) return say(openingTime(*server));
    if (const auto reason = refusal(*server); !reason.empty()) return say(Languages::getLanguage(reason));
    if (server->dotState == ServerDotState::FULL) say(Languages::getLanguage("server_full"));
    hide();
    Servers::setCurServer(server, false);
}

} // namespace game
