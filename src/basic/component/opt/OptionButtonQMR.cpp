#include "basic/component/opt/OptionButtonQMR.h"

#include "ani2d/AniManager.h"
#include "component/UiBaseConfig.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double aniHeight = 40; // in pixels of the design

struct Picture
{
    std::string name;
    rt::Rect place;
};
std::array<Picture, 2> boxAndMark(int clsType)
{
    if (clsType == 1)
        return {{{Ui::OptionButtonClsA1(), {0, 0, Ui::OptionButtonClsA1_W(), Ui::OptionButtonClsA1_H()}},
                 {Ui::OptionButtonClsB1(),
                  {Ui::OptionButton1_GapX(), Ui::OptionButton1_GapY(), Ui::OptionButtonClsB1_W(),
                   Ui::OptionButtonClsB1_H()}}}};
    return {{{Ui::OptionButtonClsA0(), {0, 0, Ui::OptionButtonClsA0_W(), Ui::OptionButtonClsA0_H()}},
             {Ui::OptionButtonClsB0(), {0, 0, Ui::OptionButtonClsB0_W(), Ui::OptionButtonClsB0_H()}}}};
}

rt::Borrowed<QmImage> imageOf(const Picture& picture)
{
    auto image = QmImage::borrow(picture.name, OptionButtonQMR::NAME);
    image->moveTo(picture.place.x, picture.place.y);
    image->setWidth(picture.place.width);
    image->setHeight(picture.place.height);
    return image;
}

} // namespace

// --- Life

OptionButtonQMR::~OptionButtonQMR()
{
    AniManager::disposeAni(sltAni_);
    AniManager::disposeAni(unSltAni_);
}

void OptionButtonQMR::resetOptButton(const std::string& text, int styleType, int clsType)
{
    OptionButton::init();
    setStyleType(styleType);
    const auto [box, mark] = boxAndMark(clsType);
    box_ = imageOf(box);
    mark_ = imageOf(mark);
    setStyleImgA(box_.ref());
    setStyleImgB(mark_.ref());
    setText(text);
    colorLabel();
}

rt::Key OptionButtonQMR::touchKey() const
{
    return extKey.empty() ? OptionButton::touchKey() : rt::Key(extKey + "_option");
}

void OptionButtonQMR::sclear()
{
    AniManager::disposeAni(std::exchange(sltAni_, nullptr));
    AniManager::disposeAni(std::exchange(unSltAni_, nullptr));
    OptionButton::sclear();
    box_.reset();
    mark_.reset();
}

// --- The label

void OptionButtonQMR::setFontColor(std::uint32_t rgb) { OptionButton::setFontColor(custColor_ = rgb); }

void OptionButtonQMR::setEnabled(bool isEnabled)
{
    OptionButton::setEnabled(isEnabled);
    colorLabel();
}

void OptionButtonQMR::colorLabel() { OptionButton::setFontColor(useCustColor_ ? custColor_ : Ui::fontColor3()); }

// --- After a tap

void OptionButtonQMR::playSltSound()
{
    if (!needAni_) return;
    SoundManager::instance().PlaySound("tongyong");
    play(sltAni_, "option_choice");
}

void OptionButtonQMR::playUnSltSound() { play(unSltAni_, "option_deselect"); }

// Over the label, or else over the box. It stands above all windows, so that no clip cuts it.
void OptionButtonQMR::play(rt::Ref<Ani>& ani, const rt::Key& aniKey)
{
    AniManager::disposeAni(std::exchange(ani, nullptr));
    if (!AniResource::hasAniKey(aniKey)) return;
    ani = AniManager::playAni(aniKey);
    const double scale = Ui::px(aniHeight) / ani->realHeight();
    ani->setScaleX(scale);
    ani->setScaleY(scale);
    const rt::Point corner = localToStage(0, 0);
    const double middle = label() ? label()->x() + label()->width() / 2 : width() / 2;
    ani->moveTo(corner.x + middle - ani->realWidth() / 2, corner.y);
    View::getContainByKey("topSprite")->addChild(ani);
}

} // namespace game
