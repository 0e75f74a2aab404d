#include "basic/usrdtsystem/GConDtSystem.h"

#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/BINOBJ/kivObj.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConResList.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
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
constexpr ConDtBase& (*tables[])() = {
    &one<ConResList>, &one<ConServerBase>, &one<ConBasicPubBase>, &one<ConAtvImgCoordBase>, &one<ConLanguageBase>,
};

// Large ones that the tables have taken in, or that only the start needs.
constexpr std::string_view raw[] = {"helpInfo", "cityData",      "genData",    "language", "cityCon",
                                    "genCon",   "roleAttribute", "consumeCon", "resList",  "fullCheckList"};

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
    Notice::addEventListener(NAME, mainWindow, rt::handler(this, &GConDtSystem::onMainWindow), afterAllOthers);
}

void GConDtSystem::disposeEvtFun()
{
    Notice::removeEventListener(NAME, mainWindow, rt::handler(this, &GConDtSystem::onMainWindow));
}

void GConDtSystem::onMainWindow()
{
    for (const auto name : raw)
        Configures::dltConfigure(name, NAME);
}

} // namespace game
