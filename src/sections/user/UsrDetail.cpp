#include "sections/user/UsrDetail.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/icon/GangIcon.h"
#include "basic/component/player/PLogTStamp.h"
#include "basic/component/player/PName.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/USocial.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "component/Placing.h"
#include "core/Sections.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using Uid = const std::string&;

struct Action
{
    std::string_view tag; // and the key of its text
    int color;
    void (*act)(USocial& social, Uid uid);
    bool asksFirst = false; // then its notice closes the profile
};
constexpr int red = QmBtnPm::COLOR_RED, green = QmBtnPm::COLOR_GREEN;
constexpr Action actions[]{
    {"btn_addToAsk", red, [](USocial& social, Uid uid) { social.tryAddToAsk(uid); }},
    {"btn_addToFriend", red, [](USocial& social, Uid uid) { social.tryAddToFriend(uid); }},
    {"btn_refuse", green, [](USocial& social, Uid uid) { social.tryRemoveFromAsk(uid); }},
    {"btn_removeFromBlack", red, [](USocial& social, Uid uid) { social.tryRemoveFromBlack(uid); }},
    {"btn_privateChat", red, [](USocial& social, Uid uid) { social.tryStartPrivateChat(uid); }},
    {"btn_addToBlack", green, [](USocial& social, Uid uid) { social.tryAddToBlack(uid); }, true},
    {"btn_removeFromFriend", green, [](USocial& social, Uid uid) { social.tryRemoveFromFriend(uid); }, true},
};

// By relation, from left to right.
constexpr std::array<std::string_view, 4> buttonRows[]{
    {"sure"},
    {"cancel", "btn_addToBlack", "btn_addToAsk"},
    {"cancel", "btn_refuse", "btn_addToBlack", "btn_addToFriend"},
    {"btn_removeFromFriend", "btn_privateChat", "cancel"},
    {"cancel", "btn_removeFromBlack"},
};

const Action* actionOf(std::string_view tag)
{
    const auto* found = std::ranges::find(actions, tag, &Action::tag);
    return found == std::end(actions) ? nullptr : found;
}

rt::Value buttonOf(std::string_view tag)
{
    if (const Action* action = actionOf(tag))
        return QmBtnPm::getSglBtn(action->color, say(tag), tag, rt::textOf(UsrDetail::NAME, "_", tag));
    return tag.empty() ? rt::Value() : tag == "sure" ? QmBtnPm::BTN_SURE() : QmBtnPm::BTN_CANCEL();
}

const rt::Key page{"page"}; // what a new record of the player replaces

double left() { return DownPubWin::normalStartX() + Ui::leftGap2(); }
rt::Rect rowAt(double top, double height)
{
    return {DownPubWin::normalStartX(), top, DownPubWin::normalContainWidth(), height};
}

// Two lines beside a picture.
void addBeside(rt::Sprite& sheet, double top, const std::string& first, const std::string& second)
{
    const double x = left() + Ui::cirIconWH0() + Ui::leftGap1(), height = Ui::cirIconWH0() / 2;
    for (const std::string& line : {first, second}) {
        const auto text = makeText(QmTFStyle::Intro_TF, line);
        centreIn(*text, {x, top, text->width(), height});
        sheet.addChild(text);
        top += height;
    }
}

} // namespace

UsrDetail::UsrDetail() : RunningWin(NAME) {}
UsrDetail::~UsrDetail() = default;

UsrDetail::Relation UsrDetail::relationTo(const std::string& uid)
{
    const USocial& social = USocial::instance();
    if (uid == UserData::uid()) return UID_TYPE_MYSELF;
    if (social.isInBlack(uid)) return UID_TYPE_BLACK;
    if (social.isInFriend(uid)) return UID_TYPE_FRIEND;
    return social.isInAsk(uid) ? UID_TYPE_ASKER : UID_TYPE_STRANGER;
}

TopBarType::Word UsrDetail::getTopBarValue() const
{
    const auto opener = Sections::getSectionFromSecList(actParentName());
    return opener && opener.get() != this ? opener->getTopBarValue() : Section::getTopBarValue();
}

// --- Life

bool UsrDetail::dormant(const rt::Key&)
{
    hide();
    return true;
}

void UsrDetail::initEvtFun()
{
    ModWinBase::initEvtFun();
    for (const char* notice : {"addToBlack", "removeFromBlack", "removeFromFriend"})
        listen(notice, rt::handler(this, [this](const rt::Key&, const rt::Value& uid) {
                   if (uid == uid_) close();
               }));
}

void UsrDetail::initUiFun() { frame_ = keep(DownPubWin::borrow()); }

void UsrDetail::disposeUiFun()
{
    frame_ = nullptr;
    ModWinBase::disposeUiFun();
}

