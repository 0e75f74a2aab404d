#include "sections/chatroom/ChatRoom.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/component/text/TextBox.h"
#include "basic/language/Say.h"
#include "basic/language/StringFilterUtils.h"
#include "basic/net/logic/ReturnedTexts.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "component/scrollArea/ScrollArea.h"
#include "core/Sections.h"
#include "runtime/app/Input.h"
#include "runtime/display/Quad.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "sections/chatroom/ChatMsgDrawManager.h"
#include "sections/chatroom/ChatMsgFeelView.h"
#include "sections/chatroom/ChatMsgView.h"
#include "sections/chatroom/ChatPlayersList.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/user/USocialWindow.h"
#include "utils/events/TouchObjects.h"
#include "utils/text/InputText.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using enum MsgListManager::Tab;

constexpr int socialTab = 3;
constexpr int channelOfTab[]{ChatMsgModel::WORLD, ChatMsgModel::GANG, ChatMsgModel::PERSIONAL};

MsgListManager& store() { return MsgListManager::instance(); }
double stripHeight() { return Ui::px(92); }

} // namespace

ChatRoom::ChatRoom() : CoverableWin(NAME) {}
ChatRoom::~ChatRoom() = default;

bool ChatRoom::isAllRedPointFun() { return USocialWindow::isSocialRedPoint() || isRedFriendPointFun(); }

bool ChatRoom::concernsRedPoints(const DataChange& change)
{
    return changesMainBlock(change) && (change.value.has("chat") || change.value.has("social"));
}

// --- Life

void ChatRoom::initFun()
{
    store().setup();
    ChatMsgDrawManager::instance().setup();
}

void ChatRoom::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom();
    setBottomAlpha(0); // plain colours hide it: a software GPU could not scroll over a picture in time
    tabs_ = keep(TabTFOptions::borrow());
    tabs_->setCheckTabSltLegalCallBack(rt::handler(this, &ChatRoom::mayChoose));
    tabs_->setTabSltChgCallBack(rt::handler(this, &ChatRoom::onTab));
    tabs_->resetTabItems(
        {say("chatroom_shijie"), say("chatroom_banghui"), say("chatroom_siliao"), say("chatroom_lianmeng")}, 0, NAME, 0,
        1);
    tabs_->moveTo((modStageW() - tabs_->width()) / 2, Ui::topY1());

    const double top = std::round(tabs_->y() + tabs_->height());
    const auto paper = keep(rt::make<rt::Quad>(modStageW(), Ui::stageH() - top, 0xE6D5B0));
    paper->setY(top);
    bottomSprite()->addChild(paper);
    bottomSprite()->addChild(keep(Scenery::wash(Scenery::river, {0, 0, modStageW(), Ui::bottomY1()}, 0.5)));
    bottomSprite()->addChild(keep(rt::make<rt::Quad>(modStageW(), top, 0x2A1D18)));
    bottomSprite()->addChild(tabs_);
    lines_ = keep(rt::make<rt::Sprite>());
    area_ = keep(ScrollArea::borrow());
    area_->setStyle(modStageW(), Ui::bottomY1() - top, lines_);
    area_->setLockDirection(true);
    area_->setPosChangeHandler(rt::handler(this, &ChatRoom::hideDistantViews));
    area_->setY(top);
    bottomSprite()->addChild(area_);

    ChatPlayersList::instance().show(top, modStageW(), rt::handler(this, &ChatRoom::talkTo));
    bottomSprite()->addChild(rt::Ref(&ChatPlayersList::instance()));
    addInputStrip();
    tabs_->resetTabEvent(bottomSprite().get(), 0, top, modStageW(), area_->showHeight());
}

