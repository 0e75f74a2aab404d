#include "sections/biography/BiographyEntry.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GFightPowReCmd.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/biography/Biography.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "component/otherclass/KivChildItem.h"
#include "core/Sections.h"
#include "sections/battle/SLGBattle.h"
#include "sections/biography/BiographyWindow.h"
#include "sections/biography/ui/BioCard.h"
#include "sections/message/FlyBox.h"
#include "utils/events/TouchObjects.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Ui = UiBaseConfig;

void fillCard(KivChildItem& cell)
{
    const auto biography = cell.itemDt().as<Biography>();
    cell.extraUiObj<CardInCell<BioCard>>().card->resetBioCard(*biography, cell.itemWidth(), cell.itemHeight());
    cell.resetTouchItemBack("bio_" + biography->id().text());
}

void onCard(const Key&, const Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK) return;
    const auto biography = cell.itemDt().as<Biography>();
    if (biography->locked())
        return FlyBox::addFlyMsg(say("bioLockedPleaseWait", rt::record({{"bioName", biography->name()}})),
                                 BioMainTypeList::NAME);
    Sections::show(BiographyWindow::NAME, BioMainTypeList::NAME, BiographyWindow::createParam(biography->id()));
}

} // namespace

// --- The folding screen

void BiographyEntry::tryGotoBiography(const Value& actPar, const Key& parent)
{
    if (const Key running = UBattle::instance().getRunningBiographyBattleId()) return showBattle(running, NAME);
    Sections::show(NAME, parent, actPar);
}

void BiographyEntry::showBattle(const Key& batId, const Key& parent)
{
    Sections::disposeSectionList(false);
    Sections::show(SLGBattle::NAME, parent, SLGBattle::createParam(batId));
}

void BiographyEntry::runCurModFun()
{
    GFightPowReCmd::instance().tryReqBioFightPowReCmd();
    const auto [all, won] = UBiography::instance().getMainTypeBioCompValsObj();
    showCounts(won, all, ConBiographyBase::instance().getBioTotalName());
}

void BiographyEntry::onPanel(int mainType)
{
    if (!GModuleOpen::instance().isModuleOpened(rt::textOf("bioMainType", mainType), true)) return;
    hide();
    Sections::show(BioMainTypeList::NAME, NAME, BioMainTypeList::createParam(mainType));
}

// --- The biographies of one kind

void BioMainTypeList::initUiFun()
{
    CollectionWindow::initUiFun();
    setBottom();
    makeList(Ui::topY3(), {.cell = {BioCard::getCardWidth(), BioCard::getCardHeight()}, .gap = {0, Ui::verSpace1()}});
}

void BioMainTypeList::runCurModFun()
{
    auto& store = UBiography::instance();
    const int mainType = rt::toInt(sectionSwitch()["mainType"]);
    const auto [all, won] = store.getMainTypeBioCompValsObj(mainType);
    showCounts(won, all, ConBiographyBase::instance().getMainTypeName(mainType));

    const auto found =
        store.getBioVecMatchTerm(NAME, BioSltTerm::getMultiTerm(BioSltTerm::getMainType(mainType),
                                                                BioSltTerm::getSortTerm(BioSltTerm::SORT_DEFAULT)));
    fillList(rt::array(std::vector<Value>(found.begin(), found.end())), rt::handler(&fillCard), rt::handler(&onCard));
    found.empty() ? setNullSign(0, boxOf(*list())) : unsetNullSign();
}

} // namespace game
