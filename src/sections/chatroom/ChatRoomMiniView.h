// The strip above the bottom bar: the latest line of the chat, and the icon that carries the chat's red point.
#pragma once

#include "basic/component/img/QmImage.h"
#include "sections/chatroom/ChatMsgModel.h"

namespace game {

class ChatRoomMiniView final : public rt::Sprite, private Subscriptions
{
public:
    static constexpr auto NAME = "ChatRoomMiniView";
    static rt::Ref<ChatRoomMiniView> instance(); // after dispose, a new one

    ChatRoomMiniView();
    void dispose() override;

    void refresh();
    const rt::Ref<ChatMsgModel>& curChatMsgModel() const { return model_; } // none before the first refresh
    rt::Rect contentBounds() const override
    {
        return backImage ? rt::Rect{0, 0, backImage->width(), backImage->height()} : rt::Rect();
    }

    rt::Borrowed<QmImage> backImage;

private:
    void showRedPoint() const;

    rt::Borrowed<QmImage> chatImage_;
    const rt::Ref<rt::Sprite> line_ = rt::make<rt::Sprite>();
    rt::Ref<ChatMsgModel> model_;
};

} // namespace game
