#include "sections/mainWindow/TopBar.h"

#include "basic/component/bar/MoneyFoodEtcBar.h"
#include "basic/component/bar/TopSearchBar.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/pei/PeiList.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

const rt::Key TopBar::NAME{"TopBar"};

namespace {

using Ui = UiBaseConfig;
using Word = TopBarType::Word;

// Each row from the right to the left.
struct Counter
{
    int row, entry, type;
    std::string_view id;
    Word bit;
};
constexpr Counter DEF_AUTO_SET[]{
    {0, 0, GRwdCost::TYPE_WEALTH, GRwdCost::ID_USER_MONEY, TopBarType::USER_MONEY},
    {0, 1, GRwdCost::TYPE_WEALTH, GRwdCost::ID_FOOD, TopBarType::FOOD},
    {0, 2, GRwdCost::TYPE_WEALTH, GRwdCost::ID_GAME_MONEY, TopBarType::GAME_MONEY},
    {1, 0, GRwdCost::TYPE_PROP, "prop1000", TopBarType::SOUL_MONEY},
    {1, 1, GRwdCost::TYPE_PROP, "prop1001", TopBarType::GANG_MONEY},
    {1, 2, GRwdCost::TYPE_PROP, "prop1320", TopBarType::LIU_BO_MONEY},
    {1, 3, GRwdCost::TYPE_PROP, "prop1319", TopBarType::LIU_BO_TICKET},
};

constexpr std::pair<const char*, Word> secondBarIconBtnList[]{{QmButtonStyle::iconBtnSet, TopBarType::BTN_SET},
                                                              {QmButtonStyle::iconBtnSearch, TopBarType::BTN_SEARCH}};

const rt::Key built{"built"}, rowGroup{"row"}; // groups of widgets that each redraw makes anew

struct Stock
{
    int amount;
    bool isAtCap = false;
};
Stock stockOf(const Counter& counter)
{
    const auto& purse = UMoneyFoodEtc::instance();
    const auto capped = [](int amount, int cap) { return Stock{amount, amount >= cap}; };
    if (counter.type == GRwdCost::TYPE_PROP) return {UPropList::instance().getPropNum(rt::Key(counter.id))};
    if (counter.bit == TopBarType::USER_MONEY) return {purse.getUserMoney()};
    if (counter.bit == TopBarType::FOOD) return capped(purse.getFood(), UCofferBarn::instance().getUsrBarnFoodLmt());
    return capped(purse.getGameMoney(), UCofferBarn::instance().getUsrCofferGameMoneyLmt());
}

// --- The current screen

rt::Key currentName() { return Sections::nearActSection() ? Sections::nearActSection()->name() : rt::Key(); }

void tellSearch(const rt::Key& btnKey, const std::string& text)
{
    if (const auto current = Sections::nearActSection()) current->searchBarEvtCallBack(btnKey, text);
}

void tellSettings(ButtonBase& button)
{
    if (const auto current = Sections::nearActSection()) current->clickSetBtnEvt(button);
}

// Above a report it waits until that is closed, and opens once, however often he has tapped.
void open(const rt::Key& screen, const rt::Value& param)
{
    if (!Sections::isWaiting(screen)) Sections::show(screen, TopBar::NAME, param);
}

void openHelp()
{
    const auto current = Sections::nearActSection();
    const rt::Key id = current && current->getSecHelpId() ? current->getSecHelpId() : currentName();
    open("HelpView", rt::record({{"showID", id}, {"searchStr", ""}}));
}

} // namespace

// --- Life

TopBar::TopBar() : ModWinBase(NAME) {}
TopBar::~TopBar() = default;

void TopBar::showFun()
{
    ModWinBase::showFun();
    rebuild();
}

void TopBar::initUiFun()
{
    ModWinBase::initUiFun();
    const auto colorBar0 = keep(rt::make<rt::Quad>(Ui::stageW(), Ui::topH1(), 0));
    colorBar0->setAlpha(0.8);
    back_ = keep(makeImage("back3", NAME, {0, 0, Ui::stageW(), Ui::topY1()}));
    for (auto* sprite : {&lower_, &itemBarMainSpr_, &secondBarSpr_})
        *sprite = keep(rt::make<rt::Sprite>());
    for (const auto& part : std::vector<rt::Ref<rt::Node2D>>{lower_, colorBar0, back_, itemBarMainSpr_, secondBarSpr_})
        topSprite()->addChild(part);
    showBarObj_.resize(std::size(DEF_AUTO_SET));
}

void TopBar::disposeUiFun()
{
    unsetTopSearchBar();
    secondBarSpr_->removeAll();
    secondsBarBtnPmObj_.clear();
    secBarMainSprObj_.clear();
    showBarObj_.clear();
    playerHead_ = nullptr;
    back_ = nullptr;
    owner_ = nullptr;
    lower_ = itemBarMainSpr_ = secondBarSpr_ = nullptr;
    ModWinBase::disposeUiFun();
}

