/*
 * Shows a game server as a card with a state dot, its name and optional marks: a tick, the heads
 * of roles, and a hint with an arrow. resetSvrCardBtn() comes first, since it calls init() and
 * borrows the dot, without which layout() places nothing of this class. The setters then change
 * one part each, and those that affect places end in layout(), which computes all positions anew
 * from size_, align_ and the parts present.
 */
#include "basic/component/button/SvrCardButton.h"

#include "basic/component/player/UidIcon.h"
#include "basic/language/Say.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

// Share by which the card grows for the hint: 200 becomes 246.
constexpr double widerForHint = 0.23;

rt::Pool<SvrCardButton>& pool()
{
    static rt::Pool<SvrCardButton> one(SvrCardButton::NAME, &SvrCardButton::sclear);
    return one;
}

// The round head of a role, small and deaf to touches.
rt::Ref<rt::Node2D> headIcon(const rt::Value& role)
{
    const auto head = UidIcon::getObject();
    head->resetUseIcon(role);
    head->unsetVIP();
    head->removeTouch();
    // The wrapper takes the size that placeHeads() sets, so the icon itself is not resized.
    const auto small = rt::make<rt::Sprite>();
    small->addChild(head);
    return small;
}

} // namespace

// --- Pool

rt::Ref<SvrCardButton> SvrCardButton::getObject() { return pool().take(); }

void SvrCardButton::disObject(const rt::Ref<SvrCardButton>& card) { pool().giveBack(card); }

rt::Borrowed<SvrCardButton> SvrCardButton::borrow() { return {pool(), getObject()}; }

void SvrCardButton::sclear()
{
    dot_.reset();
    tick_.reset();
    arrow_.reset();
    hint_.reset();
    heads_ = {};
    size_ = 1;
    ButtonBase::sclear();
}

// --- The server

void SvrCardButton::resetSvrCardBtn(std::string_view name, const Handler& click, const Handler& down, const Handler& up)
{
    init();
    setClsName("fk_card0");
    setBkWidth(width());
    setBkHeight(height());
    setTStyleStr(QmTFStyle::ServerStatus_TF);
    setMouseEvtFun(click, down, up);
    // Borrowed once; load_ may have been set before, and the dot starts with it.
    if (!dot_) {
        dot_ = QmImage::borrow(dotMaterialArr[std::size_t(load_)], NAME);
        btnSp_->addChild(dot_.ref());
    }
    // The name goes in before layout(), which needs the width of the text.
    setSvrName(name);
    layout();
}

void SvrCardButton::enlarge(double factor)
{
    // width() and height() read size_, so it changes before they are asked.
    size_ = factor;
    btnText_->setFontSize(factor * btnText_->fontSize());
    setBkWidth(width());
    setBkHeight(height());
    layout();
}

double SvrCardButton::width() const
{
    return size_ * UiBaseConfig::ServerButton_W() * (isSwitch_ ? 1 + widerForHint : 1);
}

double SvrCardButton::height() const { return size_ * UiBaseConfig::ServerButton_H(); }

void SvrCardButton::setSvrName(std::string_view name)
{
    svrName_ = name;
    setText(name);
}

void SvrCardButton::setSvr_state(ServerDotState load)
{
    // Values beyond the ends are moved to the nearest state, which keeps the index into
    // dotMaterialArr valid. The state is stored even while there is no dot.
    load_ = std::clamp(load, ServerDotState::FULL, ServerDotState::MAINTENANCE);
    if (dot_) dot_->setTextureName(dotMaterialArr[std::size_t(load_)]);
}

void SvrCardButton::setAlign(std::string_view align)
{
    align_ = align;
    layout();
}

// --- Marks

void SvrCardButton::setCheck(bool isChosen)
{
    if (isChosen && !tick_) {
        tick_ = QmImage::borrow("icon_gou", NAME);
        btnSp_->addChild(tick_.ref());
    }
    // Once borrowed, the tick is only hidden and shown.
    if (tick_) tick_->setVisible(isChosen);
    layout();
}

