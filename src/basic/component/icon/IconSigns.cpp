#include "basic/component/icon/IconSigns.h"

#include "basic/TextureID.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

#include <numbers>

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::array diamonds{&TextureID::IconLvBk0, &TextureID::IconLvBk1, &TextureID::IconLvBk2};
constexpr const char* mhImgKeys[2][3]{{"icon_mo0", "icon_mo1", "icon_mo2"},
                                      {"icon_kuang0", "icon_kuang1", "icon_kuang2"}};
constexpr std::array stars{"Icon_Star0", "Icon_Star1", "Icon_Star2", "Icon_Star3"};
constexpr int starsInColumn = 5;
constexpr double diagonal = 1.414;

rt::Ref<QmImage> centred(const rt::Key& picture, double side)
{
    const double corner = -std::floor(side / 2);
    return makeImage(picture, "IconSign", {corner, corner, side, side});
}

rt::Ref<rt::Sprite> onItsCorner(const rt::Ref<QmImage>& square)
{
    const auto turned = rt::make<rt::Sprite>();
    turned->addChild(square);
    turned->setRotation(std::numbers::pi / 4);
    return turned;
}

} // namespace

// --- Level

void IconLvSign::resetIconLvSign(int lv, int dmdColorStyle)
{
    lv_ = lv;
    dmdColorStyle_ = dmdColorStyle;
    show();
    refreshUi();
}

void IconLvSign::setLvBkColorType(int type)
{
    if (running() && std::exchange(lvBkColorType_, type) != type) refreshUi();
}

void IconLvSign::setMhTimes(int times)
{
    if (running() && std::exchange(mhTimes_, times) != times) refreshUi();
}

double IconLvSign::width() const { return QmImage::getPlanW(diamond()) * diagonal; }

std::string IconLvSign::diamond() const
{
    return diamonds[std::size_t(dmdColorStyle_) < diamonds.size() ? std::size_t(dmdColorStyle_) : 0]();
}

void IconLvSign::refreshUi()
{
    removeAll();
    if (mhTimes_ == 0) {
        const auto back = centred(diamond(), width() / diagonal);
        back->setColor(lvBkColorType_ == 1 ? Ui::WHITE() : Ui::GREEN());
        const auto turned = onItsCorner(back);
        turned->addChild(centred("icon_lv_rim", back->width()));
        addChild(turned);
    } else {
        const char* flame = mhImgKeys[lvBkColorType_ == 1][std::clamp(mhTimes_, 1, 3) - 1];
        addChild(centred(flame, QmImage::getPlanW(flame)));
    }
    const auto number = makeText(QmTFStyle::iconLvTF, std::to_string(lv_), mhTimes_ == 0 ? 0 : 2);
    shrinkTo(*number, 0.62 * width()); // the diamond narrows above and below its middle
    centreIn(*number, {});
    addChild(number);
}

// --- Piece and preview

void IconPieceSign::resetPieceSign(int qltIndex, int sizeType)
{
    sizeType_ = sizeType >= 0 && sizeType <= 3 ? sizeType : 0;
    show();
    removeAll();
    addChild(centred(rt::textOf("pieceSign", qltIndex), width()));
}

double IconPieceSign::width() const { return Ui::iconPieceSignBkScale() * Ui::getIconWidth(sizeType_); }

void IconPreViewSign::resetIconPreViewSign()
{
    show();
    removeAll();
    addChild(onItsCorner(centred("fk_card12_grid", width() / diagonal)));
    addChild(centred("newTop_new", NEW_SIGN_WH_SCALE * width()));
}

double IconPreViewSign::width() const { return Ui::iconPreViewBkScale() * Ui::getIconWidth(0); }

// --- Stars

void StarList::resetStartList(int count)
{
    show();
    removeAll();
    const double side = QmImage::getPlanW(TextureID::Icon_Star0()), pitch = 0.84 * side;
    for (int place = 0; place < std::min(count, starsInColumn); ++place) {
        const auto worth = std::min(std::size_t((count - 1 - place) / starsInColumn), stars.size() - 1);
        const auto star = centred(stars[worth], side);
        star->setY(pitch * (place + 0.6)); // clear of the level sign
        addChild(star);
    }
}

} // namespace game