void TopBar::initEvtFun()
{
    ModWinBase::initEvtFun();
    watchUserData(rt::handler(this, &TopBar::onData));
}

// --- What the current screen asks for

void TopBar::follow(const rt::Ref<Section>& owner)
{
    owner_ = owner;
    showing() ? rebuild() : show();
}

void TopBar::rebuild()
{
    const Word word = owner_ ? owner_->getTopBarValue() : TopBarType::NONE;
    topSprite()->setVisible(word != TopBarType::NONE);
    unsetTopSearchBar();
    if (word == TopBarType::NONE) return;
    giveBackAll(built);

    const bool hasSecondRow = placeCounters(word);
    back_->setHeight(hasSecondRow ? Ui::topY2() + Ui::px(5) : Ui::topY1());
    if (!hasSecondRow && (word & TopBarType::SECOND_BAR)) {
        const auto secondBar = keep(rt::make<rt::Quad>(owner_->modStageW(), Ui::topY3(), 0), built);
        secondBar->setAlpha(0.8);
        secondBar->setX(startX());
        lower_->insertChild(secondBar, 0);
    }
    if (word & TopBarType::SEARCH_BAR) openSearchBar();
    refreshButtons();
    placeIcons(word);
    refreshCustChild();

    if (playerHead_) playerHead_->removeFromParent();
    if (word & TopBarType::USR_ICON)
        placeHead();
    else if (!(word & TopBarType::BTN_HELP_HIDE))
        placeHelp();
}

// --- Counters

bool TopBar::placeCounters(Word word)
{
    itemBarMainSpr_->removeAll();
    std::array cursors{Ui::stageW(), Ui::stageW()};
    for (std::size_t i = 0; i < showBarObj_.size(); ++i) {
        const Counter& counter = DEF_AUTO_SET[i];
        if (!(word & counter.bit)) continue;
        auto& bar = showBarObj_[i];
        if (!bar) bar = keep(MoneyFoodEtcBar::borrow());
        refreshCounter(i);
        bar->setTouchBarCallBackEvent(rt::handler(this, &TopBar::onCounter));
        if (counter.bit == TopBarType::USER_MONEY) {
            bar->setRedPointOffsetXY(Ui::px(20), Ui::px(-10));
            bar->setRedPointJudge(rt::handler(&PeiList::hasVipRwd));
        }
        const double left = cursors[std::size_t(counter.row)] -= bar->width();
        bar->moveTo(left - Ui::px(20 + 10 * counter.entry),
                    Ui::extH() + (counter.row + 0.5) * Ui::topH2() - bar->height() / 2);
        itemBarMainSpr_->addChild(bar);
    }
    return cursors[1] < Ui::stageW();
}

void TopBar::refreshCounter(std::size_t index) const
{
    const Counter& counter = DEF_AUTO_SET[index];
    const auto [amount, isAtCap] = stockOf(counter);
    showBarObj_[index]->resetMoneyFoodEtcBar(counter.type, std::string(counter.id), amount, isAtCap, true,
                                             counter.row == 0, rt::textOf("TopBar_", counter.row, "_", counter.entry));
}

void TopBar::refreshCounters() const
{
    for (std::size_t i = 0; i < showBarObj_.size(); ++i)
        if (showBarObj_[i] && showBarObj_[i]->parent()) refreshCounter(i);
}

// Also for the rest of the main block: the levels of coffer and barn decide what is full.
void TopBar::onData(const DataChange& change)
{
    if (change.area != UserData::personalKey()) return;
    if (changesMainBlock(change) || (change.rootKey == RootKey::DATA_INDEX3 && change.value.has("props")))
        refreshSoon(rt::handler(this, &TopBar::refreshCounters));
}

rt::Point TopBar::getXYByType(const std::string& key, const rt::Point& result, int type) const
{
    for (const auto& bar : showBarObj_)
        if (bar && bar->type() == type && bar->id() == key)
            return {bar->x() + bar->width() / 2, bar->y() + bar->height() / 2};
    return result;
}

void TopBar::onCounter(MoneyFoodEtcBar& counter) const
{
    if (counter.type() != GRwdCost::TYPE_WEALTH) return;
    if (counter.id() != GRwdCost::ID_USER_MONEY) {
        const int building = counter.id() == GRwdCost::ID_FOOD ? 1 : 0;
        if (currentName().text() != "CofferBarn") open("CofferBarn", rt::record({{"type", building}}));
        return;
    }
    if (currentName().text() == "PayList") return;
    Sections::clearSectionList(false);
    Sections::show("PayList", NAME, PeiList::createParam());
}

// --- The second bar

