/*
 * Draws the icon for pieces of a general on top of what PropIcon draws. A reset stores the pieces
 * and goes through resetIconBase(), which calls refreshUi() here; that adds picture, frame, name
 * and marks from the pieces and their general.
 */
#include "basic/component/genpiece/GenPieceIcon.h"

#include "basic/component/otherclass/AniMovie.h"
#include "component/Placing.h"

namespace game {

namespace {

constexpr std::array cmpAniKeys{"suipian_green", "suipian_blue", "suipian_violet", "suipian_yellow", "suipian_red"};

} // namespace

void GenPieceIcon::resetGenPieceIcon(const rt::Ref<GenPiece>& genPiece, int sizeType)
{
    // Stored before resetIconBase(), because the redraw it starts reads this field.
    genPiece_ = genPiece;
    resetIconBase(sizeType);
}

void GenPieceIcon::refreshUi()
{
    PropIcon::refreshUi();
    const auto general = genPiece_ ? genPiece_->general() : nullptr;
    if (!general) return;
    setIconImg(genPiece_->iconUrl());
    setGenQlt(general->quality());
    setPieceSign(general->quality());
    setName(general->name());
    // A single piece goes without a count.
    if (genPiece_->num() > 1) setNum(genPiece_->num());
    if (genPiece_->isPieceEnoughCmp()) setCmpAni();
    if (general->kingSign() != 0) setKingSign(1);
}

void GenPieceIcon::setCmpAni()
{
    const auto light = put("compose", TOP, AniMovie::borrow());
    // The remainder keeps the index inside the table whatever the quality: 4 takes the last key, 5
    // the first again.
    light->resetAniMovie(cmpAniKeys[std::size_t(genPiece_ ? genPiece_->quality() : 0) % cmpAniKeys.size()]);
    setScale(*light, backHeight() / light->realHeight());
}

void GenPieceIcon::setNewGenSign()
{
    const auto sign = put("newGen", MIDDLE, AniMovie::borrow());
    sign->resetAniMovie("btnciricon_gth4");
    setScale(*sign, 0.4 * backWidth() / sign->realHeight());
    sign->moveTo(0.95 * backWidth(), 0.05 * backHeight());
}

} // namespace game
