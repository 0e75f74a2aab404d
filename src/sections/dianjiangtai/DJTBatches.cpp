// What the roster does with many generals at once. It names the candidates and the rules; the picker asks the player.
#include "basic/Application.h"
#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/rules/Dismissal.h"
#include "core/Sections.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/dianjiangtai/MultyTaskWin.h"
#include "sections/dianjiangtai/RestOffer.h"
#include "sections/general/GenCommands.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/worldmap/MoveTo.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// All flows share this one window. The rules and confirmations below read the ticked generals from
// it instead of being handed them.
GeneralSltWindow& picker() { return GeneralSltWindow::instance(); }

// The table's value as a whole number, or the second argument where the table has none.
int settingOf(const rt::Key& key, int otherwise)
{
    return rt::toInt(ConBasicPubBase::instance().getBasicPubKeyVal(key, otherwise));
}

// Always gives false, so that a rule can say why and refuse in one expression, as in "condition ||
// refuse(...)".
bool refuse(const std::string& why)
{
    FlyBox::addFlyMsg(why, DJTMainWindow::NAME);
    return false;
}

// The handler given runs when the player confirms.
void ask(const rt::Key& question, const rt::Handler<void()>& sure)
{
    MsgBoxV1::ask(DJTMainWindow::NAME, {.text = say(question), .confirm = {sure}});
}

// --- Dismissing

bool isKing(const rt::Ref<General>& general) { return general->id().text() == ConGenBase::CUST_CR_KING_ID; }

// Decides who appears in the picker at all, without a word to the player. What deserves an
// explanation is left to mayDismiss(), at the moment of ticking.
bool isOfferedForDismissal(const rt::Ref<General>& general)
{
    return general->isUsrMaster() && general->canQltDes() && !general->isAgricSec() && !general->isBizSec() &&
           !general->genTask().isExecuting() && !general->isBioFighting();
}

int spareInCityOf(const General& general) // one has to stay
{
    return UCityList::instance().getCacheAreaCityGenNum(general.area(), general.cityKey()) - 1;
}

// Asked before the general joins the selection, so he is not yet counted among those leaving. With
// three in a city two are spare: the first (0 < 2) and the second (1 < 2) pass, the third (2 < 2)
// is refused.
bool mayDismiss(const rt::Ref<General>& general)
{
    if (!general->canDes()) return refuse(say("Gen_DesHasEquOrGen"));
    const rt::Key city = general->cityKey();
    const auto leaving = std::ranges::count(picker().selectVec(), city, [](auto& other) { return other->cityKey(); });
    if (leaving < spareInCityOf(*general)) return true;
    const std::string name = UCityList::instance().getCityName(general->area(), city);
    return refuse(say("Gen_DesCityNoGen", rt::record({{"cityName", name}})));
}

// Those who were ticked may have changed since.
void estimateSouls()
{
    std::unordered_map<rt::Key, int> leaving;
    int souls = 0;
    // Walks over a copy, because unticking changes the selection itself. The count per city starts
    // again from zero, and a general who cannot be dismissed any more does not use up a place in
    // it.
    for (const auto& general : Generals(picker().selectVec()))
        if (general->canDes() && leaving[general->cityKey()]++ < spareInCityOf(*general))
            souls += rules::soulsOfDismissal(clientTables(), general->genObj());
        else
            picker().setGenSelected(general, false);
    // Reads the selection afresh, as the loop may just have emptied it.
    picker().resetDownText(picker().selectVec().empty() ? say("genSelect_desConfirm")
                                                        : sayNum("Gen_DesGetSoulTip", souls));
}

// --- Moving

bool mayMove(const rt::Ref<General>& general)
{
    const int cost = settingOf("moveMaxTLNum", 1);
    // With enough tl the answer hangs on canFightMove() alone, and a refusal gives its reason.
    // With too little he is not ticked, and a window for him opens instead of a message.
    if (general->tl() >= cost) return general->canFightMove() || refuse(say("canNotFightMove"));
    showGenXZWindow(general, cost);
    return false;
}

