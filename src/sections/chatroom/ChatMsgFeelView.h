// The grid of emoticons from which the player picks one.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

class ChatMsgFeelView final : public rt::Sprite
{
public:
    static constexpr auto NAME = "ChatMsgFeelView";
    static ChatMsgFeelView& instance() { return rt::singleton<ChatMsgFeelView>(); }

    void init(double width);
    void dispose() override;

    rt::Handler<void(const std::string& code)> clickFeelFun;
};

} // namespace game
