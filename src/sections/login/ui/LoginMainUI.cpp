#include "sections/login/ui/LoginMainUI.h"

#include "ane/FacebookLoginAne.h"
#include "ane/GoogleLoginAne.h"
#include "ane/WnLoginAne.h"
#include "basic/Application.h"
#include "basic/language/Say.h"
#include "basic/stream/StreamWrapper.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "loginAndPay/LoginPay.h"
#include "runtime/app/Device.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "sections/login/LoginBack.h"
#include "sections/login/LoginRequests.h"
#include "sections/login/ui/LoginAccountUI.h"
#include "sections/login/ui/SelectAccount.h"
#include "sections/login/ui/ServersUI.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "stream/StreamManager.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/view/View.h"

namespace game {

const rt::Key LoginMainUI::NAME{"LoginMainUI"};

namespace {

using Ui = UiBaseConfig;
using rt::Value;

constexpr int delayedStartMs = 500, settingsTries = 3;
constexpr int tickMs = 100, unseenTicks = 15, fadeTicks = 24;
constexpr double reviewLift = 100, reviewCornerLift = 120; // room for the legal lines of such builds

std::string setting(const rt::Key& key) { return rt::toText(Channel::sourceObj()[key].orElse("")); }
bool isSet(const rt::Key& key) { return Channel::sourceObj()[key].truthy(); }
void tell(const std::string& text) { FlyBox::addFlyMsg(text, LoginMainUI::NAME); }

Value rememberedUser()
{
    const auto& server = Servers::curServer();
    return server ? Cookie::getLastLoginUser(server->ids, true) : Cookie::getLastLoginUser();
}

bool isGuest(const Value& user) { return Account::isAccountAutoCreate(user["account"].text()); }

void dressQuickButton(QmButton& button, bool isRemembered)
{
    const bool isReview = Verifying::isHaiwaiModify();
    button.setText(isReview && isSet("quickInL") ? setting("quickInL")
                                                 : say(isRemembered ? "login_quickEnter" : "login_quickLogin"));
    const std::string channel = setting("qudao");
    button.setType(channel != "tavin" && (channel == "lintor" || isReview) ? 2 : 0);
}

void repair()
{
    Application::forceClearStoreDir();
    Application::exit();
}

void openBillboardPage()
{
    const Value& list = Servers::serversObj();
    const std::string address(list["billboardURL"].text());
    if (address.empty()) return;
    if (list["billboardNative"].truthy())
        Sections::show("WebView", LoginMainUI::NAME, rt::record({{"url", address}}));
    else
        rt::Device::instance().openAddress(address);
}

} // namespace

// --- The start

void LoginMainUI::show(rt::Sprite& parent, const Account::Handler& loginHandler)
{
    if (!loginHandler) return;
    loginHandler_ = loginHandler;
    if (!base_) initBack();
    setBtnVisible(true);
    refreshUI(false);
    parent.addChild(base_);
    rt::App::instance().cancel(delayedStart_);
    delayedStart_ = rt::App::instance().after(delayedStartMs, rt::handler(this, &LoginMainUI::delayLogin));
}

void LoginMainUI::hide(bool dispose)
{
    if (!base_) return;
    rt::App::instance().cancel(std::exchange(delayedStart_, 0));
    base_->removeFromParent();
    if (!dispose) return;
    Servers::dltServerChangeHandler(rt::handler(this, &LoginMainUI::onServerChange));
    DelayCall::dlt(std::exchange(fade_, 0));
    SelectAccount::instance().dispose();
    LoginBack::instance().remove();
    parts_.giveBackAll();
    base_ = controls_ = mainGroup_ = subGroup_ = nullptr;
    serverCard_ = nullptr;
    lastuid_ = nullptr;
    guest_ = nullptr;
    quickEnters_.reset();
    loginHandler_ = {};
}

void LoginMainUI::initBack()
{
    for (auto* group : {&base_, &controls_, &mainGroup_, &subGroup_})
        *group = rt::make<rt::Sprite>();
    LoginBack::instance().init(*base_);
    base_->addChild(controls_);
    base_->addChild(subGroup_);
    controls_->addChild(mainGroup_);
    serverCard_ = rt::make<ServerCard>(NAME, rt::handler(this, &LoginMainUI::onTouchServerBtn));
    mainGroup_->addChild(serverCard_);
    mainGroup_->setAlpha(0);
    ticks_ = 0;
    fade_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &LoginMainUI::mainLoop), 0, 0, tickMs);

    guest_ = rt::make<GuestLogin>(NAME, loginHandler_);
    Servers::addServerChangeHandler(rt::handler(this, &LoginMainUI::onServerChange));
    if (!std::exchange(hasAskedForSettings_, true)) askForQuickSettings(settingsTries);
    cookieLogin();
}

