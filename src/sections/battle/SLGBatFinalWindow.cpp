#include "sections/battle/SLGBatFinalWindow.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/Board.h"
#include "component/AutoTypeSet.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/battle/SLGBattle.h"
#include "sections/general/GenDetail.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr std::uint32_t gainColor = 0x00CF4E;

struct Cell
{
    explicit Cell(rt::Sprite& cell) { cell.addChild(all); }

    const rt::Ref<rt::Sprite> all = rt::make<rt::Sprite>();
    BorrowedGroups parts;
};

const rt::Ref<Battle>& battle() { return SLGBattle::instance().battle(); }
Value pointsGained() { return battle()->batObj()["extStLmtPts"]["ptsGet"]; }
rt::Ref<General> generalOf(const Value& item) { return battle()->genList().getGeneral(rules::keyOf(item["genKey"])); }

// Of a victory: what it may bring, then what has been paid. A defeat brings none.
Value prize()
{
    const Value notes = battle()->batObj()["extPm"];
    if (rt::toInt(notes["outcome"]) > rules::Board::WON) return {};
    const bool isFirst = UBiography::instance().getBattleRwdGetTimes(battle()->id()) == 0;
    return notes["rwds"].orElse(
        ConRwdListBase::instance().getPreViewRwdList(ConBiographyBase::instance().getBattleRwdId(isFirst)));
}

rt::Ref<QmTextfield> paragraph(const Key& text, int variant)
{
    const auto words = makeText(QmTFStyle::Intro_TF, say(text), variant);
    words->setMultiLine(true);
    words->setWidth(DownPubWin::normalContainWidth());
    return words;
}

} // namespace

Value SLGBatFinalWindow::createParam(const rt::Handler<void(const std::string& key)>& touchEvtBackFun)
{
    const auto call = [touchEvtBackFun](const std::vector<Value>& given) { touchEvtBackFun(rt::toText(given.at(0))); };
    return rt::record({{"touchEvtBackFun", rt::Function(rt::handler(&instance(), call))}});
}

Value SLGBatFinalWindow::items()
{
    const Value all = rt::array();
    if (!battle()) return all;
    for (const auto& [key, points] : pointsGained().entries())
        all.push(rt::record({{"genKey", key}}));

    const Value fights = battle()->batObj()["ftRwds"];
    Value spoils = rt::array();
    for (int i = 0; i < std::min(rt::toInt(fights["rwdNum"]), fights.size()); ++i)
        spoils = GRwdCost::getMixedParam(spoils, fights[rt::textOf("r", i)]);
    for (const Value& list : {spoils, prize()})
        for (const Value reward : list.items())
            all.push(rt::record({{"propObj", reward}}));
    return all;
}

// --- What it shows

void SLGBatFinalWindow::runCurModFun()
{
    const auto content = rt::make<rt::Sprite>();
    AutoTypeSet rows(content, {0, 0, double(Ui::downPubWin_Width()), 0}, AutoTypeSet::MIDDLE);
    rows.verSpace = Ui::verSpace1();
    rows.add(paragraph("battle_FinalWinIntroMsg", 0));
    if (const Value all = items(); all.size()) {
        const auto heading = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
        heading->setText(say("battle_ftRwdTitle"));
        rows.botY += Ui::verSpace2();
        rows.add(heading);
        rows.add(makeList(all));
    } else {
        rows.add(paragraph("battle_FinalWinHasNoRwdMsg", 3));
    }
    keep(DownPubWin::borrow())
        ->open(*topSprite(), {.title = say("battle_FinalWinTitle"),
                              .close = rt::handler(this, [this] { clickKeyBtnEvent(BTN_CANCEL); }),
                              .content = content,
                              .buttons = QmBtnPm::getAtsBtns(QmBtnPm::BTN_SURE()),
                              .click = rt::handler(this, [this] { clickKeyBtnEvent(BTN_SURE); })});
}

rt::Ref<ScrollItemList> SLGBatFinalWindow::makeList(const Value& all)
{
    const double line = makeText(QmTFStyle::Currency_TF, "+")->height();
    const rt::Point cell{Ui::getIconWidth(), Ui::getIconHeight() + 4 * line + 3 * Ui::verSpace0()};
    return keep(ScrollItemList::borrow({.view = {Ui::bottomBarWid() - 2 * Ui::leftGap1(), cell.y + 2 * Ui::verSpace2()},
                                        .cell = cell,
                                        .gap = {Ui::verSpace1(), 0},
                                        .margin = {0, Ui::verSpace2()},
                                        .isVertical = false},
                                       all, rt::handler(this, &SLGBatFinalWindow::itemRefreshEvt),
                                       rt::handler(this, &SLGBatFinalWindow::onItem)));
}

void SLGBatFinalWindow::itemRefreshEvt(KivChildItem& cell) const
{
    Cell& shown = cell.extraUiObj<Cell>();
    shown.parts.giveBackAll();
    AutoTypeSet rows(shown.all, {0, 0, Ui::getIconWidth(), 0}, AutoTypeSet::MIDDLE);
    rows.verSpace = Ui::verSpace0();
    if (cell.itemDt().has("propObj")) {
        const auto icon = shown.parts.keep(ObjIcon::borrow(), "def");
        icon->resetObjIcon(cell.itemDt()["propObj"]);
        return rows.add(icon);
    }

    const auto icon = shown.parts.keep(GenIcon::borrow(), "def");
    icon->resetGenIcon(generalOf(cell.itemDt()));
    rows.add(icon);
    for (const Key attribute : ConGenStatusBase::STATUS_KEY_LIST) {
        const int points = rt::toInt(pointsGained()[cell.itemDt()["genKey"]][attribute]);
        if (points <= 0) continue;
        const Value status = rt::record({{"status", ConGenStatusBase::instance().getStatusName(attribute)}});
        const auto line = shown.parts.keep(
            makeText(QmTFStyle::Currency_TF, rt::textOf(say("genStLmt", status), " +", points)), "def");
        line->setColor(gainColor);
        shrinkTo(*line, Ui::getIconWidth());
        rows.add(line);
    }
}

// --- What happens

void SLGBatFinalWindow::onItem(const Key&, const Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK) return;
    if (cell.itemDt().has("propObj")) return ObjIconDetail::open(cell.itemDt()["propObj"], asideName());
    if (const auto general = generalOf(cell.itemDt()))
        Sections::show(GenDetail::NAME, asideName(), GenDetail::createParam(general));
}

void SLGBatFinalWindow::clickKeyBtnEvent(const std::string& key)
{
    const auto callBack = sectionSwitch()["touchEvtBackFun"].function();
    Sections::clearSection(NAME, true);
    callBack({key});
}

} // namespace game
