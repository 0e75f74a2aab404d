#include "sections/chatroom/ChatPlayersList.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/USocial.h"
#include "component/Placing.h"
#include "runtime/display/Image.h"
#include "runtime/value/Text.h"
#include "sections/chatroom/ChatMsgDrawManager.h"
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
        words->setFontSize(Ui::fontSize0());
        lastLine->addChild(words);
        cell.addChild(lastLine);
        cell.addChild(unread);
    }
    PlayerRow player;
    void showLine(const std::string& text)
    {
        auto& desk = ChatMsgDrawManager::instance();
        std::vector<ChatMsgDrawManager::Segment> segments;
        desk.TranslateTextToVector(text, segments);
        const bool hasFaces = segments.size() > 1;
        lastLine->removeAll();
        words->setText(hasFaces ? "" : rt::plainText(text));
        lastLine->addChild(words);
        if (!hasFaces) return;
        line->msg = rt::escapeMarkup(text);
        desk.refreshChatMsgModeTexture(*line, true, 0xFF000000 | lineColor);
        if (line->texture) lastLine->addChild(rt::make<rt::Image>(line->texture));
    }
    static constexpr std::uint32_t lineColor = 0x4A3426;
    const rt::Ref<ChatMsgModel> line = rt::make<ChatMsgModel>();
    const rt::Ref<QmTextfield> words = makeText(QmTFStyle::Chatroom_TF, "", 1);
    const rt::Ref<rt::Sprite> lastLine = rt::make<rt::Sprite>();
    rt::Ref<QmImage> unread;
};

// Its beginning, with the codes of emoticons, of which none is cut in two.
std::string lastLineWith(const std::string& uid)
{
    constexpr int shown = 15, longestCode = 3;
    const auto* lines = MsgListManager::instance().getCurMsgList(MsgListManager::PERSON_TAB, uid);
    if (!lines) return say("chatroom_noLines");
    const std::string text = rt::readFontTags(lines->back()->msg, {}).front().text;
    if (rt::unitCount(text) <= shown) return text;
    std::string begin = rt::cutToUnits(text, shown);
    if (const auto code = begin.rfind('/'); code != begin.npos && rt::unitCount(begin.substr(code)) < longestCode)
        begin.resize(code);
    return begin + "…";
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
    row.showLine(lastLineWith(uid));
    row.lastLine->moveTo(row.player.nameX(), cell.height() / 2 + Ui::verSpace0());
    row.unread->setVisible(MsgListManager::instance().isUnread(uid));
}

void ChatPlayersList::onRow(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type == TouchType::CLICK) chosen_(std::string(cell.itemDt().text()));
}

} // namespace game
