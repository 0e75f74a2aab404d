#include "sections/general/GenDetail.h"

#include "basic/component/general/GenStatusList.h"
#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/smallIcons/SmallIcons.h"
#include "basic/language/Say.h"
#include "basic/language/TalkText.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCdTime.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "component/text/KivCDText.h"
#include "core/Sections.h"
#include "sections/general/GenCommands.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenRiseWindows.h"
#include "sections/general/GenWords.h"
#include "sections/general/GeneralJiaChengPXBox.h"
#include "sections/general/GeneralQiQieSkillBox.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/worldmap/MoveTo.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr auto taskGroup = "GenDetailTask";
constexpr int green = QmBtnPm::COLOR_GREEN, red = QmBtnPm::COLOR_RED;

std::string outOf(int value, int cap) { return cap ? rt::textOf(value, "/", cap) : rt::textOf(value); }

// His assistants and his cells by turns.
std::vector<SmallIcons::Entry> placesOf(const General& general)
{
    const auto stateOf = [](bool isOpen, bool isFilled) {
        return !isOpen ? SmallIcons::LOCKED : isFilled ? SmallIcons::FILLED : SmallIcons::EMPTY;
    };
    std::vector<SmallIcons::Entry> places;
    for (std::size_t i = 0; const int type : ConGenAsstBase::ASST_TYPE_LIST) {
        const Key& cell = GenEquList::TOTAL_EQU_CELL_LIST[i++];
        places.push_back(
            {stateOf(general.genAsstList().isAsstTypeOpened(type), general.genAsstList().isAsstExist(type)),
             ConGenAsstBase::instance().getGenAsstName(type, 1)});
        places.push_back(
            {stateOf(ConGenEquBase::instance().isEquCellLegal(cell), general.genEquList().isCellEquExist(cell)),
             ConGenEquBase::instance().getEquCellName(cell, 1)});
    }
    return places;
}

} // namespace

Value GenDetail::createParam(const rt::Ref<General>& general, int type, const rt::Ref<General>& viceOwnGeneral,
                             int viceType, const std::vector<rt::Ref<General>>& gens)
{
    const Value param =
        rt::record({{"general", general}, {"type", type}, {"viceOwnGeneral", viceOwnGeneral}, {"viceType", viceType}});
    if (!gens.empty()) param.set("gens", rt::array({gens.begin(), gens.end()}));
    return param;
}

Value GenDetail::createTujianParam(const rt::Ref<General>& general, int type, const std::string& msg, const Key& costId)
{
    return rt::record({{"general", general}, {"type", type}, {"msg", msg}, {"costId", costId}});
}

// --- Life

void GenDetail::initUiFun()
{
    SheetBox::initUiFun();
    marks_.clear();
    spokenLines_.clear();
}

void GenDetail::initEvtFun()
{
    SheetBox::initEvtFun();
    watchUserData(rt::handler(this, &GenDetail::onChange));
}

// The list of his skills is lower, so his head would look out behind it.
bool GenDetail::dormant(const Key& nextSecName)
{
    topSprite()->setVisible(nextSecName != Key(GeneralQiQieSkillBox::NAME));
    return true;
}

void GenDetail::runCurModFun()
{
    topSprite()->setVisible(true);
    showsTask_ = !isOfHandbook() && openingType() != TYPE_SPOUSE && general()->genTask().isExecuting();
    redraw();
}

void GenDetail::onChange(const DataChange& change)
{
    const auto he = general();
    if (change.area == he->area() && change.rootKey == Key("roles") && change.childKey == he->genKingdomSaveKey() &&
        change.subKey == he->genKey())
        refreshSoon(rt::handler(this, &GenDetail::runCurModFun));
}

Value GenDetail::tasks() const { return Configures::getConfigure("taskCon", NAME)["genTask"][general()->roleType()]; }

// --- Views

SheetBox::Look GenDetail::draw(Sheet& sheet)
{
    const Value buttons = isOfHandbook()                       ? drawHandbook(sheet)
                          : !showsTask_                        ? drawGeneral(sheet)
                          : general()->genTask().isExecuting() ? drawTask(sheet)
                                                               : drawTaskChoice(sheet);
    return {.title = openingType() == TYPE_HANDBOOK ? titleInHandbook(*general()) : general()->fullNameXMZ(),
            .buttons = buttons,
            .general = general(),
            .asFigure = true,
            .showLine = showsTask_};
}

