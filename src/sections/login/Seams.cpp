#include "basic/Application.h"
#include "basic/ApplicationShell.h"
#include "basic/account/SessionShell.h"
#include "basic/net/logic/PushNotices.h"
#include "core/SectionHelp.h"
#include "sections/Screens.h"
#include "sections/login/Login.h"
#include "sections/login/ui/SelectAccount.h"
#include "sections/progressBar/ProgressBar.h"
#include "sections/resource/CheckUpdataResource.h"
#include "sections/versionupdate/VersionUpdate.h"

namespace game {

namespace {

bool isProgressShown() { return ProgressBar::instance().show(); }
void refreshProgressMsg(const std::string& text) { ProgressBar::instance().refreshMsg(text); }
void showProgress(double percent, const std::string& text, int frames)
{
    ProgressBar::showProgress(Application::NAME, percent, text, frames);
}
void hideProgress(const rt::Handler<void()>& hidden) { ProgressBar::hideProgress(Application::NAME, true, 5, hidden); }

bool checkModuleResource(const rt::Key& module, const SectionHelp::Downloaded& done)
{
    return CheckUpdataResource::checkModuleResource(module, done);
}

void checkVersion(const rt::Value& data) { VersionUpdate::cheak(data); }
void onVersionPush(const rt::Key&, const rt::Value& data) { VersionUpdate::cheak(data.orElse(rt::record()), 1); }

void resetHeadIcon() { Login::instance().resetHeadIcon(); }

} // namespace

void fillLoginSeams()
{
    ApplicationShell::isProgressShown = rt::handler(&isProgressShown);
    ApplicationShell::showProgress = rt::handler(&showProgress);
    ApplicationShell::refreshProgressMsg = rt::handler(&refreshProgressMsg);
    ApplicationShell::hideProgress = rt::handler(&hideProgress);
    ApplicationShell::clearModuleChecks = rt::handler(&CheckUpdataResource::clearCach);
    SectionHelp::checkModuleResource = rt::handler(&checkModuleResource);
    SessionShell::resetHeadIcon = rt::handler(&resetHeadIcon);
    SessionShell::showSelectAccount = rt::handler(&SelectAccount::instance(), &SelectAccount::show);
    SessionShell::disposeSelectAccount = rt::handler(&SelectAccount::instance(), &SelectAccount::dispose);
    SessionShell::checkVersion = rt::handler(&checkVersion);
    Notice::addEventListener(VersionUpdate::NAME, Logic115Editor::EVENT, rt::handler(&onVersionPush));
}

} // namespace game
