#include "sections/login/ui/ServersUI.h"

#include "basic/account/Account.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "component/CoverStage.h"
#include "component/Placing.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "sections/login/ui/SelectAccount.h"
#include "sections/login/ui/ServerCard.h"
#include "sections/message/FlyBox.h"
#include "utils/events/TouchObjects.h"

namespace game {

const rt::Key ServersUI::NAME{"ServersUI"};

namespace {

using Ui = UiBaseConfig;

constexpr int firstPollMs = 5000, pollMs = 1000;
const rt::Key listGroup{"list"};

// By ServerDotState: its word in the legend, what a player hears who confirms it, and whether he gets there.
struct Load
{
    const char *word, *remark;
    bool isTaken;
};
constexpr Load loads[]{{"server_huobao", "server_full", true},
                       {"server_liuchang", "server_notopen", false},
                       {"server_yure", nullptr, true},
                       {"server_weihu", "server_weihuing", false}};

const Load& loadOf(const ServerItem& server)
{
    const auto state = std::size_t(server.dotState);
    return loads[state < std::size(loads) ? state : std::size_t(ServerDotState::FLUENCY)];
}

bool isSame(const Servers::Item& one, const Servers::Item& other)
{
    return one && other && one->ids.front() == other->ids.front();
}

double plateSize() { return Ui::isHorVersionClient() ? 1.5 : 1; } // the usual ones would be lost in a wide field

struct Group
{
    const char* title;
    std::vector<Servers::Item> servers;
};

// It also gives each server its list of roles.
std::vector<Group> groupServers()
{
    const rt::Value answer = Account::gcLoginAccount(), lastRole = answer["uidInfo"][answer["lastUid"]];
    const auto played = lastRole.truthy() ? Servers::getServerById(rt::toInt(lastRole["server"])) : nullptr;
    std::vector<Servers::Item> others;
    for (const auto& server : Servers::servers()) {
        Account::listRoles(*server, played ? answer : rt::Value());
        const auto isIt = [&](const Servers::Item& other) { return isSame(server, other); };
        if (!isIt(played) && std::ranges::none_of(others, isIt)) others.push_back(server);
    }
    std::ranges::stable_sort(others, std::greater(), [](const Servers::Item& one) { return one->createTime; });
    std::vector<Group> groups;
    if (played) groups.push_back({"server_haslogin", {played}});
    if (!others.empty()) groups.push_back({played ? "server_more" : "server_list", others});
    return groups;
}

std::string openingTime(const ServerItem& server)
{
    return rt::replaceFirst(
        say("LOGIN_SERVER_INVALID"), "%d月%d日%d:%02d",
        GDate::getTsAutoChgDateName(server.createTime, GDate::STYLE_yyNianMYuedRi_hhShimmFenssMiao));
}

} // namespace

void ServersUI::show(rt::Sprite& parent, const rt::Handler<void()>& closeHandler)
{
    hide();
    closeHandler_ = closeHandler;
    picked_ = Servers::curServer();
    root_ = parts_.keep(rt::make<rt::Sprite>(), {});
    TouchObjects::add(root_.get(), NAME, "ServerUI", stageRect());
    root_->addChild(makeImage("textures/patterns/patterns1.atf", NAME, stageRect()));

    const double top = addLegend(), bottom = addButtons() - Ui::verSpace2();
    const rt::Rect sheet{0, top, Ui::stageW(), bottom - top};
    root_->addChild(makeImage("textures/patterns/patterns3.atf", NAME, sheet));
    root_->addChild(Scenery::wash(Scenery::acrossStage(), sheet));
    const auto field = rt::make<rt::Sprite>();
    field->addChild(cards_ = rt::make<rt::Sprite>());
    scroll_ = parts_.keep(ScrollArea::borrow(), {});
    scroll_->setStyle(Ui::stageW(), bottom - top, field);
    scroll_->setNoOutside(true);
    scroll_->setY(top);
    root_->addChild(scroll_);
    refreshServerList();
    parent.addChild(root_);

    Notice::addEventListener(NAME, Account::gcLoginAccountChangeEvent,
                             rt::handler(this, &ServersUI::refreshServerList));
    if (picked_) return;
    Servers::addServerChangeHandler(rt::handler(this, &ServersUI::refreshServerList));
    poll_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &ServersUI::poll), 0, firstPollMs, pollMs);
}

bool ServersUI::close()
{
    if (!root_) return false;
    const auto closed = closeHandler_;
    hide();
    closed();
    return true;
}

void ServersUI::hide()
{
    if (!root_) return;
    Notice::removeEventListener(NAME, Account::gcLoginAccountChangeEvent,
                                rt::handler(this, &ServersUI::refreshServerList));
    Servers::dltServerChangeHandler(rt::handler(this, &ServersUI::refreshServerList));
    DelayCall::dlt(std::exchange(poll_, 0));
    SelectAccount::instance().dispose();
    root_ = cards_ = nullptr;
    scroll_ = nullptr;
    parts_.giveBackAll();
    picked_ = nullptr;
    closeHandler_ = {};
}

