#include "sections/chatroom/ChatPlayersList.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/USocial.h"
#include "component/Placing.h"
#include "runtime/value/Text.h"
#include "sections/chatroom/MsgListManager.h"
#include "sections/user/PlayerRow.h"
#include "utils/events/TouchObject.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Partner
{
    explicit Partner(KivMltUiItem& cell) : player(cell)
    {
        const double size = Ui::px(26);
        unread = makeImage("red_point", ChatPlayersList::NAME,
                           {cell.width() - Ui::verSpace4() - size, (cell.height() - size) / 2, size, size});
        lastLine->setFontSize(Ui::fontSize0());
        cell.addChild(lastLine);
        cell.addChild(unread);
    }
    PlayerRow player;
    rt::Ref<QmTextfield> lastLine = makeText(QmTFStyle::Chatroom_TF, "", 1);
    rt::Ref<QmImage> unread;
};

std::string lastLineWith(const std::string& uid)
{
    constexpr int shown = 15;
    const auto* lines = MsgListManager::instance().getCurMsgList(MsgListManager::PERSON_TAB, uid);
    if (!lines) return say("chatroom_noLines");
    const std::string text = rt::readFontTags(lines->back()->msg, {}).front().text;
    return rt::plainText(rt::cutToUnits(text, shown)) + (rt::unitCount(text) > shown ? "…" : "");
}

} // namespace

void ChatPlayersList::show(double topY, double width, const Chosen& chosen)
{
    const rt::Rect box{0, 0, width, Ui::bottomY1() - topY};
    chosen_ = chosen;
    list_ = ScrollItemList::borrow();
    list_->setLayout(PlayerRow::layoutIn(box));
    list_->setLockDirection(true);
    prompt_ = makeText(QmTFStyle::Chatroom_TF, say("chatroom_noPartner"), 1);
    centreIn(*prompt_, box);
    addChild(list_.ref());
    addChild(prompt_);
    setY(topY);
}

void ChatPlayersList::refreshUi()
{
    if (!list_) return;
    const rt::Value uids = rt::array();
    for (const std::string& uid : MsgListManager::instance().partners())
        if (!USocial::instance().isInBlack(uid)) uids.push(uid);
    for (const rt::Value uid : USocial::instance().getScKeyUidArr(USocial::FRIEND).items())
        if (uids.indexOf(uid) < 0) uids.push(uid);
    const double place = list_->itemY();
    list_->resetItemDtAndDyExtCallFun(uids, rt::handler(this, &ChatPlayersList::fillRow), {},
                                      rt::handler(this, &ChatPlayersList::onRow));
    list_->setItemY(place);
    prompt_->setVisible(!uids.size());
}

void ChatPlayersList::stop()
{
    list_.reset();
    removeAll();
    removeFromParent();
}

void ChatPlayersList::fillRow(KivChildItem& cell)
{
    const std::string uid(cell.itemDt().text());
    Partner& row = cell.extraUiObj<Partner>();
    row.player.show(uid, rt::handler(this, [this, uid] { chosen_(uid); }), Ui::textVerSpace2());
    row.lastLine->setText(lastLineWith(uid));
    row.lastLine->moveTo(row.player.nameX(), cell.height() / 2 + Ui::verSpace0());
    row.unread->setVisible(MsgListManager::instance().isUnread(uid));
}

void ChatPlayersList::onRow(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type == TouchType::CLICK) chosen_(std::string(cell.itemDt().text()));
}

} // namespace game
