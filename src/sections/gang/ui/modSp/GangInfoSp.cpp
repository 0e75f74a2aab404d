#include "sections/gang/ui/modSp/GangInfoSp.h"

#include "basic/component/icon/GangIcon.h"
#include "basic/component/player/PName.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/logic/ReturnedTexts.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "runtime/display/TextMarkup.h"
#include "sections/gang/GangMainDetailWindow.h"
#include "sections/message/MsgBox.h"
#include "utils/text/InputText.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

double left() { return Ui::leftGap1(); }
double right() { return Ui::bottomBarWid() - Ui::leftGap1(); }

void putLeft(rt::Node2D& node, const rt::Rect& row) { centreIn(node, {left(), row.y, node.width(), row.height}); }
void putRight(rt::Node2D& node, const rt::Rect& row)
{
    centreIn(node, {right() - node.width(), row.y, node.width(), row.height});
}

} // namespace

// --- Life

void GangInfoSp::start()
{
    refreshOn(UPropList::instance(), rt::handler(this, &GangInfoSp::refresh));
    listen(Sections::SECTION_UNACTIVE, rt::handler(this, &GangInfoSp::onScreenClosed));
    addChild(area_.ref());
}

void GangInfoSp::stop()
{
    if (std::exchange(isTyping_, false)) InputText::hide();
    GangTab::stop();
}

// --- What it shows

void GangInfoSp::showGang(const Gang& gang)
{
    widgets_.giveBackAll();
    block_->removeAll();
    addHead(gang);
    const double height = addButtons(addNotice(gang, addProperties(gang, 0))) + Ui::verSpace2();

    const double top = titleBotY_ - Ui::verSpace2() + Ui::verSpace4(), view = room() - top;
    if (!block_->parent()) area_->setStyle(Ui::bottomBarWid(), view, block_);
    area_->setY(top);
    area_->resetItemHeight(height, area_->itemY());
    area_->setScroll(height > view);
}

void GangInfoSp::addHead(const Gang& gang)
{
    const auto add = [this](auto widget) {
        const auto kept = widgets_.keep(std::move(widget), "head");
        addChild(kept);
        return kept;
    };
    const auto emblem = add(GangIconAni::borrow());
    emblem->resetGangIcon(gang.icon());
    emblem->setSwaying(true);
    emblem->setX(left());
    titleBotY_ = emblem->height() + Ui::verSpace2();
    if (may(GGangList::CHANGEICONPOW)) onTap(*emblem, NAME, "icon", opening("EditIconWindow"));

    const double x = emblem->x() + emblem->width() + Ui::leftGap1(), line = emblem->height() * 0.36;
    const rt::Rect first{x, emblem->height() / 2 - line, 0, line}, second{x, first.bottom(), 0, line};
    const auto put = [](rt::Node2D& node, const rt::Rect& at) {
        centreIn(node, {at.x, at.y, node.width(), at.height});
    };
    const auto name = add(makeText(QmTFStyle::Gang_NameTF, gang.gangName(), 3));
    name->setFontSize(Ui::fontSize3());
    put(*name, first);
    if (may(GGangList::CHANGENAMEPOW))
        putRight(*add(gang::makeButton(QmButtonStyle::iconBtnModify, NAME, "rename", {}, opening("EditNameWindow"), 0)),
                 first);

    const auto level = add(makeText(QmTFStyle::Gang_NameTF, sayNum("Gang_LvTip", gang.level() + 1)));
    put(*level, second);
    const std::string title = say("Gang_Master") + ":";
    if (gang.masterID().empty())
        return putRightOf(*add(makeText(QmTFStyle::Gang_NameTF, title + say("usr_wu"))), *level, Ui::leftGap2());
    const auto master = add(PName::borrow());
    master->resetPlayerName(gang.masterID(), PName::STYLE_GANG_MASTER_NAME, 0, title);
    putRightOf(*master, *level, Ui::leftGap2());
}

double GangInfoSp::addProperties(const Gang& gang, double y)
{
    const auto title = SplitComponent::getSplitComponent(SplitStyle::TITLE1_STYLE);
    title->setText(say("GangBaseTitle"));
    title->moveTo((Ui::bottomBarWid() - title->width()) / 2, y);
    block_->addChild(title);

    rt::Rect row{0, y + title->height() + Ui::verSpace1(), Ui::bottomBarWid(), 0};
    const auto addRow = [&](const char* name, const rt::Ref<rt::Node2D>& value, double height = Ui::px(48)) {
        row = {0, row.bottom(), row.width, height};
        const auto label = makeText(QmTFStyle::Proper_TF2, say(name), 1);
        putLeft(*label, row);
        block_->addChild(label);
        if (!value) return;
        putRight(*value, row);
        block_->addChild(value);
    };
    const auto figure = [](const std::string& text) { return makeText(QmTFStyle::Proper_TF2, text, 1); };
    addRow("Gang_MemNum", figure(rt::textOf(gang.curNum(), "/", gang.maxNum())));

    const bool rises = gang.isReadyToRise() && may(GGangList::LVUPPOW);
    const char* look = rises ? QmButtonStyle::iconBtnLvUp : QmButtonStyle::iconBtnBuild;
    addRow("Title_Donate",
           isOwn() ? gang::makeButton(look, NAME, look, {}, opening(rises ? "GangLvUpWindow" : "DonateWindow"), 0)
                   : nullptr,
           Ui::px(76));
    const auto bar = QmGangExpBar::getQmGangExpBar();
    bar->setMax(gang.nextLvScore());
    bar->setCur(gang.score());
    centreIn(*bar, row);
    block_->addChild(bar);

    if (isOwn()) {
        addRow("Gang_MyDonate", figure(rt::textOf(std::max(UGang::instance().myScore(), 0))));
        addRow("Gang_MyGangMoney",
               figure(rt::textOf(UPropList::instance().getPropNum(ConPropBase::GANG_MONEY_PROP_ID))));
    }
    return row.bottom() + Ui::textVerSpace1();
}

