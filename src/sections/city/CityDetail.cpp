#include "sections/city/CityDetail.h"

#include "basic/component/city/CityIcon.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/general/GenIcon.h"
#include "basic/component/general/GenNameCard.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "basic/usrdtsystem/gcondt/ConCityLvBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "component/Placing.h"
#include "component/text/KivCDText.h"
#include "component/text/KivProperText.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/city/CityMainDetailWindow.h"
#include "sections/city/CityParam.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/worldmap/GoFight.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Button
{
    const char *text, *tag;
    int color = QmBtnPm::COLOR_GREEN;
    const char* key = tag;
};
constexpr int red = QmBtnPm::COLOR_RED;
constexpr Button gotoLvUp{"btn_lvUp", "gotoLvUp"}, detail{"btn_detail", "detail"}, general{"btn_general", "general"},
    gotoSpy{"btn_diebao", "gotoSpy"}, setOut{"btn_chuzhan", "attackOtherCity", red},
    attackKnown{"btn_gongda", "attackThisCity", red},
    attackBlind{"btn_gongda", "attackThisCity", red, "attachThisCity"}, // guides know it by this spelling
    sureLvUp{"btn_lvUp", "sureLvUp", red}, halfLvUp{"btn_halflvUp", "sureLvUp", red},
    sureSpy{"btn_diebao", "sureSpy", red}, done{"btn_sure", "cancel", QmBtnPm::COLOR_GREEN, nullptr};

const rt::Key page{"page"};

rt::Value listOf(std::initializer_list<Button> buttons, bool withCancel = false)
{
    const rt::Value list = rt::array();
    if (withCancel) list.push(rt::record({{"bType", 1}, {"tag", done.tag}}));
    for (const Button& one : buttons)
        list.push(rt::record({{"bType", 4},
                              {"name", say(one.text)},
                              {"tag", one.tag},
                              {"nameKey", one.key ? rt::textOf(CityDetail::NAME, "_", one.key) : ""},
                              {"type", one.color}}));
    return list;
}

std::string nameOf(const rt::Ref<General>& holder) { return holder ? holder->name() : say("pinyin_wu"); }
bool isHalfPrice() { return UMission::instance().isMissStart(rules::halfPriceMission); }
rt::Value lvUpCostOf(const City& city) { return ConCityLvBase::instance().getCityUpToNextLvCost(city.lv()); }

// --- Missions

struct MissionCell
{
    explicit MissionCell(rt::Sprite& cell)
    {
        cell.addChild(icon.ref());
        cell.addChild(name.ref());
    }
    rt::Borrowed<GenIcon> icon = GenIcon::borrow();
    rt::Borrowed<GenNameCard> name = GenNameCard::borrow();
};

void fillMission(KivChildItem& cell)
{
    const auto mission = Mission::ofId(rules::keyOf(cell.itemDt()));
    const auto& parts = cell.extraUiObj<MissionCell>();
    parts.icon->resetGenIcon(mission->general(), IconBase::SIZE_TYPE2);
    if (!mission->general()) parts.icon->setIconImg(mission->genIconUrl());
    parts.name->resetGenNameCard(mission->genName(), IconBase::SIZE_TYPE2);
    parts.name->setY(parts.icon->height());
}

void onMission(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK) return;
    const rt::Key id = rules::keyOf(cell.itemDt());
    Sections::clearSection(CityDetail::NAME); // it would lie above the mission's window or picker, and take its taps
    AtvRunning::runUsrMission(id);
}

// --- Refusals. The first three codes mean the same for a level and for a spy.

std::string aboutRecord(int code, const City& city, const rt::Key& wrongOwner)
{
    if (code == rules::CITY_UP_CITY_NOT_EXIST) return say("city_notExist") + city.cityKey().text();
    return (code == rules::CITY_UP_CITY_ERROR ? say("city_cityDtError") : say(wrongOwner)) +
           UsrDtSystem::getDtEncode(city.cityObj());
}

