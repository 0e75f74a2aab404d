#include "sections/user/USocialWindow.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/button/QmBtnList.h"
#include "basic/component/button/QmBtnPm.h"
#include "basic/component/otherclass/WinPromptText.h"
#include "basic/component/player/PLogTStamp.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/USocial.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/user/PlayerRow.h"
#include "sections/user/UsrDetail.h"
#include "utils/events/TouchObject.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;

struct Tab
{
    const char *scKey, *title;
    const char *green = nullptr, *red = nullptr; // the buttons of a row; without any it tells when he was here
    bool askMsg = false;                         // it has buttons for all rows at once
};
constexpr Tab scKeyDtVec[]{{USocial::FRIEND, "socail_friend"},
                           {USocial::ASK, "socail_ask", "btn_refuse", "btn_addToFriend", true},
                           {USocial::BLACK, "socail_black", nullptr, "btn_removeFromBlack"}};
constexpr int askTab = 1;

const rt::Key page{"page"};

Value buttonOf(int color, const char* tag, const std::string& extKey)
{
    return tag ? QmBtnPm::getSglBtn(color, say(tag), tag, extKey) : Value();
}

void showProfile(const std::string& uid)
{
    Sections::show(UsrDetail::NAME, USocialWindow::NAME, UsrDetail::createNormalParam(uid));
}

struct Row
{
    explicit Row(KivMltUiItem& cell) : player(cell) {}
    PlayerRow player;
    rt::Borrowed<PLogTStamp> visit;
    rt::Borrowed<QmBtnList> buttons;
};

} // namespace

bool USocialWindow::isAskUidsExist() { return USocial::instance().getScKeyUidArrLen(USocial::ASK) > 0; }

// --- Life

void USocialWindow::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom();
    std::vector<std::string> titles;
    for (const Tab& tab : scKeyDtVec)
        titles.push_back(say(tab.title));
    tabs_ = keep(TabTFOptions::borrow());
    tabs_->setTabSltChgCallBack(rt::handler(this, [this](int index) { selectScKeyIndex(index); }));
    tabs_->resetTabItems(titles, 0, NAME);
    tabs_->moveTo((modStageW() - tabs_->width()) / 2, Ui::topY1());
    bottomSprite()->addChild(tabs_);
}

void USocialWindow::disposeUiFun()
{
    tabs_ = nullptr;
    list_ = nullptr;
    CoverableWin::disposeUiFun();
}

void USocialWindow::initEvtFun()
{
    CoverableWin::initEvtFun();
    watchUserData(rt::handler(this, &USocialWindow::onData));
}

void USocialWindow::onData(const DataChange& change)
{
    if (changesMainBlock(change) && change.value.has("social"))
        refreshSoon(rt::handler(this, &USocialWindow::resetCurModule));
}

// --- What it shows

void USocialWindow::selectScKeyIndex(int tabIndex, bool force)
{
    if (tabIndex < 0 || tabIndex >= std::ssize(scKeyDtVec) || (!force && tabIndex == tabIndex_)) return;
    const double place = list_ && tabIndex == tabIndex_ ? list_->itemY() : 0;
    tabIndex_ = tabIndex;
    if (sectionSwitch().isRecord()) sectionSwitch().set("tabIndex", tabIndex);
    uids_ = USocial::instance().getScKeyUidArr(scKeyDtVec[tabIndex].scKey).orElse(rt::array()).slice(0);
    refreshUi();
    list_->setItemY(place);
}

