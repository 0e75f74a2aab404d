#include "sections/login/Login.h"

#include "basic/Application.h"
#include "basic/language/Say.h"
#include "component/CompanyLogo.h"
#include "runtime/display/TextMarkup.h"
#include "sections/login/LoginRequests.h"
#include "sections/login/ui/LoginAccountUI.h"
#include "sections/login/ui/LoginMainUI.h"
#include "sections/login/ui/SelectAccount.h"
#include "sections/login/ui/ServersUI.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/resource/CheckUpdataResource.h"
#include "sections/resource/ResourceDownloadWindwo.h"
#include "utils/Channel.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"

namespace game {

const rt::Key Login::NAME{"Login"};

namespace {

constexpr auto loginMusic = "sec_login";
constexpr int logoFadesMs = 500, musicFadesMs = 3000, nextCheckMs = 5000;
constexpr double musicVolume = 0.7;

} // namespace

void Login::showFun()
{
    ModWinBase::showFun();
    CompanyLogo::hide(logoFadesMs);
    askForServers();
    LoginMainUI::instance().show(*topSprite(), rt::handler(this, &Login::loginHandler));
    SoundManager::instance().PlayBgm(loginMusic, {}, musicFadesMs, musicVolume);
    checkResUpdate();
}

void Login::hideFun()
{
    if (endPause()) ResourceDownloadWindwo::instance().hide();
    LoginRequests::instance().clear();
    ServersUI::instance().hide();
    LoginAccountUI::instance().hide(true);
    LoginMainUI::instance().hide(true);
    SoundManager::instance().StopBgm(false, musicFadesMs);
    ModWinBase::hideFun();
}

void Login::resetHeadIcon()
{
    LoginMainUI::instance().refreshHeadIcon();
    LoginAccountUI::instance().refreshHeadIcon();
}

bool Login::tryDoEscapeEvtFun()
{
    if (SelectAccount::instance().cancel() || ServersUI::instance().close() || LoginAccountUI::instance().close())
        return true;
    if (!Channel::sourceObj()["loginQuit"].truthy()) return false;
    MsgBox::ask(NAME, {.text = say("login_quit"), .confirm = {rt::handler(&Application::exit)}});
    return true;
}

// --- Its files. Nobody gets past the download window without them.

void Login::checkResUpdate(const rt::Handler<void()>& callback)
{
    const bool wasPaused = endPause();
    logincallback_ = callback;
    hasFiles_ = !CheckUpdataResource::checkModuleResource("before_login", rt::handler(this, &Login::chechkResCallback),
                                                          say("updateModule_tip1"));
    if (!hasFiles_) return;
    if (wasPaused) ResourceDownloadWindwo::instance().hide();
    callback();
}

void Login::chechkResCallback(int code)
{
    hasFiles_ = code == CheckUpdataResource::SUCCESS;
    if (hasFiles_) return logincallback_();
    Log::pushLogToNet("跟新资源失败了哦……");
    if (!showing()) return;
    pause_.emplace();
    auto& window = ResourceDownloadWindwo::instance();
    window.show(*View::getContainByKey("topSprite"), say("updateModule_tip1")); // a quick failure came before it
    window.setHeld(true);
    nextCheck_ =
        DelayCall::addTimeEvtFun(NAME, rt::handler(this, [this] { checkResUpdate(logincallback_); }), 1, nextCheckMs);
}

bool Login::endPause()
{
    if (!pause_) return false;
    DelayCall::dlt(std::exchange(nextCheck_, 0));
    ResourceDownloadWindwo::instance().setHeld(false);
    pause_.reset();
    return true;
}

// --- Into the game

void Login::loginHandler(bool result, const std::string& text, const std::string& account, const std::string& password)
{
    if (!text.empty()) return FlyBox::addFlyMsg("登录失败: " + rt::plainText(text), NAME);
    if (!result) return;
    account_ = account;
    psw_ = password;
    eachFrame(rt::handler(this, &Login::enterGame));
    enterGame();
}

// Not before a question that has opened meanwhile is answered: only the current screen can be closed.
void Login::enterGame()
{
    if (!hasFiles_ || !Sections::clearSection(NAME, true)) return;
    UserData::setUser(rt::toText(Servers::curServer()->ids.front()), Account::uid(), account_, psw_);
}

} // namespace game