std::string whyNoLvUp(const City& city)
{
    switch (const auto code = city.cityLv().getCanLvUp()) {
    case rules::CITY_UP_LEGAL: break;
    case rules::CITY_UP_IS_TOP_LV: return say("city_cityIsTopLv");
    case rules::CITY_UP_PVE_CITY_NUM_MIN:
        return say(
            "city_cityPveNumMin1",
            rt::record({{"lv", city.lv() + 1}, {"num", ConCityLvBase::instance().getCityUpPveCityNum(city.lv() + 1)}}));
    default: return aboutRecord(code, city, "city_notMyCity");
    }
    return lvUpCostOf(city).isArray() ? "" : rt::textOf(say("city_upLvCostCfgError"), " curLv = ", city.lv());
}

} // namespace

CityDetail::CityDetail() : ModWinBase(NAME)
{
    Notice::addEventListener(NAME, Logic52Editor::EVENT, rt::handler(this, &CityDetail::onSpied));
}

CityDetail::~CityDetail() = default;

rt::Value CityDetail::createParam(const rt::Key& area, const rt::Key& cityKey, int type)
{
    return rt::record({{"city", UCityList::instance().getCity(area, cityKey)}, {"type", type}});
}

// --- Life

bool CityDetail::reset(const rt::Value& actPar)
{
    const auto city = cityOfParam(actPar);
    if (!city) return false;
    if (city != city_) hide();
    param_ = actPar;
    city_ = city;
    return ModWinBase::reset(actPar);
}

void CityDetail::showFun()
{
    ModWinBase::showFun();
    runCurModule();
    announce("CityDetialEvent_SHOWING");
}

void CityDetail::hideFun()
{
    announce("CityDetialEvent_HIDE");
    stopCurModule();
    city_ = nullptr;
    param_ = {};
    ModWinBase::hideFun();
}

void CityDetail::announce(const rt::Key& notice) const
{
    Notice::dispatchEvent(notice, rt::record({{"cityKey", city_->cityKey()}, {"modKeyName", NAME}}));
}

void CityDetail::initUiFun()
{
    frame_ = keep(DownPubWin::borrow());
    icon_ = keep(CityIcon::borrow());
}

void CityDetail::disposeUiFun()
{
    frame_ = nullptr;
    icon_ = nullptr;
    ModWinBase::disposeUiFun();
}

void CityDetail::initEvtFun()
{
    ModWinBase::initEvtFun();
    watch(*city_, rt::handler(this, &CityDetail::onCityChange));

    const std::string owner = city_->masterId();
    if (owner.empty()) return;
    const UsrInfoList::Callback onToldOfHim = rt::handler(this, &CityDetail::showOwner);
    UsrInfoList::instance().registUsrInfoChanged(owner, onToldOfHim);
    atEnd([owner, onToldOfHim] { UsrInfoList::instance().deleteUsrInfoChanged(owner, onToldOfHim); });
    UsrInfoList::instance().getUsrInfo(NAME, owner); // which asks for him
}

void CityDetail::runCurModFun()
{
    const int wrong = city_->isUsrMaster() ? TYPE_SPY : TYPE_LVUP; // for a city that has changed hands meanwhile
    if (view() == wrong) param_.set("type", int(TYPE_NROMAL));
    frame_->resetDownPubWin(city_->name());
    frame_->setTitleXType(1);
    showOwner();
    frame_->setTouchEvtFun(rt::handler(this, [this] { close(view() != TYPE_NROMAL); }));
    icon_->resetCityIcon(city_, IconBase::SIZE_TYPE1);
    frame_->addIconToPubWin(icon_);

    const auto content = keep(rt::make<rt::Sprite>(), page);
    rows_.resetAutoSet(content, {0, 0, frame_->width(), 0}, AutoTypeSet::MIDDLE);
    rows_.verSpace = Ui::verSpace1();
    const rt::Value buttons = view() == TYPE_LVUP ? addLvUpView() : view() == TYPE_SPY ? addSpyView() : addNormalView();
    frame_->upAutoSetSpr()->addChild(content);
    frame_->setDownBtnList(buttons, rt::handler(this, &CityDetail::onButton), view() == TYPE_NROMAL);
    topSprite()->addChild(frame_);
    if (view() != TYPE_NROMAL) frame_->showAnim(WinFrame::OPEN);
}

