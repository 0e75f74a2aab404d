/*
 * Runs the roster: it reads the generals of an area or a city, lets DJTCtrl spread them over tabs,
 * and shows them as cards, titled groups or search results. runCurModFun() loads the settings,
 * reads fullList_ and chooses a tab; from there refresh() leads to fillCards() or search(), and
 * both end in showList(). param_ carries what must outlive a rebuild, such as the tab and the
 * search word. While the mini card is up the list is locked in place, so the card has to be closed
 * through closeGenMiniDetail().
 */
#include "sections/dianjiangtai/DJTMainWindow.h"

#include "basic/language/Say.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/dianjiangtai/DJTGenMiniDetail.h"
#include "sections/dianjiangtai/DJTGuide.h"
#include "sections/general/GeneralScreens.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBoxV1.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

DJTSetting& setting() { return DJTSetting::instance(); }
DJTGenMiniDetail& miniCard() { return DJTGenMiniDetail::instance(); }

// The list starts below the tabs, but not higher than topY4.
double listTop() { return std::max(Ui::topY3() + TabTFOptions::optionsHeight(), Ui::topY4()); }

bool isNamed(const rt::Ref<General>& general, const std::string& text)
{
    // Any part of the name will do, and an empty text matches everyone. A renamed general is also
    // found under his configured name. No general at all is simply no match, which search() needs
    // for its assistants.
    const auto holds = [&](const std::string& name) { return name.find(text) != name.npos; };
    return general && (holds(general->name()) || (!general->reName().empty() && holds(general->nameFromCfg())));
}

// The quality whose tab shows a general of that id; nothing for an unknown one.
rt::Value qualityToJumpTo(const rt::Key& genId)
{
    const auto& table = ConGenBase::instance();
    if (!genId || !table.isGenLegal(genId)) return {};
    // This one id gets a fixed quality instead of the table's.
    return genId.text() == ConGenBase::CUST_CR_KING_ID ? ConGenBase::QUALITY_ORANGE : table.getGenQuality(genId);
}

} // namespace

// --- Parameters

rt::Value DJTMainWindow::createNormalAreaGens(const rt::Key& areaKey, const rt::Key& jumpGenId,
                                              std::vector<DJTExtTerm> extTerms)
{
    Request request{
        TYPE_NORMAL_AREA_MY_GENS, areaKey ? areaKey : UserData::pveKey(), {}, jumpGenId, std::move(extTerms)};
    // A running touch guide may prescribe the tab. It goes into the request, where chooseTab()
    // prefers it to the remembered tab and checks its range.
    if (const rt::Value guided = TouchGuideManager::recordParam["tabIndex"]; guided.isNumber())
        request.tabIndex = rt::toInt(guided);
    return rt::make<Param>(std::move(request));
}

rt::Value DJTMainWindow::createCustAreaCityGens(const rt::Key& area, const rt::Key& cityKey, const rt::Key& jumpGenId,
                                                std::vector<DJTExtTerm> extTerms)
{
    return rt::make<Param>(Request{TYPE_CUST_AREA_CITY_GENS, area, cityKey, jumpGenId, std::move(extTerms)});
}

void DJTMainWindow::forceShowGeneral(const rt::Key& jumpGenId, const rt::Key& areaKey, const rt::Key& cityKey,
                                     const rt::Key& actParentName)
{
    Sections::actSection(
        NAME, cityKey ? createCustAreaCityGens(areaKey, cityKey, jumpGenId) : createNormalAreaGens(areaKey, jumpGenId),
        actParentName);
}

// Needs param_, which is gone once the window is hidden.
rt::Ref<City> DJTMainWindow::city() const { return UCityList::instance().getCity(param_->area, param_->cityKey); }

// --- Life

// Data may say {cityKey}, of the present area. They keep what is made of them, for when the roster is started again.
rt::Ref<DJTMainWindow::Param> DJTMainWindow::paramOf(const rt::Value& actPar)
{
    // Accepts a Param itself or a record that holds one under "param". Finding the same object
    // again is what preserves the tab and search word on a second start.
    if (const auto param = (actPar.isRecord() ? actPar["param"] : actPar).as<Param>()) return param;
    const rt::Key area = UserData::getCurAreaKey(), cityKey = keyOf(actPar["cityKey"]);
    const rt::Value made = cityKey ? createCustAreaCityGens(area, cityKey) : createNormalAreaGens(area);
    if (actPar.isRecord()) actPar.set("param", made);
    return made.as<Param>();
}

