#include "sections/chatroom/MsgListManager.h"

#include "basic/Application.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"
#include "sections/chatroom/ChatRoom.h"
#include "utils/ApplicationState.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"

namespace game {

namespace {

using rt::Value;

bool isOwn(const ChatMsgModel& line) { return line.uid == UserData::uid(); }
const std::string& partnerOf(const ChatMsgModel& line) { return isOwn(line) ? line.type : line.uid; }

// What a player has written is never markup.
rt::Ref<ChatMsgModel> modelOf(const Value& line)
{
    const auto model = rt::make<ChatMsgModel>();
    if (line.has("sys")) {
        model->parseSys(line["sys"].text(), rt::toUint(line["ts"]));
    } else if (line.has("notice")) {
        model->parseSys2(line["notice"].text(), rt::toUint(line["ts"]));
    } else {
        model->parse2(line["text"].text(), rt::toInt(line["channel"]));
        model->type = line["to"].text();
        for (std::string* field : {&model->msg, &model->nickName, &model->chenghao, &model->gangName})
            *field = rt::replaceAll(*field, DoChatAction::SEPARATOR_IN_FIELD, DoChatAction::SEPARATOR);
        model->msg = rt::escapeMarkup(model->msg);
    }
    return model;
}

} // namespace

// --- Life

void MsgListManager::setup()
{
    if (std::exchange(isSetUp_, true)) return;
    listen(Application::LOG_OUT, rt::handler(this, &MsgListManager::clear));
    View::addContext3DStateChangeHandler(rt::handler(this, &MsgListManager::onContext));
    ApplicationState::addHandler(rt::handler(this, &MsgListManager::onState));
    DoChatAction::fetch();
}

void MsgListManager::clear()
{
    isSetUp_ = false;
    endSubscriptions();
    View::dltContext3DStateChangeHandler(rt::handler(this, &MsgListManager::onContext));
    ApplicationState::dltHandler(rt::handler(this, &MsgListManager::onState));
    for (const auto& line : allLines())
        line->dispose();
    world_.clear();
    gangs_.clear();
    persons_.clear();
    unread_.clear();
    lastModel_ = nullptr;
}

MsgListManager::Lines MsgListManager::allLines() const
{
    Lines all = world_;
    for (const auto* lists : {&gangs_, &persons_})
        for (const auto& [id, lines] : *lists)
            all.insert(all.end(), lines.begin(), lines.end());
    return all;
}

// The textures of lines have no file from which they could come back.
void MsgListManager::onContext(bool isReady)
{
    for (const auto& line : allLines())
        line->dropTexture();
    if (isReady) tell();
}

void MsgListManager::onState(const rt::Key& state)
{
    if (state == ApplicationState::ACTIVATE) tell();
}

// --- Its lists

const MsgListManager::Lines* MsgListManager::getCurMsgList(int tab, const std::string& otherId,
                                                           const std::string& gangId) const
{
    if (tab == WORLD_TAB) return &world_;
    const auto& lists = tab == GANG_TAB ? gangs_ : persons_;
    const auto found = lists.find(tab == GANG_TAB ? gangId : otherId);
    return found == lists.end() ? nullptr : &found->second;
}

std::vector<std::string> MsgListManager::partners() const
{
    std::vector<std::string> uids;
    for (const auto& [uid, lines] : persons_)
        uids.push_back(uid);
    std::ranges::stable_sort(uids, std::greater(), [&](const std::string& uid) { return persons_.at(uid).back()->ts; });
    return uids;
}

void MsgListManager::setRead(const std::string& otherId)
{
    if (unread_.erase(otherId) && unread_.empty()) DoChatAction::markSeen();
}

bool MsgListManager::hasSaid(const std::string& text) const
{
    const auto isIt = [shown = rt::escapeMarkup(text)](const auto& line) { return isOwn(*line) && line->msg == shown; };
    return std::ranges::any_of(allLines(), isIt);
}

rt::Ref<ChatMsgModel> MsgListManager::add(const Value& line)
{
    const auto model = modelOf(line);
    Lines& lines = model->channel == ChatMsgModel::GANG        ? gangs_[line["gangId"].text()]
                   : model->channel == ChatMsgModel::PERSIONAL ? persons_[partnerOf(*model)]
                                                               : world_;
    if (const auto held = std::ranges::find(lines, model->id, &ChatMsgModel::id); held != lines.end()) {
        if ((*held)->ts >= model->ts) {
            model->dispose();
            return {};
        }
        (*held)->dispose(); // the system says the same again
        lines.erase(held);
    }
    lines.insert(std::ranges::upper_bound(lines, model->ts, {}, [](const auto& held) { return held->ts; }), model);
    if (!lastModel_ || lastModel_->ts <= model->ts) lastModel_ = model;
    if (lines.size() > DoChatAction::KEPT_LINES) {
        lines.front()->dispose();
        lines.erase(lines.begin());
    }
    return model;
}

// --- The server

void MsgListManager::sendMsgPerson(const std::string& text, const std::string& otherId)
{
    DoChatAction::say(text, ChatMsgModel::PERSIONAL, otherId);
}

bool MsgListManager::hasRedPoint() { return mainBlock()["chat"]["chatPerson"] == 1; }

void MsgListManager::removeRedPoint()
{
    if (hasRedPoint()) DoChatAction::markSeen();
}

// One line that was just said, or {lines, unread} of earlier.
void MsgListManager::setUpWorldMsg(const Value& value)
{
    if (!isSetUp_) return; // it will ask
    for (const Value uid : value["unread"].items())
        unread_.emplace(uid.text());
    for (const Value line : value["lines"].items())
        add(line);
    if (const auto line = value.has("lines") ? nullptr : add(value);
        line && line->channel == ChatMsgModel::PERSIONAL && !isOwn(*line))
    {
        unread_.insert(line->uid);
        SoundManager::instance().PlaySound("sou_chatBell");
    }
    tell();
}

void MsgListManager::tell()
{
    ChatRoom::instance().refreshMsgForServer();
    Notice::dispatchEvent(CHANGED);
}

} // namespace game
