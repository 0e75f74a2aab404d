#include "sections/mail/MailDetail.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/player/PName.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "component/Placing.h"
#include "component/scrollArea/ScrollArea.h"
#include "core/Sections.h"
#include "runtime/app/Device.h"
#include "runtime/value/Json.h"
#include "sections/mail/MailListWindow.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/message/MsgBoxV1.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;

bool isGone(const Value& mail) { return !UMail::instance().getMail(mail.as<Mail>()->id()); }
bool leadsBack(const Value& button) { return button["actType"] == int(UMail::BTN_ACT_TYPE_BACK); }

} // namespace

// --- Life

void MailDetail::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom();
    mail_ = Mail::borrow(NAME);
}

void MailDetail::disposeUiFun()
{
    TopBar::instance().dltSecondBarCustChild(NAME);
    mail_.reset();
    CoverableWin::disposeUiFun();
}

// To the next mail that way which is still there, else to the nearest one. When all have gone, the last one stays.
void MailDetail::turn(int step)
{
    const Value param = sectionSwitch(), mails = param["mailVec"];
    int index = rt::toInt(param["curIndex"]) + step;
    for (int i = mails.size() - 1; i >= 0; --i) {
        if (!isGone(mails[i]) || mails.size() == 1) continue;
        mails.removeAt(i);
        if (i < index || (i == index && step < 0)) --index;
    }
    index = std::clamp(index, 0, std::max(mails.size() - 1, 0));
    param.set("curIndex", index);
    param.set("maxNum", mails.size());

    const auto shown = mails[index].as<Mail>();
    if (shown->id() != mail_->id()) SoundManager::instance().PlaySound("sou_mailOpen");
    mail_->resetMail(shown->id(), shown->mailObj());
    MailListWindow::setMailRead(shown->id());
    refreshUi();
}

// --- What it shows, from the bottom up: the text gets the room that is left

template <class T>
rt::Ref<T> MailDetail::put(rt::Ref<T> part)
{
    bottomSprite()->addChild(keep(part));
    return part;
}

void MailDetail::refreshUi()
{
    giveBackAll("def");
    addPager();
    const double top = TopBarType::getTopY(getTopBarValue()) + Ui::verSpace1();
    const rt::Rect card{(modStageW() - Ui::standardWidth3()) / 2, top, Ui::standardWidth3(), addButtons() - top};
    put(makeImage("fk_card4_grid", NAME, card));

    rt::Rect sheet{card.x + Ui::listGap(), card.y + Ui::verSpace3(), card.width - 2 * Ui::listGap(),
                   card.height - 2 * Ui::verSpace3()};
    sheet.height -= addRewards(sheet);
    sheet.height -= addSignature(sheet);
    put(Scenery::wash(Scenery::river, sheet, 0.45));
    addText(sheet);
}

void MailDetail::addPager()
{
    const int index = rt::toInt(sectionSwitch()["curIndex"]), count = rt::toInt(sectionSwitch()["maxNum"]);
    const auto pager = keep(rt::make<rt::Sprite>());
    const auto counter = makeText(QmTFStyle::EmailNum_TF, rt::textOf(index + 1, "/", count));
    centreIn(*counter, {0, 0, modStageW(), TopBar::secondBarHeight()});
    pager->addChild(counter);
    for (const int step : {-1, 1}) {
        if (index + step < 0 || index + step >= count) continue;
        const auto arrow =
            keep(QmButton::borrow(step < 0 ? QmButtonStyle::iconBtnArrowLeft : QmButtonStyle::iconBtnArrowRight,
                                  step < 0 ? "MailDetail_left" : "MailDetail_right"));
        arrow->setMouseEvtFun(rt::handler(this, [this, step] { turn(step); }));
        centreIn(*arrow, {step * Ui::px(130), 0, modStageW(), TopBar::secondBarHeight()});
        pager->addChild(arrow);
    }
    TopBar::instance().rgstSecondBarCustChild(NAME, pager);
}

double MailDetail::addButtons()
{
    const Value all = mail_->button();
    const int count = all.size();
    const char* style = count == 1   ? QmButtonStyle::BtnB_V2
                        : count == 2 ? QmButtonStyle::BtnC_V2
                                     : QmButtonStyle::BtnD_V2;
    const double gap = count == 2 ? Ui::ButtonC_VerGap() : Ui::ButtonD_VerGap();
    const double top = Ui::stageH() - Ui::extBotH() - Ui::bottomWH();
    for (int i = 0; i < count; ++i) {
        const Value drawn = leadsBack(all[i]) ? Mail::defButton()[0] : all[i];
        const auto button = keep(QmButton::borrow(style, rt::textOf(NAME, "_", i)));
        button->setType(leadsBack(drawn));
        button->setText(say(rt::toText(drawn["name"])));
        button->setMouseEvtFun(rt::handler(this, [this, i] { press(i, false); }));
        centreIn(*button, {(i - (count - 1) / 2.0) * (button->width() + gap), top, modStageW(), Ui::bottomWH()});
        bottomSprite()->addChild(button);
    }
    return top;
}