void GenDetail::decorate(DownPubWin& frame, Sheet&)
{
    const auto he = general();
    frame.setRightUpTF(he->city() ? he->city()->name() : "");
    if (showsTask_ || openingType() != TYPE_ROSTER || !he->isUsrMaster()) return;
    frame.downBtnList()->getIndexBtn(0)->showAniFun(rt::handler(this, [he] { return he->genGrade().canGradeUp(); }));
    frame.downBtnList()->getIndexBtn(1)->showAniFun(rt::handler(this, [he] { return he->govPst().canGovPstLvUp(); }));
}

Value GenDetail::drawGeneral(Sheet& sheet)
{
    const auto he = general();
    if (hasFigure(*he)) {
        sheet.put(*sheet.label(rt::textOf(say("Title_Level"), " ", he->lv() + 1), 0, 0), sheet.left());
        sheet.put(*sheet.label(starsOf(he->grade() + 1, 6), 0, 0, 3), sheet.left(), 0);
    }
    const auto bar = sheet.add(QmExpBar::borrow());
    bar->setWidth(0.38 * (sheet.right() - sheet.left()));
    bar->setMax(he->genLv().curLvMaxExp());
    bar->setCur(he->genLv().curLvExp());
    sheet.put(*bar, sheet.left());
    drawStrip(sheet);
    drawGrid(sheet);

    const Value removal = button(red, say("btn_uninstall"), "unInstallFun");
    if (openingType() == TYPE_SPOUSE)
        return QmBtnPm::getAtsBtns(button(red, "加成偏向", "generalPianXiang", "cancelUnInstall"), removal);
    if (openingType() == TYPE_DEPUTY)
        return QmBtnPm::getAtsBtns(button(green, say("btn_cancel"), "cancelUnInstall"), removal);
    if (openingType() != TYPE_ROSTER || !he->isUsrMaster()) return QmBtnPm::getDefConfirmBtns();
    return QmBtnPm::getAtsBtns(button(green, say("btn_UpGrade"), "upGrade"), button(green, say("btn_UpPvt"), "upPvt"),
                               button(green, say("btn_Task"), "task"), button(green, say("btn_Move"), "move"));
}

void GenDetail::drawStrip(Sheet& sheet)
{
    const auto strip = sheet.add(rt::make<SmallIcons>());
    strip->reset(placesOf(*general()));
    strip->moveTo(sheet.right() - strip->width(), std::max((sheet.end - strip->height()) / 2, 0.0));
    sheet.end = std::max(sheet.end, strip->height());
    onTap(*strip, NAME, "smallIcons", [this] { openLarge(); });
}

void GenDetail::drawGrid(Sheet& sheet)
{
    using Rows = std::vector<std::pair<std::string, std::string>>;
    const auto he = general();
    Rows left{{say("genDetain_leibie"), say(he->isGeneral() ? "genDetain_wuguan" : "genDetain_wenguan")}};
    for (const Key key : {"cmd", "agi", "iq", "frc"})
        left.emplace_back(ConGenStatusBase::instance().getStatusName(key),
                          watched(key, int(he->genStatus().getStatus(key)), he->genStatus().getStRealLmt(key)));
    const Rows right{{say("genDetain_xingdong") + "◢", outOf(he->tl(), he->tlTopLmt())},
                     {say("genDetain_zhanli") + "◣", watched("zl", he->getFightPower())},
                     {say("genDetain_xueliang") + "◤", watched("xl", he->hp(), he->hpTopLmt())},
                     {he->govPst().name(), rt::textOf(he->srvPt())},
                     {say("genDetain_suoshu"), he->masterName().empty() ? " " : he->masterName()}};

    const double inner = sheet.right() - sheet.left(), leftWidth = 2 * sheet.middle() * 170 / 547,
                 rightWidth = 2 * sheet.middle() * 225 / 547;
    const auto addLine = [&] {
        sheet.put(*sheet.add(makeImage("line_fenge3", NAME, {0, 0, inner, Ui::px(4)})), sheet.left(),
                  Ui::standardGap1());
    };
    addLine();
    const auto tag = sheet.add(makeImage("biaoqian1", NAME, {0, 0, Ui::biaoqian1W1(), Ui::px(44)}));
    sheet.put(*tag, sheet.left());
    centreIn(*sheet.label(he->genPeriod().name(), 0, 0, 1), boxOf(*tag));
    const double top = sheet.end, pitch = Ui::px(42), rightX = sheet.right() - rightWidth;
    const auto addColumn = [&](const Rows& rows, double x, double width) {
        for (double y = top + Ui::verSpace1(); const auto& [name, value] : rows) {
            const double taken = sheet.label(name, x, y)->width();
            const auto field = sheet.label(value, 0, y, 1);
            shrinkTo(*field, width - taken - Ui::verSpace0());
            field->setX(x + width - field->width());
            sheet.end = y += pitch;
        }
    };
    addColumn(left, sheet.left(), leftWidth);
    addColumn(right, rightX, rightWidth);
    sheet.add(
        makeImage("line_fenge4", NAME, {(sheet.left() + leftWidth + rightX) / 2, top, Ui::px(4), sheet.end - top}));
    addLine();
}

