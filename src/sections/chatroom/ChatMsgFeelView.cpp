#include "sections/chatroom/ChatMsgFeelView.h"

#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/chatroom/ChatroomXML.h"

namespace game {

void ChatMsgFeelView::init(double width)
{
    constexpr int columns = 8;
    const rt::Value faces = ChatroomXML::chatroomConfig()["iconFace"];
    const double margin = UiBaseConfig::leftGap3(), cell = (width - 2 * margin) / columns, inset = cell / 10;
    const int rows = (faces.size() + columns - 1) / columns;
    addChild(makeImage("chat_ground", NAME, {0, 0, width, rows * cell + 2 * margin}));
    for (int i = 0; i < faces.size(); ++i) {
        const rt::Rect box{margin + i % columns * cell, margin + i / columns * cell, cell, cell};
        const auto face = makeImage(rt::textOf("chat_face", i), NAME,
                                    {box.x + inset, box.y + inset, cell - 2 * inset, cell - 2 * inset});
        addChild(face);
        onTap(*face, NAME, rt::textOf("face", i), box,
              [this, code = rt::textOf("/", faces[i]["name"])] { clickFeelFun(code); });
    }
}

void ChatMsgFeelView::dispose()
{
    clickFeelFun = {};
    removeAll();
    Sprite::dispose();
}

} // namespace game