void moveOut()
{
    // A copy, so that the movers outlast the return to the main window. The check comes before
    // that return: if it fails, the player is still in the picker with his ticks.
    const Generals movers = picker().selectVec();
    if (!MoveTo::instance().cheak(movers)) return;
    Application::backToGameMainWindow();
    MoveTo::instance().move(movers);
}

void moveInto(const rt::Key& cityKey)
{
    // The same order as in moveOut(): copy, check, leave, move.
    const Generals movers = picker().selectVec();
    if (!MoveTo::instance().checkMove(movers, cityKey)) return;
    Application::backToGameMainWindow();
    MoveTo::instance().moveGenArrToCity(movers, cityKey);
}

// --- The commonly used

bool mayBeCommonlyUsed()
{
    const int most = settingOf("usedGenNumLmt", 32);
    // Asked before the tick is counted, hence "less than": with a limit of 32, 31 ticked generals
    // still let one more in.
    return std::ssize(picker().selectVec()) < most || refuse(sayNum("DJT_SltUsedGenErrTip", most));
}

void countCommonlyUsed() { picker().resetDownText(sayNum("DJT_SltUsedGenTip", int(picker().selectVec().size()))); }

} // namespace

// --- The buttons

void DJTMainWindow::registerSecondBar()
{
    // The tag does double work: onSecondBar() finds the flow by it, and with NAME in front it
    // becomes the button's key.
    const auto button = [](const char* text, const char* tag, int color = QmBtnPm::COLOR_RED) {
        return QmBtnPm::getSglBtn(color, say(text), tag, rt::textOf(NAME, "_", tag));
    };
    const rt::Value destroy = button("btn_Destroy", "btn_Destroy", QmBtnPm::COLOR_GREEN),
                    task = button("btn_Task", "btn_Task");
    rt::Value row;
    // The whole roster gets three buttons and the player's own city up to four. In another case
    // the row stays empty but is registered all the same.
    if (!isOfACity()) {
        row = TopBar::getBarBtnListPm(destroy, task, button("btn_MutiMove", "btn_Move"));
    } else if (city() && city()->isUsrMaster()) {
        // Four buttons and three gaps must fit into 85 percent of the stage. With buttons of 150
        // and gaps of 10 that is 630, so the stage has to be wider than about 741; otherwise the
        // button for moving out is dropped.
        const bool fourFit = 0.85 * modStageW() > 4 * Ui::ButtonD_W() + 3 * Ui::verSpace0();
        row = TopBar::getBarBtnListPm(destroy, task, fourFit ? button("btn_diaochu", "btn_Move") : rt::Value(),
                                      button("btn_diaoru", "btn_diaoru"));
    }
    TopBar::instance().rgstSecondBarBtnList(NAME, row, rt::handler(this, &DJTMainWindow::onSecondBar));
}

void DJTMainWindow::onSecondBar(ButtonBase& button)
{
    // A new button on the bar needs a line here with the same tag, or pressing it does nothing.
    static constexpr std::pair<const char*, void (DJTMainWindow::*)()> flows[]{
        {"btn_Destroy", &DJTMainWindow::showBatDestorySltGenWindow},
        {"btn_Task", &DJTMainWindow::showBatTaskWindow},
        {"btn_Move", &DJTMainWindow::showBatMovingSltGenWindow},
        {"btn_diaoru", &DJTMainWindow::showBatMovToCitySltGenWindow}};
    if (Sections::nearActSection() != this) return; // the bar stays while a pop-up is open
    for (const auto& [tag, flow] : flows)
        if (button.label() == tag) return (this->*flow)();
}

// Without a limit of its own, all may be ticked.
void DJTMainWindow::pick(GenSltRequest request)
{
    // The request is taken by value, so sorting it leaves the caller's list in its order.
    GenSltTerm::getSortedGenVec(request.genVec, DJTSetting::instance().sortType());
    if (request.maxSltNum == 0) request.maxSltNum = int(request.genVec.size());
    request.cancelClickFun = rt::handler(&GeneralSltWindow::close);
    open(GeneralSltWindow::NAME, GeneralSltWindow::createParam(std::move(request)));
}

