#include "sections/manual/ManualEntry.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/IconBase.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConManual.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/general/GeneralScreens.h"
#include "sections/message/WorldNotice.h"
#include "sections/rwdBox/RwdListBox.h"
#include "utils/Cookie.h"
#include "utils/DelayCall.h"
#include "utils/events/TouchObjects.h"
#include "utils/user/RootKey.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using Ui = UiBaseConfig;

constexpr int announcedTypes = 5; // the first ones
constexpr int filmAfter = 1000;   // ms

UManual& manual() { return UManual::instance(); }

double litShare()
{
    return manual().tujianMaxNum() ? double(manual().tujianActivedNum()) / manual().tujianMaxNum() : 0;
}

std::string progressTitle()
{
    return say("tujian_selected",
               rt::record({{"num0", manual().tujianActivedNum()}, {"num1", manual().tujianMaxNum()}}));
}

struct Entry
{
    explicit Entry(rt::Sprite& cell) { cell.addChild(icon.ref()); }
    rt::Borrowed<GenIcon> icon = GenIcon::borrow();
};

void fillEntry(KivChildItem& cell)
{
    const auto general = cell.itemDt().as<General>();
    const auto& icon = cell.extraUiObj<Entry>().icon;
    icon->resetGenIcon(general, IconBase::SIZE_TYPE0, GenIcon::UI_TYPE1);
    icon->unsetLv();
    icon->setGenQlt(); // closes the frame, which on a card goes on below him
    icon->unsetGrade();
    icon->setName();
    icon->setIconGray(!manual().isGenActive(*general));
    icon->showUpGradePvtAni(manual().canActive(*general));
    cell.resetTouchItemBack("icon_" + general->id().text());
}

} // namespace

// --- The folding screen

void ManualEntry::disposeUiFun()
{
    manual().disposeData();
    FoldingScreenEntry::disposeUiFun();
}

void ManualEntry::runCurModFun() { showShare(litShare(), progressTitle()); }

void ManualEntry::onPanel(int mainType)
{
    hide();
    Sections::show(ManualMainTypeList::NAME, NAME, ManualMainTypeList::createParam(mainType));
}

// --- The entries

void ManualMainTypeList::initUiFun()
{
    CollectionWindow::initUiFun();
    setBottom();
    const double width = Ui::getIconWidth(IconBase::SIZE_TYPE0), gap = Ui::getIconDis(IconBase::SIZE_TYPE0);
    makeList(
        std::max(Ui::topY3(), WorldNotice::bottomEdge()),
        {.cell = {width, width * Ui::genIcon_type1HeightToWidth()}, .gap = {gap, 2 * gap}, .lanes = Ui::icon0_Col()});
    announceOnceADay();
}

void ManualMainTypeList::disposeUiFun()
{
    selected_ = nullptr;
    CollectionWindow::disposeUiFun();
}

void ManualMainTypeList::initEvtFun()
{
    CollectionWindow::initEvtFun();
    watchUserData(rt::handler(this, &ManualMainTypeList::onData));
}

void ManualMainTypeList::announceOnceADay() const
{
    if (mainType() < 0 || mainType() >= announcedTypes) return;
    const Value last = Cookie::user().ensure(rt::textOf("worldNotice", mainType()));
    const auto now = game::now();
    if (GTimer::instance().getDaysBetweenTimeStamps(now, rt::toInt64(last["time"])) < 1) return;
    last.set("time", now);
    WorldNotice::instance().addNotice(say(rt::textOf("tujian_msg", mainType())), NAME);
}

void ManualMainTypeList::redraw()
{
    if (!showing()) return;
    showShare(litShare(), progressTitle());
    const auto& pages = manual().getMainGenList();
    const Value generals = rt::array();
    if (mainType() >= 0 && mainType() < std::ssize(pages))
        for (const auto& general : pages[std::size_t(mainType())])
            generals.push(general);
    fillList(generals, rt::handler(&fillEntry), rt::handler(this, &ManualMainTypeList::onCell));
}

void ManualMainTypeList::onCell(const Key& key, const Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK || !key.text().starts_with("icon")) return;
    selected_ = cell.itemDt().as<General>();
    if (!manual().canActive(*selected_)) {
        Sections::show(GeneralQiQieSkillBox::NAME, NAME,
                       GeneralQiQieSkillBox::createParam(
                           {.asstGeneral = selected_, .headType = 0, .isDefSkillList = true, .isShowShuxing = true}));
        return;
    }
    const Value today = rt::record(
        {{"num0", manual().todayActiveNum()}, {"num1", UVip::instance().getUsrVipKeyIndexVal("tujianActiveNum")}});
    const std::string text = say("tujian_dianliangIntro") + say("tujian_dayDianliang", today);
    Sections::show(GenDetail::NAME, NAME,
                   GenDetail::createTujianParam(selected_, GenDetail::TYPE_ACTIVATE, text,
                                                ConManual::instance().getActiveCostId()));
}

// The film comes even when the list has been left meanwhile, and is about whose entry the answer names: the player may
// have tapped another one by then.
void ManualMainTypeList::onData(const DataChange& change)
{
    const Value lit = change.value["manual"]["general"]["rd"];
    if (change.rootKey != RootKey::DATA_INDEX7 || !lit.isRecord()) return;
    auto general = selected_;
    if (lit.size() == 1)
        for (const auto& [id, entry] : lit.entries())
            general = General::ofId(id);
    const auto celebrate = [this, general] {
        if (general && UsrDtSystem::instance().running()) {
            const std::string text = say("tujian_dianliangGen", rt::record({{"genName", general->name()}}));
            Sections::show(RwdListBox::NAME, NAME,
                           RwdListBox::createParamForTujianGet(RwdListBox::TUJIAN_ACTIVE, text, general,
                                                               manual().tujianActivedNum()));
        }
        redraw();
    };
    DelayCall::addTimeEvtFun(NAME, rt::handler(this, celebrate), 1, filmAfter);
}

} // namespace game
