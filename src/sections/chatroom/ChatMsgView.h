// A line in the chat room: head, name, guild and time over a paper bubble, the player's own on the right. The system's
// lines stand plain in the middle. A tap on the head opens the profile.
#pragma once

#include "basic/component/player/PlayerHead.h"
#include "sections/chatroom/ChatMsgModel.h"

namespace game {

class ChatMsgView final : public PooledSprite<ChatMsgView>
{
public:
    static constexpr auto NAME = "ChatMsgView";
    static rt::Ref<ChatMsgView> getChatMsgView() { return take(); }
    static void disChatMsgView(const rt::Ref<ChatMsgView>& view) { giveBack(view); }

    void show(const rt::Ref<ChatMsgModel>& model, double width); // draws its text unless that is drawn
    const rt::Ref<ChatMsgModel>& chatMsgModel() const { return model_; }
    double height() const override { return height_; }

    void sclear() override;

private:
    void addText(double x, double y);
    void addSpeaker(double width);

    rt::Ref<ChatMsgModel> model_;
    rt::Ref<rt::GpuTexture> shown_;
    rt::Borrowed<PlayerHead> head_;
    double height_ = 0;
};

} // namespace game