void LoginMainUI::cookieLogin()
{
    if (!base_ || !Servers::curServer()) return;
    const Value user = rememberedUser();
    if (user["account"].truthy()) {
        if (StreamWrapper::instance().isActive) LoginRequests::instance().probe(user);
        return;
    }
    if (!isSet("autoLogin")) return;
    const Value given = LoginPay::sdkAccountObj();
    if (!given["account"].truthy() || !given["psw"].truthy())
        return void(LoginPay::ActCallBack = rt::handler(this, &LoginMainUI::cookieLogin));
    LoginRequests::instance().probe(
        rt::record({{"account", given["account"]}, {"password", given["psw"]}, {"extObj", given["extObj"]}}));
}

// They stand beside the list of servers, and count from the next time that the button is made.
void LoginMainUI::askForQuickSettings(int triesLeft)
{
    const auto& lists = ApplicationConfigure::GET_SERVER_URLS;
    if (triesLeft == 0 || lists.empty()) return;
    const std::string& list = lists[std::size_t(settingsTries - triesLeft) % lists.size()];
    const auto take = [this, triesLeft](const NetAnswer& answer) {
        const Value settings = rt::attempt([&] { return rt::json::parse(answer.text); }, Value());
        if (!answer.ok || !settings.isRecord()) return askForQuickSettings(triesLeft - 1);
        for (const rt::Key key : {"quickSelf", "quickInL"})
            if (settings.has(key)) Channel::sourceObj().set(key, settings[key]);
    };
    Net::addRequest({.address = list.substr(0, list.rfind('/')) + "/quickLogin",
                     .form = rt::record({{"source", Channel::source()}})},
                    NetDataType::TEXT, rt::handler(this, take));
}

void LoginMainUI::delayLogin()
{
    const Value& list = Servers::serversObj();
    if (list["billboard"].truthy() && !std::exchange(hasShownBillboard_, true))
        return MsgBox::ask(NAME, {.text = rt::toText(list["billboard"]),
                                  .buttons = QmBtnPm::getAtsBtnsFromObjs(list["btnArr"]),
                                  .answer = rt::handler(&openBillboardPage)});
    if (std::exchange(isStartLogin, false)) onTouchAccountBtn();
}

void LoginMainUI::mainLoop()
{
    mainGroup_->setAlpha(std::clamp(double(++ticks_ - unseenTicks) / fadeTicks, 0.0, 1.0));
    if (ticks_ > unseenTicks + fadeTicks) DelayCall::dlt(std::exchange(fade_, 0));
}

// --- Look

// A list without any server changes nothing: to build the screen anew would ask for it again at once, without end.
void LoginMainUI::refreshServerHandler(bool ok)
{
    if (!ok || !base_ || !Servers::curServer()) return;
    cookieLogin();
    refreshUI(false);
}

void LoginMainUI::refreshUI(bool firstUI)
{
    const Value user = firstUI ? Value() : rememberedUser();
    lastuid_ = nullptr;
    parts_.giveBackAll();
    addStack(user.truthy());
    addCorners(user);
    if (!Servers::curServer()) return askForServers(rt::handler(this, &LoginMainUI::refreshServerHandler));

    refreshHeadIcon();
    const bool lacksPassword = user["account"].truthy() && !user["password"].truthy();
    if (lacksPassword && !isGuest(user) && controls_->visible()) onTouchAccountBtn(); // a guest could type none
}

rt::Ref<QmButton> LoginMainUI::addButton(rt::Sprite& parent, const rt::Key& style, std::string_view key,
                                         const ButtonBase::Handler& click)
{
    const auto button = parts_.keep(QmButton::borrow(style, rt::textOf(NAME.text(), "_", key)), {});
    button->setMouseEvtFun(click);
    parent.addChild(button);
    return button;
}