void SvrCardButton::setUsersArr(const rt::Value& roles)
{
    roles_ = roles;
    // The index has no sign, so it is tested before it is lowered; a loop down to i >= 0 would
    // never end. Roles beyond the places in heads_ are not shown, and a missing role leaves its
    // place empty.
    for (std::size_t i = heads_.size(); i-- > 0;) { // the first one lies on top of the fan
        if (const auto old = std::exchange(heads_[i], nullptr)) old->removeFromParent();
        const auto role = roles[i];
        if (role.truthy()) heads_[i] = headIcon(role);
        if (heads_[i]) btnSp_->addChild(heads_[i]);
    }
    layout();
}

void SvrCardButton::setIsHuanQu(bool isSwitch)
{
    isSwitch_ = isSwitch;
    // Hint and arrow are made and dropped together, so placeHint() may use the arrow whenever
    // there is a hint.
    if (isSwitch && !hint_) {
        hint_ = QmTextfield::borrow(QmTFStyle::ServerStatus_TF);
        hint_->setType(1); // white, since half of it is lost
        hint_->setText(say("login_huanqu"));
        hint_->setAlpha(0.5);
        arrow_ = QmImage::borrow("beibao_01", NAME);
        arrow_->setScaleX(-1);
        btnSp_->addChild(hint_.ref());
        btnSp_->addChild(arrow_.ref());
    } else if (!isSwitch) {
        hint_.reset();
        arrow_.reset();
    }
    // isSwitch_ has changed what width() returns, so the background follows before the parts are
    // placed.
    setBkWidth(width());
    layout();
}

// --- Places

double SvrCardButton::middle(const rt::Node2D& part) const
{
    // Halved in whole numbers to stay on full pixels: heights of 61 and 20 give 20, not 20.5.
    return btnImg_->y() + (rt::toInt(btnImg_->height() - part.height()) >> 1);
}

void SvrCardButton::layout()
{
    ButtonBase::layout();
    if (!btnImg_ || !btnText_ || !dot_) return;
    // Sizes start from the plan and not from the current size, so repeated layouts do not add up.
    const auto resize = [this](QmImage& image, const char* plan) {
        image.setWidth(size_ * QmImage::getPlanW(plan));
        image.setHeight(size_ * QmImage::getPlanH(plan));
    };
    resize(*dot_, dotMaterialArr[std::size_t(load_)]);
    if (tick_) resize(*tick_, "icon_gou");
    const double gap = UiBaseConfig::textGap() / 2;
    const double both = dot_->width() + gap + btnText_->width();
    // Centred, a dot of 20, a gap of 5 and a text of 75 on a card of 200 start at 50. Any other
    // align_ puts them at the left.
    const double left = align_ == "center" ? (bkWidth() - both) / 2 : 0.8 * UiBaseConfig::leftGap2();
    dot_->moveTo(btnImg_->x() + left, middle(*dot_));
    btnText_->moveTo(dot_->x() + dot_->width() + gap, (bkHeight() - btnText_->height()) / 2);
    if (tick_) tick_->moveTo(0, btnImg_->y() + btnImg_->height() - tick_->height());
    placeHeads();
    if (hint_) placeHint();
}

void SvrCardButton::placeHeads()
{
    const double right = UiBaseConfig::leftGap2() + btnImg_->x() + btnImg_->width();
    for (std::size_t i = 0; i < heads_.size(); ++i)
        if (const auto& head = heads_[i]) {
            head->setWidth(size_ * UiBaseConfig::headWH1());
            head->setHeight(size_ * UiBaseConfig::headWH1());
            // The first head is the farthest left: with three places and a leftGap4() of 10 the
            // heads are moved in by 30, 20 and 10. An empty place keeps its room.
            head->moveTo(right - head->width() - UiBaseConfig::leftGap4() * double(heads_.size() - i), middle(*head));
        }
}

void SvrCardButton::placeHint()
{
    // The arrow is mirrored by a negative scale, so its width is taken without a sign.
    const double arrow = std::abs(arrow_->width());
    arrow_->moveTo(width() - UiBaseConfig::leftGap3() - arrow, middle(*arrow_));
    // The mirrored arrow reaches to the left of its x, so its width is subtracted once more. With
    // the arrow at 220 and 16 wide, a hint of 60 and a leftGap4() of 8, the hint starts at 140 and
    // ends at 200, 4 before the arrow.
    hint_->moveTo(arrow_->x() - hint_->width() - arrow - UiBaseConfig::leftGap4() * 0.5,
                  middle(*hint_) - UiBaseConfig::px(3));
}

} // namespace game