// --- Dismissing

void DJTMainWindow::showBatDestorySltGenWindow()
{
    if (!GModuleOpen::instance().isModuleOpened("genYanMie", true)) return;
    if (param_->area == UserData::pvpKey()) return void(refuse(say("DJT_PvpCanNotDes")));
    Generals candidates;
    std::ranges::copy_if(showing_, std::back_inserter(candidates), &isOfferedForDismissal);
    // The three callbacks share the work: isSltGenLegal is the rule for a tick, sltChangeFun keeps
    // the lower text up to date, and confirmClickFun starts the questions.
    pick({.genVec = candidates,
          .maxSltNum = 0,
          .upTxt = say("genSelect_desTip"),
          .downTxt = say("genSelect_desConfirm"),
          .sltChangeFun = rt::handler(&estimateSouls),
          .confirmClickFun = rt::handler(this, &DJTMainWindow::confirmDestory),
          .isSltGenLegal = rt::handler(&mayDismiss),
          .canSltAll = true});
}

// The player's own king is asked about by himself.
void DJTMainWindow::confirmDestory()
{
    const Generals& leaving = picker().selectVec();
    if (leaving.empty()) return void(refuse(say("genSelect_none")));
    // The keys are copied out as text, because the request is sent after the picker has been
    // closed.
    std::vector<std::string> keys;
    for (const auto& general : leaving)
        keys.push_back(general->genKey().text());
    const bool hasKing = std::ranges::any_of(leaving, &isKing);

    // The last link of the chain. The picker closes only here, so a player who says no to a
    // question keeps his ticks.
    const rt::Handler<void()> send = rt::handler(this, [area = param_->area, keys] {
        GeneralSltWindow::close();
        SoundManager::instance().PlaySound("annihilate");
        DoGenAction::doGensBatchDestory(area, keys);
    });
    const rt::Handler<void()> secondStep =
        rt::handler(this, [hasKing, send] { hasKing ? ask("confirmDesGen_Tip1000", send) : send(); });
    // A king alone brings only the question about him. Others alone bring the general question,
    // and a king among others brings both, the general one first.
    if (hasKing && keys.size() == 1) return secondStep();
    ask("confirmDesGen_Tip", secondStep);
}

// --- Tasks

void DJTMainWindow::showBatTaskWindow()
{
    if (param_->area != UserData::pveKey()) return void(refuse(say("genTask_onlyPveAreaCanTask")));
    open(MultyTaskWin::NAME, MultyTaskWin::createParam(showing_));
}

// True means that a request for finished tasks has gone out; false that this general had none to
// report.
bool DJTMainWindow::tryGeneralSendReq(const rt::Ref<General>& general) const
{
    // Stands apart from the tasks: a general of another master in the player's own city has his
    // stay checked, whatever comes after.
    if (const auto city = general->city(); city && city->isUsrMaster() && !general->isUsrMaster())
        DoCityAction::checkCityGenIllegal(city->area(), city->cityKey(), general->masterId());

    const auto isDone = [](const rt::Ref<General>& one) { return one->isUsrMaster() && one->genTask().isFinished(); };
    if (!isDone(general)) return false;
    // One call settles all finished tasks on view. The general asked about goes first, and the
    // loop leaves him out so that he is not sent twice.
    Generals done{general};
    std::copy_if(showing_.rbegin(), showing_.rend(), std::back_inserter(done),
                 [&](const auto& other) { return other != general && isDone(other); });
    GenCommands::taskReqCommands(done, GenCommands::COMPLETE);
    return true;
}

// --- Moving

void DJTMainWindow::showBatMovingSltGenWindow() { pickMovers(showing_, 0, rt::handler(&moveOut)); }

