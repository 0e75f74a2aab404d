#include "sections/login/Login.h"

#include "basic/Application.h"
#include "basic/ApplicationConfigure.h"
#include "basic/Channel.h"
#include "basic/language/Languages.h"
#include "component/CompanyLogo.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "sections/login/LoginBack.h"
#include "sections/login/ServersUI.h"
#include "sections/message/MsgBox.h"
#include "utils/Cookie.h"
#include "utils/sound/SoundManager.h"
#include "utils/text/InputText.h"
#include "utils/user/UserData.h"

namespace game {

const rt::Key Login::NAME{"Login"};

namespace {

using Ui = UiBaseConfig;

constexpr auto music = "sec_login";
constexpr int logoFadesMs = 500, musicFadesMs = 3000;
constexpr double musicVolume = 0.7;
constexpr int patienceMs = 10'000; // Account forgets a request after as long
constexpr int longestName = 64;    // characters, of passwords too
constexpr int red = 0, blue = 3;   // variants of the buttons

// The panel in pixels of the design. It is the same on every stage: a low one, below the painted city.
constexpr double panelWidth = 760, panelHeight = 318;
constexpr rt::Rect accountPlace{42, 66, 330, 66}, passwordPlace{388, 66, 330, 66}, registerPlace{42, 200, 264, 78},
    enterPlace{322, 200, 396, 78};
constexpr double messageY = 150, fromBottom = 0.045; // of the stage's height

// On the slimmest phones the panel is as wide as the stage.
double fitted(double pixels) { return std::min(Ui::px(pixels), pixels * Ui::stageW() / panelWidth); }
rt::Rect fitted(const rt::Rect& place)
{
    return {fitted(place.x), fitted(place.y), fitted(place.width), fitted(place.height)};
}

std::string textOf(const rt::Value& value) { return rt::toText(value.orElse("")); }

void askForServers() { Servers::refreshServers(Channel::source(), ApplicationConfigure::CLIENT_VER); }

} // namespace

// --- Steps of the window

void Login::initUiFun()
{
    ModWinBase::initUiFun();
    root_ = keep(rt::make<rt::Sprite>());
    topSprite()->addChild(root_);
    LoginBack::instance().init(*root_);
    addPanel();
    recallAccount();
}

void Login::disposeUiFun()
{
    ServersUI::instance().hide();
    LoginBack::instance().remove();
    account_ = password_ = nullptr;
    root_ = panel_ = nullptr;
    ModWinBase::disposeUiFun();
}

void Login::showFun()
{
    ModWinBase::showFun();
    CompanyLogo::hide(logoFadesMs);
    askForServers();
    refreshServer();
    SoundManager::instance().PlayBgm(music, {}, musicFadesMs, musicVolume);
}

void Login::hideFun()
{
    end();
    InputText::hide();
    SoundManager::instance().StopBgm(false, musicFadesMs);
    ModWinBase::hideFun();
}

void Login::initEvtFun()
{
    ModWinBase::initEvtFun();
    Servers::addServerChangeHandler(rt::handler(this, &Login::refreshServer));
    atEnd([this] { Servers::dltServerChangeHandler(rt::handler(this, &Login::refreshServer)); });
    listen(InputText::INPUT_TABCOMPLETE, rt::handler(this, &Login::onTab));
    listen(InputText::INPUT_COMPLETE, rt::handler(this, &Login::onEnterKey));
}

// --- Look

void Login::addPanel()
{
    panel_ = rt::make<rt::Sprite>();
    panel_->moveTo((Ui::stageW() - fitted(panelWidth)) / 2,
                   Ui::stageH() * (1 - fromBottom) - Ui::extBotH() - fitted(panelHeight));
    root_->addChild(panel_);
    const auto back = keep(WinBack::borrow());
    back->resetWinBack(fitted(panelWidth), fitted(panelHeight));
    panel_->addChild(back);

    const auto field = [this](const char* key, const char* hint, bool isPassword, const rt::Rect& place) {
        const auto one = keep(TextBox::borrow());
        one->resetBox(NAME, QmTFStyle::ServerStatus_TF, place.width, place.height,
                      {.key = key,
                       .maxChars = longestName,
                       .hint = Languages::getLanguage(hint),
                       .isPassword = isPassword,
                       .onChange = rt::handler(this, &Login::refreshEnter)});
        one->moveTo(place.x, place.y);
        panel_->addChild(one);
        return one;
    };
    account_ = field("account", "login_account11", false, fitted(accountPlace));
    password_ = field("password", "login_password", true, fitted(passwordPlace));
    register_ = addButton("register", blue, fitted(registerPlace), &Login::registerAccount);
    register_->setText(Languages::getLanguage("login_regAndLogin"));
    enter_ = addButton("enter", red, fitted(enterPlace), &Login::enter);

    message_ = keep(QmTextfield::borrow(QmTFStyle::Proper_TF1));
    message_->setY(fitted(messageY));
    panel_->addChild(message_);

    server_ = keep(SvrCardButton::borrow()); // it hangs over the panel's upper edge
    server_->setExtKey("Login_server");
    server_->resetSvrCardBtn("", rt::handler(this, &Login::openServers));
    server_->setIsHuanQu(true);
    server_->resetExtKey();
    server_->moveTo((fitted(panelWidth) - server_->width()) / 2, -server_->height() * 0.42);
    panel_->addChild(server_);
}

rt::Ref<QmButton> Login::addButton(const char* key, int color, const rt::Rect& place, void (Login::*click)())
{
    const auto button = keep(QmButton::borrow(QmButtonStyle::BtnC_V2, NAME.text() + "_" + key));
    button->setType(color);
    button->setBkWidth(place.width);
    button->setBkHeight(place.height);
    button->moveTo(place.x, place.y);
    button->setMouseEvtFun(rt::handler(this, click));
    panel_->addChild(button);
    return button;
}

// The made-up name of a guest tells him nothing: for him the fields stay empty.
void Login::recallAccount()
{
    const rt::Value last = Cookie::getLastLoginUser();
    const Account::Credentials known{textOf(last["account"]), textOf(last["password"])};
    isKnownGuest_ = GuestLogin::isKnown();
    guest_ = rt::make<GuestLogin>(NAME, rt::handler(this, &Login::begin), rt::handler(this, &Login::loginHandler));
    account_->setText(isKnownGuest_ ? "" : known.account);
    password_->setText(isKnownGuest_ ? "" : known.password);
    refreshEnter();
}

void Login::refreshServer()
{
    const auto& server = Servers::curServer();
    server_->setSvrName(server ? rt::plainText(server->name) : Languages::getLanguage("login_notSelected"));
    server_->setSvr_state(server ? server->dotState : ServerDotState::MAINTENANCE);
}

// Who names no account begins at once.
void Login::refreshEnter()
{
    const bool isGuest = account_->text().empty(), isNew = isGuest && !isKnownGuest_;
    enter_->setText(Languages::getLanguage(isNew ? "login_quickLogin" : "login_quickEnter"));
    if (!patience_)
        say(Languages::getLanguage(isNew ? "login_hintNew" : isGuest ? "login_hintGuest" : "login_hintAccount"));
}

void Login::say(const std::string& text, bool isFailure)
{
    message_->setType(isFailure ? 3 : 4);
    message_->setText(text);
    message_->setX((fitted(panelWidth) - message_->width()) / 2);
}

// --- The player

bool Login::tryDoEscapeEvtFun()
{
    if (ServersUI::instance().isShown()) {
        ServersUI::instance().hide();
        return true;
    }
    if (!Channel::sourceObj()["loginQuit"].truthy()) return false;
    MsgBox::addConfirmMsg(Languages::getLanguage("login_quit"), NAME, "", rt::handler(&Application::exit));
    return true;
}

void Login::openServers()
{
    InputText::hide();
    if (!Servers::curServer()) askForServers();
    ServersUI::instance().show(*root_);
}

void Login::onTab()
{
    const auto next = account_->inputState() ? password_ : account_;
    InputText::hide();
    next->startInput();
}

void Login::onEnterKey()
{
    InputText::hide();
    enter();
}

void Login::enter()
{
    if (account_->text().empty()) return guest_->enter();
    if (!isKnownGuest_) return logIn();
    // Nothing else leads back to the player that he has here. To register would take him along.
    MsgBox::addConfirmMsg(Languages::getLanguage("login_dropQuickAccount"), NAME, "", rt::handler(this, &Login::logIn));
}

void Login::logIn()
{
    if (begin())
        Account::loginWithAccount(rt::handler(this, &Login::loginHandler), account_->text(), password_->text());
}

void Login::registerAccount()
{
    if (account_->text().empty()) return say(Languages::getLanguage("login_inputAccountAndPasword"), true);
    if (begin()) Account::registerAccount(rt::handler(this, &Login::loginHandler), account_->text(), password_->text());
}

// --- The request under way

// False when it cannot be made, and the player knows why.
bool Login::begin()
{
    InputText::hide();
    if (patience_) return false;
    if (!Servers::curServer()) {
        askForServers();
        say(Languages::getLanguage("login_getServerInfoError"), true);
        return false;
    }
    if (account_->text().empty() != password_->text().empty()) {
        say(Languages::getLanguage("login_inputAccountAndPasword"), true);
        return false;
    }
    for (const auto& button : {enter_, register_})
        button->setClickEnabled(false);
    patience_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &Login::onPatienceOver), 1, patienceMs);
    say(Languages::getLanguage("login_onTheWay"));
    return true;
}

void Login::end()
{
    DelayCall::dlt(std::exchange(patience_, 0));
    for (const auto& button : {enter_, register_})
        button->setClickEnabled(true);
    refreshEnter();
}

void Login::onPatienceOver()
{
    end();
    say(Languages::getLanguage("login_noAnswer"), true);
}

void Login::loginHandler(bool result, const std::string& text, const std::string& account, const std::string& password)
{
    end();
    if (!result || !text.empty()) {
        if (!text.empty()) say(Languages::getLanguage("login_failed") + rt::plainText(text), true);
        return;
    }
    Sections::hide(NAME, NAME, true);
    const int server = Servers::curServer()->ids.front();
    UserData::setUser(rt::toText(server), Account::uid(), account, password);
}

} // namespace game
