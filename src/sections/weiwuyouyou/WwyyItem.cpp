#include "sections/weiwuyouyou/WwyyItem.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::pair<std::string_view, const char*> titles[]{
    {"zhenxuan", "wwyy_zhenxuan_title"}, {"xiuse", "wwyy_xiuse_title"}, {"other", "wwyy_dingxuan_title"}};

} // namespace

std::string WwyyItem::getTitle(std::string_view slotKey)
{
    for (const auto& [slot, title] : titles)
        if (slot == slotKey) return say(title);
    return "";
}

void WwyyItem::resetData(double width, double height, const rt::Value& slot, const rt::Key& slotKey,
                         const Choice& refresh, const Choice& buy)
{
    removeAll();
    size_ = {width, height};
    slotKey_ = slotKey;
    addChild(makeImage("fk_card0_1", NAME, {0, 0, width, height}));
    const auto title = makeText(QmTFStyle::Atv_Title, getTitle(slotKey.text()), 3);
    centreIn(*title, {0, Ui::verSpace1(), width, Ui::verSpace6()});
    addChild(title);

    icon_ = ObjIcon::borrow();
    icon_->resetObjIcon(slot["salePropArr"][0], IconBase::SIZE_TYPE1);
    if (const auto general = icon_->genPiece() ? icon_->genPiece()->general() : nullptr)
        icon_->setName(general->name());

    double bottom = addButton(refresh_, "刷新", QmBtnPm::COLOR_YELLOW, height - Ui::verSpace2(), refresh);
    bottom = addButton(buy_, "购买", QmBtnPm::COLOR_RED, bottom - Ui::standardGap1(), buy);
    counterBox_ = {0, bottom - Ui::verSpace5(), width, Ui::verSpace5()};
    addChild(counter_ = makeText(QmTFStyle::Atv_Mainbody, ""));

    centreIn(*icon_, {0, Ui::verSpace6(), width, counterBox_.y - Ui::verSpace6()});
    addChild(icon_.ref());
    onTap(*icon_, NAME, slotKey, [this] { showContents(); });
}

double WwyyItem::addButton(rt::Borrowed<QmButton>& button, const char* word, int colour, double bottom,
                           const Choice& chosen)
{
    button = QmButton::borrow(QmButtonStyle::BtnE_V2, rt::textOf(slotKey_, &button == &buy_ ? "_buy" : "_refresh"));
    button->setType(colour);
    button->setText(word);
    button->setClickEnabled(icon_->iconObj().isRecord());
    button->setMouseEvtFun(rt::handler(this, [this, chosen](ButtonBase&) { chosen(rt::Key(slotKey_)); }));
    button->moveTo((width() - button->width()) / 2, bottom - button->height());
    addChild(button.ref());
    return button->y();
}

void WwyyItem::setText(const std::string& counter)
{
    counter_->setText(counter);
    centreIn(*counter_, counterBox_);
}

void WwyyItem::showContents() const
{
    if (icon_->iconObj().isRecord()) ObjIconDetail::open(icon_->iconObj(), NAME);
}

void WwyyItem::sclear()
{
    icon_.reset();
    buy_.reset();
    refresh_.reset();
    PooledSprite::sclear();
}

} // namespace game