void CityDetail::stopCurModFun()
{
    rows_ = {};
    giveBackAll(page);
}

// --- The views

rt::Value CityDetail::addNormalView()
{
    const CityTax tax = city_->cityTax();
    const CitySpy spy = city_->citySpy();
    addDivider(SplitStyle::TITLE1_STYLE, "cityDetail_baseInfo");
    const int generals = city_->getGenNum();
    addRow("cityDetail_genNum", generals ? rt::textOf(generals) : say("cityDetail_noGenerals"));
    if (city_->isUsrMaster()) {
        if (city_->isPvpCity()) { // has other posts, and pays in something else
            addRow("cityDetail_tax", rt::textOf("◥", tax.getTaxWuHun()));
        } else {
            addRow("cityDetail_shangye", nameOf(city_->citySec().getBizSec()));
            addRow("cityDetail_nongye", nameOf(city_->citySec().getAgricSec()));
            addRow("cityDetail_tax", rt::textOf("▽", tax.getTaxGameMoney()));
            addRow({}, rt::textOf("⊿", tax.getTaxFood()));
        }
        addCountdown("cityDetail_taxCountDown", tax.getTaxCdLeftTime());
    }
    if (spy.isSpyEffectRemain()) addCountdown("cityDetail_spyEffectLeftTime", spy.getSpyEffectCdLeftTime());
    addMissions();

    if (!city_->isUsrMaster())
        return spy.isSpyEffectRemain() ? listOf({detail, general, attackKnown}) : listOf({gotoSpy, attackBlind});
    return city_->cityLv().isTopLv() ? listOf({detail, general, setOut}) : listOf({gotoLvUp, detail, general, setOut});
}

void CityDetail::addMissions()
{
    const rt::Value ids = rt::array();
    for (const auto& mission : city_->cityMissList().getMissList())
        ids.push(mission->id());
    if (ids.size() == 0) return;

    rows_.botY += Ui::verSpace1();
    addDivider(SplitStyle::TITLE1_STYLE, "cityDetail_specialTitle");
    const double side = Ui::getIconWidth(IconBase::SIZE_TYPE2), height = std::max(Ui::px(150), side * 4 / 3);
    const ListLayout layout{.view = {frame_->normalContainWidth(), height},
                            .cell = {side, height},
                            .gap = {Ui::leftGap3(), 0},
                            .isVertical = false};
    rows_.add(keep(ScrollItemList::borrow(layout, ids, rt::handler(&fillMission), rt::handler(&onMission)), page));
}

rt::Value CityDetail::addLvUpView()
{
    const bool isTop = city_->cityLv().isTopLv();
    addDivider(SplitStyle::TITLE1_STYLE, "cityDetail_taxInfo");
    addTaxColumns();
    if (const rt::Value cost = isTop ? nullptr : lvUpCostOf(*city_); cost.isArray()) addCost(cost, true);
    addDivider(SplitStyle::LINE_H1);
    if (city_->isPvpCity())
        addNote(isTop ? "cityDetail_defMoreStongAfterLvTop" : "cityDetail_defMoreStongAfterLvUp", 1);
    return isTop ? listOf({done}) : listOf({isHalfPrice() ? halfLvUp : sureLvUp}, true);
}