void ChatRoom::addInputStrip()
{
    const double gap = Ui::leftGap3(), side = Ui::ButtonD_H(), y = (stripHeight() - side) / 2;
    inputStrip_ = keep(rt::make<rt::Sprite>());
    inputStrip_->addChild(makeImage("Opt_BkPattern", NAME, {0, 0, modStageW(), stripHeight()}));

    const auto button = keep(QmButton::borrow(QmButtonStyle::BtnD_V2, "ChatRoom_send"));
    button->setText(say("chatroom_sendMsg"));
    button->setMouseEvtFun(rt::handler(this, &ChatRoom::send));
    button->moveTo(modStageW() - gap - button->width(), y);
    feelButton_ = keep(makeImage("emoj", NAME, {button->x() - gap - side, y, side, side}));
    input_ = keep(TextBox::borrow());
    input_->moveTo(gap, y);
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{input_, feelButton_, button})
        inputStrip_->addChild(part);
    onTap(*feelButton_, NAME, "emoj", [this] { setFeelOpen(!isFeelOpen_); });

    auto& feel = ChatMsgFeelView::instance();
    feel.init(modStageW());
    feel.clickFeelFun = rt::handler(this, [this](const std::string& code) { input_->setText(input_->text() + code); });
    feel.setY(stripHeight());
    inputStrip_->addChild(rt::Ref(&feel));
    bottomSprite()->addChild(inputStrip_);
}

// What he has typed stays with those for whom it was meant. An empty field says to whom he speaks: of a partner who has
// not spoken yet nothing else tells.
void ChatRoom::resetInput()
{
    drafts_[std::exchange(place_, rt::textOf("text", channelOfTab[tab_], curOtherId))] = input_->text();
    input_->setText(drafts_[place_]);
    fillWithReturned();
    std::string partner;
    if (!curOtherId.empty()) {
        auto& players = UsrInfoList::instance();
        const auto person = players.getUsrInfo(NAME, curOtherId);
        partner = person->nickName();
        players.disposeUsrInfo(NAME, person);
    }
    const rt::Value holes = rt::record({{"name", rt::plainText(partner)}});
    input_->resetBox(NAME, QmTFStyle::Intro_TF, feelButton_->x() - 2 * input_->x(), Ui::ButtonD_H(),
                     {.key = "input",
                      .hint = partner.empty() ? say("chatroom_hint") : say("chatroom_hintTo", holes),
                      .onlyReadable = true});
}

void ChatRoom::disposeUiFun()
{
    lastText_.clear();
    drafts_.clear();
    isFeelOpen_ = false;
    ChatMsgFeelView::instance().dispose();
    ChatPlayersList::instance().stop();
    std::ranges::for_each(std::exchange(views_, {}), &ChatMsgView::disChatMsgView);
    CoverableWin::disposeUiFun();
    tabs_ = nullptr;
    area_ = nullptr;
    lines_ = inputStrip_ = nullptr;
    input_ = nullptr;
    feelButton_ = nullptr;
}

void ChatRoom::initEvtFun()
{
    CoverableWin::initEvtFun();
    const rt::EventHandler onKeyUp = rt::handler(this, &ChatRoom::onKey);
    const TouchObjects::GlobalListener onAnyTouch = rt::handler(this, &ChatRoom::onTouch);
    const View::Listener onContext = rt::handler(this, [this](bool isReady) {
        if (isReady) resetCurModule();
    });
    rt::Input::instance().addEventListener(rt::Input::keyUp, onKeyUp);
    TouchObjects::registGlobalTouch(onAnyTouch, NAME);
    View::addContext3DStateChangeHandler(onContext);
    atEnd([=, this] {
        isEnterSpent_ = false; // its release is not heard any more
        rt::Input::instance().removeEventListener(rt::Input::keyUp, onKeyUp);
        TouchObjects::deleteGlobalTouch(onAnyTouch, NAME);
        View::dltContext3DStateChangeHandler(onContext);
    });
    listen(InputText::INPUT_COMPLETE, rt::handler(this, &ChatRoom::onInputComplete));
    listen(MsgListManager::CHANGED, rt::handler(this, [this] {
               if (isChoosingPartner()) ChatPlayersList::instance().refreshUi();
           }));
    watchUserData(rt::handler(this, [this](const DataChange& change) {
        if (concernsRedPoints(change)) refreshRedPoints();
    }));
    listen(ReturnedTexts::EVENT, rt::handler(this, &ChatRoom::fillWithReturned));
    refreshRedPoints();
}

