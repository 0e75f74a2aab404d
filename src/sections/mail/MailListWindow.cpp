#include "sections/mail/MailListWindow.h"

#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/mail/MailDetail.h"
#include "sections/mainWindow/TopBar.h"
#include "utils/events/TouchObject.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
constexpr auto NAME = MailListWindow::NAME;

class MailRow
{
public:
    explicit MailRow(KivMltUiItem& cell) : width_(cell.width()), height_(cell.height())
    {
        const double icon = Ui::px(88), inset = (height_ - icon) / 2, gift = Ui::px(54);
        status_ = makeImage("icon_mailUnread", NAME, {inset, inset, icon, icon});
        gift_ = makeImage("icon_gift", NAME, {width_ - inset - gift, Ui::verSpace1(), gift, gift});
        cell.addChild(makeImage("rw_di_2", NAME, {0, 0, width_, height_}));
        cell.addChild(makeImage(
            "Line_H3", NAME, {height_ - Ui::verSpace0(), Ui::verSpace1(), Ui::px(6), height_ - 2 * Ui::verSpace1()}));
        for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{status_, gift_, words_})
            cell.addChild(part);
    }

    void show(const Mail& mail)
    {
        status_->setTextureName(mail.r() ? "icon_mailRead" : "icon_mailUnread");
        gift_->setVisible(mail.mailObj()["type"] == int(UMail::TYPE_RWD) && mail.extDt().truthy());

        const double left = height_ + Ui::leftGap3(), right = width_ - Ui::leftGap2();
        const auto title = makeText(QmTFStyle::EmailList_TF, mail.title(), mail.r() ? 2 : 0);
        const auto date = makeText(QmTFStyle::EmailList_TF, mail.dateText(), 1);
        const auto validity = makeText(QmTFStyle::EmailList_TF, mail.validityText(), 1);
        title->setFontSize(Ui::fontSize9());
        shrinkTo(*title, gift_->x() - left);
        centreIn(*title, {left, Ui::verSpace1(), title->width(), height_ / 2});
        date->moveTo(left, height_ / 2 + Ui::verSpace1());
        validity->moveTo(right - validity->width(), date->y());
        words_->removeAll();
        for (const auto& text : {title, date, validity})
            words_->addChild(text);
    }

private:
    const double width_, height_;
    rt::Ref<QmImage> status_, gift_;
    const rt::Ref<rt::Sprite> words_ = rt::make<rt::Sprite>();
};

void fillRow(KivChildItem& cell) { cell.extraUiObj<MailRow>().show(*cell.itemDt().as<Mail>()); }

int tabOfNewest()
{
    const auto& mails = UMail::instance().normalMailVec();
    const auto newest = std::ranges::max_element(mails, {}, [](const auto& mail) { return mail->realTimeStamp(); });
    return newest == mails.end() ? Mail::OF_SERVER : (*newest)->mainType();
}

} // namespace

void MailListWindow::setMailRead(const rt::Key& id) { DoMailAction::dispatchSetMailReadCmd({id.text()}); }

// --- Life

void MailListWindow::showFun()
{
    UMail::instance().forceReqtRefreshMailList();
    bottomSprite()->setVisible(true);
    CoverableWin::showFun();
}

void MailListWindow::hideFun()
{
    CoverableWin::hideFun();
    bottomSprite()->setVisible(false);
}

void MailListWindow::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom();
    tabs_ = keep(TabTFOptions::borrow());
    tabs_->setTabSltChgCallBack(rt::handler(this, &MailListWindow::chooseTab));
    tabs_->resetTabItems({say("mail_tabSrv"), say("mail_tabPsn")}, 0, NAME);
    tabs_->moveTo((modStageW() - tabs_->width()) / 2, TopBarType::getTopY(getTopBarValue()));
    bottomSprite()->addChild(tabs_);

    const rt::Rect box = listBox();
    list_ = keep(ScrollItemList::borrow());
    list_->setLayout({.view = {box.width, box.height},
                      .cell = {Ui::standardWidth2(), Ui::wjListH()},
                      .gap = {0, Ui::verSpace1()},
                      .margin = {(box.width - Ui::standardWidth2()) / 2, Ui::verSpace1()}});
    list_->setDragEnable(true);
    list_->setLockDirection(true);
    list_->moveTo(box.x, box.y);
}

