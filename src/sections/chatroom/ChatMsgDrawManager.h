// Draws a line of the chat into a texture of its own: its text with its colours, and small faces for the codes of
// emoticons. All are drawn on one canvas and measured by one field.
#pragma once

#include "runtime/display/CanvasText.h"
#include "runtime/media/Bitmap.h"
#include "sections/chatroom/ChatMsgModel.h"

#include <variant>

namespace game {

class ChatMsgDrawManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "ChatMsgDrawManager";
    static constexpr int ICONNAME_MAX = 8, maxLineNum = 9;
    static ChatMsgDrawManager& instance() { return rt::singleton<ChatMsgDrawManager>(); }

    void setup(); // before the first drawing; later calls do nothing

    // The short form has the sender's title in front and the given colour; the long one is dark brown. In the
    // background the model is left without a texture.
    void refreshChatMsgModeTexture(ChatMsgModel& model, bool isShort = false, std::uint32_t argb = 0xFFFFFFFF);

    struct Icon
    {
        std::size_t strip;
        int cell;
        bool operator==(const Icon&) const = default;
    };
    using Segment = std::variant<std::string, Icon>;
    void TranslateTextToVector(std::string_view text, std::vector<Segment>& segments) const;

    std::array<int, 2> lineHeight{}; // of text alone, and with an emoticon
    int backWidth = 0;
    const rt::Ref<rt::CanvasText> recordTF = rt::make<rt::CanvasText>();
    const rt::Ref<rt::Bitmap>& msgBmd() const { return msgBmd_; } // what was drawn last

private:
    class Pen;

    rt::Ref<rt::Bitmap> msgBmd_;
    std::array<rt::Ref<rt::Bitmap>, 2> iconBmdArr_;
    std::map<std::u32string, Icon> iconList_;
    int iconLimit_ = 0;
};

} // namespace game