bool DJTMainWindow::reset(const rt::Value& actPar)
{
    const auto param = paramOf(actPar);
    // The mark tells that the roster went dormant with this param and still stands as it was.
    // Without it the same roster is about to be rebuilt, so its scroll place is saved first.
    if (param == param_ && !mark_.isOn(param)) saveScroll();
    param_ = param;
    // Undoes coveredWhole().
    bottomSprite()->setVisible(true);
    return ModWinBase::reset(actPar);
}

void DJTMainWindow::doSecAutoStart()
{
    if (!mark_.isOn(param_)) return resetCurModule();
    // The flag is cleared as it is read, so a change of the commonly used generals refills the
    // cards once.
    if (std::exchange(param_->rfCyGenVec, false)) fillCards();
}

bool DJTMainWindow::dormant(const rt::Key&)
{
    // While the question about the city is open the mini card stays, so that a cancel can bring it
    // back.
    if (!miniCard().isAsking()) closeGenMiniDetail();
    return mark_.put(param_);
}

void DJTMainWindow::coveredWhole() { bottomSprite()->setVisible(false); }

void DJTMainWindow::open(const rt::Key& screen, const rt::Value& actPar)
{
    Sections::actSection(screen, actPar, asideName());
}

void DJTMainWindow::hideFun()
{
    RunningWin::hideFun();
    // Scroll places last until the window is hidden; the tabs in rememberedTab() live on.
    scroll_ = {};
    param_ = nullptr;
}

void DJTMainWindow::initUiFun()
{
    setBottom();
    // Both kinds of list get the same place and height, so either can stand in for the other.
    // Neither is on the screen until showList() puts it there.
    const double height = Ui::bottomY1() - listTop();
    cards_ = keep(ScrollItemList::borrow());
    cards_->setLayout(GenCardCell::layout(modStageW(), height));
    cards_->setY(listTop());
    groups_ = keep(GenCardMultiGroup::borrow());
    groups_->setView(modStageW(), height);
    groups_->setY(listTop());
    tabs_ = keep(TabTFOptions::borrow());
    tabs_->setY(Ui::topY3());
    tabs_->setTabSltChgCallBack(rt::handler(this, &DJTMainWindow::onTab));
}

void DJTMainWindow::disposeUiFun()
{
    tabs_ = nullptr;
    cards_ = nullptr;
    groups_ = nullptr;
    ModWinBase::disposeUiFun();
}

void DJTMainWindow::initEvtFun()
{
    ModWinBase::initEvtFun();
    listen(DJTSetting::EVENT_MOD_HIDING, rt::handler(this, &DJTMainWindow::onSettingsClosed));
    // A changed and a deleted general are handled alike: the generals are read anew.
    refreshOn(UGenList::GENERAL_CHANGE, rt::handler(this, &DJTMainWindow::onGeneralsChanged));
    refreshOn(UGenList::GENERAL_DELETE, rt::handler(this, &DJTMainWindow::onGeneralsChanged));
}

void DJTMainWindow::runCurModFun()
{
    // The settings of this type come first, because the grouping, the sorting and the tabs below
    // are all taken from them.
    setting().resetSetting(param_->type);
    // The id is taken out of param_, so the jump happens once and a later rebuild keeps the
    // player's own tab.
    const rt::Value quality = qualityToJumpTo(std::exchange(param_->jumpGenId, {}));
    // The key to jump to is a quality and is looked up among the tabs of the present grouping,
    // hence the return to the default settings before the tabs are made.
    if (quality.isNumber()) setting().forceSetDefaultVal();
    readGenerals();
    chooseTab(quality);
}

void DJTMainWindow::stopCurModFun()
{
    // Must come before list_ is emptied, or the list would stay locked.
    closeGenMiniDetail();
    DJTGuide::instance().clear();
    if (list_) std::exchange(list_, nullptr)->removeFromParent();
    fullList_.clear();
    showing_.clear();
}

// --- The bars

TopBarType::Word DJTMainWindow::getTopBarValue() const
{
    return Section::getTopBarValue() | TopBarType::SECOND_BAR | TopBarType::BTN_SET |
           (isOfACity() ? 0 : TopBarType::BTN_SEARCH) | (param_ && param_->keyWord ? TopBarType::SEARCH_BAR : 0);
}