void CityDetail::addTaxColumns()
{
    const CityTax tax = city_->cityTax();
    const std::string now = say("cityDetail_curLvTax"), next = say("cityDetail_nextLvTax");
    const double left = makeText(QmTFStyle::Proper_TF2, now)->width(),
                 right = makeText(QmTFStyle::Proper_TF2, next)->width();
    const double arrowX = (frame_->width() - left - right) / 2 + left;
    addColumns(now, next, 0);
    if (city_->isPvpCity())
        return addColumns(rt::textOf("◥", tax.getTaxWuHun()), rt::textOf("◥", tax.getTaxWuHunNextLv()), arrowX);
    addColumns(rt::textOf("▽", tax.getTaxGameMoney()), rt::textOf("▽", tax.getTaxGameMoneyNextLv()), arrowX);
    addColumns(rt::textOf("⊿", tax.getTaxFood()), rt::textOf("⊿", tax.getTaxFoodNextLv()), arrowX);
}

// An arrow at 0 is none.
void CityDetail::addColumns(const std::string& now, const std::string& next, double arrowX)
{
    const bool isTop = city_->cityLv().isTopLv();
    const auto row = keep(KivProperText::borrow(now, isTop ? "" : next, QmTFStyle::Proper_TF2), page);
    row->setWidth(Ui::cityInfoTF_LeftToRightWidth());
    rows_.add(row);
    if (isTop || arrowX == 0) return;
    const auto arrow = makeText(QmTFStyle::Proper_TF2, "≯");
    centreIn(*arrow, {arrowX, row->y(), 0, row->height()});
    row->parent()->addChild(arrow);
}

rt::Value CityDetail::addSpyView()
{
    const CitySpy spy = city_->citySpy();
    const int minutes = rt::toInt(ConPvpBase::instance().getPvpConfigByKey("spyMaxTime")) / 60;
    addNote("cityDetail_spyIntro", 0);
    addRow("cityDetail_spySuccess", rt::textOf(rules::wholePercent(spy.getSpySuccessRate()), "%"));
    addRow("cityDetail_spyEffectLastTime", city_->isPvpCity()
                                               ? rt::textOf(minutes, say("time_fenzhong"))
                                               : rt::textOf(spy.getUsrSpyEffectHours(), say("time_xiaoshi")));
    addCost(spy.getSpyCost(), false);
    addDivider(SplitStyle::LINE_H1);
    addNote("cityDetail_vipLvUpMoreGoodForSpy", 1);
    return listOf({sureSpy}, true);
}

// --- Their rows

// A lord of the campaign goes by the name of his general, a player in the shared world by his own.
void CityDetail::showOwner()
{
    const std::string lord = city_->masterName();
    const rt::Value player = UsrInfoList::instance().getUsrInfoObj(city_->masterId());
    frame_->setRightUpTF(city_->isUsrMaster() ? say("cityDetail_playerCity")
                         : lord.empty()       ? rt::plainText(textOrEmpty(player["nickName"]))
                                              : lord);
}

void CityDetail::addDivider(std::string_view style, const rt::Key& title)
{
    const auto divider = keep(SplitComponent::borrow(style), page);
    if (title) divider->setText(say(title));
    rows_.botY += title ? 0 : Ui::verSpace1();
    rows_.add(divider);
    rows_.botY += Ui::verSpace1();
}

void CityDetail::addRow(const rt::Key& label, const std::string& value)
{
    const auto row = keep(KivProperText::borrow(label ? say(label) : "", value, QmTFStyle::Proper_TF2), page);
    row->setWidth(Ui::cityInfoTF_LeftToRightWidth());
    rows_.add(row, 0, makeText(QmTFStyle::Proper_TF2, "：")->height());
}

void CityDetail::addCountdown(const rt::Key& label, int seconds)
{
    addRow(label, "");
    const auto left = keep(KivCDText::borrow(), page);
    left->init(QmTFStyle::CD_TF1, seconds);
    rows_.lineFeedType = AutoTypeSet::NEVER;
    rows_.add(left);
    rows_.lineFeedType = AutoTypeSet::ALWAYS;
    left->setX((frame_->width() + Ui::cityInfoTF_LeftToRightWidth()) / 2 - left->width());
}

void CityDetail::addNote(const rt::Key& text, int variant)
{
    const auto note = makeText(QmTFStyle::Intro_TF, say(text), variant);
    if (note->width() > Ui::introTF_Width()) {
        note->setMultiLine(true);
        note->setWidth(Ui::introTF_Width());
    }
    rows_.add(note);
}

