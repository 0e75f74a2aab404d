// One line of the chat as the client holds it. On the wire it is seven fields with "#$" between them:
//
//     uid#$ts#$msgType#$msg#$nickName#$chenghao#$gangName
#pragma once

#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/otherclass/UsrInfo.h"
#include "runtime/display/Texture.h"

namespace game {

class ChatMsgModel final : public rt::Counted
{
public:
    static constexpr auto NAME = "ChatMsgModel";
    static constexpr int WORLD = DoChatAction::WORLD, PERSIONAL = DoChatAction::PERSIONAL, GANG = DoChatAction::GANG;

    void parse2(std::string_view text, int channel = WORLD);  // fields that it lacks stay as they are
    void parse(const rt::Value& record, int channel = WORLD); // {msg, ts, uid}
    void parseSys(std::string_view text, std::uint32_t ts);
    void parseSys2(std::string_view text, std::uint32_t ts); // the same text is the same line
    void parseFromModel(const ChatMsgModel& other);          // but for title, info and texture
    void dispose();

    bool isOfSystem() const { return uid == UsrInfo::SYS_ID; }
    void takeUsrInfo(const rt::Key& module = NAME);
    void dropTexture();

    std::string id, uid, nickName, chenghao, gangName;
    std::string msg;  // with font tags and the codes of emoticons
    std::string type; // who receives a private line
    int channel = WORLD;
    std::uint32_t ts = 0, msgType = 0;
    rt::Ref<UsrInfo> usrInfo;

    // --- Once it is drawn
    rt::Ref<rt::GpuTexture> texture;
    double width = 0, height = 0;

private:
    void dropUsrInfo();
};

} // namespace game