void MailListWindow::disposeUiFun()
{
    TopBar::instance().dltSecondBarBtnList(NAME);
    TopBar::instance().dltSecondBarCustChild(NAME);
    tabs_ = nullptr;
    list_ = nullptr;
    CoverableWin::disposeUiFun();
}

void MailListWindow::disposeFun()
{
    CoverableWin::disposeFun();
    rows_ = {};
    scrollY_ = 0;
}

void MailListWindow::initEvtFun()
{
    CoverableWin::initEvtFun();
    refreshOn(UMail::MAIL_VEC_CHANGE, rt::handler(this, &MailListWindow::refreshInPlace));
}

bool MailListWindow::dormant(const rt::Key& nextSecName)
{
    if (showing()) saveScroll();
    return CoverableWin::dormant(nextSecName);
}

void MailListWindow::doSecAutoStart()
{
    if (!isUncovered()) refreshInPlace();
}

// --- What it shows

rt::Rect MailListWindow::listBox() const
{
    const double top = tabs_->y() + tabs_->height();
    return {0, top, modStageW(), Ui::bottomY1() - top};
}

void MailListWindow::refreshUi()
{
    const int wanted = rt::toInt(sectionSwitch()["tabIndex"].orElse(tabIndex_));
    tabIndex_ = wanted < 0 ? tabOfNewest() : wanted;
    if (sectionSwitch().isRecord()) sectionSwitch().set("tabIndex", tabIndex_);
    tabs_->setSelectedIndex(tabIndex_);

    rows_ = rt::array();
    for (const auto& mail : UMail::instance().normalMailVec())
        if (mail->mainType() == tabIndex_) rows_.push(mail);
    const rt::Rect box = listBox();
    unsetNullSign();
    list_->removeFromParent();
    list_->resetItemDtAndDyExtCallFun(rows_, rt::handler(&fillRow), {}, rt::handler(this, &MailListWindow::onRow));
    list_->setItemY(scrollY_);
    rows_.size() ? bottomSprite()->addChild(list_) : setNullSign(0, box);

    const auto deal = QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("btn_OneKeyDeal"), "btn_OneKeyDeal",
                                         "MailListWindow_btn_OneKeyDeal");
    const auto heading = makeText(QmTFStyle::Title_TF1, say("mailList_heading"));
    centreIn(*heading, {Ui::leftGap2(), 0, heading->width(), TopBar::secondBarHeight()});
    TopBar::instance().rgstSecondBarCustChild(NAME, heading);
    TopBar::instance().rgstSecondBarBtnList(NAME, TopBar::getBarBtnListPm(deal),
                                            rt::handler(this, [this] { oneKeyDeal(false); }));
    tabs_->resetTabEvent(bottomSprite().get(), box.x, box.y, box.width, box.height);
}

void MailListWindow::refreshInPlace()
{
    if (!showing()) return;
    saveScroll();
    refreshUi();
}

// --- What the player does

void MailListWindow::chooseTab(int index)
{
    if (index == tabIndex_) return;
    tabIndex_ = index;
    if (sectionSwitch().isRecord()) sectionSwitch().set("tabIndex", index);
    refreshUi();
}

void MailListWindow::onRow(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK) return;
    setMailRead(cell.itemDt().as<Mail>()->id());
    saveScroll();
    hide();
    Sections::show(MailDetail::NAME, NAME, MailDetail::createParam(rows_, cell.dataIndex(), rows_.size()));
}

void MailListWindow::oneKeyDeal(bool force)
{
    const UMail::MailVec mails = UMail::instance().normalMailVec();
    rt::Value rewards;
    std::vector<std::string> ids;
    for (const auto& mail : mails) {
        ids.push_back(mail->id().text());
        if (mail->canClaim() && mail->extDt().truthy()) rewards = GRwdCost::getMixedParam(mail->extDt(), rewards);
    }
    if (!force && rewards.truthy() &&
        UMoneyFoodEtc::instance().isOverFlowIfRwdGot(rewards, rt::handler(this, [this] { oneKeyDeal(true); })))
        return;
    if (!ids.empty()) DoMailAction::dispatchSetMailReadCmd(ids, true);
}

} // namespace game