void ChatRoom::doSecAutoStart()
{
    CoverableWin::doSecAutoStart();
    tabs_->setSelectedIndex(tab_);
}

void ChatRoom::runCurModFun()
{
    const auto* found = std::ranges::find(channelOfTab, rt::toInt(sectionSwitch()["channel"]));
    tab_ = found == std::end(channelOfTab) ? int(WORLD_TAB) : int(found - channelOfTab);
    curOtherId = tab_ == PERSON_TAB ? sectionSwitch()["otherId"].text() : "";
    if (!curOtherId.empty()) store().getPersonMsg(curOtherId);
    tabs_->setSelectedIndex(tab_);
    resetInput();
    layOut();
    refreshMsg(true);
}

// --- What it shows

void ChatRoom::layOut()
{
    auto& feel = ChatMsgFeelView::instance();
    feel.setVisible(isFeelOpen_);
    feelButton_->setTextureName(isFeelOpen_ ? "emoj_btn_down" : "emoj");
    inputStrip_->setY(Ui::bottomY1() - stripHeight() - (isFeelOpen_ ? feel.height() : 0));
    area_->setShowHeight(inputStrip_->y() - area_->y());
    tabs_->setTabEvtRect(0, area_->y(), modStageW(), area_->showHeight());
}

void ChatRoom::refreshRedPoints()
{
    tabs_->setTabRedPoint(PERSON_TAB, rt::handler(&isRedFriendPointFun));
    tabs_->setTabRedPoint(socialTab, rt::handler(&USocialWindow::isSocialRedPoint));
}

const MsgListManager::Lines* ChatRoom::currentLines() const
{
    return isChoosingPartner() ? nullptr : store().getCurMsgList(tab_, curOtherId, UGang::instance().gangId());
}

void ChatRoom::refreshMsgForServer()
{
    if (!isChoosingPartner()) refreshMsg();
}

void ChatRoom::refreshMsg(bool isDown)
{
    if (!showing() || !curModRunning()) return;
    inputStrip_->setVisible(!isChoosingPartner());
    area_->setVisible(!isChoosingPartner());
    ChatPlayersList::instance().setVisible(isChoosingPartner());
    const double place = area_->itemY();
    const bool wasAtEnd = place <= area_->showHeight() - area_->itemHeight() + 1;
    clearAllMsg();
    if (isChoosingPartner()) return ChatPlayersList::instance().refreshUi();

    stackViews();
    store().setRead(curOtherId);
    const bool isOwn = !views_.empty() && views_.back()->chatMsgModel()->uid == UserData::uid();
    area_->setItemY(isDown || isOwn || wasAtEnd ? area_->showHeight() - area_->itemHeight() : place);
    hideDistantViews();
}

void ChatRoom::clearAllMsg()
{
    const auto* lines = currentLines();
    std::erase_if(views_, [&](const rt::Ref<ChatMsgView>& view) {
        if (lines && std::ranges::count(*lines, view->chatMsgModel())) return false;
        ChatMsgView::disChatMsgView(view);
        return true;
    });
}

// The views that are left are in the order of the list, so each line finds its own at its place, or gets a new one.
void ChatRoom::stackViews()
{
    static const MsgListManager::Lines none;
    double y = Ui::verSpace2();
    for (std::size_t i = 0; const auto& line : currentLines() ? *currentLines() : none) {
        if (i == views_.size() || views_[i]->chatMsgModel() != line)
            lines_->addChild(*views_.insert(views_.begin() + std::ptrdiff_t(i), ChatMsgView::getChatMsgView()));
        const auto& view = views_[i++];
        view->show(line, area_->showWidth());
        view->setY(std::round(y));
        y += view->height() + Ui::verSpace1();
    }
    area_->setItemSize(0, 0, area_->showWidth(), y + Ui::px(30));
}