void DJTMainWindow::showBatMovToCitySltGenWindow()
{
    const auto target = city();
    if (!target) return;
    // A city limit of 0 means no limit, and pick() reads 0 the same way. A limit of 10 with 7
    // generals leaves room for 3.
    const int room = target->genNumLmt() == 0 ? 0 : target->genNumLmt() - target->getGenNum();
    // A full city has to be turned away here: its room of 0 would otherwise pass in pick() as no
    // limit at all.
    if (target->genNumLmt() != 0 && room <= 0) return MsgBoxV1::showMsg(NAME, say("DJT_cityGenLmt"));

    Generals others =
        UGenList::instance().getGenVecMatchTerm(NAME, GenSltTerm::getTermAreaKingdom(param_->area, UserData::uid()));
    // Those who are already in this city have nowhere to go.
    std::erase_if(others, [&](const auto& general) { return general->cityKey() == param_->cityKey; });
    // The city's key is captured by value, so the target stays the same whatever happens to param_
    // while the picker is open.
    pickMovers(others, room, rt::handler(this, [cityKey = param_->cityKey] { moveInto(cityKey); }));
}

void DJTMainWindow::pickMovers(Generals candidates, int most, const rt::Handler<void()>& confirm)
{
    // mayMove() asks about canFightMove() again at the tick, since it may have changed while the
    // picker was open.
    std::erase_if(candidates, [](const auto& general) { return !general->isUsrMaster() || !general->canFightMove(); });
    if (candidates.empty()) return void(refuse(say("noGenCanMove")));
    pick({.genVec = std::move(candidates),
          .maxSltNum = most,
          .upTxt = say("genSelect_moveTip"),
          .downTxt = say("genSelect_moveConfirm"),
          .confirmClickFun = confirm,
          .isSltGenLegal = rt::handler(&mayMove),
          .canSltAll = true,
          .extLmts = {GenExtLmt::getCityMinGenLmt(), GenExtLmt::getMinXdlLmt(1)}});
    // Has to follow pick(), which opens the window with its list.
    picker().setGenCitySign();
}

void DJTMainWindow::tryDoGeneralMove(const rt::Ref<General>& general)
{
    // The same rules as for many, but without the picker. mayMove() comes first and tells the
    // player itself what is wrong; the sections are cleared only when both checks have passed.
    if (!mayMove(general) || !MoveTo::instance().cheak({general})) return;
    Sections::clearSectionList(false);
    MoveTo::instance().move({general});
}

// --- The commonly used

void DJTMainWindow::showCyGensSltWindow()
{
    if (isOfACity()) return;
    // pick() sorts only its own copy, so the member is sorted here, for the loop below to go
    // through the same order.
    GenSltTerm::getSortedGenVec(fullList_, DJTSetting::instance().sortType());
    pick({.genVec = fullList_,
          .maxSltNum = 0,
          .upTxt = say("DJT_SltUsedGen"),
          .sltChangeFun = rt::handler(&countCommonlyUsed),
          .confirmClickFun = rt::handler(this, &DJTMainWindow::storeCyGens),
          .isSltGenLegal = rt::handler(&mayBeCommonlyUsed)});
    for (auto general = fullList_.rbegin(); general != fullList_.rend(); ++general)
        if (DJTSetting::isCyGen(param_->area, (*general)->genKey())) picker().setGenSelected(*general);
    // The request brings no lower text, so the first count is set by hand, even when nobody is
    // ticked.
    countCommonlyUsed();
}

// Unlike a dismissal this accepts an empty selection, which stores an empty list. The keys are
// gathered before the picker closes.
void DJTMainWindow::storeCyGens()
{
    const rt::Value keys = rt::array();
    for (auto general = picker().selectVec().rbegin(); general != picker().selectVec().rend(); ++general)
        keys.push((*general)->genKey().text());
    DJTSetting::setCyGens(param_->area, keys);
    param_->rfCyGenVec = true;
    GeneralSltWindow::close();
    FlyBox::addFlyMsg(say("DJTCyGenAutoHidePromptMsg"), NAME);
}

} // namespace game
