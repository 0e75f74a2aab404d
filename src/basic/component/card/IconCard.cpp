/*
 * Builds a card from named parts in layers: the back at the bottom, the icon, title and name in
 * the middle, the king sign on top. Parts are measured on a card of the first size, and refreshUi
 * then scales the main sprite to the size type, so code that places parts must not use width() or
 * height(). A reset takes the marks off and draws the back again from the state it kept; the card
 * then adds its icon and words.
 */
#include "basic/component/card/IconCard.h"

#include "basic/component/otherclass/AniMovie.h"
#include "basic/component/otherclass/KingSign.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// Halves in whole numbers, so that parts stand on whole coordinates: a room of 75 gives 37.
double half(double room) { return rt::toInt(room) >> 1; }

} // namespace

// --- Life

void IconCard::resetIconCard(int sizeType)
{
    sizeType_ = sizeType >= 0 && sizeType < Ui::cardSizeNum() ? sizeType : SIZE_TYPE0;
    show();
    refreshUi();
}

void IconCard::refreshUi()
{
    dropMarks();
    // The icon of the last use is still held here, so its marks are taken off one by one. Before
    // the first addIconToCard these calls do nothing.
    unsetTick();
    unsetQlt();
    unsetPieceSign();
    refreshBack();
    setScale(*mainSpr_, Ui::getCardScale(sizeType_));
}

void IconCard::addIconToCard(const rt::Ref<IconBase>& icon)
{
    // Only a different icon is taken off; the same one is just placed again. The new icon must not
    // be null.
    if (icon_ && icon_ != icon) icon_->removeFromParent();
    icon_ = icon;
    icon->moveTo(iconBox().x, iconBox().y);
    addToMidMainSpr(icon, 0);
}

// --- Measures

double IconCard::width() const { return Ui::getCardWidth(sizeType_); }

double IconCard::height() const { return Ui::getCardHeight(sizeType_); }

double IconCard::cardWidth() { return Ui::getCardWidth(); }

double IconCard::cardHeight() { return Ui::getCardHeight(); }

int IconCard::getIconSizeType() const { return Ui::getCardIconSizeType(sizeType_); }

rt::Rect IconCard::iconBox() const
{
    const double side = Ui::getCardIconW(sizeType_), x = half(cardWidth() - side);
    // Position type 0 centres the icon in the height; any other makes the top margin equal to the
    // side margin. On a card of 200 by 260 with an icon of 120, x is 40 and y is 70 or 40.
    return {x, Ui::getCardIconPosType(sizeType_) == 0 ? half(cardHeight() - side) : x, side, side};
}

rt::Rect IconCard::nameBox() const
{
    // The box begins a little above the icon's lower edge and keeps the full height left below it,
    // so it ends as much above the card's lower edge.
    return {0, iconBox().bottom() - Ui::verSpace0() / 2, cardWidth(), cardHeight() - iconBox().bottom()};
}

// --- Parts

void IconCard::setBackState(int state)
{
    // The state is stored in any case. A card that is not showing is drawn with it at its next
    // reset.
    if (std::exchange(backState_, state) != state && showing()) refreshBack();
}

void IconCard::refreshBack()
{
    const rt::Rect box{-0.5, 0, cardWidth(), cardHeight()};
    if (backState_ == PLAIN) {
        put("back", BOTTOM, makeImage("shangdian_dibu", NAME, box), 0);
        return;
    }
    const auto fold = put("back", BOTTOM, AniMovie::borrow(), 0);
    fold->resetAniMovie("zhejiao");
    // FOLDED holds the movie at frame 0; FOLDING leaves it as resetAniMovie set it.
    if (backState_ == FOLDED) fold->gotoAndStop(0);
    fold->setScaleX(box.width / fold->realWidth());
    fold->setScaleY(box.height / fold->realHeight());
    fold->setX(box.x);
}

void IconCard::setTitle(const std::string& text)
{
    const auto back = QmImage::getQmImage("shangdian_biaoti", NAME);
    back->setWidth(cardWidth() - 4 * Ui::verSpace1());
    // The factor makes the back taller than its picture's ratio: a width of 170 with a WH_Scale of
    // 2 gives 100 instead of 85.
    back->setHeight(back->width() / (back->WH_Scale() * 0.85));
    const auto words = makeText(QmTFStyle::Atv_sgtx_TF, text, 2);
    shrinkTo(*words, back->width() - Ui::verSpace1());
    centreIn(*words, boxOf(*back));
    const auto title = put("title", MIDDLE, rt::make<rt::Sprite>());
    title->addChild(back);
    title->addChild(words);
    title->moveTo(half(cardWidth() - back->width()), half(iconBox().y - back->height()));
}

// A long name takes the room of the ornaments before it takes smaller letters.
void IconCard::setName(const std::string& text)
{
    const rt::Rect box = nameBox();
    const double margin = Ui::verSpace1() + Ui::verSpace0();
    const auto plate = put("name", MIDDLE, rt::make<rt::Sprite>());
    const auto words = makeText(QmTFStyle::PropName_TF, text);
    // With a box of 200, a margin of 10 and ornaments of 20, words up to 140 wide keep the
    // ornaments. Wider ones stand alone and shrink only beyond 180.
    if (words->width() + 2 * (margin + QmImage::getPlanW("beibao_01")) <= box.width)
        for (const double side : {1, -1}) {
            const auto ornament = QmImage::getQmImage("beibao_01", NAME);
            centreIn(*ornament, box);
            ornament->setX(side > 0 ? margin : box.width - margin);
            // A scale of -1 mirrors the ornament to the left of its x, which is why the right one
            // is placed by its outer edge.
            ornament->setScaleX(side);
            plate->addChild(ornament);
        }
    shrinkTo(*words, box.width - 2 * margin);
    centreIn(*words, box);
    words->setY(words->y() - 1);
    plate->addChild(words);
}

void IconCard::setKingSign(const rt::Ref<General>& general)
{
    const auto sign = put("king", TOP, KingSign::borrow());
    sign->resetKingSign(general);
    // The sign is placed after its reset, because its width is needed to set it against the right
    // edge.
    sign->setX(cardWidth() - sign->width() - Ui::verSpace1());
}

} // namespace game
