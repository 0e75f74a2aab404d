/*
 * Draws the king above the wizard's steps, and the farewell words of the last step. setType()
 * chooses between nothing, a face with words beside it and the sealing film, and updateHead()
 * draws that choice on a new sheet from data_.general(). Nothing here watches the data, so
 * updateHead() has to be called again after it changes.
 */
#include "sections/createcustgeneral/ui/CreateHead.h"

#include "basic/component/general/GenIcon.h"
#include "basic/component/icon/IconBase.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/sound/SoundManager.h"

namespace game {

using Ui = UiBaseConfig;

void CreateHead::setType(int type)
{
    type_ = type;
    setVisible(type != HIDDEN);
    updateHead();
}

void CreateHead::updateHead()
{
    // Also when hidden: the old drawing goes, and an empty sheet takes its place.
    newSheet();
    if (type_ == SEALED) return drawSealed(data_.general());
    if (type_ != HIDDEN) drawBesideWords(data_.general());
}

void CreateHead::drawBesideWords(const rt::Ref<General>& king)
{
    const auto face = sheet().add(GenIcon::borrow());
    face->resetGenIcon(king, IconBase::SIZE_TYPE1);
    face->unsetLv();
    face->unsetGrade();
    sheet().put(*face, sheet().left(), 0);

    std::string limits;
    for (const char* attribute : rules::kingAttributes)
        limits += rt::textOf(ConGenStatusBase::instance().getStatusName(attribute),
                             king->genStatus().getStRealLmt(attribute), "  ");
    const double x = face->x() + face->width() + Ui::leftGap2();
    const auto name = sheet().label(data_.xing, x, Ui::verSpace1(), 0, QmTFStyle::Title_TF3);
    // With limits shown they take the line; otherwise it holds his quality and role type.
    const auto line = sheet().label(type_ == WITH_LIMITS ? limits : king->qualityName() + " · " + king->roleTypeName(),
                                    x, name->y() + name->height() + Ui::standardGap2());
    // The limits can outgrow the space beside the face, so the line is made to fit.
    shrinkTo(*line, sheet().width() - x - Ui::leftGap2());
}

// The film puts him into its frame and strikes the seal.
void CreateHead::drawSealed(const rt::Ref<General>& king)
{
    const double side = Ui::px(540);
    const auto portrait = makeImage(king->halfBodyUrl(), WIZARD, {0, 0, 400, 450});
    // The portrait is handed to the film as a parameter and not added to the sheet itself.
    sheet().add(
        rt::make<Backdrop>("jz_seal", rt::Rect{sheet().middle() - side / 2, 0, side, side}, AniParam(portrait)));
    // The film is placed by its own rectangle, so the end is set by hand to its lower edge.
    sheet().end = side;
}

void TongYiTip::refresh()
{
    newSheet();
    sheet().centre(*sheet().label(data_.xing, 0, 0, 0, QmTFStyle::Title_TF3));
    addHint(say("createGen_tongyiTip"));
    // Sounds at every refresh(), not just the first.
    SoundManager::instance().PlaySound("sou_kingSeal");
}

} // namespace game