void CityDetail::addCost(const rt::Value& cost, bool showLeft)
{
    addDivider(SplitStyle::LINE_H1);
    const auto row = keep(CostCmpt::borrow(), page);
    row->setShowTitle(true);
    row->setWidth(frame_->normalContainWidth());
    row->resetItems(cost, false, showLeft);
    rows_.add(row, 0, row->contentBounds().height);
}

// --- What the player does

void CityDetail::onButton(ButtonBase& button)
{
    const rt::Value tag = button.label();
    const auto city = city_; // closing lets go of it
    if (tag == "gotoLvUp") return switchTo(TYPE_LVUP);
    if (tag == "gotoSpy") return switchTo(TYPE_SPY);
    if (tag == "sureLvUp") return void(tryDoCityLvUp(*city));
    if (tag == "sureSpy") return tryDoSpy();
    if (tag == "cancel") return close(true);

    if (tag == "attackOtherCity" || tag == "attackThisCity") {
        GoFight::instance().fight(city->cityKey());
        return close(false);
    }

    close(false); // first, since only the current screen can be closed
    if (tag == "detail") Sections::show(CityMainDetailWindow::NAME, NAME, CityMainDetailWindow::createParam(city));
    if (tag != "general") return;
    const bool isGuarded = city->isUsrMaster() || city->getGenNum();
    if (!isGuarded) FlyBox::addFlyMsg(say("cityDetail_militia"), NAME); // above an empty list
    Sections::show(DJTMainWindow::NAME, NAME, DJTMainWindow::createCustAreaCityGens(city->area(), city->cityKey()));
}

void CityDetail::switchTo(View view)
{
    param_.set("type", int(view));
    resetCurModule();
}

int CityDetail::tryDoCityLvUp(const City& city)
{
    if (const std::string why = whyNoLvUp(city); !why.empty()) {
        MsgBox::addMsg(why, NAME);
        return 0;
    }
    const bool isFree = city.isPveCity() && rules::isRiseFree(ConCityBase::instance().getCityBasicCfg(), city.lv(),
                                                              UCityList::instance().getUsrCityNum());
    const rt::Value price = GRwdCost::getMultiParam(lvUpCostOf(city), isHalfPrice() ? 0.5 : 1);
    if (!isFree && !GRwdCost::isUsrWealthEnough(price, true)) return 0;
    sendTo(city.area(), NetCCmdType::CITY_LV_UP, {{"cityKey", city.cityKey()}, {"price", price}});
    return 1;
}

void CityDetail::tryDoSpy() const
{
    const auto city = city_;
    const auto code = city->citySpy().getCanDoSpy();
    if (code == CitySpy::CITY_SPY_SPY_EFFECT_REMAIN) return MsgBox::addMsg(say("city_spyEffectRemain"), NAME);
    if (code != CitySpy::CITY_SPY_LEGAL) return MsgBox::addMsg(aboutRecord(code, *city, "city_cantSpyToMyCity"), NAME);
    if (GRwdCost::isUsrWealthEnough(city->citySpy().getSpyCost(), true))
        sendTo(city->area(), NetCCmdType::CITY_SPY, {{"cityKey", city->cityKey()}});
}

// --- What the server does

void CityDetail::onCityChange() { view() == TYPE_LVUP ? resetCurModule() : close(true); }

// Nothing else would tell of him, and he has been paid either way. The player may look at another city by now.
void CityDetail::onSpied(const rt::Key&, const rt::Value& result)
{
    const bool isCaught = result["caught"].truthy();
    FlyBox::addFlyMsg(isCaught ? say("cityDetail_spyCaught") : say("cityDetail_spyInside"), NAME);
    if (city_ && result["cityKey"] == city_->cityKey()) close(true);
}

void CityDetail::close(bool dispose) { Sections::hide(NAME, NAME, dispose); }

} // namespace game