void USocialWindow::refreshUi()
{
    giveBackAll(page);
    const Tab& tab = scKeyDtVec[tabIndex_];
    tabs_->setTabRedPoint(askTab, rt::handler(&isAskUidsExist));
    tabs_->setSelectedIndex(tabIndex_);

    const double top = tabs_->y() + tabs_->height();
    const double strip = tab.askMsg ? QmImage::getPlanH("Opt_BkPattern") + QmImage::getPlanH("Opt_BkShadow") : 0;
    const rt::Rect box{0, top, modStageW(), Ui::bottomY1() - strip - top};
    bottomSprite()->addChild(keep(Scenery::gilt(Scenery::friends, {0, 0, box.width, box.bottom()}, 0.9), page));
    list_ = keep(ScrollItemList::borrow(PlayerRow::layoutIn(box), uids_, rt::handler(this, &USocialWindow::fillRow),
                                        rt::handler(this, &USocialWindow::onRow)),
                 page);
    list_->setLockDirection(true);
    list_->setY(top);
    if (uids_.size()) {
        bottomSprite()->addChild(list_);
    } else {
        const auto prompt = keep(WinPromptText::borrow(), page);
        prompt->resetPromptTF(say(rt::textOf("socal_", tab.scKey, "ListNullPrompt")));
        centreIn(*prompt, box);
        bottomSprite()->addChild(prompt);
    }
    if (tab.askMsg) addBatchStrip(box.bottom());
    tabs_->resetTabEvent(bottomSprite().get(), box.x, box.y, box.width, box.height);
}

void USocialWindow::addBatchStrip(double top)
{
    const rt::Rect strip{0, top, modStageW(), QmImage::getPlanH("Opt_BkPattern")};
    bottomSprite()->addChild(keep(makeImage("Opt_BkPattern", NAME, strip), page));
    bottomSprite()->addChild(keep(
        makeImage("Opt_BkShadow", NAME, {0, strip.bottom(), strip.width, QmImage::getPlanH("Opt_BkShadow")}), page));
    const auto buttons = keep(QmBtnList::borrow(), page);
    buttons->resetQmBtnList(
        QmBtnPm::getAtsBtns(buttonOf(QmBtnPm::COLOR_GREEN, "btn_batchRefuse", "USocialWindow_refuseAll"),
                            buttonOf(QmBtnPm::COLOR_RED, "btn_batchAddToFriend", "USocialWindow_acceptAll")),
        rt::handler(this, &USocialWindow::onBatchButton));
    centreIn(*buttons, strip);
    bottomSprite()->addChild(buttons);
}

void USocialWindow::fillRow(KivChildItem& cell)
{
    const Tab& tab = scKeyDtVec[tabIndex_];
    const std::string uid(cell.itemDt().text()), index = rt::textOf(cell.dataIndex());
    Row& row = cell.extraUiObj<Row>();
    row.player.show(uid, rt::handler(this, [uid] { showProfile(uid); }));

    rt::Ref<rt::Node2D> end;
    if (tab.red) {
        if (!row.buttons) row.buttons = QmBtnList::borrow();
        row.buttons->resetQmBtnList(QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_D, 1,
                                                     buttonOf(QmBtnPm::COLOR_GREEN, tab.green, index),
                                                     buttonOf(QmBtnPm::COLOR_RED, tab.red, index)),
                                    rt::handler(this, &USocialWindow::onRowButton));
        end = row.buttons.ref();
    } else {
        if (!row.visit) row.visit = PLogTStamp::borrow();
        row.visit->resetPlayerLonInOutTime(uid, PLogTStamp::STYLE_RANK_LIST_BAR_LOG_IN_OUT, 2);
        row.visit->setTint(0x8A7560); // its letters are made for lacquer
        end = row.visit.ref();
    }
    centreIn(*end, {cell.width() - (tab.red ? Ui::leftGap2() : Ui::listGap()) - end->width(), 0, end->width(),
                    cell.height()});
    cell.addChild(end);
}

// --- What the player does

void USocialWindow::onRow(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type == TouchType::CLICK) showProfile(std::string(cell.itemDt().text()));
}

void USocialWindow::onRowButton(ButtonBase& button)
{
    const std::string uid = uids_[rt::plainIndex(button.extKey())].text();
    if (uid.empty()) return;
    USocial& social = USocial::instance();
    if (button.label() == "btn_refuse") social.tryRemoveFromAsk(uid);
    if (button.label() == "btn_addToFriend") social.tryAddToFriend(uid);
    if (button.label() == "btn_removeFromBlack") social.tryRemoveFromBlack(uid);
}

void USocialWindow::onBatchButton(ButtonBase& button)
{
    USocial::Uids uids;
    for (const Value uid : uids_.items())
        uids.emplace_back(uid.text());
    if (button.label() == "btn_batchRefuse")
        USocial::instance().tryBatchRemoveFromAsk(uids);
    else
        USocial::instance().tryBatchAddToFriend(uids);
}

} // namespace game