BotBarType::Word DJTMainWindow::getBottomBarValue() const
{
    return isOfACity() ? BotBarType::SHOW_AND_NO_SELETECT : BotBarType::DIANJIANGTAI | BotBarType::BOTTOM_MASK;
}

void DJTMainWindow::clickSetBtnEvt(rt::Node2D& button)
{
    // A copy to compare with when the settings close.
    notedOptions_ = setting().options();
    open(DJTSetting::NAME, DJTSetting::createPm(button));
}

void DJTMainWindow::onSettingsClosed()
{
    // Changes made during a search wait until it ends, when chooseTab() builds the tabs anew.
    if (setting().options() == notedOptions_ || param_->keyWord) return;
    // With the grouping unchanged the tabs still hold and a refill is enough; otherwise their
    // titles and keys have to be made again.
    setting().optionType() == notedOptions_.optionType ? fillCards() : chooseTab();
}

void DJTMainWindow::searchBarEvtCallBack(const rt::Key& btnKey, const std::string& text)
{
    if (btnKey.text() == "search") {
        // Has to precede the search word, because saveScroll() does nothing while one is set. A
        // second search thus leaves the place saved from the tabs alone.
        saveScroll();
        param_->keyWord = text;
        refresh();
    } else if (param_->keyWord) {
        chooseTab(); // the grouping may have changed meanwhile
    }
}

// --- Generals and tabs

void DJTMainWindow::readGenerals()
{
    auto term = GenSltTerm::getTermAreaKingdom(param_->area, isOfACity() ? "" : UserData::uid());
    term.cityKey = param_->cityKey;
    fullList_ = UGenList::instance().getGenVecMatchTerm(NAME, term);
    // A general must pass every extra term; without any, the list stays as read.
    for (auto extra = param_->extTerms.rbegin(); extra != param_->extTerms.rend(); ++extra)
        std::erase_if(fullList_, [&](const auto& general) { return !extra->isGenLegal(*general); });
}

// The mini card stays as long as its general's card is where it was.
void DJTMainWindow::onGeneralsChanged()
{
    // List, place and generals are noted first, since refresh() replaces them and the comparison
    // below needs the old ones.
    const auto before = list_;
    const double place = list_ ? list_->itemY() : 0;
    const Generals shown = showing_;
    saveScroll();
    readGenerals();
    refresh();
    if (!miniCard().showing()) return;
    // Same list and same generals in the same order: the card is still where it was, so the list
    // is locked again at its old place, which refresh() may have moved.
    if (list_ == before && showing_ == shown) return list_->setLockPst(place);
    // closeGenMiniDetail() unlocks only the present list_, so the former one is released here.
    if (before) before->unsetLockPst();
    closeGenMiniDetail();
}

int& DJTMainWindow::rememberedTab() const
{
    static std::map<std::tuple<std::string, std::string, int, int>, int> tabs; // for as long as the program runs
    // An entry not yet there starts as -1, which chooseTab() takes as no choice. The reference
    // lets onTab() write to the entry directly.
    return tabs.try_emplace({UserData::uid(), param_->area.text(), param_->type, setting().optionType()}, -1)
        .first->second;
}

void DJTMainWindow::chooseTab(const rt::Value& forcedKey)
{
    // Choosing a tab also ends a search.
    param_->keyWord.reset();
    ctrl_ = DJTCtrl(param_->area, isOfACity(), setting().optionType());
    // The first that applies wins: the forced key, the tab in param_, the remembered tab, the tab
    // of all. If the index was 6 and the new grouping has only 4 tabs, 6 is out of range and the
    // tab of all is taken, which DJTCtrl adds in every case.
    int index = ctrl_.getTabIndexFromValKey(forcedKey);
    if (index == -1) index = param_->tabIndex.value_or(rememberedTab());
    if (index < 0 || index >= ctrl_.tabNum()) index = ctrl_.getTabIndexFromValKey(DJTSetting::OPT_KEY_TOTAL);
    // Only param_ learns of this; rememberedTab() is written by the player's own choice in
    // onTab().
    param_->tabIndex = index;
    tabs_->resetTabItems(ctrl_.options(), index, NAME);
    refresh();
}

