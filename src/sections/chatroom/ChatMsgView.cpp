#include "sections/chatroom/ChatMsgView.h"

#include "basic/usrdtsystem/GTimer.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/display/Image.h"
#include "sections/chatroom/ChatMsgDrawManager.h"
#include "sections/user/UsrDetail.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

std::string timeOf(const ChatMsgModel& line)
{
    return GDate::getTsDateName(line.ts, GTimer::instance().isTimeStampToday(line.ts) ? GDate::STYLE_hhMhmm
                                                                                      : GDate::STYLE_MYuedRi_hhMhmm);
}

} // namespace

void ChatMsgView::show(const rt::Ref<ChatMsgModel>& model, double width)
{
    if (!model->texture) ChatMsgDrawManager::instance().refreshChatMsgModeTexture(*model);
    if (model == model_ && model->texture == shown_) return;
    model_ = model;
    shown_ = model->texture;
    head_.reset();
    removeAll();
    if (!model->isOfSystem()) return addSpeaker(width);
    height_ = model->height + Ui::verSpace1();
    addText((width - model->width) / 2, Ui::verSpace0());
}

void ChatMsgView::addSpeaker(double width)
{
    const bool isOwn = model_->uid == UserData::uid();
    const auto fromSide = [&](double x, double extent) { return isOwn ? width - x - extent : x; };

    head_ = PlayerHead::borrow(model_->uid, CirIconBase::SIZE_TYPE1);
    head_->moveTo(fromSide(Ui::leftGap3(), head_->width()), 0);
    head_->setMouseEvtFun(rt::handler(
        this, [this] { Sections::show(UsrDetail::NAME, NAME, UsrDetail::createNormalParam(model_->uid)); }));
    addChild(head_.ref());

    const double left = 2 * Ui::leftGap3() + head_->width(), top = Ui::verSpace3(), padding = Ui::leftGap3();
    const std::string guild = model_->gangName.empty() ? "" : "「" + model_->gangName + "」";
    double x = left;
    for (const auto& [words, variant] : {std::pair(model_->nickName, 3), {guild, 2}, {timeOf(*model_), 1}}) {
        if (words.empty()) continue;
        const auto text = makeText(QmTFStyle::Chatroom_TF, rt::plainText(words), variant);
        text->setFontSize(variant == 3 ? Ui::fontSize0() : Ui::px(22));
        centreIn(*text, {fromSide(x, text->width()), 0, text->width(), top});
        addChild(text);
        x += text->width() + Ui::verSpace1();
    }

    const double wide = std::max(model_->width + 2 * padding, Ui::px(64)),
                 tall = std::max(model_->height + 2 * Ui::verSpace1(), Ui::px(52));
    const double tail = Ui::px(12), bubbleX = fromSide(left, wide);
    addChild(makeImage(isOwn ? "chat_bubble_own" : "chat_bubble", NAME,
                       {isOwn ? bubbleX : bubbleX - tail, top, wide + tail, tall}));
    addText(bubbleX + (wide - model_->width) / 2, top + (tall - model_->height) / 2);
    height_ = std::max(top + tall, head_->height()) + Ui::verSpace1();
}

// Only what is written on the canvas is drawn, and on whole pixels.
void ChatMsgView::addText(double x, double y)
{
    if (!shown_) return;
    const double reach = ChatMsgDrawManager::instance().lineHeight[1] - ChatMsgDrawManager::instance().lineHeight[0];
    const auto text = rt::make<rt::Image>(shown_->cut(
        {0, 0, std::min(model_->width, shown_->width()), std::min(model_->height + reach, shown_->height())}));
    text->moveTo(std::round(x), std::round(y));
    addChild(text);
}

void ChatMsgView::sclear()
{
    head_.reset();
    removeAll();
    if (model_)
        std::exchange(model_, nullptr)->dropTexture(); // or every line that was ever shown would keep its canvas
    shown_ = nullptr;
    Sprite::sclear();
}

} // namespace game
