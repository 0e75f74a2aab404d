/*
 * Moves the client between login and game and ends the program. setReady opens the way for
 * showMap, which marks the player as in the game; logout undoes this and leads back to the "Login"
 * section. Screens are reached through ApplicationShell, so this code does not depend on them. The
 * rest compares versions, wipes stored files and takes over channel settings.
 */
#include "basic/Application.h"

#include "ane/kivpubfun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/ApplicationShell.h"
#include "basic/LoginProgress.h"
#include "basic/Logout.h"
#include "basic/account/Account.h"
#include "basic/language/SetLanguage.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/verifying/Verifying.h"
#include "core/Sections.h"
#include "manager/TalkingDataManager.h"
#include "manager/TalkingdataTrackManager.h"
#include "runtime/app/App.h"
#include "runtime/io/File.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "stream/StreamManager.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/data/Base64.h"
#include "utils/server/Servers.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

#include <cerrno>

namespace game {

const rt::Key Application::LOG_OUT{"Application_Log_Out"};

namespace {

using Shell = ApplicationShell;

// What a wipe takes out of the storage directory, in this order. The pack of downloads stays: without its index all of
// it counts as free.
constexpr std::string_view DEL_DIR_ARR[]{"cfgs",     "userData", "res",       "kivObj",
                                         "textures", "buff.obj", "ggVer.xxx", "bytesBuff.bytes"};

// isReady stays true through a logout, while isInGame is cleared by it and set again by showMap.
bool isReady = false, isInGame = false;

void sayFarewell() { Shell::setRoleData(Shell::EXITS); }

// Runs after the progress display has gone, and only when the player has just entered the game.
void onProgressHidden()
{
    if (Verifying::isShowCreateGen() && !UIdentity::instance().getCustMasterGenKey())
        return; // the main window lets him make one first
    if (Sections::isJumpBackExist("FightShowA") || Sections::isJumpBackExist("SLGBattle"))
        return; // a fight goes on, and the film would cover it
    Application::showEnterGameMove();
}

// Later parts count less: 1.3.4 is 1340. What is no number makes all behind it count as 0.
std::int32_t weightOf(std::string_view ver)
{
    const auto parts = rt::split(ver, ".");
    std::int32_t sum = 0;
    double weight = 10;
    // Goes from the last part to the first with weights 10, 100, 1000: 1.3.4 grows from 40 to 340
    // to 1340. In 1.x.4 the x makes the sum no number, toInt turns that into 0, and the 1 brings
    // it to 1000. Because the weights start at the end, two versions compare part by part only if
    // they have equally many parts.
    for (auto part = parts.rbegin(); part != parts.rend(); ++part, weight *= 10)
        sum = rt::toInt(sum + rt::toNumber(std::string_view(*part)) * weight);
    return sum;
}

rt::Subscribers<>& workAtLogout()
{
    // Never destroyed, so it stays usable while the program shuts down.
    static auto& all = *new rt::Subscribers<>("Logout");
    return all;
}

} // namespace

// --- In the game

bool Application::isLogin() { return isInGame; }

void Application::setReady() { isReady = true; }

bool Application::showMap(const rt::Value& mapActArr, bool enterGame)
{
    // Nothing is touched before setReady, and the caller learns from false that no map was shown.
    if (!isReady) return false;
    Shell::hideProgress(enterGame ? rt::Handler<void()>(rt::handler(&onProgressHidden)) : nullptr);
    Shell::resetMainWindow(mapActArr, enterGame);
    isInGame = true;
    return true;
}

void Application::showEnterGameMove()
{
    const rt::Value setting = Cookie::basic()["enterGameAniOpen"];
    // A setting that was never stored counts as on.
    const bool isWanted = setting.isNothing() || rt::looseEquals(setting, 1);
    if (Verifying::isShowEnterMoveAni() && isWanted)
        Shell::showEnterGameMove();
    else
        SoundManager::instance().PlaySound("sou_luosheng");
}

void Application::backToGameMainWindow()
{
    // Without a player in the game there is no main window to go back to, so the call does
    // nothing.
    if (isLogin()) Shell::resetMainWindow(rt::array(), false);
}

void Application::talkingDataUpdate(bool isYJ)
{
    const auto& server = Servers::curServer();
    // Before a server is chosen the zone name is sent empty. The role level sent is the result of
    // ownCityNumFun.
    TalkingDataManager::instance().setRoleData(
        rt::record({{"roleId", UserData::uid()},
                    {"account", UserData::account()},
                    {"zoneName", server ? server->name : ""},
                    {"roleLevel", MissConditionFun::instance().ownCityNumFun()}}));
    if (isYJ) Shell::setRoleData(Shell::CHANGED);
    TalkingdataTrackManager::instance().onLogin(UserData::uid());
}

// --- Out of it

void atNextLogout(const rt::Handler<void()>& work) { workAtLogout().add(work); }

void Application::logout()
{
    LoginProgress::clear();
    // The notice goes out while the player's data still exist, so listeners can read or save them;
    // the steps below take them away.
    Notice::dispatchEvent(LOG_OUT);
    StreamManager::instance().Close();
    Account::clear();
    // Cleared before the sections close, so a section that calls backToGameMainWindow while
    // closing does not bring the main window back.
    isInGame = false;
    Sections::disposeSectionList();
    Shell::clearMainWindow();
    UsrDtSystem::instance().dispose();
    Shell::clearModuleChecks();
    // The list is replaced before its work is called. Each piece of work thus runs once, and what
    // it registers through atNextLogout waits for the logout after this one.
    std::exchange(workAtLogout(), rt::Subscribers<>("Logout")).call();
    Sections::actSection("Login", {}, NAME);
}

void Application::exit()
{
    // Added before anything asks the app to end, so the farewell is in place when the exiting
    // event comes.
    rt::App::instance().addEventListener(rt::App::exiting, rt::handler(&sayFarewell));
    if (ApplicationConfigure::PLANT_FORM == "ios") {
        kivpubfun::tryCall("kivExit");
        rt::App::instance().exit();
    }
    // The channel may handle the exit itself; the app ends directly only if it does not.
    if (!Shell::exitByChannel()) rt::App::instance().exit();
}

void Application::forceSetGameLanguage(const std::string& language)
{
    SetLanguage::store(language);
    exit();
}

void Application::forceClearStoreDir()
{
    rt::App::instance().leaveUnsaved(); // or the end of the program would write the player's data back
    for (const auto name : DEL_DIR_ARR) {
        const rt::File entry = rt::File::storage().inside(name);
        // A failure is only logged, and the entries after it are still removed.
        if (!entry.removeTree())
            Log::pushLogToNet(rt::textOf("强制删除存储目录文件错误", entry.path(), std::strerror(errno)));
    }
    Cookie::forceClearClientCookie();
}

// --- The build

bool Application::checkVerValid(std::string_view ver)
{
    // An empty version asks for nothing, and an equal one passes. A client at 1.3.4 (1340) fails
    // against 1.3.5 (1350).
    return ver.empty() || weightOf(ApplicationConfigure::CLIENT_VER) >= weightOf(ver);
}

void Application::refreshPackInfo()
{
    const rt::Value channels = GConDtSystem::instance().getConfigData("packInfo");
    // Values arrive in Base64, except null, which is stored as null. Keys that the server does not
    // mention keep their present value.
    for (const auto& [key, value] : channels[Channel::source()].entries())
        Channel::sourceObj().set(key, value.isNull() ? value : Base64::decodeString(rt::toText(value)));
}

} // namespace game