void DJTMainWindow::onTab(int tabIndex)
{
    closeGenMiniDetail();
    // The place is filed under the tab in param_, so it must be saved before the index changes.
    saveScroll();
    param_->tabIndex = rememberedTab() = tabIndex;
    fillCards();
}

// --- Cards

void DJTMainWindow::refresh()
{
    if (param_->keyWord) {
        // Search results belong to no tab, so the tabs leave the screen and stop listening.
        tabs_->clearTabEvent();
        tabs_->removeFromParent();
        return search();
    }
    registerSecondBar();
    if (!tabs_->parent()) bottomSprite()->addChild(tabs_);
    fillCards();
}

void DJTMainWindow::fillCards()
{
    const int tabIndex = *param_->tabIndex;
    // Filled on the tab of all too, though the groups are what is drawn there: the detail windows
    // get this list, and onGeneralsChanged() compares it.
    showing_ = ctrl_.getGenVec(tabIndex, fullList_);
    if (ctrl_.isTotalTab(tabIndex)) {
        const auto groups = ctrl_.getGroups(fullList_);
        groups_->resetGensMultiGp(groups, rt::handler(this, &DJTMainWindow::onCard));
        // Empty groups are kept by getGroups(), so emptiness is judged by their content. With no
        // groups at all this is true as well.
        showList(std::ranges::all_of(groups, [](auto& group) { return group.generals.empty(); }) ? nullptr : groups_);
    } else {
        const rt::Value items = GenCardCell::itemsOf(showing_);
        // The null item becomes the card without a general, on which a tap opens the selection.
        // Because of it this tab does not count as empty.
        if (ctrl_.isCyIconExist(tabIndex)) items.push(nullptr);
        showCards(items);
    }
    // The height of cards_ serves for groups_ too, as both were given the same.
    tabs_->resetTabEvent(bottomSprite().get(), 0, listTop(), modStageW(), cards_->height());
}

void DJTMainWindow::search()
{
    const std::string& text = *param_->keyWord;
    bool isFoundByAssistant = false;
    showing_.clear();
    // Goes through fullList_, so neither the tab nor the display options narrow a search, and the
    // results keep the order in which they were read.
    for (const auto& general : fullList_) {
        const auto hasNamed = [&](int type) { return isNamed(general->genAsstList().getAsstGeneral(type), text); };
        const bool isHe = isNamed(general, text);
        // Assistants are looked at only if the general's own name does not match; one match among
        // them is enough.
        if (!isHe && std::ranges::none_of(ConGenAsstBase::ASST_TYPE_LIST, hasNamed)) continue;
        showing_.push_back(general);
        isFoundByAssistant |= !isHe;
    }
    showCards(GenCardCell::itemsOf(showing_));
    // The message explains results whose own names don't match, and is withheld while another
    // section is in front.
    if (isFoundByAssistant && Sections::nearActSection() == this)
        FlyBox::addFlyMsg(say("DJTSearchAsstGensExist"), NAME);
}

void DJTMainWindow::showCards(const rt::Value& items)
{
    cards_->resetItemDtAndDyExtCallFun(items, rt::handler(&GenCardCell::fill), {},
                                       rt::handler(this, &DJTMainWindow::onCard));
    showList(items.size() == 0 ? nullptr : cards_);
}

void DJTMainWindow::showList(const rt::Ref<KivScrollMltItemBase>& list)
{
    // The hint belongs to a card of the list shown so far, so it goes before the lists are
    // exchanged.
    DJTGuide::instance().clear();
    if (list != list_) {
        if (list_) list_->removeFromParent();
        if (list) bottomSprite()->insertChild(list, 1); // right above the ground
        list_ = list;
    }
    if (!list) return setNullSign();
    unsetNullSign();
    if (param_->keyWord) return list->setItemY(0);
    // A tab without a saved place gets 0, the top. The place is set before the guide below looks
    // for cards in view.
    list->setItemY(std::trunc(scroll_.tabs[*param_->tabIndex]));
    if (UserData::getCurAreaKey() == UserData::pveKey()) DJTGuide::instance().refreshDJTGuide(list);
}

void DJTMainWindow::saveScroll()
{
    // The place within search results is not kept, so the tab's own place survives the search.
    if (!list_ || param_->keyWord) return;
    const std::array under{int(param_->type), setting().optionType(), setting().sortType()};
    // Places are kept for one combination of type, grouping and sorting. Under another one the
    // same index or place would mean other cards, so saving there first discards all the old
    // places.
    if (scroll_.savedUnder != under) scroll_ = {under, {}};
    scroll_.tabs[*param_->tabIndex] = list_->itemY();
}