void TopBar::rgstSecondBarBtnList(const rt::Key& modKey, const rt::Value& btnListPm,
                                  const ButtonBase::Handler& clickEvtBack)
{
    secondsBarBtnPmObj_[modKey] = {btnListPm, clickEvtBack};
    if (showing() && modKey == ownerName()) refreshButtons();
}

void TopBar::refreshButtons()
{
    giveBackAll(rowGroup);
    const auto found = secondsBarBtnPmObj_.find(ownerName());
    if (found == secondsBarBtnPmObj_.end() || found->second.btnListPmObj.isNothing()) return;
    const auto row = keep(QmBtnList::borrow(), rowGroup);
    row->resetQmBtnList(found->second.btnListPmObj, found->second.clickEvtBack);
    row->moveTo(Ui::stageW() - Ui::leftGap3() - row->width(), Ui::topH1() + (Ui::topH3() - row->height()) / 2);
    lower_->addChild(row);
}

void TopBar::rgstSecondBarCustChild(const rt::Key& modKey, const rt::Ref<rt::Node2D>& display)
{
    secBarMainSprObj_[modKey] = display;
    if (showing() && modKey == ownerName()) refreshCustChild();
}

void TopBar::refreshCustChild() const
{
    secondBarSpr_->removeAll();
    secondBarSpr_->moveTo(startX(), Ui::topH1());
    const auto found = secBarMainSprObj_.find(ownerName());
    if (found != secBarMainSprObj_.end() && found->second) secondBarSpr_->addChild(found->second);
}

void TopBar::placeIcons(Word word)
{
    double x = startX() + Ui::leftGap2();
    for (const auto& [style, bit] : secondBarIconBtnList) {
        if (!(word & bit)) continue;
        const auto icon = keep(QmButton::borrow(style, NAME.text() + style), built);
        icon->setLabel(style);
        if (bit == TopBarType::BTN_SET)
            icon->setMouseEvtFun(rt::handler(&tellSettings));
        else
            icon->setMouseEvtFun(rt::handler(this, [this] { topSearchBar_ ? cancelSearch() : openSearchBar(); }));
        icon->moveTo(x, Ui::topY1() + (Ui::topH3() - icon->height()) / 2);
        lower_->addChild(icon);
        x += icon->width() + Ui::verSpace1();
    }
}

// --- Searching

void TopBar::openSearchBar()
{
    topSearchBar_ = TopSearchBar::borrow();
    topSearchBar_->moveTo(startX(), Ui::topY3());
    lower_->addChild(topSearchBar_.ref());
    topSearchBar_->resetTopSearchBar(rt::handler(this, [](const std::string& text) { tellSearch("search", text); }),
                                     rt::handler(this, &TopBar::cancelSearch));
}

void TopBar::cancelSearch()
{
    unsetTopSearchBar();
    tellSearch("cancel", "");
}

void TopBar::unsetTopSearchBar() { topSearchBar_.reset(); }

// --- The head, or the help

void TopBar::placeHelp()
{
    if (!Verifying::isTopBarHelpEnable() || !BanHaoVerifying::isTopBarHelpEnable()) return;
    const auto help = keep(QmButton::borrow(QmButtonStyle::iconBtnHelp, "TopBar_help"), built);
    help->setMouseEvtFun(rt::handler(&openHelp));
    help->moveTo(Ui::verSpace1(), Ui::extH() + (Ui::topH2() - help->height()) / 2);
    topSprite()->addChild(help);
}

// One serves until the logout, which releases the whole bar.
void TopBar::placeHead()
{
    if (!playerHead_) {
        playerHead_ = keep(PlayerHead::borrow(UserData::uid(), 2));
        playerHead_->setShowCityNum(false);
        playerHead_->icon().setVipVisible(false);
        playerHead_->setForceShowVip(true);
        playerHead_->setMouseEvtFun(rt::handler(this, &TopBar::onHead));
        playerHead_->moveTo(Ui::verSpace0(), Ui::extH() + Ui::verSpace1());
    }
    topSprite()->addChild(playerHead_);
}

void TopBar::onHead()
{
    const rt::Key profile{"UsrMainDetail"};
    if (currentName() == profile) return askForAnotherHead();
    Sections::show(profile, NAME);
}

void TopBar::askForAnotherHead()
{
    userActOptIndex_ = 0;
    const auto sources = MsgPm::getOpts(say("head_tuijian"), say("head_bendi"), say("head_photo"));
    const auto choose = [this](int index) { userActOptIndex_ = index; };
    const auto open = [this] { Sections::show("ModifyPlayerHead", NAME, rt::record({{"type", userActOptIndex_}})); };
    MsgBoxV1::ask(NAME, {.title = MsgPm::getTitle(say("usr_modifyHead1"), 0),
                         .options = MsgPm::getSlgOpts(sources, rt::handler(this, choose)),
                         .confirm = {rt::handler(this, open)}});
}

} // namespace game