double MailDetail::addRewards(const rt::Rect& sheet)
{
    const bool isAttached = mail_->type() == UMail::TYPE_RWD, isGot = mail_->rwdArrGot().truthy();
    if (!isAttached && !isGot) return 0;
    const auto row = keep(RwdCmpt::borrow());
    row->resetRwdCmpt(RwdCmpt::LINE, isAttached ? mail_->extDt() : mail_->rwdArrGot());
    const double captionHeight = isGot ? Ui::verSpace5() : 0, height = row->height() + captionHeight + Ui::verSpace2();
    put(makeImage("mail_tray", NAME, {sheet.x, sheet.bottom() - height, sheet.width, height - captionHeight}));
    centreIn(*row, {sheet.x, sheet.bottom() - height, sheet.width, height - captionHeight});
    bottomSprite()->addChild(row);
    if (isGot) {
        const auto caption = keep(SplitComponent::borrow(SplitStyle::TITLE2_STYLE));
        caption->setText(say("Mail_GotRwd"));
        centreIn(*caption, {sheet.x, sheet.bottom() - captionHeight, sheet.width, captionHeight});
        bottomSprite()->addChild(caption);
    }
    return height + Ui::verSpace1();
}

double MailDetail::addSignature(const rt::Rect& sheet)
{
    const double line = Ui::verSpace4(), top = sheet.bottom() - 2 * line - Ui::verSpace1();
    const auto sender = keep(PName::borrow());
    sender->resetPlayerName(mail_->sender().empty() ? "Sys" : mail_->sender(), PName::STYLE_MAIL_SENDER_NAME, 0,
                            say("Mail_From"), "", say("Mail_FromSys"));
    centreIn(*sender, {sheet.x, top, sender->width(), line});
    bottomSprite()->addChild(sender);

    const auto validity = put(makeText(QmTFStyle::EmailContent_TF, mail_->validityText(), 1));
    centreIn(*validity, {sheet.right() - validity->width(), top, validity->width(), line});
    const auto date = put(makeText(QmTFStyle::EmailContent_TF, mail_->dateText(), 1));
    centreIn(*date, {sheet.x, top + line, date->width(), line});
    addLine(sheet, sheet.bottom() - Ui::verSpace0());
    return sheet.bottom() - top + Ui::verSpace1();
}

void MailDetail::addText(const rt::Rect& sheet)
{
    const double head = Ui::verSpace6(), top = sheet.y + head + Ui::verSpace2(), seal = Ui::px(56);
    const auto title =
        put(makeText(QmTFStyle::EmailContent_TF, mail_->title().empty() ? say("Mail_NoneTitle") : mail_->title(), 3));
    title->setFontSize(Ui::fontSize2());
    shrinkTo(*title, sheet.width - 2 * seal);
    centreIn(*title, {sheet.x, sheet.y, sheet.width, head});
    put(makeImage("mail_seal", NAME, {sheet.right() - seal, sheet.y + (head - seal) / 2, seal, seal}));
    addLine(sheet, sheet.y + head);

    const auto text = makeText(QmTFStyle::EmailContent_TF, mail_->message());
    text->setFontSize(Ui::fontSize10());
    text->setLeading(Ui::textVerSpace1());
    text->setMultiLine(true);
    text->setWidth(sheet.width);
    const auto content = keep(rt::make<rt::Sprite>());
    content->addChild(text);
    const auto area = keep(ScrollArea::borrow());
    area->setStyle(sheet.width, sheet.bottom() - top, content, ScrollType::VERTICAL, 0, 0, sheet.width,
                   text->textHeight(), true);
    area->setThumbVisible(false);
    area->moveTo(sheet.x, top);
    bottomSprite()->addChild(area);
}

void MailDetail::addLine(const rt::Rect& sheet, double y)
{
    put(makeImage("Line_H2", NAME, {sheet.x, y, sheet.width, Ui::px(4)}));
}

// --- Its buttons

void MailDetail::press(int index, bool force)
{
    const Value button = mail_->button()[index], question = button["btnActAskMsg"];
    if (leadsBack(button)) return Sections::backSection();
    if (!force && index == UMail::CLAIM_INDEX && mail_->canClaim() && wouldOverflow(index)) return;
    if (button["actType"] == int(UMail::BTN_ACT_TYPE_GOTO_WEB)) {
        if (button["anything"]["webUrl"].truthy())
            rt::Device::instance().openAddress(button["anything"]["webUrl"].text());
        return;
    }
    if (question.isNothing()) return send(mail_->id(), index);
    MsgBoxV1::ask(NAME, {.text = say(rt::toText(question.orFalsy("mail_defBtnActAskMsg"))),
                         .confirm = {rt::handler(this, [id = mail_->id(), index] { send(id, index); })}});
}

bool MailDetail::wouldOverflow(int index)
{
    const auto pressAgain = [this, index, id = mail_->id()] {
        if (mail_ && mail_->id() == id) press(index, true);
    };
    try {
        return UMoneyFoodEtc::instance().isOverFlowIfRwdGot(mail_->extDt(), rt::handler(this, pressAgain));
    } catch (const std::exception& error) {
        Log::pushLogToNet(rt::textOf(NAME, " ", error.what(), " ", rt::json::write(mail_->mailObj())));
        return false;
    }
}

void MailDetail::send(const rt::Key& id, int index)
{
    DoMailAction::dispatchDoMailAction(id, index);
    Sections::clearSection(NAME);
}

} // namespace game