void LoginMainUI::addStack(bool isRemembered)
{
    const struct
    {
        bool isOffered;
        const char* key;
        std::string caption;
        void (LoginMainUI::*click)();
    } ways[]{
        {!isSet("hwx"), "wxBtn", say("login_wxLogin"), &LoginMainUI::onTouchWxBtn},
        {isSet("facebook"), "facebookBtn", "facebook登录", &LoginMainUI::onTouchFacebookBtn},
        {isSet("google"), "googleBtn", "google登录", &LoginMainUI::onTouchGoogleBtn},
        {true, "login_accountLogin", say("login_accountLogin"), &LoginMainUI::onTouchAccountBtn},
    };
    double y = serverCard_->height() + Ui::verSpace1();
    const auto stack = [&](QmButton& button) {
        button.moveTo(-button.width() / 2, y + Ui::verSpace2());
        y = button.y() + button.height();
    };
    for (const auto& [isOffered, key, caption, click] : ways) {
        if (!isOffered || isRemembered || !Channel::isKiv()) continue;
        const auto button = addButton(*mainGroup_, QmButtonStyle::BtnB_V2, key, rt::handler(this, click));
        button->setType(1);
        button->setText(caption);
        stack(*button);
    }

    const bool hasCaption = isSet("quickSelf");
    const auto quick = addButton(*mainGroup_, hasCaption ? QmButtonStyle::BtnA_V2 : QmButtonStyle::Btn_A_kuaisu,
                                 "quick", rt::handler(this, &LoginMainUI::onTouchQuickBtn));
    if (!quickEnters_) quickEnters_ = isRemembered;
    if (hasCaption) dressQuickButton(*quick, *quickEnters_);
    stack(*quick);

    const double lift =
        rt::finiteOr(Channel::sourceObj()["loginBotH"], 0) + (BanHaoVerifying::isBanHaoClient() ? reviewLift : 0);
    mainGroup_->moveTo(Ui::stageW() / 2.0, Ui::stageH() - Ui::extBotH() - Ui::px(lift + 100) - y);
}

void LoginMainUI::addCorners(const Value& user)
{
    const double edge = Ui::leftGap3(), right = Ui::stageW() - edge;
    const double bottom =
        Ui::stageH() - Ui::extBotH() - edge - Ui::px(BanHaoVerifying::isBanHaoClient() ? reviewCornerLift : 0);
    const auto addLine = [&](const std::string& text) {
        const auto line = parts_.keep(QmTextfield::borrow(QmTFStyle::Landing_TF), {});
        line->setText(text);
        controls_->addChild(line);
        return line;
    };

    const auto button =
        addButton(*controls_, QmButtonStyle::RepairTF_Btn, "repair", rt::handler(this, &LoginMainUI::repaireClientMsg));
    button->setText("修复客户端");
    button->moveTo(edge, edge);
    const auto version = addLine(std::string(ApplicationConfigure::CLIENT_VER_show));
    version->moveTo(right - version->width(), edge);

    if (Channel::isKiv() && user.truthy()) {
        const auto link =
            addButton(*controls_, QmButtonStyle::Btn_QieHuan, "switch", rt::handler(this, [this] { refreshUI(true); }));
        link->moveTo(right - link->width(), bottom - link->height());
    }
    const auto& server = Servers::curServer();
    if (!server || !user.truthy() || !std::ranges::count(server->ids, rt::toInt(user["serverID"]))) return;
    lastuid_ = addLine(rt::textOf(say("login_account"), user["uid"]));
    lastuid_->moveTo(edge, bottom - lastuid_->height());
    if (server->curUid.empty()) server->curUid = user["uid"].text();
}

void LoginMainUI::refreshHeadIcon()
{
    if (!base_) return;
    serverCard_->refresh();
    const Value roles = Servers::curServer() ? Servers::curServer()->usersObjArr : Value();
    if (lastuid_ && roles.size() > 0) lastuid_->setText(rt::textOf(say("login_account"), roles[0]["uid"]));
}

// --- The player