void ChatRoom::hideDistantViews()
{
    for (const auto& view : views_) {
        const double y = view->y() + area_->itemY();
        view->setVisible(y + view->height() > 0 && y < area_->showHeight());
    }
}

// --- Tabs

bool ChatRoom::mayChoose(int tab)
{
    if (tab != GANG_TAB || !UGang::instance().gangId().empty()) return true;
    MsgBoxV1::showMsg(NAME, say("chatroom_msgNoGang"));
    return false;
}

void ChatRoom::onTab(int tab)
{
    if (tab == socialTab) {
        tabs_->setSelectedIndex(WORLD_TAB);
        Sections::show(USocialWindow::NAME, NAME, USocialWindow::createParam());
        return;
    }
    tab_ = tab;
    curOtherId.clear();
    resetInput();
    remember();
    if (tab == PERSON_TAB) store().removeRedPoint();
    if (tab == GANG_TAB && !currentLines()) DoChatAction::fetch(); // he may have joined since the login
    refreshMsg(true);
}

void ChatRoom::talkTo(const std::string& uid)
{
    curOtherId = uid;
    resetInput();
    remember();
    store().getPersonMsg(uid);
    refreshMsg(true);
}

// The screen stack starts the room again with this very record.
void ChatRoom::remember() const
{
    if (!sectionSwitch().isRecord()) return;
    sectionSwitch().set("channel", channelOfTab[tab_]);
    sectionSwitch().set("otherId", rt::Value(curOtherId).orFalsy(nullptr));
}

// --- Writing

// A line that was refused waits for an empty field where it was written, if need be until the room is opened again.
void ChatRoom::fillWithReturned()
{
    if (input_->text().empty()) input_->setText(ReturnedTexts::take(place_));
}

void ChatRoom::setFeelOpen(bool isOpen)
{
    if (std::exchange(isFeelOpen_, isOpen) == isOpen) return;
    layOut();
    refreshMsg(true);
}

void ChatRoom::onTouch(const rt::Key&, const rt::Key& type, int x, int y)
{
    const rt::Point place = area_->stageToLocal(x, y);
    if (type == TouchType::DOWN && area_->visible() && area_->contentBounds().contains(place.x, place.y))
        setFeelOpen(false);
}

// The Enter that closes the field goes down there and comes up here. By then a refused line may be back in it.
void ChatRoom::onKey(rt::Event& event)
{
    const int code = static_cast<rt::KeyEvent&>(event).code;
    if (code != rt::enterKey && code != rt::keypadEnterKey) return;
    if (!std::exchange(isEnterSpent_, false) && Sections::curSecVec().back().get() == this) send();
}

void ChatRoom::onInputComplete()
{
    if (!InputText::activate() || !input_->inputState()) return;
    input_->stopInput();
    isEnterSpent_ = true;
    send();
}

void ChatRoom::send()
{
    const std::string typed = rt::replaceAll(rt::replaceAll(input_->text(), " ", ""), "\n", "");
    if (typed.empty()) return;
    const std::string text = StringFilterUtils::instance().stringFilter(typed);
    const std::int64_t now = game::now();
    if (text == lastText_ && store().hasSaid(text)) { // what was refused may be said again
        input_->setText("");
        return MsgBox::addMsg(say("chatroom_noSameMsg"), NAME);
    }
    if (now - sentAt_ < DoChatAction::PAUSE) return MsgBox::addMsg(say("chatroom_msgTimeLimit"), NAME);

    if (tab_ != PERSON_TAB)
        store().sendMsg(text, channelOfTab[tab_]);
    else if (!curOtherId.empty())
        store().sendMsgPerson(text, curOtherId);
    lastText_ = text;
    sentAt_ = now;
    input_->setText("");
}

} // namespace game