// Green from the moment in which it differs from a value that was there.
std::string GenDetail::watched(const Key& row, int value, int cap)
{
    Mark& mark = marks_[row];
    mark = {value, mark.hasChanged || (mark.value != 0 && mark.value != value)};
    return mark.hasChanged ? rt::textOf("<#0x00ff00>", outOf(value, cap), "</#>") : outOf(value, cap);
}

Value GenDetail::drawHandbook(Sheet& sheet) const
{
    if (openingType() == TYPE_ACTIVATE) {
        sheet.text(textOrEmpty(sectionSwitch()["msg"]));
        sheet.line();
        sheet.cost(ConRwdListBase::instance().getRealRwdList(keyAt("costId")));
        sheet.line();
        return QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(green, say("btn_cancel"), "cancelUnInstall"),
                                   button(red, say("tujian_avtiveBtn"), "tujianActive", "active"));
    }
    sheet.text(general()->intro());
    sheet.title(say("tujian_shuxingShangxian"));
    const auto limits = sheet.add(GenStatusList::borrow());
    limits->setType(GenStatusList::TYPE_LIMITS);
    limits->resetGenStatusList(general());
    sheet.centre(*limits);
    return QmBtnPm::getAtsBtns(button(green, say("genDetain_jineng"), "jineng"), QmBtnPm::BTN_CONFIRM());
}

Value GenDetail::drawTaskChoice(Sheet& sheet) const
{
    sheet.text(say("genDetail_SltTask"));
    for (int index = 0; const Value task : tasks().items()) {
        const int hours = rt::toInt(task["cost"]);
        const auto option = sheet.add(OptionButtonQMR::borrow(rt::textOf(NAME, index)));
        option->resetOptButton(rt::textOf(task["name"], "    ", hours, hours < 10 ? "  " : "", say("time_xiaoshi"),
                                          "    ", task["tipText"]),
                               1);
        option->setGroupName(taskGroup);
        option->tag = index++;
        sheet.put(*option, sheet.left(), Ui::standardGap2());
    }
    return QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), button(red, say("btn_sure"), "accept"));
}

Value GenDetail::drawTask(Sheet& sheet)
{
    const GenTask& task = general()->genTask();
    const Key group = task.isFinished() ? "Complete" : "Executing";
    if (!spokenLines_.contains(group)) spokenLines_[group] = TalkText::getLanguage(NAME, group, general());
    sheet.text(rt::replaceFirst(spokenLines_[group], "[taskName]",
                                rt::textOf("<#ff0000>", textOrEmpty(tasks()[task.taskIndex()]["name"]), "</#>")));
    if (task.isFinished()) return QmBtnPm::getAtsBtns(button(green, say("btn_ComTask"), "com"));

    sheet.title(say("genDetail_Executing"));
    const auto countDown = sheet.add(KivCDText::borrow());
    countDown->init(QmTFStyle::CD_TF0, task.remainTime(), false,
                    rt::handler(this, [this] { refreshSoon(rt::handler(this, &GenDetail::runCurModFun)); }));
    sheet.centre(*countDown);
    const bool isNearlyDone = task.remainTime() <= UCdTime::instance().cdMinTime();
    if (!isNearlyDone) {
        sheet.text(say("GenDetail_Tip0"));
        sheet.text(sayNum("GenDetail_Tip1", task.speedTimes()));
        sheet.line();
        sheet.cost(rules::goldCost(rules::speedUpPrice), false, say("GenDetail_CostTip"));
        sheet.line();
        sheet.text(say("GenDetail_Tip2"));
    }
    return QmBtnPm::getAtsBtns(
        button(green, say("btn_Stop"), "stop"),
        button(red, say(isNearlyDone ? "btn_DirCom" : "btn_Speed"), "speed", {}, "sou_accelerate"));
}

// --- Actions