rt::Ref<KivChildItem> DJTMainWindow::getGlobalXYChildItem(double globalX, double globalY) const
{
    const rt::Point onScreen = bottomSprite()->stageToLocal(globalX, globalY);
    // The list's own box is tested first, since a cell scrolled partly out of it may still reach
    // under the bars.
    if (!list_ || !boxOf(*list_).contains(onScreen.x, onScreen.y)) return nullptr;
    const rt::Point at = list_->itemMainSpr()->stageToLocal(globalX, globalY);
    // Runs from the last cell to the first, so the later one wins where two overlap. An index
    // without a cell is passed over.
    for (int index = list_->itemDtLen() - 1; index >= 0; --index)
        if (const auto cell = list_->getDtIndexItem(index); cell && boxOf(*cell).contains(at.x, at.y)) return cell;
    return nullptr;
}

// --- One general

void DJTMainWindow::onCard(const rt::Key& key, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (!GenCardCell::isTap(key, type)) return;
    const auto general = GenCardCell::generalOf(cell);
    // The card without a general is the one that edits the commonly used generals.
    if (!general) return showCyGensSltWindow();
    tryGeneralSendReq(general) ? closeGenMiniDetail() : clickGenCard(general, cell);
}

// The list moves along where the mini card would not fit between the bars.
void DJTMainWindow::clickGenCard(const rt::Ref<General>& general, const KivChildItem& cell)
{
    const auto city = general->city();
    // When a PvE or PvP city and the general in it have different masters, a check is requested
    // and a message takes the place of the mini card.
    if (city && city->masterId() != general->masterId() && (city->isPveCity() || city->isPvpCity())) {
        DoGenAction::checkGenCityMasterErrOrNot(general->area(), general->masterId(), general->genKey());
        return MsgBoxV1::showMsg(asideName(), say("gen_masterIsNotcityMaster"));
    }
    const rt::Point middle = cell.localToStage(cell.width() / 2, cell.height() / 2);
    // Suppose 200 is needed below the middle, which lies at 450 with the bar at 600: 50 is lacking
    // and the offset is -50. If instead 100 is needed above, with the middle at 180 and the list's
    // top at 120, the offset is 40. A lack below goes first.
    const double lackBelow = DJTGenMiniDetail::downHalfHeight() - (Ui::bottomY1() - middle.y);
    const double lackAbove = DJTGenMiniDetail::upHalfHeight() - (middle.y - listTop());
    const double offset = lackBelow > 0 ? -lackBelow : std::max(lackAbove, 0.0);
    miniCard().showMiniDetail(general, middle.x, middle.y + offset);
    // The list shifts by the same offset, so the tapped card stays beneath the mini card. Up to 1
    // it is not moved, but it is locked all the same.
    list_->setLockPst(list_->itemY() + (std::abs(offset) > 1 ? offset : 0));
}

void DJTMainWindow::closeGenMiniDetail()
{
    // Without a mini card nothing is unlocked, so this may be called at any time.
    if (!miniCard().showing()) return;
    miniCard().hideMiniDetail();
    if (list_) list_->unsetLockPst();
}

bool DJTMainWindow::tryDoEscapeEvtFun()
{
    // Read before closing, to report whether this call had a mini card to close.
    const bool wasShowing = miniCard().showing();
    closeGenMiniDetail();
    return wasShowing;
}

void DJTMainWindow::showGenMainDetail(const rt::Ref<General>& general)
{
    // Only the window for the player's own generals gets showing_, in the order on screen.
    if (general->isUsrMaster())
        open(GenMainDetailWindow2::NAME, GenMainDetailWindow2::createParam(general, showing_));
    else
        open(GeneralDetailNewBox::NAME, GeneralDetailNewBox::createParam(general));
}

void DJTMainWindow::showGenDetail(const rt::Ref<General>& general)
{
    open(GenDetail::NAME, GenDetail::createParam(general, GenDetail::TYPE_ROSTER, {}, 0, showing_));
}

void DJTMainWindow::showGenTask(const rt::Ref<General>& general)
{
    open(GenDetail::NAME, GenDetail::createParam(general));
}

} // namespace game