void LoginMainUI::onTouchQuickBtn()
{
    if (!LoginRequests::instance().needServer()) return;
    if (!Channel::isKiv()) return logInByChannel();
    const Value user = Cookie::getLastLoginUser();
    if (!user["account"].truthy() || isGuest(user)) return guest_->enter();
    if (!user["password"].truthy()) return onTouchAccountBtn();
    LoginRequests::instance().submit(rt::handler(this, [this, user] {
        if (StreamManager::instance().status() == StreamManager::STATUS_LOGIN_ACCOUNT)
            return Account::directLogin(loginHandler_);
        Account::loginWithAccount(loginHandler_, rt::toText(user["account"]), rt::toText(user["password"]),
                                  {.extObj = user["extObj"]});
    }));
}

void LoginMainUI::onTouchAccountBtn()
{
    if (!Channel::isKiv()) return logInByChannel();
    if (!isGuest(rememberedUser()) && !GuestLogin::isKnown()) return openAccountDialog();
    MsgBox::ask(
        NAME, {.text = say("login_dropQuickAccount"), .confirm = {rt::handler(this, &LoginMainUI::openAccountDialog)}});
}

void LoginMainUI::openAccountDialog()
{
    if (!base_) return;
    setBtnVisible(false);
    LoginAccountUI::instance().show(NAME, LoginAccountUI::TYPE_ACCOUNT_LOGIN, *subGroup_, loginHandler_,
                                    rt::handler(this, [this] { onDialogClosed(true); }));
}

void LoginMainUI::onTouchServerBtn()
{
    if (!Servers::curServer()) askForServers(rt::handler(this, &LoginMainUI::refreshServerHandler));
    if (SelectAccount::instance().isShow()) return;
    setBtnVisible(false);
    if (LoginRequests::instance().probeIfOther(Cookie::getLastLoginUser(), {.isCreate = false}) && Servers::curServer())
    {
        Servers::curServer()->usersObjArr = rt::array();
        refreshHeadIcon();
    }
    ServersUI::instance().show(*subGroup_, rt::handler(this, [this] { onDialogClosed(false); }));
}

void LoginMainUI::onDialogClosed(bool isCreate)
{
    setBtnVisible(true);
    LoginRequests::instance().probeIfOther(Cookie::getLastLoginUser(), {.isCreate = isCreate});
}

void LoginMainUI::repaireClientMsg()
{
    MsgBoxV1::ask(NAME,
                  {.text = say("Client_Repair"), .speaker = MsgPm::getNoneGen(), .confirm = {rt::handler(&repair)}});
}

// --- Accounts of others

void LoginMainUI::onTouchWxBtn()
{
    if (ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP) return tell("当前设备不具备微信登录功能.");
    WnLoginAne::instance().load(setting("wxAppid"), setting("wxAppkey"),
                                rt::handler(this, &LoginMainUI::wxloginCallBack));
}

void LoginMainUI::onTouchFacebookBtn()
{
    FacebookLoginAne::instance().load(setting("facebookId"), rt::handler(this, &LoginMainUI::wxloginCallBack));
}

void LoginMainUI::onTouchGoogleBtn()
{
    GoogleLoginAne::instance().load(setting("googleKey"), rt::handler(this, &LoginMainUI::wxloginCallBack));
}

void LoginMainUI::wxloginCallBack(int code, const std::string& id, const std::string& nick, const std::string& type)
{
    if (code != 0 || id.empty()) return tell(id);
    LoginPay::ActCallBack = rt::handler(this, &LoginMainUI::loginCallBack);
    LoginPay::ActComplete(LoginPay::Success, rt::record({{"uin", id}}), rt::record({{"nick", nick}, {"type", type}}));
}

void LoginMainUI::logInByChannel()
{
    LoginPay::ActCallBack = rt::handler(this, &LoginMainUI::loginCallBack);
    LoginPay::login();
}

void LoginMainUI::loginCallBack(const Value& result)
{
    if (result.isNothing()) return tell("未获得登录账号密码.");
    if (!base_ || !Servers::curServer()) return;
    LoginRequests::instance().submit(rt::handler(this, [this, result] {
        Account::registerAccount(loginHandler_, std::string(result["account"].text()),
                                 std::string(result["psw"].text()), {.extObj = result["extObj"]});
    }));
}

} // namespace game
