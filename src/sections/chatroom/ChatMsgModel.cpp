#include "sections/chatroom/ChatMsgModel.h"

#include "basic/usrdtsystem/UsrInfoList.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "utils/data/MD5.h"

namespace game {

void ChatMsgModel::parse2(std::string_view text, int inChannel)
{
    const auto pieces = rt::split(text, DoChatAction::SEPARATOR);
    const auto read = [&](std::size_t place, auto& field) {
        if (place >= pieces.size()) return;
        if constexpr (std::same_as<decltype(field), std::string&>)
            field = pieces[place];
        else
            field = rt::toUint(rt::Value(pieces[place]));
    };
    read(0, uid);
    read(1, ts);
    read(2, msgType);
    read(3, msg);
    read(4, nickName);
    read(5, chenghao);
    read(6, gangName);
    parse({}, inChannel);
}

void ChatMsgModel::parse(const rt::Value& record, int inChannel)
{
    channel = inChannel;
    if (record.truthy()) {
        msg = record["msg"].text();
        ts = rt::toUint(record["ts"]);
        uid = record["uid"].text();
    }
    id = rt::textOf(uid, "_", ts);
    takeUsrInfo();
}

void ChatMsgModel::parseSys(std::string_view text, std::uint32_t inTs)
{
    channel = WORLD;
    ts = inTs;
    uid = UsrInfo::SYS_ID;
    msg = text;
    nickName = "系统";
    chenghao.clear();
    id = rt::textOf(uid, "_", ts, "_", rt::randomIndex(100));
}

void ChatMsgModel::parseSys2(std::string_view text, std::uint32_t inTs)
{
    parseSys(text, inTs);
    id = uid + "_" + MD5::hash(text);
}

void ChatMsgModel::parseFromModel(const ChatMsgModel& other)
{
    std::tie(uid, id, msg, msgType, channel, ts, type, nickName, gangName) =
        std::tie(other.uid, other.id, other.msg, other.msgType, other.channel, other.ts, other.type, other.nickName,
                 other.gangName);
}

void ChatMsgModel::dispose()
{
    dropUsrInfo();
    dropTexture();
}

void ChatMsgModel::takeUsrInfo(const rt::Key& module)
{
    dropUsrInfo();
    usrInfo = UsrInfoList::instance().getUsrInfo(module, uid);
}

void ChatMsgModel::dropUsrInfo()
{
    if (usrInfo) UsrInfoList::instance().disposeUsrInfo(NAME, std::exchange(usrInfo, nullptr));
}

void ChatMsgModel::dropTexture()
{
    if (texture) std::exchange(texture, nullptr)->dispose();
}

} // namespace game
