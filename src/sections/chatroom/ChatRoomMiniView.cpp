#include "sections/chatroom/ChatRoomMiniView.h"

#include "component/Placing.h"
#include "runtime/display/Image.h"
#include "runtime/display/TextMarkup.h"
#include "sections/chatroom/ChatMsgDrawManager.h"
#include "sections/chatroom/ChatRoom.h"
#include "sections/chatroom/MsgListManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// By channel.
constexpr std::string_view channelTags[]{R"(<font color="#0090f5">[世界]</font>)",
                                         R"(<font color="#cb1dd6">[好友]</font>)",
                                         R"(<font color="#ff6c00">[联盟]</font>)"};

struct Current
{
    rt::Ref<ChatRoomMiniView> view;
};

} // namespace

rt::Ref<ChatRoomMiniView> ChatRoomMiniView::instance()
{
    auto& view = rt::singleton<Current>().view;
    if (!view) view = rt::make<ChatRoomMiniView>();
    return view;
}

ChatRoomMiniView::ChatRoomMiniView()
    : backImage(QmImage::borrow("chatroom_entry_bk", NAME)),
      chatImage_(QmImage::borrow("chatroom_entry", NAME))
{
    MsgListManager::instance().setup();
    ChatMsgDrawManager::instance().setup();
    backImage->setHeight(backImage->height() + Ui::verSpace2());
    backImage->setWidth(Ui::stageW());
    chatImage_->moveTo(Ui::stageW() - Ui::verSpace1() - chatImage_->width(),
                       (backImage->height() - chatImage_->height()) / 2);
    addChild(backImage.ref());
    addChild(chatImage_.ref());
    addChild(line_);
    showRedPoint();

    refreshOn(MsgListManager::CHANGED, rt::handler(this, &ChatRoomMiniView::refresh));
    watchUserData(rt::handler(this, [this](const DataChange& change) {
        if (ChatRoom::concernsRedPoints(change)) showRedPoint();
    }));
}

void ChatRoomMiniView::dispose()
{
    const rt::Ref<ChatRoomMiniView> alive(this);
    endSubscriptions();
    backImage.reset();
    chatImage_.reset();
    line_->removeAll();
    if (model_) std::exchange(model_, nullptr)->dispose();
    if (auto& view = rt::singleton<Current>().view; view == alive) view = nullptr;
    Sprite::dispose();
}

void ChatRoomMiniView::showRedPoint() const
{
    chatImage_->resetRedPointPosition(Ui::verSpace1(), -Ui::verSpace1());
    chatImage_->showRedPoint(rt::handler(&ChatRoom::isAllRedPointFun));
}

void ChatRoomMiniView::refresh()
{
    if (!backImage) return;
    if (!model_) model_ = rt::make<ChatMsgModel>();
    const auto& latest = MsgListManager::instance().lastModel();
    if (!latest) return;
    model_->parseFromModel(*latest);
    model_->takeUsrInfo(NAME);
    const bool hasTag = model_->channel >= 0 && model_->channel < std::ssize(channelTags);
    model_->msg = rt::textOf(hasTag ? channelTags[model_->channel] : "", R"(<font color="#ffff00">[)",
                             rt::escapeMarkup(model_->nickName), "]</font>：", model_->msg);

    auto& drawing = ChatMsgDrawManager::instance();
    drawing.refreshChatMsgModeTexture(*model_, true);
    line_->removeAll();
    if (!model_->texture) return;
    line_->addChild(rt::make<rt::Image>(model_->texture));
    double width = model_->width;
    if (model_->height > drawing.lineHeight[0]) { // only its first line shows
        const auto dots = makeText(QmTFStyle::cirIconDownTF, "…");
        dots->setFontSize(Ui::fontSize0());
        dots->setColor(0xFFFFFF);
        dots->moveTo(width, 0);
        line_->addChild(dots);
        width += dots->width();
    }
    line_->moveTo(std::round(chatImage_->x() - width - Ui::verSpace0()),
                  std::round((backImage->height() - drawing.lineHeight[1]) / 2));
    line_->setClipRect(rt::Rect{0, 0, width, double(drawing.lineHeight[0])});
}

} // namespace game
