#include "sections/slgdemo/SLGDemo.h"

#include "basic/net/command/DoQmSLGFight.h"
#include "basic/net/logic/PushNotices.h"
#include "qmSlg/QmSLGExtFtItf.h"
#include "qmSlg/QmSLGFtStage.h"

namespace game {

namespace {

void onFightCreated(const rt::Key&, const rt::Value& fight)
{
    QmSLGFtStage::screen = rt::Ref(&SLGDemo::instance());
    QmSLGExtFtItf::instance().initSLGFight(rt::toText(fight["area"]), rt::toText(fight["fightId"]));
}

} // namespace

void SLGDemo::initEvtFun()
{
    ModWinBase::initEvtFun();
    listen(Logic214Editor::EVT_SLG_FIGHT_CREATE, rt::handler(&onFightCreated));
}

void SLGDemo::runCurModFun() { DoQmSLGFight::createDebugFight(UserData::pveKey(), {"huogong", "kanghuo"}); }
void SLGDemo::stopCurModFun() { QmSLGExtFtItf::instance().dispose(); }

} // namespace game