void GenDetail::onButton(const std::string& tag)
{
    const auto he = general(), chief = generalAt("viceOwnGeneral");
    const auto open = [](const Key& screen, const Value& param) { Sections::actSection(screen, param, NAME); };
    if (tag == "upGrade") return open(GenUpGradeWindow::NAME, GenUpGradeWindow::createParam(he));
    if (tag == "upPvt") return open(GenUpPvtWindow::NAME, GenUpPvtWindow::createParam(he));
    if (tag == "jineng") {
        Sections::show(GeneralQiQieSkillBox::NAME, asideName(),
                       GeneralQiQieSkillBox::createParam({.asstGeneral = he, .headType = 0, .isDefSkillList = true}));
        return;
    }
    if (tag == "task" || tag == "cancel") {
        showsTask_ = tag == "task";
        return redraw();
    }
    if (tag == "accept") return accept();
    if (tag == "speed") return speedUp();
    if (tag == "com") return GenCommands::taskReqCommand(he, GenCommands::COMPLETE);
    if (tag == "stop")
        return MsgBox::ask(
            NAME, {.text = say("GenTask_GiveUp"),
                   .confirm = {rt::handler(this, [he] { GenCommands::taskReqCommand(he, GenCommands::GIVE_UP); })}});
    if (tag == "move") return move();
    if (tag == "unInstallFun") return removeDeputy();
    if (tag == "tujianActive") DoManualAction::activateGenManual(he->id());
    close();
    if (tag == "generalPianXiang" && chief) open(GeneralJiaChengPXBox::NAME, GeneralJiaChengPXBox::createParam(chief));
}

void GenDetail::accept()
{
    const int index = rt::toInt(OptionButton::getSltTags(taskGroup)[0]);
    if (!tasks().isArray() || !GModuleOpen::instance().isModuleOpened(keyOf(tasks()[index]["tag"]), true)) return;
    GenCommands::taskStart(general(), index);
    close();
}

void GenDetail::speedUp()
{
    const bool costsGold = UCdTime::instance().getCurCdTime() >= UCdTime::instance().getMaxCdTime();
    const auto send = [he = general(), price = rules::goldCost(costsGold ? rules::speedUpPrice : 0)] {
        GenCommands::taskReqCommand(he, GenCommands::SPEED_UP, price);
    };
    if (!costsGold || general()->genTask().remainTime() <= rules::secondsOfASpeedUp) return send();
    MsgBox::ask(NAME, {.text = sayNum("dayFirstXiaoHaoYBJS", rules::speedUpPrice),
                       .confirm = {rt::handler(this, [send] {
                           Cookie::user().set("cdTimePlusGenTaskTs", now());
                           Cookie::flush();
                           send();
                       })}});
}

void GenDetail::move() const
{
    const MoveTo::Generals marching{general()};
    if (!general()->canFightMove()) return FlyBox::addFlyMsg(say("canNotFightMove"), NAME);
    if (!MoveTo::instance().cheak(marching)) return;
    Sections::clearSectionList(false);
    MoveTo::instance().move(marching);
}

void GenDetail::removeDeputy()
{
    const auto chief = generalAt("viceOwnGeneral");
    const int type = rt::toInt(sectionSwitch()["viceType"]);
    const auto deputy = chief ? chief->genAsstList().getAsstGeneral(type) : nullptr;
    if (!deputy) return;
    const auto send = [this, chief, type] {
        sendTo(UserData::getCurAreaKey(), NetCCmdType::GEN_ASST_ACTION,
               {{"act", 1}, {"gid", chief->genKey()}, {"type", type}});
        close();
    };
    const auto served = now() - deputy->installedLastTime();
    const auto left =
        rules::secondsOfService(UVip::instance().getUsrVipKeyIndexVal("clearMenTimeDisLim") == 1) - served;
    if (left < 0) return send();
    MsgBox::ask(
        NAME, {.text = say(
                   rules::isSpouse(type) ? "genViceList_equXieZaiCostYB1" : "genViceList_equXieZaiCostYB",
                   rt::record({{"timeStr", GDate::getDurName(left)}, {"num", rules::dismissPrice.in(clientTables())}})),
               .confirm = {rt::handler(this, send)}});
}

void GenDetail::openLarge()
{
    std::vector<rt::Ref<General>> pages;
    for (const Value one : sectionSwitch()["gens"].items())
        pages.push_back(one.as<General>());
    if (pages.empty()) return;
    const Value param = GenMainDetailWindow2::createParam(general(), pages);
    close();
    Sections::actSection(GenMainDetailWindow2::NAME, param, NAME);
}

} // namespace game