void UsrDetail::runCurModFun()
{
    uid_ = sectionSwitch()["uid"].text();
    usrInfo_ = UsrInfoList::instance().getUsrInfo(NAME, uid_);
    UsrInfoList::instance().registUsrInfoChanged(uid_, rt::handler(this, &UsrDetail::onInfo));
    UsrInfoList::instance().pushNewUidToWaitingVec(uid_); // a head may have asked long before he joined a guild
    refreshUi();
}

void UsrDetail::stopCurModFun()
{
    giveBackAll(page);
    UsrInfoList::instance().deleteUsrInfoChanged(uid_, rt::handler(this, &UsrDetail::onInfo));
    UsrInfoList::instance().disposeUsrInfo(NAME, std::exchange(usrInfo_, nullptr));
}

void UsrDetail::onInfo(const std::string& uid)
{
    if (uid == uid_) refreshSoon(rt::handler(this, &UsrDetail::refreshUi));
}

// --- What it shows

void UsrDetail::refreshUi()
{
    giveBackAll(page);
    const auto sheet = keep(rt::make<rt::Sprite>(), page);
    const double end = addGuild(*sheet, addPerson(*sheet));
    if (usrInfo_->loginTs()) addVisit(*sheet, end);

    const auto& row = buttonRows[relationTo(uid_)];
    frame_->open(*topSprite(), {.close = rt::handler(&close),
                                .content = sheet,
                                .buttons = QmBtnPm::getAtsBtns(buttonOf(row[0]), buttonOf(row[1]), buttonOf(row[2]),
                                                               buttonOf(row[3])),
                                .click = rt::handler(this, &UsrDetail::onButton)});

    const auto title = keep(PName::borrow(), page);
    title->resetPlayerName(uid_, PName::STYLE_DOWN_PUB_WIN_TITLE, 1);
    centreIn(*title, {0, 0, frame_->width(), Ui::px(74)});
    frame_->topMainSpr()->addChild(title);
}

double UsrDetail::addPerson(rt::Sprite& sheet)
{
    const auto head = keep(PlayerHead::borrow(uid_, CirIconBase::SIZE_TYPE0), page);
    head->moveTo(left(), 0);
    sheet.addChild(head);
    addBeside(sheet, 0, say("usrDetail_hasCityNum", rt::record({{"cityNum", usrInfo_->cityNum()}})),
              say("usrDetail_hasGenNum", rt::record({{"genNum", usrInfo_->genNum()}})));
    return head->height() + Ui::verSpace2();
}

double UsrDetail::addGuild(rt::Sprite& sheet, double top)
{
    const auto heading = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE), page);
    heading->setText(say("usrDetail_gangInfoTitle"));
    centreIn(*heading, rowAt(top, heading->height()));
    sheet.addChild(heading);
    top += heading->height() + Ui::verSpace2();

    if (usrInfo_->gangName().empty()) {
        const auto none = makeText(QmTFStyle::Intro_TF, say("usrDetail_hasNoGang"), 4);
        centreIn(*none, rowAt(top, none->height()));
        sheet.addChild(none);
        return top + none->height() + Ui::verSpace2();
    }
    const auto guild = GGangList::instance().getGangDt(usrInfo_->gangId());
    const auto emblem = keep(GangIcon::borrow(), page);
    emblem->resetGangIcon(guild ? guild->icon() : "2_2", GangIcon::SMALL);
    centreIn(*emblem, {left(), top, Ui::cirIconWH0(), Ui::cirIconWH0()});
    sheet.addChild(emblem);
    addBeside(sheet, top, say("usrDetail_gangName") + "：" + rt::plainText(usrInfo_->gangName()),
              say("usrDetail_gangInfoLv", rt::record({{"gangLv", usrInfo_->gangLv() + 1}})));
    return top + Ui::cirIconWH0() + Ui::verSpace2();
}

void UsrDetail::addVisit(rt::Sprite& sheet, double top)
{
    const auto line = keep(SplitComponent::borrow(SplitStyle::LINE_H1), page);
    centreIn(*line, rowAt(top, 0));
    sheet.addChild(line);
    const auto visit = keep(PLogTStamp::borrow(), page);
    visit->resetPlayerLonInOutTime(uid_, PLogTStamp::STYLE_RANK_LIST_BAR_LOG_IN_OUT, 1);
    centreIn(*visit, rowAt(top + Ui::verSpace1(), visit->height()));
    sheet.addChild(visit);
}

// --- What the player does

void UsrDetail::onButton(ButtonBase& button)
{
    const Action* action = actionOf(button.label().text());
    const std::string uid = uid_;
    if (!action || !action->asksFirst) close();
    if (action) action->act(USocial::instance(), uid);
}

void UsrDetail::close() { Sections::clearSection(NAME); }

} // namespace game
