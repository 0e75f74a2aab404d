#include "sections/yuanbaoChouJiang/YBCJZhuanPanView.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/message/FlyBox.h"
#include "sections/yuanbaoChouJiang/YBCJServerManager.h"

namespace game {

namespace {

constexpr const char* faces[rules::cardColors + 1]{"ybcj_card0", "ybcj_card1", "ybcj_card2", "ybcj_card3",
                                                   "ybcj_card4"};
constexpr const char* rulesShown[]{"ybcjClient_ruleOne", "ybcjClient_ruleTwo", "ybcjClient_ruleThree"};

std::string withPrice(const char* key, const rt::Value& price)
{
    return say(key, rt::record({{"costStr", ConRwdListBase::instance().getStrByArr(price)}}));
}

} // namespace

YBCJZhuanPanView::YBCJZhuanPanView(double width, double height, const Request& request)
    : width_(width),
      height_(height),
      request_(request)
{
    addChild(makeImage("ybcj_mat", NAME, {0, 0.12 * height, width, 0.78 * height}));
    for (int i = 0; auto& card : cards_) {
        addChild(card = makeImage(faces[0], NAME, cardBox(i)));
        onTap(*card, NAME, rt::textOf("card", i), cardBox(i), [this, i] { onCard(i); });
        ++i;
    }
    addChild(lock_ = makeImage("ybcj_lock", NAME, {0, 0, 0.14 * width, 0.14 * width}));
    addLine(withPrice("ybcjClient_holdTip", rules::ingotPrice(clientTables(), rules::INGOT_HOLD)), 0.43, 0.062, 3);
    for (double y = 0.455; const char* rule : rulesShown)
        addLine(say(rule), y += 0.052, 0.066, 2);
    price_ = addLine("", 0.835, 0.066, 0);

    draw_ = QmButton::borrow(QmButtonStyle::BtnC_V2, rt::textOf(NAME, "_draw"));
    draw_->setBkWidth(std::min(draw_->width(), 0.7 * width));
    draw_->setText(say("ybcjClient_draw"));
    draw_->setMouseEvtFun(rt::handler(this, &YBCJZhuanPanView::onDraw));
    centreIn(*draw_, {0, 0.73 * height, width, 0});
    addChild(draw_.ref());
    refreshLock(-1);
}

// Place and size are shares of the height and of the width.
rt::Ref<QmTextfield> YBCJZhuanPanView::addLine(const std::string& text, double y, double size, int variant)
{
    const auto line = makeText(QmTFStyle::ChouJiang_TF, "", variant);
    line->setFontSize(size * width_);
    line->setY(y * height_ - 0.6 * size * width_);
    setLine(*line, text);
    addChild(line);
    return line;
}

void YBCJZhuanPanView::setLine(QmTextfield& line, const std::string& text) const
{
    line.setText(text);
    line.setX((width_ - line.width()) / 2);
}

rt::Rect YBCJZhuanPanView::cardBox(double place) const
{
    return {(0.07 + 0.295 * place) * width_, 0.16 * height_, 0.27 * width_, 0.225 * height_};
}

// --- What it shows

void YBCJZhuanPanView::setClickEnable(bool isOn) { draw_->setClickEnabled(isEnabled_ = isOn); }

void YBCJZhuanPanView::refreshLock(int index)
{
    lockIndex_ = index;
    lock_->setVisible(std::size_t(index) < cards_.size());
    const rt::Rect card = cardBox(index);
    centreIn(*lock_, {card.x, card.y, card.width, 0});
}

void YBCJZhuanPanView::refreshCardView(const rules::Cards& colors)
{
    hasCards_ = colors[0] != 0;
    for (int card = 0; const int color : colors) {
        setCardColor(card, color);
        poseCard(card, card);
        ++card;
    }
}

void YBCJZhuanPanView::refreshPrice(bool hasDrawsLeft)
{
    hasDrawsLeft_ = hasDrawsLeft;
    setLine(*price_, withPrice("ybcjClient_price", drawPrice()));
}

void YBCJZhuanPanView::setCardColor(int card, int color)
{
    cards_[std::size_t(card)]->setTextureName(faces[std::size_t(color) < std::size(faces) ? color : 0]);
}

void YBCJZhuanPanView::poseCard(int card, double place, double width)
{
    QmImage& image = *cards_[std::size_t(card)];
    image.setWidth(std::max(cardBox(place).width * width, 1.0));
    centreIn(image, cardBox(place));
}

// --- What he asks for

rt::Value YBCJZhuanPanView::drawPrice() const
{
    return rules::ingotPrice(clientTables(), rules::INGOT_DRAW,
                             GRwdCost::getStockNum(GRwdCost::TYPE_PROP, rules::ingotTicket), lockIndex_ >= 0);
}

void YBCJZhuanPanView::onCard(int index)
{
    if (isEnabled_ && hasCards_) request_([index] { YBCJServerManager::hold(index); });
}

void YBCJZhuanPanView::onDraw()
{
    if (!hasDrawsLeft_) return FlyBox::addFlyMsg(say("ybcjClient_noDrawsLeft"), NAME);
    if (GRwdCost::isUsrWealthEnough(drawPrice(), true)) request_(&YBCJServerManager::draw);
}

} // namespace game
