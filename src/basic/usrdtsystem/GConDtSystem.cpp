#include "basic/usrdtsystem/GConDtSystem.h"

#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/BINOBJ/kivObj.h"
#include "basic/usrdtsystem/gcondt/BareTables.h"
#include "basic/usrdtsystem/gcondt/ConAnalyticsBase.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConBattleMapBase.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/gcondt/ConChoujiangBase.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "basic/usrdtsystem/gcondt/ConCityLvBase.h"
#include "basic/usrdtsystem/gcondt/ConCityMasterTalk.h"
#include "basic/usrdtsystem/gcondt/ConCofferBarn.h"
#include "basic/usrdtsystem/gcondt/ConCompose.h"
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/gcondt/ConDrugBase.h"
#include "basic/usrdtsystem/gcondt/ConElementBase.h"
#include "basic/usrdtsystem/gcondt/ConEquHj.h"
#include "basic/usrdtsystem/gcondt/ConEquPropBase.h"
#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/gcondt/ConFtAttr.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/usrdtsystem/gcondt/ConGenGovPstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenGradeBase.h"
#include "basic/usrdtsystem/gcondt/ConGenLvBase.h"
#include "basic/usrdtsystem/gcondt/ConGenPeriodBase.h"
#include "basic/usrdtsystem/gcondt/ConGenPieceBase.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"
#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConManual.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/gcondt/ConResList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "basic/usrdtsystem/gcondt/ConSocialBase.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"
#include "basic/usrdtsystem/gcondt/ConStoryBase.h"
#include "basic/usrdtsystem/gcondt/ConVerifying.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/gcondt/ConWineBase.h"
#include "basic/usrdtsystem/gcondt/ConWorldTradeBase.h"
#include "basic/usrdtsystem/gcondt/ConYanWuTaiListBase.h"
#include "runtime/display/Spelling.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"

namespace game {

using rt::Key;

namespace {

template <class Table>
ConDtBase& one()
{
    return Table::instance();
}

// In the order in which they start, so the first ones are the first to build their stores. They stop in reverse.
// clang-format off
constexpr ConDtBase& (*tables[])() = {
    &one<ConResList>,
    &one<ConServerBase>,
    &one<ConSrvCoreBase>,
    &one<ConBasicPubBase>,
    &one<ConVerifying>,
    &one<ConAtvPubBase>,
    &one<ConChoujiangBase>,
    &one<ConPropBase>,
    &one<ConEquPropBase>,
    &one<ConEquHj>,
    &one<ConElementBase>,
    &one<ConGenBase>,
    &one<ConGenEquBase>,
    &one<ConGenGovPstBase>,
    &one<ConGenSkillBase>,
    &one<ConGenAsstBase>,
    &one<ConGenPeriodBase>,
    &one<ConGenLvBase>,
    &one<ConGenGradeBase>,
    &one<ConGenStatusBase>,
    &one<ConGenPieceBase>,
    &one<ConCityBase>,
    &one<ConCityLvBase>,
    &one<ConWineBase>,
    &one<ConDrugBase>,
    &one<ConCofferBarn>,
    &one<ConVipBase>,
    &one<ConMissionBase>,
    &one<ConStoryBase>,
    &one<ConGuideMiss>,
    &one<ConGoodBase>,
    &one<ConRwdListBase>,
    &one<ConFightBase>,
    &one<ConFtAttr>,
    &one<ConCreateGen>,
    &one<ConCityMasterTalk>,
    &one<ConPvpBase>,
    &one<ConSocialBase>,
    &one<ConAnalyticsBase>,
    &one<ConAtvImgCoordBase>,
    &one<ConBiographyBase>,
    &one<ConBattleMapBase>,
    &one<ConManual>,
    &one<ConCompose>,
    &one<ConWorldTradeBase>,
    &one<ConGangBase>,
    &one<ConWarChessSupport>,
    &one<ConWarChessSkill>,
    &one<ConYanWuTaiListBase>,
    &one<ConLanguageBase>,
};
// clang-format on

// Large ones that the tables have taken in, or that only the start needs.
// clang-format off
constexpr std::string_view raw[] = {
    "helpInfo",
    "cityData",
    "genData",
    "language",
    "cityCon",
    "genCon",
    "roleAttribute",
    "consumeCon",
    "resList",
    "fullCheckList",
};
// clang-format on

const Key NAME{GConDtSystem::NAME}, mainWindow{"EVT_MAIN_WINDOW_SHOWING"}, firstRunVer{"firstRunVer"};

// The first start of a version has enough to do, and phones of this kind have too little time.
int allowance()
{
    const bool isFirst = Cookie::basic()[firstRunVer] != ApplicationConfigure::CLIENT_VER;
    if (isFirst) {
        Cookie::basic().set(firstRunVer, ApplicationConfigure::CLIENT_VER);
        Cookie::flush();
    }
    return GConDtSystem::isBINConEnable() && !isFirst ? 1 : 0;
}

} // namespace

rt::Value GConDtSystem::getConfigData(const Key& cfgName) const { return Configures::getConfigure(cfgName, NAME); }

bool GConDtSystem::isBINConEnable() { return ApplicationConfigure::PLANT_FORM != "android"; }

void GConDtSystem::initFun()
{
    CBaseDt::initFun();
    kivObj::maxCreatByte = allowance();
    for (const auto table : tables)
        rt::guarded(NAME, [&] { table().init(); });

    // For what comes from no table: labels in the code, and what the server and other lords write.
    constexpr ConPart spelling{"basicPub", "spelling"};
    rt::setSpelling(spelling.text("from"), spelling.text("to"), spelling.text("ofBothScripts"));
}

void GConDtSystem::disposeFun()
{
    for (std::size_t i = std::size(tables); i-- > 0;)
        rt::guarded(NAME, [&] { tables[i]().dispose(); });
    CBaseDt::disposeFun();
}

void GConDtSystem::initEvtFun()
{
    constexpr int afterAllOthers = -10;
    listen(mainWindow, rt::handler(this, &GConDtSystem::onMainWindow), afterAllOthers);
}

void GConDtSystem::onMainWindow()
{
    for (const auto name : raw)
        Configures::dltConfigure(name, NAME);
}

} // namespace game