// --- Look

double ServersUI::addLegend()
{
    const double height = Ui::px(90);
    double right = Ui::stageW() - Ui::leftGap2();
    for (std::size_t state = std::size(loads); state-- > 0;) {
        const auto word = makeText(QmTFStyle::ServerType_TF, say(loads[state].word));
        const auto dot = parts_.keep(QmImage::borrow(SvrCardButton::dotMaterialArr[state], NAME), {});
        dot->moveTo(right - word->width() - Ui::leftGap4() - dot->width(), (height - dot->height()) / 2);
        putRightOf(*word, *dot, Ui::leftGap4());
        root_->addChild(dot);
        root_->addChild(word);
        right = dot->x() - Ui::leftGap2();
    }
    return height;
}

double ServersUI::addButtons()
{
    double y = 0;
    const auto add = [&](int place, const char* word, int variant, const ButtonBase::Handler& click) {
        const auto button =
            parts_.keep(QmButton::borrow(QmButtonStyle::BtnC_V2, rt::textOf(NAME.text(), "_", word)), {});
        button->setType(variant);
        button->setText(say(word));
        button->setMouseEvtFun(click);
        const double gap = (Ui::stageW() - 2 * button->width()) / 3;
        y = Ui::stageH() - Ui::extBotH() - Ui::verSpace2() - button->height();
        button->moveTo(gap + place * (button->width() + gap), y);
        root_->addChild(button);
    };
    add(0, "btn_cancel", 1, rt::handler(this, &ServersUI::close));
    add(1, "btn_sure", 0, rt::handler(this, &ServersUI::onTouchConfirm));
    return y;
}

void ServersUI::refreshServerList()
{
    parts_.giveBackAll(listGroup);
    const double width = plateSize() * Ui::ServerButton_W(),
                 step = plateSize() * Ui::ServerButton_H() + Ui::verSpace2();
    const int perRow = std::max(int((Ui::stageW() - 2 * Ui::leftGap2()) / width), 1);
    const double gap = std::floor((Ui::stageW() - perRow * width) / (perRow + 1));
    double y = Ui::verSpace2();
    for (const auto& [title, servers] : groupServers()) {
        const auto divider = parts_.keep(SplitComponent::borrow("huawenStyle1"), listGroup);
        divider->setText(say(title));
        divider->moveTo((Ui::stageW() - divider->width()) / 2, y);
        cards_->addChild(divider);
        y += divider->height() + Ui::verSpace2();
        const int count = int(servers.size());
        const double left = gap + std::max(perRow - count, 0) * (width + gap) / 2; // a few stand in the middle
        for (int i = 0; i < count; ++i)
            addCard(servers[std::size_t(i)], left + i % perRow * (width + gap), y + i / perRow * step);
        y += (count + perRow - 1) / perRow * step + Ui::verSpace2();
    }
    if (Ui::isHorVersionClient()) // a few stand near the middle
        cards_->setY(std::max((scroll_->showHeight() - y) / 3, 0.0));
    scroll_->setItemSize(0, 0, Ui::stageW(), y);
}

void ServersUI::addCard(const Servers::Item& server, double x, double y)
{
    const bool isRunning = server->dotState != ServerDotState::MAINTENANCE;
    const auto card = parts_.keep(SvrCardButton::borrow(), listGroup);
    card->curServerItem = server;
    card->setSvr_state(server->dotState);
    card->setExtKey(rt::textOf(NAME.text(), "_", server->ids.front()));
    card->resetSvrCardBtn(rt::plainText(server->name), rt::handler(this, &ServersUI::onTouchServerBtn));
    card->resetExtKey();
    card->enlarge(plateSize());
    card->setUsersArr(server->usersObjArr);
    card->setCheck(isRunning && isSame(server, picked_));
    card->setClickEnabled(isRunning);
    card->moveTo(x, y);
    cards_->addChild(card);
}

void ServersUI::poll()
{
    if (!Servers::curServer()) return askForServers();
    DelayCall::dlt(std::exchange(poll_, 0));
    refreshServerList();
}

// --- The player

void ServersUI::onTouchServerBtn(ButtonBase& card)
{
    const auto server = static_cast<SvrCardButton&>(card).curServerItem;
    if (!Servers::isServerOpen(*server)) return FlyBox::addFlyMsg(openingTime(*server), NAME);
    if (isSame(server, Servers::curServer())) server->curUid = Servers::curServer()->curUid;
    picked_ = server;
    refreshServerList();
}

void ServersUI::onTouchConfirm()
{
    if (!picked_) return;
    const Load& load = loadOf(*picked_);
    if (load.remark) FlyBox::addFlyMsg(say(load.remark), NAME);
    if (!load.isTaken) return;
    Servers::setCurServer(picked_, false);
    close();
}

} // namespace game
