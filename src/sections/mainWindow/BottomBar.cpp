#include "sections/mainWindow/BottomBar.h"

#include "basic/Application.h"
#include "basic/component/back/BotMask.h"
#include "basic/component/bar/GuideBar.h"
#include "basic/component/msg/SmallHelp.h"
#include "basic/language/Say.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/Taps.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "core/Sections.h"
#include "sections/chatroom/ChatRoom.h"
#include "sections/dianjiangtai/DJTMainWindow.h"
#include "sections/drugwine/DrugWineBox2.h"
#include "sections/drugwine/DrugWineEntry.h"
#include "sections/mainWindow/otherclass/BtnListLeftDown.h"
#include "sections/mainWindow/otherclass/BtnListR.h"
#include "sections/mainWindow/otherclass/BtnListU.h"
#include "sections/message/Turns.h"
#include "sections/otherarea/tip/TipManager.h"
#include "sections/recruit/RecruitEntry.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/user/UserData.h"

namespace game {

const rt::Key BottomBar::NAME{"BottomBar"};

namespace {

using Ui = UiBaseConfig;

struct MainButton
{
    const char* screen;
    const char* module = nullptr; // that has to be open
    rt::Value (*param)() = nullptr;
};
constexpr MainButton BTN_LIST[DownBtnsBar::count]{
    {"worldMap"},
    {"DianJiangTai", "dianjiang", [] { return DJTMainWindow::createNormalAreaGens(UserData::getCurAreaKey()); }},
    {"RecruitEntry", "zhaoxian", [] { return RecruitEntry::createParam(-1); }},
    {"DrugWineEntry", "jiudan", [] { return DrugWineEntry::createParam(); }},
    {"PropEntry", "jiangqi"},
    {"GangMainWindow", "banghui", [] { return rt::record(); }},
};
constexpr int mapButton = 0, hallButton = 1, wineButton = 3, guildButton = 5;
constexpr int tipMs = 8000;

const rt::Key maskGroup{"mask"};

bool isCurrent(std::string_view screen)
{
    const auto current = Sections::nearActSection();
    return current && current->name().text() == screen;
}

std::array<GBtnList*, 3> groups()
{
    return {&BtnListLeftDown::instance(), &BtnListR::instance(), &BtnListU::instance()};
}

bool hasNewApply() { return GGangList::instance().hasNewApply(); }

} // namespace

// --- Life

void BottomBar::initFun()
{
    ModWinBase::initFun();
    curAreaIndex_ = DownBtnsBar::CAMPAIGN;
}

void BottomBar::disposeFun()
{
    ModWinBase::disposeFun();
    waitOnceRf_ = true;
    BattlePlayer::clearPlayers(NAME);
    owner_ = nullptr;
}

void BottomBar::showFun()
{
    ModWinBase::showFun();
    refresh();
}

void BottomBar::initUiFun()
{
    ModWinBase::initUiFun();
    addChatStrip();
    buttons_ = rt::make<DownBtnsBar>();
    buttons_->resetDBtns(rt::handler(this, &BottomBar::onButton));
    buttons_->setY(Ui::stageH() - Ui::bottomWH() - Ui::extBotH());
    topSprite()->addChild(buttons_);

    const double foot = Ui::bottomY1() - Ui::verSpace2() - chatMiniView_->backImage->height();
    BtnListLeftDown::instance().moveTo(Ui::leftGap2(), foot);
    BtnListR::instance().moveTo(Ui::stageW() - Ui::leftGap2(), foot);
    BtnListU::instance().moveTo(Ui::stageW() - Ui::leftGap2(), Ui::topY2() + Ui::verSpace1());
    for (GBtnList* group : groups())
        bottomSprite()->addChild(rt::Ref(group));
}

void BottomBar::initEvtFun()
{
    ModWinBase::initEvtFun();
    DoGangAction::addGangDataChangeHandler(rt::handler(this, &BottomBar::refreshResPoint), NAME);
    atEnd([] { DoGangAction::dltGangDataChangeHandler(NAME); });
}

void BottomBar::addChatStrip()
{
    const auto& strip = chatMiniView_ = ChatRoomMiniView::instance();
    strip->moveTo(0, Ui::bottomY1() - strip->backImage->height() + Ui::verSpace0());
    topSprite()->addChild(strip);
    const double reach = 2 * Ui::verSpace1();
    onTap(*strip, NAME, "chatShow", {0, strip->y() - reach, strip->width(), strip->height() + reach},
          [this] { openChat(); });
}

void BottomBar::disposeUiFun()
{
    takeDown();
    GuideBar::instance().dispose();
    std::exchange(buttons_, nullptr)->dispose();
    for (GBtnList* group : groups()) {
        group->clear();
        group->removeFromParent();
    }
    if (const auto strip = std::exchange(chatMiniView_, {})) {
        TouchObjects::remove(strip.get());
        strip->removeFromParent();
        strip->dispose();
    }
    ModWinBase::disposeUiFun();
}

// --- What the current screen asks for

void BottomBar::follow(const rt::Ref<Section>& owner)
{
    owner_ = owner;
    showing() ? refresh() : show();
}

void BottomBar::refreshBottomOnce()
{
    const auto unlessCovered = [this] {
        if (showing() && owner_ == Sections::nearActSection()) refresh();
    };
    if (std::exchange(waitOnceRf_, false) && showing())
        BattlePlayer::getBattlePlayer({PAniPms::getFunCall(1, rt::handler(this, unlessCovered))}, NAME);
}

void BottomBar::refresh()
{
    takeDown();
    const BotBarType::Word flags = owner_ ? owner_->getBottomBarValue() : BotBarType::NONE;
    for (const auto& root : {bottomSprite(), topSprite()})
        root->setVisible(flags != BotBarType::NONE);
    if (flags == BotBarType::NONE) return;

    const bool onWorldMap = owner_->name().text() == "worldMap";
    TouchGuideManager::isGuide || isFilmOpen() ? GuideBar::instance().hide() : showDailyTip(onWorldMap);
    for (const auto& root : {bottomSprite(), topSprite()})
        if (root->parent()) root->parent()->addChild(root);
    refreshButtons(flags);
    if (onWorldMap) showAroundTheMap();
    if (flags & BotBarType::BOTTOM_MASK) showMask();
}

void BottomBar::takeDown()
{
    giveBackAll(maskGroup);
    for (GBtnList* group : groups())
        group->setVisible(false);
    if (chatMiniView_) chatMiniView_->setVisible(false); // which takes no touches either
    TipManager::instance().hide();
}

void BottomBar::refreshButtons(BotBarType::Word flags)
{
    constexpr BotBarType::Word selectionBits = (1 << DownBtnsBar::count) - 1;
    if (flags & BotBarType::SHOW_AND_NO_SELETECT)
        buttons_->setSelectIndex(-1);
    else if (flags & selectionBits)
        buttons_->setSelectIndex(std::countr_zero(flags));

    const rt::Key& area = UserData::getCurAreaKey();
    if (area == UserData::pvpKey()) curAreaIndex_ = DownBtnsBar::PVP;
    if (area == UserData::pveKey()) curAreaIndex_ = DownBtnsBar::CAMPAIGN;
    const bool leadsBack = Sections::isJumpBackExist() && buttons_->selectIndex() != mapButton;
    buttons_->setFirstBtn(leadsBack ? DownBtnsBar::BACK : curAreaIndex_);
}

void BottomBar::refreshResPoint()
{
    DownBtnsBar::Tests judgeFunArr;
    judgeFunArr[wineButton] = rt::handler(&DrugWineBox2::canDrugOrWine);
    judgeFunArr[guildButton] = rt::handler(&hasNewApply);
    if (buttons_) buttons_->refRedPoint(judgeFunArr);
}

void BottomBar::showAroundTheMap()
{
    const GBtnList::Click click = rt::handler(&MainBtnCall::callMainBtnAction);
    auto& upper = BtnListU::instance();
    auto& right = BtnListR::instance();
    BtnListLeftDown::instance().resetLDBtnList(click);
    upper.resetUpBtnList(click);
    right.resetRDBtnList(click, right.y() - upper.y() - upper.block().bottom());
    for (GBtnList* group : groups())
        group->setVisible(true);

    if (ConBasicPubBase::instance().getBasicPubKeyVal("chatroom")["showChatRoom"] == 1) {
        chatMiniView_->setVisible(true);
        chatMiniView_->refresh();
    }
    if (curAreaIndex_ == DownBtnsBar::PVP) TipManager::instance().show(*bottomSprite(), Ui::topY2() + Ui::bottomWH());
    refreshResPoint();
}

// Once a day, when nothing else speaks there, and not for long, since on a tall stage it lies over the story's button.
// The brewery has no turn while the furnace is idle.
void BottomBar::showDailyTip(bool onWorldMap)
{
    const bool isFurnace = onWorldMap && DrugWineEntry::cfAniShowRed2Fun();
    if (!isFurnace && !(onWorldMap && DrugWineEntry::cfAniShowRed3Fun())) return GuideBar::instance().hide();
    const rt::Value shown = Cookie::user().ensure(isFurnace ? "cdLianDanTip" : "cdNiangJiuTip");
    if (GTimer::instance().isTimeStampToday(rt::toInt64(shown["timeTs"])) || SmallHelp::instance().showing()) return;
    shown.set("time", 1);
    shown.set("timeTs", now());
    Cookie::flush();

    const auto icon = buttons_->getIndexIconImg(wineButton);
    const rt::Point top = icon->localToStage(icon->width() / 2, 0);
    const auto text = isFurnace ? say("tishiliandanTip") : say("tishiniangjiuTip");
    GuideBar::instance().show(text, {}, topSprite().get(), top.x, top.y);
    const auto hiding = DelayCall::addTimeEvtFun(NAME, rt::handler(&GuideBar::instance(), &GuideBar::hide), 1, tipMs);
    atEnd([hiding] { DelayCall::dlt(hiding); });
}

void BottomBar::showMask()
{
    const bool isRightSide = owner_->modRightSide();
    const auto mask = keep(BotMask::borrow(), maskGroup);
    mask->resetBotMask(isRightSide ? 1 : 0);
    mask->moveTo(isRightSide ? Ui::stageW() - Ui::rightSideModStageW() : 0, Ui::bottomY1() - mask->height());
    bottomSprite()->insertChild(mask, 0);
}

// --- Taps

void BottomBar::onButton(int index)
{
    if (index == mapButton)
        return Sections::isJumpBackExist() ? Sections::tryDoBackSection() : Application::backToGameMainWindow();
    const MainButton& button = BTN_LIST[index];
    if (isCurrent(button.screen) && (index != hallButton || DJTMainWindow::instance().isRunningMainDJT())) return;
    if (!GModuleOpen::instance().isModuleOpened(button.module, true)) return;
    Sections::clearSectionList(false);
    Sections::show(button.screen, NAME, button.param ? button.param() : rt::Value());
}

void BottomBar::openChat()
{
    const auto& line = chatMiniView_->curChatMsgModel();
    const int channel = line ? line->channel : ChatMsgModel::WORLD;
    rt::Value other = nullptr;
    if (channel == ChatMsgModel::PERSIONAL) other = line->type == UserData::uid() ? line->uid : line->type;
    Sections::show(ChatRoom::NAME, NAME, ChatRoom::createParam(channel, other));
}

} // namespace game