double GangInfoSp::addNotice(const Gang& gang, double y)
{
    const auto panel = QmImage::getQmImage("Gang_NoticeBk", NAME);
    panel->setY(y);
    block_->addChild(panel);

    const rt::Rect head{0, y + Ui::verSpace1(), Ui::bottomBarWid(), Ui::px(66)};
    const auto title = makeText(QmTFStyle::Proper_TF2, say("Gang_Notice"), 1);
    putLeft(*title, head);
    block_->addChild(title);
    if (may(GGangList::CHANGENOTICEPOW)) {
        const auto edit = gang::makeButton(QmButtonStyle::iconBtnModify, NAME, "notice", {},
                                           rt::handler(this, &GangInfoSp::editNotice), 0);
        putRight(*edit, head);
        block_->addChild(edit);
    }
    const auto line = SplitComponent::getSplitComponent(SplitStyle::LINE_H1);
    centreIn(*line, {0, head.bottom(), head.width, 0});
    block_->addChild(line);

    notice_ = makeText(QmTFStyle::Title_TF4, "");
    notice_->setMultiLine(true);
    notice_->setWidth(right() - left());
    notice_->setText(rt::plainText(draft_.value_or(gang.notice())));
    notice_->moveTo(left(), head.bottom() + Ui::textVerSpace2());
    block_->addChild(notice_);
    panel->setHeight(std::max(panel->height(), notice_->y() + notice_->height() + Ui::verSpace2() - y));
    noticeRoom_ = {left(), notice_->y(), right() - left(), y + panel->height() - Ui::verSpace2() - notice_->y()};
    return y + panel->height();
}

double GangInfoSp::addButtons(double y)
{
    const struct
    {
        const char* text;
        bool isShown;
        rt::Handler<void()> click;
    } buttons[]{
        {"btn_Email", may(GGangList::MAILPOW), opening("EmailWindow")},
        {"btn_Welfare", may(GGangList::WELFAREPOW), opening("WelfareWindow")},
        {"Gang_Log", isOwn(), opening("GangLogView", rt::record({{"gangId", gangId()}}))},
        {"btn_cancleJoin", isOwn() && UGang::instance().isCanCancleGangJoin(),
         rt::handler(&DoGangAction::cancleJoinMail)},
    };
    double x = Ui::bottomBarWid() - Ui::leftGap2(), bottom = y;
    for (const auto& [text, isShown, click] : buttons) {
        if (!isShown) continue;
        const auto button = gang::makeButton(QmButtonStyle::BtnE_V2, NAME, text, text, click);
        button->moveTo(x - button->width(), y + Ui::verSpace2());
        block_->addChild(button);
        x = button->x() - Ui::ButtonD_VerGap();
        bottom = button->y() + button->height();
    }
    return bottom;
}

bool GangInfoSp::may(const char* right) const { return GGangList::instance().judgePow(right, gangId()); }

rt::Handler<void()> GangInfoSp::opening(const char* screen, const rt::Value& param)
{
    return rt::handler(this, [screen, param] { Sections::show(screen, GangMainDetailWindow::NAME, param); });
}

// --- Editing the notice

void GangInfoSp::editNotice()
{
    const auto gang = GGangList::instance().getGangDt(gangId());
    if (!gang || isTyping_) return;
    previous_ = gang->notice();
    const std::string returned = ReturnedTexts::take("notice");
    area_->resetItemHeight(area_->itemHeight(), std::min(area_->itemY(), area_->showHeight() - noticeRoom_.bottom()));
    const rt::Point corner = block_->localToStage(noticeRoom_.x, noticeRoom_.y);
    isTyping_ = InputText::show(rt::handler(this, &GangInfoSp::onTyped),
                                {corner.x, corner.y, noticeRoom_.width, noticeRoom_.height},
                                {.color = notice_->color(),
                                 .fontSize = notice_->fontSize(),
                                 .text = returned.empty() ? previous_ : returned,
                                 .multiline = true,
                                 .maxChars = rt::toInt(GGangList::gangCfg()["noticeMaxChars"]),
                                 .onlyReadable = true});
    if (!isTyping_) return;
    draft_ = "";
    notice_->setText("");
    area_->setScrollEnable(false);
}

void GangInfoSp::onTyped(const std::string& text)
{
    if (!std::exchange(isTyping_, false)) return;
    area_->setScrollEnable(true);
    draft_ = text == previous_ ? std::nullopt : std::optional(text);
    refresh();
    if (!draft_) return;
    const auto send = [text] {
        if (gang::checkWords(text, NAME)) DoGangAction::changeNotice(text);
    };
    MsgBox::ask(NAME, {.text = sayNum("Gang_ChangeNoticeTip", GGangList::gangCfg()["changeNoticePrice"]),
                       .title = say("Gang_ChangNoticeTitle"),
                       .speaker = MsgPm::getForceIconUrl(General::ofId(MsgPm::DEF_GEN_ID())->iconUrl()),
                       .confirm = {rt::handler(this, send)}});
}

// However the question was left, the notice is the server's again.
void GangInfoSp::onScreenClosed()
{
    if (isTyping_ || !draft_) return;
    draft_.reset();
    refresh();
}

} // namespace game
